/*
 * Fills in the closing summaries of the two chess titles. Both versions of Show open the view,
 * write the rows they have in common and then their own, and start the showing last, when the
 * texts are in place.
 */
#include "games/chess/ChessScoreSummaryView.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"

void ChessScoreSummaryView::Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore,
                                 int scoreFromTime, int scoreFromMoves, int highScore, int topScoreToday)
{
    open(del, reason);
    writeValues(finalScore, scoreFromTime, 0, highScore, topScoreToday);
    // The bonuses are taken out again, so that the rows add up to the total: 5,000 with 600 for
    // time and 400 for moves shows 4,000 here.
    scoreValue->text = Formatter::commaSep(finalScore - scoreFromTime - scoreFromMoves);
    moveValue->text = Formatter::commaSep(scoreFromMoves);
    start(showFull(finalScore, highScore, topScoreToday));
}

void Rookdash::RookdashScoreSummaryView::Show(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                              int finalScore, int scoreFromTime, int baseScore, float multiplier,
                                              int highScore, int topScoreToday)
{
    open(del, reason);
    writeValues(finalScore, scoreFromTime, 0, highScore, topScoreToday);
    scoreValue->text = Formatter::commaSep(baseScore);
    multiplierValue->text = Formatter::commaSep(multiplier, 1) + "x";
    start(showFull(finalScore, highScore, topScoreToday));
}
