// The score of a Match Game round, told by where it comes from: the parts always add up to it.
#pragma once
#include "games/match3/round/MatchBoosterView.hpp"
#include "games/match3/round/MatchRoundSession.hpp"

class MatchGameSession : public MatchRoundSession {
public:
    MatchGameSession() : MatchRoundSession("MatchGameSession") {}

    // ---- what it pays

    // For each tile of a tapped group, more from so many tiles on.
    float scorePtsFill1 = 10, scorePtsFill2 = 15, scorePtsFill3 = 20, scorePtsFill4 = 25;
    int fillLen1 = 5, fillLen2 = 7, fillLen3 = 9;
    float scorePtsRun3 = 10, scorePtsRun4 = 20, scorePtsRun5 = 50;       // a line
    float scorePtsCross3 = 30, scorePtsCross4 = 40, scorePtsCross5 = 60; // each tile of lines that cross
    // Specials that go off.
    float scorePtsRocketX = 50, scorePtsRocketY = 50, scorePtsRocketDouble = 250, scorePtsRocketTriple = 500;
    float scorePtsBomb = 75, scorePtsDoubleBomb = 750;
    float scorePtsSpinner = 150, scorePtsSpinnerBomb = 1500, scorePtsSpinnerRocket = 1250, scorePtsDoubleSpinner = 2000;
    // Goals: each step, each subgoal (all together are worth the same, however many there are), and the whole.
    float scorePtsObjectiveSm = 0, scorePtsObjectiveMd = 0, scorePtsObjectiveLg = 0;
    float scorePtsLadder1 = 100, scorePtsLadder2 = 50, scorePtsLadder3 = 40, scorePtsLadder4 = 30, scorePtsLadder5 = 20,
          scorePtsLadder6 = 10;
    float scorePtsSubgoal3 = 1000, scorePtsSubgoal2 = 1500, scorePtsSubgoal1 = 3000, scorePtsObjectiveDone = 1000;
    float scorePtsExtraMoves = 100; // each that is left then
    float scorePtsBoosterRow = 400, scorePtsBoosterCol = 400, scorePtsBoosterCell = 200;
    int boostMax = 1; // boosters of each kind

    // ---- how it stands

    // Where the points come from.
    float scoreFromClear = 0, scoreFromPups = 0;
    float scoreFromComboPups = 0; // joined specials, and all that go off after them in the same turn
    float scoreFromGoal = 0, scoreFromBonusMove = 0, scoreFromBonusBoost = 0;

    int boostRemainRow = 1, boostRemainCol = 1, boostRemainCell = 1;
    bool boostScored1 = false, boostScored2 = false, boostScored3 = false; // a column, a cell, a row

    void resetScore() override;
    int nextStage() { return ++stage; }
    void setComboActive(bool isActive) { isComboTime = isActive; }

    float getScoreForObjective(ScoreType type) const;

    // Each adds its points and returns them.
    float scoreObjective(int len, ScoreType type);
    float scoreSubgoalComplete(int activeSubgoals);
    float scoreObjectiveComplete(); // all of them
    float scoreMoveBonus(int len);
    float scoreFill(int len);
    float scoreRun(int len);
    float scoreCross(int len);
    float scorePowerup(PowerupType powerupType);
    float scoreBooster(MatchBoosterView::Type which);
    void useBooster(MatchBoosterView::Type which);

    void describe(engine::Description& values) const override;

private:
    float add(float points, float& part);
    bool isComboTime = false;
};
