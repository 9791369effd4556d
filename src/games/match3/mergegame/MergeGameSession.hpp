// The score of a Merge Game round: only goal blocks and combos bring points. At the end of a completed goal the stars
// multiply them, and the seconds left come on top.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/match3/goals/MatchGoalModel.hpp"

class MatchGameGrid;
class MatchGoalInstance;

class MergeGameSession : public GameSession {
public:
    using PowerupType = MatchShapeModel::PowerupType;

    MergeGameSession() : GameSession("MergeGameSession") {}

    static constexpr float ScorePtsPerSecond = 10; // left
    float pointsForStep = 0;                       // of the round's goal
    float scoreFromTime = 0;

    int stage = 0; // moves made, up to the limit
    int stageMax = 50;
    int goalCount = 3, goalsScored = 0;

    // Of the running turn.
    int comboCount = 0;       // goal blocks collected
    float baseComboScore = 0; // the bonus for so many
    bool isComboTime = false;

    void setDefaultParams();
    void setGoal(const MatchGoalModel& model);
    void resetScore() override;

    // Initializes the points of a goal's steps: how many each is worth in this round. Call it when the board is full
    // and the goal's counts are known.
    void InitialzeGoalPoints(const MatchGoalInstance& goal, const MatchGameGrid& grid);

    // A step of a goal; a fire that has spread is worth little. The first of a turn counts once, all others twice.
    void scoreObjective(bool isSpreadFire);
    void endTurn();

    // The share of the star bar that a special fills.
    static float calculatePowerupBarProgress(PowerupType type, int maxPowerups);
    static float getStarMultiplier(int starCount); // 1 without stars
    void scoreStarMultiplier(int starCount) { score *= getStarMultiplier(starCount); }
    void scoreBonusTime(float timeRemain);

    void describe(engine::Description& values) const override;
};
