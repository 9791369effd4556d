#include "games/oddwick/home/MergeDorvoHomeScreenController.hpp"
#include "engine/scene/Time.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/home/scenery/TiltInputControl.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

// ---- sliding away

void MergeDorvoHomeScreenAnimator::play()
{
    places.clear();
    float way = -rect().width();
    for (const auto& part : moveParents) {
        const Vec3 place = places.emplace_back(part->localPosition());
        start(Anims::localMove(part, place, place + Vec3(way, 0, 0), 1, 0, Anims::Modes::EaseInOut));
        way = -way;
    }
}

void MergeDorvoHomeScreenAnimator::reset()
{
    stopRoutines(); // or those still on their way would go on
    for (std::size_t i = 0; i < places.size(); i++) moveParents[i]->setLocalPosition(places[i]);
}

// ---- the home screen

void MergeDorvoHomeScreenController::created()
{
    tiltControl->enableTilt(false);
    HomeController::created();
}

void MergeDorvoHomeScreenController::started()
{
    loadSound();
    playMusic();
}

void MergeDorvoHomeScreenController::playMusic()
{
    audioModel->PlayMusic(audioModel->music, true, true, audioModel->musicStartDelay);
}

void MergeDorvoHomeScreenController::update()
{
    if (!playHit && tiltDelay > 0 && (tiltDelay -= Time::delta()) <= 0) tiltControl->enableTilt(true);
    HomeController::update();
}

bool MergeDorvoHomeScreenController::takesHit()
{
    constexpr float pause = 1;
    if (Time::scene() - playTime < pause) return false;
    playTime = Time::scene();
    return playHit = true;
}

void MergeDorvoHomeScreenController::slideAway()
{
    animator->play();
    tiltControl->enableTilt(false);
}

void MergeDorvoHomeScreenController::PlayGame()
{
    if (!takesHit()) return;
    openRound(colorTransition);
    slideAway();
}

void MergeDorvoHomeScreenController::PlayMultiplayer()
{
    if (!takesHit()) return;
    slideAway();
    openMatch(colorTransition);
}

void MergeDorvoHomeScreenController::stay()
{
    animator->reset();
    playHit = false;
    tiltControl->enableTilt(true);
    playMusic();
}
