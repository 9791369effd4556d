/*
 * Fills in the results of a round first and then lets them appear bit by bit. showAnimated writes
 * the values and prepares whichever panels exist before it starts the reveal routine, which finds
 * them ready. That routine waits for each stage before the next: the panel, the bonus or else the
 * stats, the score window, and last the result.
 */
#include "games/match3/matchgame/MatchScoreSummaryView.hpp"
#include "engine/base/Math.hpp"
#include "engine/draw/Graphics.hpp"

void MatchScoreSummaryView::showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                         const MatchGameSession& game, int finalScore, int highScore, int topScoreToday)
{
    open(del, reason);
    // Both bonuses are summed before rounding, and a half goes to the even number: 1.25 and 1.25
    // make 2, not 3.
    const int bonus = int(engine::roundHalfEven(game.scoreFromBonusBoost + game.scoreFromBonusMove));
    writeValues(finalScore, bonus, 0, highScore, topScoreToday);
    if (statsView) statsView->prepareView(game, reason);
    if (bonusView) bonusView->prepareView(game, reason);
    host->sprite = reason == GameSession::EndGameReason::Complete ? hostHappy : hostWorried;
    openRatings();
    start(reveal(finalScore, highScore, topScoreToday));
}

// The bests come quickly after each other.
float MatchScoreSummaryView::rowTime(const Label& row) const
{
    return row == highScoreLabel ? 0 : row == dayScoreLabel ? 0.333f * animSpeedRow : animSpeedRow;
}

engine::Routine MatchScoreSummaryView::revealWindow()
{
    if (windowScaleDelay > 0) co_await engine::seconds(windowScaleDelay);
    // Not awaited: the fade runs beside the scaling, which alone decides when this routine ends.
    start(Anims::fadeIn(popupWindow, 0.5f * animSpeed));
    co_await Anims::scale(popupWindow->transform(), windowScaleMin, 1, windowScaleTime, 0, windowScaleMode, {},
                          windowScaleCurve);
}

engine::Routine MatchScoreSummaryView::reveal(int finalScore, int highScore, int topScoreToday)
{
    co_await revealPanel();
    if (bonusView)
        co_await bonusView->show();
    else if (statsView)
        co_await statsView->show();
    if (scoreWindow) co_await Anims::fadeIn(scoreWindow, animSpeedFast);
    co_await revealResultToRate(finalScore, highScore, topScoreToday);
}
