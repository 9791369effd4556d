/*
 * Slides the home screen's scenery away when play is chosen and brings it back if the player
 * stays. PlayGame() and PlayMultiplayer() first ask takesHit(), then open the round or match and
 * call slideAway(); stay() undoes that. Tilting is off at first, comes on after a delay and goes
 * off again for the slide.
 */
#include "games/oddwick/home/MergeDorvoHomeScreenController.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/home/scenery/TiltInputControl.hpp"

using namespace engine;

// ---- sliding away

void MergeDorvoHomeScreenAnimator::created()
{
    mTransform = rect();
    movePos1.resize(moveParents.size());
    movePos2.resize(moveParents.size());
}

// Phase 0 is the screen at rest: the animators are enabled and play their current state again. Any
// other phase disables and stops them. Empty entries are skipped.
void MergeDorvoHomeScreenAnimator::setPhase(int which)
{
    phase = which;
    for (const auto& animator : animators) {
        if (!animator) continue;
        animator->setEnabled(which == 0);
        if (which == 0)
            animator->play(animator->state());
        else
            animator->stop();
    }
}

// With an own distance of 1.5, a parent 400 wide moves by 600. With 0, the screen distance is
// multiplied by this component's width instead.
float MergeDorvoHomeScreenAnimator::distanceOf(std::size_t parent) const
{
    const float own = moveDistances[parent];
    return approximately(own, 0) ? mTransform->width() * screenMoveDistances[parent]
                                 : moveParents[parent]->width() * own;
}

void MergeDorvoHomeScreenAnimator::play()
{
    setPhase(1);
    for (std::size_t i = 0; i < moveParents.size(); i++) {
        const Ref<RectTransform>& parent = moveParents[i];
        // Noted at each play, because reset() returns the parents to these positions; it relies on
        // play() having run.
        movePos1[i] = parent->localPosition();
        movePos2[i] = movePos1[i] + Vec3(distanceOf(i), 0, 0);
        start(Anims::localMove(parent, movePos1[i], movePos2[i], moveTime, 0, moveMode, {}, moveCurve));
    }
}

void MergeDorvoHomeScreenAnimator::reset()
{
    stopRoutines(); // or those still on their way would go on
    for (std::size_t i = 0; i < moveParents.size(); i++) moveParents[i]->setLocalPosition(movePos1[i]);
    setPhase(0);
}

// ---- the home screen

void MergeDorvoHomeScreenController::created()
{
    tiltControl->enableTilt(false);
    tiltDelay = tiltDelayMax;
    HomeController::created();
}

void MergeDorvoHomeScreenController::started()
{
    Extensions::Deactivate(soloPanel);
    Extensions::Activate(multiplayerPanel);
    loadSound();
    playMusic();
}

void MergeDorvoHomeScreenController::playMusic()
{
    audioModel->PlayMusic(audioModel->music, true, true, audioModel->musicStartDelay);
}

void MergeDorvoHomeScreenController::update()
{
    // The delay is tested before it is reduced, so it switches tilting on once, in the frame that
    // reaches zero, and not while playHit is set.
    if (!playHit && tiltDelay > 0 && (tiltDelay -= Time::delta()) <= 0) tiltControl->enableTilt(true);
    HomeController::update();
}

bool MergeDorvoHomeScreenController::takesHit()
{
    // playTime starts at -1, so with a minimum of 1 a choice at scene time 0 already passes: 0 -
    // (-1) is not below 1.
    if (Time::scene() - playTime < playTimeMin) return false;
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
