// What the results of both match-3 titles share: the host, who is glad or worried, and the ratings of play-testers,
// which are sent when they leave.
#pragma once
#include "frame/summary/Summary.hpp"

class MatchScoreSummaryRatingView;

class MatchSummaryView : public ScoreSummaryView {
public:
    static SummaryPlaces places(std::vector<float> rows, float plate);
    void finish(const SummaryParts& parts, const Look& look); // host and ratings
    void hide(bool animated) override;

protected:
    void hideComponents() override;
    void showHost(GameSession::EndGameReason reason);
    void showRatings(); // only where the settings name an address for them
    engine::Routine revealResultToRate(int finalScore, int highScore, int topScoreToday);

    engine::Ref<engine::Image> host;

private:
    void ratingBegan();
    engine::Ref<MatchScoreSummaryRatingView> ratingView;
    bool isRating = false; // somebody is writing: nothing leaves by itself
};
