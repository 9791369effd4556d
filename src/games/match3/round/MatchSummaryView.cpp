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

void MatchSummaryView::finish(const SummaryParts& parts, const Look& look)
{
    host = parts.emblem;
    host->rect().setSize({118, 106});
    ratingView = buildRatingForm(*parts.object, look);
    ratingView->began.add(*this, &MatchSummaryView::ratingBegan);
}

void MatchSummaryView::hideComponents()
{
    ScoreSummaryView::hideComponents();
    ratingView->hide(); // the last round's
    isRating = false;
}

void MatchSummaryView::showHost(GameSession::EndGameReason reason)
{
    const bool isGlad = reason == GameSession::EndGameReason::Complete;
    host->sprite = engine::Sprite::find(isGlad ? "match3/host-happy" : "match3/host-worried");
}

void MatchSummaryView::ratingBegan()
{
    isRating = true;
    stopFuses();
}

void MatchSummaryView::showRatings()
{
    if (!ratingView->baseUrl.empty()) ratingView->show();
}

engine::Routine MatchSummaryView::revealResultToRate(int finalScore, int highScore, int topScoreToday)
{
    co_await revealResult(finalScore, highScore, topScoreToday);
    if (isRating) stopFuses();
}

void MatchSummaryView::hide(bool animated)
{
    if (animated) ratingView->submitRatings();
    ScoreSummaryView::hide(animated);
}
