#include "games/match3/matchgame/MatchScoreSummaryView.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/round/MatchScoreSummaryRatingView.hpp"

void MatchScoreSummaryView::created()
{
    if (ratingView) ratingView->began.add(*this, &MatchScoreSummaryView::ratingBegan);
}

void MatchScoreSummaryView::showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                                         const MatchGameSession& game, int finalScore, int highScore, int topScoreToday)
{
    const bool isComplete = reason == GameSession::EndGameReason::Complete;
    open(del, reason);
    writeValues(finalScore, 0, 0, highScore, topScoreToday);
    if (statsView) statsView->prepareView(game, reason);
    if (bonusView) bonusView->prepareView(game, reason);
    if (host) host->sprite = isComplete ? hostHappy : hostWorried;
    blockFuses = false;
    if (showRatings && ratingView) ratingView->show();
    start(reveal(finalScore, highScore, topScoreToday));
}

engine::Routine MatchScoreSummaryView::reveal(int finalScore, int highScore, int topScoreToday)
{
    co_await revealPanel();
    if (bonusView)
        co_await bonusView->show();
    else if (statsView)
        co_await statsView->show();
    slideInSeparator();
    co_await revealResult(finalScore, highScore, topScoreToday);
    if (blockFuses) stopFuses();
}

void MatchScoreSummaryView::ratingBegan()
{
    blockFuses = true;
    stopFuses();
}

void MatchScoreSummaryView::hide(bool animated)
{
    if (animated && showRatings && ratingView) ratingView->submitRatings();
    ScoreSummaryView::hide(animated);
}
