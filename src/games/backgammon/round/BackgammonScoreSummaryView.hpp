// The end of a race: first what was achieved in it, with the moves running down their bar once more, then the score.
#pragma once
#include "frame/session/BestScores.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "games/backgammon/round/BackgammonScoreView.hpp"

class BackgammonScoreSummaryView : public ScoreSummaryView {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Color = engine::Color;

    Object statsWindow;                           // all of what was achieved
    Ref<BackgammonScoreView> backgammonScoreView; // for the colours of medals and tiers
    Label moveBonusValue, moveBonusLabel;
    float customAnimSpeed = 0.25f;

    Object statParentCap, statParentBlock, statParentGoals, statParentMoves;
    Label labelCaps, labelBlocks, labelGoals, labelMoves;
    Ref<engine::Slider> imageProgress; // drains as in play
    Ref<engine::Graphic> imageBarRemaining;
    Object progressFx;            // while the moves have earned a bonus
    Color colorNormal, colorFire; // so has their number this colour
    BackgammonScoreView::Medals moveBarMedals;
    float medalSize = 13;
    float moveBarColorLerpSeconds = 0.05f, moveBarFillTimeSeconds = 1;

    void showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                      const BackgammonGameSession& game, int finalScore, const BestScores& best);

protected:
    void hideComponents() override;

private:
    void setLabels(const BackgammonGameSession& game, int finalScore, const BestScores& best);
    engine::Routine showSequence(int finalScore, BestScores best);
    engine::Routine showWindow();
    engine::Routine showStats();
    engine::Routine runDownBar();
    void lightMedal(int tier); // -1: none

    int totalMoves = 0;
    bool isProgressFxNeeded = false;
};
