// The end of a race: first what was achieved in it, with the moves running down their bar once more, then the score.
#pragma once
#include "core/helpers/Colors.hpp"
#include "frame/summary/ScoreSummaryView.hpp"
#include "games/backgammon/round/BackgammonScoreView.hpp"

class BackgammonScoreSummaryView : public ScoreSummaryView {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Color = engine::Color;

    Object statsWindow;                           // all of what was achieved
    Object scoreWindow;                           // optional: what holds the rows below it
    Ref<BackgammonScoreView> backgammonScoreView; // for the colours of medals and tiers
    Label moveBonusValue, moveBonusLabel;
    float customAnimSpeed = 0.25f;
    float inputDelayMax = 0.5f; // seconds in which nobody can have meant the buttons

    Object statParentCap, statParentBlock, statParentGoals, statParentMoves;
    Label labelCaps, labelBlocks, labelGoals, labelMoves;
    Label labelProgressTitle;          // optional
    Ref<engine::Slider> imageProgress; // drains as in play
    Ref<engine::Graphic> imageBarRemaining;
    Object progressFx;                                 // when the moves have earned a bonus,
    float progressFxThreshold = 0.8f;                  // and left no more of the bar than this
    Color colorNormal, colorFire = Colors::orangeLt(); // of their number: so it has the latter
    BackgammonScoreView::Medals moveBarMedals;
    float medalSize = 13;
    float moveBarColorLerpSeconds = 0.05f, moveBarFillTimeSeconds = 1;

    void showAnimated(IGameControllerDelegate* del, GameSession::EndGameReason reason,
                      const BackgammonGameSession& game, int finalScore, int scoreFromTime, int scoreFromMoves,
                      int highScore, int topScoreToday);
    void saveGame() override;
    void newGame() override;
    void exitGame() override;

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
    bool isInputOpen() const;

    float inputDelayUntil = 0;
    int totalMoves = 0;
    float progressMax = 1; // the part of the bar that the moves have left
    BackgammonGameSession::Tiers moveTiers{};
    bool isProgressFxNeeded = false;
    GameSession::EndGameReason endGameReason{};
    Color startBarColor, targetBarColor;
    float timeBarColorStarted = 0;
};
