/*
 * Runs the screen before a round: the goal panel fills the slots, beginAnimation() plays lessons
 * and then cards, and showTips() plays the lessons alone. Both sequences are coroutines that share
 * one countdown, showDelayRemain, which skip() sets to zero to end the current wait. hideAll() has
 * to come before a new set of goals, since show() only ever adds to what is registered. Input is
 * blocked until uncover() has cleared the veil, and the closed event follows directly after.
 */
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include <algorithm>

using engine::Ref;
using engine::Routine;
using Flavor = MatchGameFlavorView::Event;

namespace {
constexpr float uncoverTime = 0.35f;
}

void MatchPregameGoalView::created() { group = object().get<engine::CanvasGroup>(); }

// ---- the cards of a goal

void MatchPregameGoalView::hideAll()
{
    // Slots are switched off here and back on one by one in show(), so those left over from a goal
    // set with more cards don't stay visible.
    for (const auto& slot : cardParents) slot->setActive(false);
    explainerView->clearViews();
    shouldShow = false;
    setupCardStyle();
}

void MatchPregameGoalView::setupCardStyle()
{
    using enum MatchSubgoalCardView::AnimStyle;
    for (const auto& card : cardViews) card->setAnimStyle(isSpinStyle() ? Spin : Scale);
}

// Registers the goal's lesson and fills its card. A goal without words still activates its slot,
// with empty texts and no sprite, but doesn't make the screen worth showing: shouldShow turns true
// with the first goal that has words and stays so until hideAll(). The slot must exist, as at()
// throws otherwise.
void MatchPregameGoalView::show(int slot, MatchGoalModel::Type type, PowerupType powerup, const MatchShapeModel* tile,
                                int count, Sprite sprite, Sprite swapSprite)
{
    explainerView->registerGoal(type, powerup, tile);
    const auto words = MatchLessons::cardFor(type, powerup, tile);
    const MatchCardText card = words.value_or(MatchCardText{});
    if (swapSprite) sprite = swapSprite;
    cardViews.at(std::size_t(slot))
        ->setup(words ? sprite : nullptr, card.title, card.message, count, std::string(card.typeName));
    cardParents.at(std::size_t(slot))->setActive(true);
    shouldShow = shouldShow || words;
}

void MatchPregameGoalView::showCombo(PowerupType type, Sprite result, int count)
{
    show(0, MatchGoalModel::Type::Powerup, type, nullptr, count, result, nullptr);
}

void MatchPregameGoalView::showMoves(int limit)
{
    if (!movesLabel) return;
    // The parent is the chip with the hand icon, so a limit of 0 hides the whole of it and not
    // just the words.
    movesLabel->object().parent()->setActive(limit > 0);
    movesLabel->text = std::to_string(limit) + " moves";
}

int MatchPregameGoalView::activeCards() const
{
    // Asks for each slot's own flag, not isActiveInScene(), so the count holds while the cards'
    // parent is switched off.
    return int(std::ranges::count_if(cardParents, [](const auto& slot) { return slot->isActive(); }));
}

// ---- before the round

bool MatchPregameGoalView::isOpen() const { return object().isActiveInScene() && isBlocking; }

void MatchPregameGoalView::setBlocking(bool isOn)
{
    // isOpen() reads this flag, so the game counts as uncovered once uncover() clears it, although
    // the object stays active until the last cards have faded.
    isBlocking = isOn;
    group->isInteractable = group->blocksInput = isOn;
}

void MatchPregameGoalView::cover()
{
    // Brings back what an earlier uncover() has faded or switched off; the same objects are used
    // for each showing.
    Tools::Show(veil);
    Tools::Show(heading);
    blur->setEnabled(true);
}

// The game is seen clearly again while the cards are still on their way. A click on what fades was meant for that, as
// is the second one of people who click twice: the board hears neither.
Routine MatchPregameGoalView::uncover()
{
    const auto camera = blur->camera;
    // Taken before the blur is switched off, as the fade below starts from it: with 0.8 and way at
    // 0.25, the blend is 0.6.
    const float full = camera->blur.finalBlend;
    blur->setEnabled(false);
    start(Anims::fadeOut(veil, uncoverTime));
    start(Anims::fadeOut(heading, uncoverTime));
    Routine clearing = Anims::interp(uncoverTime, 0, Anims::Modes::EaseOut,
                                     [camera, full](float way) { camera->blur.finalBlend = full * (1 - way); });
    co_await std::move(clearing);
    // Input is released before the event, so whoever listens to closed already finds isOpen()
    // false.
    setBlocking(false);
    closed();
}

