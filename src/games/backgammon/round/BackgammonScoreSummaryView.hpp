// The end of a race: first what was achieved in it, with the moves running down their bar once more, then the score.
#pragma once
#include "core/helpers/Colors.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "games/backgammon/round/BackgammonScoreView.hpp"

class BackgammonScoreSummaryView : public ScoreSummaryView {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Color = engine::Color;

    float customAnimSpeed = 0.25f; // of every row

    // ---- what was achieved
    Object statsWindow; // all of it
    Object statParentCap, statParentBlock, statParentGoals, statParentMoves;
    Label labelCaps, labelBlocks, labelGoals, labelMoves;

    // ---- the moves, which run down their bar
    Ref<BackgammonScoreView> backgammonScoreView; // has the colours of medals and tiers
    Label labelProgressTitle;                     // optional
    Ref<engine::Slider> imageProgress;            // in moves
    Ref<engine::Graphic> imageBarRemaining;
    BackgammonScoreView::Medals moveBarMedals;
    float medalSize = 13;
    float moveBarFillTimeSeconds = 1, moveBarColorLerpSeconds = 0.05f; // of all of it; from tier to tier
    // When they have earned a bonus, and left no more of the bar than this, the effect shows, and their number burns.
    float progressFxThreshold = 0.8f;
    Object progressFx;
    Color colorNormal, colorFire = Colors::orangeLt();

    // ---- the score
    Label moveBonusValue, moveBonusLabel;

    void showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                      const BackgammonGameSession& game, int finalScore, int scoreFromTime, int scoreFromMoves,
                      int highScore, int topScoreToday);

protected:
    void hideComponents() override;

private:
    void setLabels(const BackgammonGameSession& game, int finalScore, int scoreFromTime, int scoreFromMoves,
                   int highScore, int topScoreToday);
    void setTotalMovesBar(const BackgammonGameSession& game);
    engine::Routine showSequence(int finalScore, int highScore, int topScoreToday);
    engine::Routine showWindow();
    engine::Routine showStats();
    engine::Routine runDownBar();
    void lightMedal(int tier, Color later); // -1: none
    engine::Routine showScores(int finalScore, int highScore, int topScoreToday);

    float progressMax = 1; // the part of the bar that the moves have left
    BackgammonGameSession::Tiers moveTiers{};
    bool isProgressFxNeeded = false;
    GameSession::EndGameReason endGameReason{};
    Color startBarColor, targetBarColor;
    float timeBarColorStarted = 0;
};
