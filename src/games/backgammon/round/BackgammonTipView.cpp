/*
 * Waits a while, shows a help text and then leads a hand over the player's stacks. AnimateTips has
 * setInteractive collect the points in targets, AnimateTaps goes through them once a pass, and
 * MoveHandToAndTap does a single one. Dismiss can end this at any moment, and it also runs on
 * creation, so that everything starts out invisible.
 */
#include "games/backgammon/round/BackgammonTipView.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Routine;
using engine::seconds;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {
constexpr float patience = 4; // seconds until the hand comes
constexpr int passes = 3;
// In units of distance a second.
constexpr float handSpeed = 300;
} // namespace

void BackgammonTipView::StartTips() { tipsRoutine = start(AnimateTips()); }

void BackgammonTipView::Dismiss()
{
    // Comes first, so that no fade still running can make a graphic visible again after the last
    // line has hidden it.
    stopRoutines();
    tipsRoutine.reset();
    setInteractive(false);
    for (const auto& graphic : {handGraphic, tapGraphic, helpLabel}) graphic->color = Colors::white(0);
}

// The stacks on which the player begins.
void BackgammonTipView::setInteractive(bool value)
{
    // Emptied even when there is no board, and before refilling, so that repeated calls add no
    // point twice.
    targets.clear();
    const BackgammonBoard* const board = BackgammonBoard::instance->get();
    if (!board) return;
    for (std::size_t i = 0; i < board->stacks.size() / 2; i++) {
        CheckerStack& stack = *board->stacks[i];
        stack.setInteractive(value);
        // An empty stack is switched like the others but gives the hand nothing to tap.
        if (value && !stack.checkers.empty()) targets.push_back(stack.topPosition(true));
    }
}

Routine BackgammonTipView::AnimateTips()
{
    co_await seconds(patience);
    // On the other side of the dice than the first stacks, whose arrows are lit.
    const bool beginsAbove = BackgammonBoard::instance->get()->stacks.front()->isUpsideDown();
    // The absolute value makes the side depend on the board alone, whichever side the label was on
    // before.
    const float height = std::abs(helpLabel->rect().anchoredPosition().y);
    helpLabel->rect().setAnchoredPosition({0, beginsAbove ? -height : height});
    start(Anims::scale(helpLabel->transform(), 0, 1, 0.3f, 0, Modes::Linear));
    co_await Anims::fadeIn(helpLabel, 0.3f);
    // The points are taken once here, and all passes use them as they are.
    setInteractive(true);
    for (int i = 0; i < passes; i++) co_await AnimateTaps();
}

Routine BackgammonTipView::AnimateTaps()
{
    // Each pass sets out from the same place, while the hand is still fading in.
    handGraphic->transform().parent()->setLocalPosition({0, 0, 0});
    start(Anims::fadeIn(handGraphic, 0.3f));
    for (std::size_t i = 0; i < targets.size(); i++) co_await MoveHandToAndTap(targets[i]);
    co_await seconds(0.3f);
    co_await Anims::fadeOut(handGraphic, 0.3f, 0.2f);
    co_await seconds(0.3f);
}

Routine BackgammonTipView::MoveHandToAndTap(Vec3 target)
{
    constexpr Vec3 rest{0}, tap{0, 0, 15};
    engine::Transform& place = *handGraphic->transform().parent();
    // Speed is constant, so the time follows the distance: 150 units take half a second.
    const float time = engine::length(target - place.position()) / handSpeed;
    co_await Anims::move(place, place.position(), target, time, 0, Modes::Linear);
    co_await Anims::rotate(handGraphic->transform(), rest, tap, 0.2f, 0, Modes::EaseIn);
    tapGraphic->color = Colors::white();
    // Growing and fading are not awaited; they take at most 0.35 seconds, and the two waits below
    // take 0.4, so they end before the next tap.
    start(Anims::scale(tapGraphic->transform(), 0.2f, 0.3f, 0.35f, 0, Modes::EaseOut));
    start(Anims::fadeOut(tapGraphic, 0.3f));
    co_await Anims::rotate(handGraphic->transform(), tap, rest, 0.1f, 0, Modes::Linear);
    co_await seconds(0.3f);
}
