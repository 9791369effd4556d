/*
 * Shows the summary of a finished Marble round as a timed sequence. showAnimated sets the pace,
 * opens the view, writes the texts and then starts a routine that reveals the panel, the bonus
 * figures, the score rows and the result in turn. The parts start hidden and are faded in by that
 * routine, and animSpeed, in seconds, paces its fades and waits.
 */
#include "games/marble/round/MarbleScoreSummaryView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "games/marble/round/MarbleGameSession.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using Reason = GameSession::EndGameReason;

void MarbleScoreSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    Tools::Hide(engine::Ref<engine::Graphic>(windowTitle));
    // Whatever showStats fades in has to be hidden here first, or it would stand there before its
    // turn.
    for (const Object& part : {statsWindow, statParentChain, statParentCombo, statParentGap, statParentPath})
        Tools::Hide(part);
}

void MarbleScoreSummaryView::showAnimated(IGameControllerDelegate* del, Reason reason, const MarbleGameSession& session,
                                          int finalScore, int highScore, int topScoreToday)
{
    // This comes before the start of the sequence, whose fades and pauses read animSpeed as they
    // go.
    animSpeed = customAnimSpeed;
    open(del, reason);
    setLabels(session, finalScore, highScore, topScoreToday);
    start(showSequence(true, finalScore, highScore, topScoreToday));
}

// What remains is for the marbles themselves.
void MarbleScoreSummaryView::setLabels(const MarbleGameSession& session, int finalScore, int highScore,
                                       int topScoreToday)
{
    int bonuses = 0;
    for (const auto& [label, points] : {std::pair(chainScoreLabel, session.playerChainBonus),
                                        {comboScoreLabel, session.playerComboBonus},
                                        {gapScoreLabel, session.playerGapShotBonus},
                                        {pathScoreLabel, session.pathBonus}}) {
        // The figures are rounded one by one and then summed, so the total agrees with the four
        // numbers on show.
        label->text = Formatter::commaSep(engine::roundedInt(points));
        bonuses += engine::roundedInt(points);
    }
    writeValues(finalScore, bonuses, 0, highScore, topScoreToday);
}

void MarbleScoreSummaryView::setTitle(Reason) { windowTitle->text = "Game Complete"; }
void MarbleScoreSummaryView::setTitle(Reason reason, int strikes)
{
    constexpr int most = 3;
    // Strikes matter for NoMoves alone: two give "Out of Cards", three "Out of Moves".
    windowTitle->text = reason == Reason::Complete  ? "Game Complete"
                        : reason == Reason::NoMoves ? (strikes < most ? "Out of Cards" : "Out of Moves")
                        : reason == Reason::Timeout ? "Time's Up"
                                                    : "Game Over";
}

engine::Routine MarbleScoreSummaryView::showSequence(bool shouldShowStats, int finalScore, int highScore,
                                                     int topScoreToday)
{
    statsWindow->setActive(shouldShowStats);
    co_await revealPanel();
    if (shouldShowStats) co_await showStats();
    // This fade isn't awaited; the pause after it lasts just as long, and also holds the pace
    // where there is no scoreWindow.
    if (scoreWindow) start(Anims::fadeIn(scoreWindow, animSpeed));
    co_await engine::seconds(animSpeed);
    co_await revealRow(audioModel->baseScoreRow, scoreLabel, scoreValue);
    co_await revealRow(audioModel->bonusRow, timeLabel, timeValue, true);
    co_await engine::seconds(animSpeed);
    co_await revealResult(finalScore, highScore, topScoreToday);
}

// It doesn't spring up: there is much to read in it.
engine::Routine MarbleScoreSummaryView::revealWindow()
{
    // The title waits for the window, so at an animSpeed of 0.25 the two take half a second.
    co_await Anims::fadeIn(popupWindow, animSpeed);
    co_await Anims::fadeIn(windowTitle, animSpeed);
}

// The last one comes while the sequence goes on.
engine::Routine MarbleScoreSummaryView::showStats()
{
    // At an animSpeed of 0.25 a row takes about 0.17 seconds, so the window and the three awaited
    // rows take about 0.75.
    const float time = 0.666f * animSpeed;
    co_await Anims::fadeIn(statsWindow, animSpeed);
    for (const Object& row : {statParentChain, statParentCombo, statParentGap}) {
        audioModel->Play(audioModel->baseScoreRow);
        co_await Anims::fadeIn(row, time);
    }
    audioModel->Play(audioModel->baseScoreRow);
    start(Anims::fadeIn(statParentPath, time));
}
