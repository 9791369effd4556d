/*
 * Tells at the beginning of a round what its power-up does, by a toast and by a larger card. Each
 * show starts a routine that brings its object in, waits until dismissTime, takes it out again and
 * switches it off. A dismissTime of 0 means that no end is set yet; a time already reached ends
 * the wait at once, as a tap on the card does. Both take words and sound from wordsOf by the theme
 * index.
 */
#include "games/bubble/round/BubblePregame.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "games/bubble/round/BubbleDorvoGameController.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/DeviceMonitor.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {

constexpr int rainbows = 1;

// The sound is a pointer to a member, so the table can be constexpr and each caller plays it from
// its own audio model.
struct Words {
    const char *toast, *name, *card;
    Sound BubbleAudioModel::*sound;
};
const Words& wordsOf(int powerupIndex)
{
    static constexpr Words bomb{"Bombs destroy\nnearby bubbles.", "Bomb", "Bombs go boom",
                                &BubbleAudioModel::pregameBomb},
        rainbow{"Rainbows match with any color.", "Rainbow", "Rainbow bubbles are wild",
                &BubbleAudioModel::pregameRainbow},
        ice{"Ice expands to empty spaces each round.", "Ice", "Ice spreads with each advance.",
            &BubbleAudioModel::pregameIce};
    // An index other than 0 and 1 gives ice here, while the toast's sprite lists use at() and
    // throw on an index they do not have.
    return powerupIndex == 0 ? bomb : powerupIndex == rainbows ? rainbow : ice;
}

// The stored counts hang on this text; with another one each card would count as new again.
std::string seenKey(int powerupIndex) { return "BubbleDorvo_powerup_seen" + std::to_string(powerupIndex); }

} // namespace

// ---- the toast

const char* BubblePregameToaster::textOf(int powerupIndex) { return wordsOf(powerupIndex).toast; }

void BubblePregameToaster::show(int powerupIndex, BubbleAudioModel& audioModel)
{
    // Transparent before it is switched on, so that it is not seen during the 0.2 s before the
    // slide.
    canvasGroup->alpha = 0;
    object().setActive(true);
    isDismissed = false;
    // An older run would switch this toast off when it ends.
    stopRoutines();
    start(run(powerupIndex, Ref(audioModel)));
}

Routine BubblePregameToaster::run(int powerupIndex, Ref<BubbleAudioModel> audioModel)
{
    DeviceMonitor::highFPS();
    const Words& words = wordsOf(powerupIndex);
    descriptionLabel->text = words.toast;
    powerupIcon->sprite = powerupSprites.at(std::size_t(powerupIndex));
    backgroundImage->sprite = panelSprites.at(std::size_t(powerupIndex));
    bubble->object().setActive(powerupIndex != rainbows);
    dismissTime = 0;
    audioModel->Play((*audioModel).*words.sound);
    co_await seconds(0.2f);
    canvasGroup->alpha = 1;
    co_await animateSlideIn();
    // The visible time counts from the end of the slide-in, and only if no end has been set by
    // then.
    if (dismissTime == 0) dismissTime = Time::real() + visibleDuration;
    while (Time::real() < dismissTime) co_await frame();
    co_await animateSlideOut();
    // A toast that merely runs out leaves the clock waiting for a shot; one that is sent away
    // counts as the first move.
    if (isDismissed) BubbleDorvoGameController::instance()->firstMove();
    audioModel->Play(audioModel->pregameHide);
    object().setActive(false);
}

Routine BubblePregameToaster::animateSlideIn() { return Anims::slideIn(transform(), Anims::SlideDir::Left, 0.2f); }
Routine BubblePregameToaster::animateSlideOut() { return Anims::fadeOut(Ref(object()), 0.3f, 0, Modes::Linear); }

// ---- the card

void BubblePregameView::created()
{
    // Kept before the panel moves, since at() measures from it.
    startPos = panel->localPosition();
    panel->setLocalPosition(at(1000));
}

int BubblePregameView::timesSeen(int powerupIndex) { return Store::getInt(seenKey(powerupIndex)); }

void BubblePregameView::show(int powerupIndex, BubbleAudioModel& sounds)
{
    audioModel = sounds;
    // Counted before the card appears, so one that is broken off does not come again.
    Store::setInt(seenKey(powerupIndex), timesSeen(powerupIndex) + 1);
    object().setActive(true);
    stopRoutines();
    panel->setLocalPosition(at(offScreenOffset));
    start(run(powerupIndex));
}

Routine BubblePregameView::run(int powerupIndex)
{
    DeviceMonitor::highFPS();
    const Words& words = wordsOf(powerupIndex);
    background->alpha = 1;
    description->color.a = 0;
    for (std::size_t i = 0; i < powerups.size(); i++)
        powerups[i]->transform().setLocalScale(int(i) == powerupIndex ? 1 : 0);
    subtitle->text = words.name;
    description->text = words.card;
    // The value is static and still holds the last card's time; without the 0 the wait below would
    // be over at once.
    dismissTime = 0;
    co_await seconds(0.3f);
    audioModel->Play((*audioModel).*words.sound);
    co_await seconds(0.1f);
    co_await animateSlideIn();
    // A tap during the slide-in has left a time that is past by now. It is kept, and the card
    // leaves without its 2 s.
    if (dismissTime == 0) dismissTime = Time::real() + 2;
    while (Time::real() < dismissTime) co_await frame();
    co_await animateSlideOut();
    audioModel->Play(audioModel->pregameHide);
    // BubbleDorvoGameController::introduce waits for this before it shows the toast.
    object().setActive(false);
}

Routine BubblePregameView::animateSlideIn()
{
    // From 550 past its place to -50 in 0.2 s, then back to 0 in 0.1 s.
    co_await Anims::localMove(panel, at(offScreenOffset), at(overshootOffset), 0.2f, 0, Modes::Linear);
    co_await Anims::localMove(panel, at(overshootOffset), startPos, 0.1f, 0, Modes::EaseIn);
    // Started and not awaited, so the 2 s in run begin while the words still fade in.
    start(Anims::fadeIn(description, 1));
}

Routine BubblePregameView::animateSlideOut()
{
    co_await Anims::localMove(panel, startPos, at(recoilOffset), 0.1f, 0, Modes::EaseIn);
    co_await Anims::localMove(panel, at(recoilOffset), at(offScreenOffset), 0.15f, 0, Modes::Linear);
    co_await seconds(0.1f);
}

void BubblePregameView::pointerClicked(const PointerEvent&)
{
    // Only moves the end of the wait; run does the leaving, so a slide-in is not cut short.
    dismissTime = Time::real();
    audioModel->Play(audioModel->buttonTapped);
}