void MatchPregameGoalView::beginAnimation()
{
    // A sequence still running would move the same objects and use up the same countdown.
    stopRoutines();
    const int count = activeCards();
    // Shares cardFitWidth percent of the width among the cards: 400 wide at 90 percent gives 360,
    // or 120 for each of three. The lower bound of 1 avoids dividing by zero when no slot is
    // active.
    const float width = rect().width() * engine::clamp01(cardFitWidth / 100) / float(std::max(1, count));
    for (const auto& card : cardViews) card->fitToSize(width);
    if (std::size_t(count) < cardPlaces.size())
        for (int i = 0; i < count; i++) {
            // Places go to the first slots by index, so goals must fill them from 0 without gaps.
            // The height stays as built.
            engine::RectTransform& slot = cardParents[std::size_t(i)]->rect();
            slot.setAnchoredPosition({cardPlaces[std::size_t(count)][std::size_t(i)], slot.anchoredPosition().y});
        }
    start(animate());
}

Routine MatchPregameGoalView::waitForDelay()
{
    // The time is kept in a member and not in the routine, which lets skip() end the wait from
    // outside.
    for (; showDelayRemain > 0; showDelayRemain -= engine::Time::delta()) co_await engine::frame();
}

Routine MatchPregameGoalView::animate()
{
    setBlocking(true);
    cover();
    // Invisible during the start delay, yet already blocking, so clicks don't reach the board in
    // between.
    group->alpha = 0;
    skipRequested = false;
    explainerView->resetViews();
    explainerView->object().setActive(false);
    cardsParent->setActive(false);
    showDelayRemain = startDelay;
    co_await waitForDelay();

    if (explainerView->shouldShow(true)) {
        MatchGameFlavorView::triggerEvent(Flavor::PregameTipsShow);
        start(Anims::fadeIn(Ref(object()), fadeInTime));
        explainerView->object().setActive(true);
        while (explainerView->shouldShow(true)) co_await explainerView->showNext(true);
        explainerView->object().setActive(false);
    }
    MatchGameFlavorView::triggerEvent(Flavor::PregameTipsHide);
    cardsParent->setActive(true);
    // With no lesson to show, alpha is still 0 and the fade happens here; after lessons it has
    // normally finished.
    if (group->alpha < 1) start(Anims::fadeIn(Ref(object()), fadeInTime));
    for (int i = 0; i < int(cardViews.size()); i++)
        if (cardParents[std::size_t(i)]->isActive()) cardViews[std::size_t(i)]->show(i);
    cardsShownAt = engine::Time::scene();
    const int count = activeCards();
    // After a skip() during the delay or the lessons, the countdown is left at zero and the cards
    // leave at once. Otherwise two cards get y, three get z, and any other count gets x.
    if (!skipRequested)
        showDelayRemain = count == 2   ? showDelayScaleStyle.y
                          : count == 3 ? showDelayScaleStyle.z
                                       : showDelayScaleStyle.x;
    co_await waitForDelay();

    for (int i = 0; i < int(cardViews.size()); i++)
        if (cardParents[std::size_t(i)]->isActive()) cardViews[std::size_t(i)]->hide(*mainGoalView, i);
    // The cards are already on their way while the veil clears. The delay below therefore
    // subtracts uncoverTime, and max keeps it from going negative.
    co_await uncover();
    co_await Anims::fadeOut(Ref(object()), fadeOutTimeScaleStyle, std::max(0.f, fadeOutDelayScaleStyle - uncoverTime));
    object().setActive(false);
}

// ---- tips

void MatchPregameGoalView::showTips()
{
    stopRoutines();
    start(animateTips());
}

Routine MatchPregameGoalView::animateTips()
{
    cardsParent->setActive(false);
    skipRequested = false;
    explainerView->resetViews();
    if (explainerView->shouldShow(false)) {
        MatchGameFlavorView::triggerEvent(Flavor::PregameTipsShow);
        setBlocking(true);
        cover();
        // animate() ends by fading this group out, so it has to be made visible again for the
        // tips.
        group->alpha = 1;
        explainerView->object().setActive(true);
        while (explainerView->shouldShow(false)) co_await explainerView->showNext(false);
        explainerView->object().setActive(false);
    }
    MatchGameFlavorView::triggerEvent(Flavor::PregameTipsHide);
    // Runs even if there was no lesson, so closed is raised either way.
    co_await uncover();
    object().setActive(false);
}

void MatchPregameGoalView::skip()
{
    showDelayRemain = 0;
    // Remembered as well, because animate() would otherwise set a fresh countdown for the cards
    // after a skip during the lessons.
    skipRequested = true;
    if (explainerView->object().isActiveInScene()) explainerView->skip();
}

// Beside a lesson as on its button. The goals stay until they can have been seen: people click twice, and the second
// click was meant for what lay there before.
void MatchPregameGoalView::pointerClicked(const engine::PointerEvent&)
{
    constexpr float timeToRead = 0.5f;
    // During the start delay neither lessons nor cards are active, so a click does nothing. With
    // cards shown at 10.0 s, one at 10.3 is ignored and one at 10.5 skips.
    if (explainerView->object().isActiveInScene())
        explainerView->panelClicked();
    else if (cardsParent->isActive() && engine::Time::scene() - cardsShownAt >= timeToRead)
        skip();
}
