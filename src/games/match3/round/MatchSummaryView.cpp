/*
 * Joins the rating form to the results screen: the form opens with the results, its first vote
 * keeps the screen from leaving by itself, and leaving sends the votes.
 */
#include "games/match3/round/MatchSummaryView.hpp"
#include "games/match3/round/MatchScoreSummaryRatingView.hpp"

SummaryPlaces MatchSummaryView::places(std::vector<float> rows, float plate)
{
    return {.emblem = 271,
            .ribbon = 202,
            .panel = -36,
            .panelHeight = 476,
            .rows = std::move(rows),
            .plate = plate,
            .plateHeight = 96,
            .today = -114,
            .allTime = -148,
            .buttons = -220};
}

void MatchSummaryView::addRatings(const SummaryParts& parts, const Look& look)
{
    ratingView = buildRatingForm(*parts.object, look);
    ratingView->began.add(*this, &MatchSummaryView::ratingBegan);
    showRatings = !ratingView->baseUrl.empty();
}

void MatchSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    if (ratingView) ratingView->hide(); // the last round's
    // The hold lasts for one summary; left set, the last round's vote would keep the next results
    // from leaving by themselves.
    blockFuses = false;
}

void MatchSummaryView::openRatings()
{
    if (showRatings && ratingView) ratingView->show();
}

void MatchSummaryView::ratingBegan()
{
    blockFuses = true;
    stopFuses();
}

engine::Routine MatchSummaryView::revealResultToRate(int finalScore, int highScore, int topScoreToday)
{
    co_await revealResult(finalScore, highScore, topScoreToday);
    // A vote can come while the results are still being revealed, so fuses lit after ratingBegan()
    // are stopped here.
    if (blockFuses) stopFuses();
}

void MatchSummaryView::hide(bool animated)
{
    // Only an animated leave sends the ratings.
    if (animated && showRatings && ratingView) ratingView->submitRatings();
    ScoreSummaryView::hide(animated);
}
