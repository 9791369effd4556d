// The results of a Merge Game round: the score, what stars and seconds made of it, and the sum.
#pragma once
#include "games/match3/mergegame/MergeGameSession.hpp"
#include "games/match3/round/MatchSummaryView.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Animator;
}

class MergeScoreSummaryView : public MatchSummaryView {
public:
    using Item = Anims::Item;

    engine::Ref<engine::Animator> dialogAnimator; // of the host: "TriggerHappy", "TriggerSad"
    std::vector<Item> stars, litStars;
    Label bonusLabel, bonusValue;
    Label starsDetail, timeDetail; // behind their rows' names

    // Switch the summary's object on first. The bests may already include this round's score.
    void Show(IGameControllerDelegate* del, GameSession::EndGameReason reason, const MergeGameSession& session,
              int finalScore, int numStars, int highScore, int topScoreToday);

protected:
    void hideComponents() override;
    float rowTime(const Label& row) const override // both bests come at once
    {
        return row == dayScoreLabel ? 0 : MatchSummaryView::rowTime(row);
    }

private:
    void write(const MergeGameSession& session, int finalScore, int numStars);
    engine::Routine showFull(int finalScore, int numStars, int highScore, int topScoreToday);
    void showStars(int numStars);
};
