// What the results of both match-3 titles share: their places, and the ratings of play-testers, which are sent when
// they leave.
#pragma once
#include "frame/summary/Summary.hpp"

class MatchScoreSummaryRatingView;

class MatchSummaryView : public ScoreSummaryView {
public:
    engine::Ref<MatchScoreSummaryRatingView> ratingView; // optional
    bool showRatings = false;

    MatchSummaryView() { animSpeed = 0.25f; }
    static SummaryPlaces places(std::vector<float> rows, float plate);
    void addRatings(const SummaryParts& parts, const Look& look); // shown where the settings name an address for them
    void hide(bool animated) override;

protected:
    void hideComponents() override;
    void openRatings();
    engine::Routine revealResultToRate(int finalScore, int highScore, int topScoreToday);

private:
    void ratingBegan();
    bool blockFuses = false; // somebody is writing: nothing leaves by itself
};
