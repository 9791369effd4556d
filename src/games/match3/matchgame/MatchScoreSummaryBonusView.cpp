/*
 * Fills and reveals the figures of the round's summary: stars for goals, pips for moves, and
 * points. A view is first prepared, which writes its texts and hides or shrinks what is to appear,
 * and then shown by a routine that brings the parts in one by one. The shared panel handles stars
 * and pips, and the views built on it add their own labels and order. Showing without preparing
 * would start from the state of the last round.
 */
#include "games/match3/matchgame/MatchScoreSummaryBonusView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"

using engine::Routine;
using engine::seconds;
using Modes = Anims::Modes;

namespace {

void write(const engine::Ref<engine::Label>& label, float value)
{
    // Labels are optional here: a missing one is skipped.
    if (label) label->text = Formatter::commaSep(int(engine::roundHalfEven(value)));
}

} // namespace

// ---- goals and moves

void MatchScoreSummaryPanel::prepare(const MatchGameSession& game, Reason reason)
{
    movesRemain = game.movesRemain;
    // Everything not left counts as used: with 20 moves in all and 5 left, 15 are used.
    movesUsed = game.stageMax - movesRemain; // who runs out of time has lost the others, too
    for (int i = 0; i < pipCount; i++) {
        engine::Image& pip = *parentMovePips.at(std::size_t(i));
        pip.transform().setLocalScale(0);
        pip.color = isPipUsed(i) ? colorPipUsed : colorPipRemain;
    }
    const bool hasGoal = game.goalsScored() > 0;
    const bool isComplete = reason == Reason::Complete, isManual = reason == Reason::Manual;
    // Quitting by hand earns no star. Any other end earns the first, at least one goal scored
    // earns the second, and only a complete round earns the third.
    const bool isEarned[] = {!isManual, isComplete || (hasGoal && !isManual), isComplete};
    for (std::size_t i = 0; i < parentGoals.size(); i++) {
        parentGoals[i]->setActive(isEarned[i]);
        parentGoals[i]->transform().setLocalScale(0);
    }
    Tools::Hide(statsWindow);
}

Routine MatchScoreSummaryPanel::showGoals()
{
    for (const Item& mark : parentGoals) {
        // A star not earned is passed over without its delay, so it leaves no gap in the rhythm.
        if (!mark->isActive()) continue;
        // Started but not awaited: the next star begins after checkScaleDelay, even if this one is
        // still growing.
        start(Anims::scale(mark->transform(), 0, 1, checkScaleTime, 0, checkScaleMode, {}, checkScaleCurve));
        co_await seconds(checkScaleDelay);
    }
}

Routine MatchScoreSummaryPanel::showPips()
{
    for (int i = 0; i < pipCount; i++) {
        const bool isUsed = isPipUsed(i);
        start(Anims::scale2(parentMovePips[std::size_t(i)]->transform(), {}, isUsed ? pipUsedScale : pipScale,
                            isUsed ? pipUsedAnimTime : pipAnimTime, 0, isUsed ? pipUsedAnimMode : pipAnimMode));
        co_await seconds(pipAnimDelay);
    }
}

// ---- the panel in use

void MatchScoreSummaryBonusView::prepareView(const MatchGameSession& game, Reason reason)
{
    prepare(game, reason);
    Tools::Hide(parentGroupGoal);
    labelMoves->text = movesRemain <= 0 ? "-" : Formatter::commaSep(movesRemain);
    write(labelMoveBonus, game.scoreFromBonusMove);
    // Despite the label's name this is all of the score but the move bonus, clears and specials
    // included, so the two figures shown add up to the total: 5300 with 500 for moves gives 4800.
    write(labelGoalBonus, game.score - game.scoreFromBonusMove);
    // The count starts visible and both sums start at 0, as showGoalGroup() and showMoveGroup()
    // scale them from there. These labels must be set, unlike those passed to write().
    labelMoves->transform().setLocalScale(1);
    labelMoveBonus->transform().setLocalScale(0);
    labelGoalBonus->transform().setLocalScale(0);
}

