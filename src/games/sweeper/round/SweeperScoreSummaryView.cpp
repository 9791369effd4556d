/*
 * Fills the summary from the session's figures, and splits the final score into play, time and
 * difficulty so that the three rows add up to it.
 */
#include "games/sweeper/round/SweeperScoreSummaryView.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/sweeper/round/SweeperGameSession.hpp"

void SweeperScoreSummaryView::SetStatsLabels(const SweeperGameSession& session)
{
    revealedTilesLabel->text = Formatter::asTime(session.timeUsed, true);
    bombedTilesLabel->text = Formatter::commaSep(session.boardRank);
    possibleTilesLabel->text = Formatter::commaSep(session.bombsHit);
}

void SweeperScoreSummaryView::Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                                   int scoreFromTime, int scoreFromDifficulty, int highScore, int topScoreToday)
{
    // The general summary runs first, so that the lines below have the last word on the labels
    // they share.
    show(del, reason, finalScore, scoreFromTime, 0, highScore, topScoreToday);
    // A final 5120 with 120 for time and 400 for difficulty shows 4600. After a penalty of -700, a
    // final 4002 shows 4702.
    scoreValue->text = Formatter::commaSep(finalScore - scoreFromTime - scoreFromDifficulty);
    rankValue->text = Formatter::commaSep(scoreFromDifficulty);
    const bool isPenalty = scoreFromTime < 0;
    timeLabel->text = isPenalty ? "Quit penalty" : "Time bonus";
    timeValue->color = isPenalty ? Colors::of(239, 69, 82, 0) : Colors::white(0);
}
