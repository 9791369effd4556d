// The end of a Marble round: first what chains, combos, gap shots and the path have brought, then the score.
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"

class MarbleGameSession;

class MarbleScoreSummaryView : public ScoreSummaryView {
public:
    Object statsWindow;                                                     // holds these:
    Object statParentChain, statParentCombo, statParentGap, statParentPath; // the figures of the round
    Label chainScoreLabel, comboScoreLabel, gapScoreLabel, pathScoreLabel;  // and what each has brought
    float customAnimSpeed = 0.25f;                                          // in place of animSpeed

    void showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason, const MarbleGameSession& session,
                      int finalScore, int highScore, int topScoreToday);
    void setTitle(GameSession::EndGameReason reason) override;     // one for all ends: the banner has told them apart
    void setTitle(GameSession::EndGameReason reason, int strikes); // or each its own

protected:
    void hideComponents() override;
    engine::Routine revealWindow() override;

private:
    void setLabels(const MarbleGameSession& session, int finalScore, int highScore, int topScoreToday);
    engine::Routine showStats();
    engine::Routine showSequence(bool shouldShowStats, int finalScore, int highScore, int topScoreToday);
};