Routine MatchScoreSummaryBonusView::showGoalGroup()
{
    co_await Anims::fadeIn(parentGroupGoal, animSpeedFast);
    co_await showGoals();
    start(Anims::scale(labelGoalBonus->transform(), 0, 1, scoreScaleTime, goalScoreScaleDelay, scoreScaleMode));
    audioModel->Play(audioModel->baseScoreRow);
    co_await seconds(goalScoreScaleWait);
}

Routine MatchScoreSummaryBonusView::showMoveGroup(Sound bonusSound)
{
    co_await showPips();
    // Both run at once, so the points take the place of the count.
    start(Anims::scale(labelMoves->transform(), 1, 0, animSpeedFast, 0, Modes::EaseIn));
    start(Anims::scale(labelMoveBonus->transform(), 0, 1, scoreScaleTime, moveScoreScaleDelay, scoreScaleMode));
    audioModel->Play(bonusSound);
    co_await seconds(moveScoreScaleWait);
}

Routine MatchScoreSummaryBonusView::show()
{
    co_await Anims::fadeIn(statsWindow, animSpeedFast);
    co_await showGoalGroup();
    co_await showMoveGroup(audioModel->bonusRow);
}

// Like show(), but with the moves first. They then get the plain row sound, since the bonus sound
// belongs to a closing move group.
Routine MatchScoreSummaryBonusView::show2()
{
    co_await Anims::fadeIn(statsWindow, animSpeedFast);
    co_await showMoveGroup(audioModel->baseScoreRow);
    co_await showGoalGroup();
}

// ---- the older one

void MatchScoreSummaryStatView::prepareView(const MatchGameSession& game, Reason reason)
{
    prepare(game, reason);
    write(labelBase, game.scoreFromClear);
    write(labelPups, game.scoreFromPups);
    write(labelComboPups, game.scoreFromComboPups);
    write(labelMoves, float(movesRemain));
    write(labelMoveBonus, game.scoreFromBonusMove);
    // Hidden one by one, because show() fades rows in separately after the window itself.
    for (const Item& row : {parentStatBase, parentStatPups, parentStatComboPups, parentStatMoves, parentMoveRemain,
                            parentMoveBonus, parentStatGoal, parentStatTitleBase, parentStatTitleBonus})
        Tools::Hide(row);
}

Routine MatchScoreSummaryStatView::show()
{
    co_await Anims::fadeIn(statsWindow, animSpeed);
    // Each row is awaited, so they appear strictly in turn, joined specials first and plain clears
    // last.
    for (const Item& row : {parentStatComboPups, parentStatPups, parentStatBase}) {
        audioModel->Play(audioModel->baseScoreRow);
        co_await Anims::fadeIn(row, animSpeedScores);
    }
    audioModel->Play(audioModel->baseScoreRow);
    co_await Anims::fadeIn(parentStatMoves, animSpeed);
    co_await Anims::fadeIn(parentMoveRemain, animSpeedFast);
    co_await showPips();
    co_await Anims::fadeIn(parentMoveBonus, animSpeedFast);
    audioModel->Play(audioModel->baseScoreRow);
    co_await Anims::fadeIn(parentStatGoal, animSpeedFast);
    co_await showGoals();
}

// Writes the running parts of the score as they stand, without any animation, so it can be called
// again whenever they change.
void MatchScoreDebugView::updateScore(const MatchGameSession& game)
{
    write(labelClear, game.scoreFromClear);
    write(labelPup, game.scoreFromPups);
    write(labelComboPup, game.scoreFromComboPups);
    write(labelGoal, game.scoreFromGoal);
    write(labelMoves, game.scoreFromBonusMove);
    write(labelBoost, game.scoreFromBonusBoost);
}
