// The end of a Marble round: first what chains, combos, gap shots and the path have brought, then the score.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"
#include <array>

class MarbleGameSession;

class MarbleScoreSummaryView : public ScoreSummaryView {
public:
    struct Stat {
        Object row;
        Label value;
    };
    std::array<Stat, 4> stats; // chains, combos, gap shots, path

    void showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason, const MarbleGameSession& session,
                      int finalScore, int highScore, int topScoreToday);
    void setTitle(GameSession::EndGameReason reason) override; // one for all ends: the banner has told them apart

protected:
    void hideComponents() override;

private:
    engine::Routine showSequence(int finalScore, int highScore, int topScoreToday);
};
