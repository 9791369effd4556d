// What the player must achieve on a board, and within how many moves. Read-only while it is played.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"

struct MatchGoalModel {
    enum class Type : int {
        CollectRandomTile,
        CollectSpecificTile,
        PowerupClass,
        Powerup,
        BreakAny,
        BreakOverlay,
        AccumulateRandomTile,
        AccumulateSpecificTile,
        SpawnTile
    };
    enum class ScoreType : int {
        ObjectiveSmall,
        ObjectiveMedium,
        ObjectiveLarge,
        Ladder1,
        Ladder2,
        Ladder3,
        Ladder4,
        Ladder5,
        Ladder6
    };

    struct SubGoal {
        Type type = Type::CollectRandomTile;
        MatchShapeModel::Type tileType = MatchShapeModel::Type::Unknown;
        MatchShapeModel::PowerupType powerupType = MatchShapeModel::PowerupType::None;
        int countSwap = -1, countTap = -1; // below 0: as many as the board holds
        ScoreType scoreType = ScoreType::ObjectiveSmall;
        bool blockedByOtherGoal = false; // until `blockingGoal` is complete
        int blockingGoal = 0;

        int getCount() const;
        bool shouldShowTile() const;
        bool shouldShowPowerup() const;
        bool isEndless() const;     // counts until the moves run out
        bool isObjective() const;   // what the board itself was given to break or to collect
        bool isCombination() const; // two specials joined: its counter fills the panel
    };

    std::string name;
    int moveLimitSwap = 50, moveLimitTap = 50;   // 0: no limit
    float timeLimit = 0;                         // seconds; 0: no limit
    int adjustSwapTiles = 0, adjustTapTiles = 0; // changes to the number of colours
    bool allowMultiEntry = true, allowEasyMode = true;
    std::vector<SubGoal> subgoals;

    int getMoveLimit() const;
};

struct MatchGoalBattleModel : MatchGoalModel {
    MatchShapeModel::Sprite battleEnemyIcon = nullptr;
};
struct MatchGoalLadderModel : MatchGoalModel {
    int tilesInLadder = 3;
};

struct MatchGoalModelSet {
    std::vector<const MatchGoalModel*> goals;

    const MatchGoalModel* firstGoal() const { return goals.empty() ? nullptr : goals.front(); }
    static bool isValidBoard(const MatchGoalModel& goal, bool isMultiEntry, bool isEasyMode);
    // One draw from the match stream, whatever the mode. All goals are taken if none fits the mode.
    const MatchGoalModel* randomGoal(bool isMultiEntry, bool isEasyMode) const;
};
