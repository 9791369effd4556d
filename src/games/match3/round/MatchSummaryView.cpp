#include "games/match3/round/MatchRatedSummaryView.hpp"
#include "games/match3/round/MatchScoreSummaryRatingView.hpp"

void MatchRatedSummaryView::addRatings(const SummaryParts& parts, const Look& look)
{
    ratingView = buildRatingForm(*parts.object, look);
    ratingView->began.add(*this, &MatchRatedSummaryView::ratingBegan);
}

void MatchRatedSummaryView::ratingBegan()
{
    isRating = true;
    stopFuses();
}

void MatchRatedSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    isRating = false;
}

void MatchRatedSummaryView::showRatings()
{
    if (!ratingView->baseUrl.empty()) ratingView->show();
}

engine::Routine MatchRatedSummaryView::revealResultToRate(int finalScore, int highScore, int topScoreToday)
{
    co_await revealResult(finalScore, highScore, topScoreToday);
    if (isRating) stopFuses();
}

void MatchRatedSummaryView::hide(bool animated)
{
    if (animated) ratingView->submitRatings();
    ScoreSummaryView::hide(animated);
}
