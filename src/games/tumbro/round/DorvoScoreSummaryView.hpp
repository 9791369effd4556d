// The end of a Tumbro round: the score at once, then the bests, where a new one falls into the place of the old.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"

class DorvoScoreSummaryView : public ScoreSummaryView {
public:
    DorvoScoreSummaryView() { showsOldBests = true; }

    void show(IGameControllerDelegate* del, GameSession::EndGameReason reason, int finalScore, int scoreFromStage,
              int stage, int highScore, int topScoreToday) override;

private:
    engine::Routine reveal(int finalScore, int highScore, int topScoreToday);
};
