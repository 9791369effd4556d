// The results of a round that play-testers may rate, which is sent when they leave it.
#pragma once
#include "frame/summary/Summary.hpp"

class MatchScoreSummaryRatingView;

class MatchRatedSummaryView : public ScoreSummaryView {
public:
    void addRatings(const SummaryParts& parts, const Look& look);
    void hide(bool animated) override;

protected:
    void hideComponents() override;
    void showRatings(); // only where the settings name an address for them
    engine::Routine revealResultToRate(int finalScore, int highScore, int topScoreToday);

private:
    void ratingBegan();
    engine::Ref<MatchScoreSummaryRatingView> ratingView;
    bool isRating = false; // somebody is writing: nothing leaves by itself
};
