// The results of a Match Game round: stars for the goals, the moves left as pips that turn into points, then the score.
#pragma once
#include "games/match3/matchgame/MatchScoreSummaryBonusView.hpp"
#include "games/match3/round/MatchSummaryView.hpp"

class MatchScoreSummaryView : public MatchSummaryView {
public:
    engine::Ref<MatchScoreSummaryBonusView> bonusView;
    engine::Ref<MatchScoreSummaryStatView> statsView; // optional: instead of a missing bonus view
    engine::Ref<engine::Image> host;
    const engine::Sprite *hostHappy = nullptr, *hostWorried = nullptr;
    // The window grows from this size.
    float windowScaleMin = 0, windowScaleDelay = 0, windowScaleTime = 0.6f;
    Anims::Modes windowScaleMode = Anims::Modes::None;
    engine::Curve windowScaleCurve;
    float animSpeedFast = 0.15f; // of the score window
    float animSpeedRow = 0.3f;   // from one row to the next

    // Switch the summary's object on first. The bests may already include this round's score.
    void showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason, const MatchGameSession& game,
                      int finalScore, int highScore, int topScoreToday);

private:
    float rowTime(const Label& row) const override;
    engine::Routine revealWindow() override;
    engine::Routine reveal(int finalScore, int highScore, int topScoreToday);
};
