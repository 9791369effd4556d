// The score of a Merge Game round: only goal blocks and combos bring points. At the end of a completed goal the stars
// multiply them, and the seconds left come on top.
#pragma once
#include "games/match3/round/MatchRoundSession.hpp"
#include <array>

class MatchGameGrid;
class MatchGoalInstance;

class MergeGameSession : public MatchRoundSession {
public:
    MergeGameSession() : MatchRoundSession("MergeGameSession") {}

    // Goal blocks collected by one tap, and the bonus for so many.
    std::array<int, 4> comboLengths{5, 10, 15, 20};
    std::array<float, 4> comboLengthScores{10, 25, 50, 100};
    std::array<float, 3> starMultipliers{2, 3, 4};
    float scorePtsObjectiveSm = 0, scorePtsObjectiveMd = 0, scorePtsObjectiveLg = 0; // a step; computed for each round
    float scorePtsObjectiveDone = 0;                                                 // all goals
    float scorePtsTimeRemain = 1, scorePtsTimeScale = 10;
    float targetBaseScore = 1200; // shared out among all steps of a goal
    // What specials bring to the star bar.
    float scorePtsRocket = 2, scorePtsBomb = 2, scorePtsSpinner = 6;
    float scorePtsRocketDouble = 5, scorePtsRocketTriple = 6, scorePtsDoubleBomb = 6, scorePtsSpinnerRocket = 4,
          scorePtsSpinnerBomb = 5, scorePtsDoubleSpinner = 16;

    int objectiveTileTotal = 0; // steps of the round's goal
    float scoreFromTime = 0, scoreFromCompletion = 0;

    // Of the running turn.
    int comboCount = 0;
    float baseComboScore = 0;
    bool isComboTime = false;

    void resetScore() override;
    int nextStage(); // up to the limit
    float ScorePtsPerSecond() const { return scorePtsTimeRemain * scorePtsTimeScale; }

    // Initializes the points of a goal's steps: how many each is worth in this round. Call it when the board is full
    // and the goal's counts are known.
    void InitialzeGoalPoints(const MatchGoalInstance& goal, const MatchGameGrid& grid);
    float getScoreForObjective(ScoreType type) const;

    // A step of a goal; a fire that has spread is worth little. The first of a turn counts once, all others twice.
    float scoreObjective(ScoreType type, bool isInitialGoalComplete);
    void setComboActive(bool isActive);             // off: the turn is over
    void scoreSubgoalComplete() { countSubgoal(); } // which brings no points
    float scoreObjectiveComplete();

    // The share of the star bar that a special fills.
    float calculatePowerupBarProgress(PowerupType type, int maxPowerups) const;
    float getStarMultiplier(int starCount) const; // 0 without stars
    float scoreStarMultiplier(int starCount);
    float scoreBonusTime(float timeRemain);

    void describe(engine::Description& values) const override;

private:
    float pointsFor(int count, float scalar) const;
};
