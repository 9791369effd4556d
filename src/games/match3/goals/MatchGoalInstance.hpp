// How far the round's goal has come. Board and tiles tell it what happens; it tells the round each step and each
// subgoal that is done.
#pragma once
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchDelegates.hpp"
#include "games/match3/board/MatchGameGrid.hpp"

class MatchGoalInstance : public engine::Object {
public:
    using Vec3 = engine::Vec3;
    using PowerupType = MatchShapeModel::PowerupType;

    // Of the running round; none before the first.
    static MatchGoalInstance* Instance() { return current->get(); }

    const MatchGoalModel* model = nullptr;
    engine::Ref<MatchAudioModel> audioModel;

    struct Subgoal {
        const MatchGoalModel::SubGoal* goal = nullptr;
        MatchShapeModel::Type randomType = MatchShapeModel::Type::Unknown; // if it asks for a colour
        int objective = -1;                    // which of the board's own it is about, if any
        const MatchShapeModel* tile = nullptr; // what it counts
        bool isActive = true;                  // the board has what it asks for
        int progress = 0, count = 0;           // so far, and in all
        int startCount = 0;                    // what spreads adds to the count
        int collected = 0;                     // also of what has spread
        int left() const { return count - progress; }
    };
    std::vector<Subgoal> subgoals; // in the goal's order
    int subgoalActiveSum = 0;
    std::vector<const MatchShapeModel*> objectiveModels; // of the start board
    const MatchShapeModel* spawnModel = nullptr;

    void setModel(IMatchScoringDelegate* newScoreDel, const MatchGoalModel& newModel, MatchGameGrid& newGameGrid);
    void reset(); // for a new round; draws the colours from the match stream
    void setupTileCounts(const std::vector<int>& newObjs, int newOverlays,
                         const std::vector<const MatchShapeModel*>& newObjectiveModels,
                         const MatchShapeModel* newSpawnModel); // once the board is full

    // ---- what happens

    static void TrackCollect(Vec3 pos, const MatchShapeModel& tile);
    static void TrackDamage(Vec3 pos, const MatchShapeModel& tile);
    void trackCollect(Vec3 pos, const MatchShapeModel& tile);
    void trackDamage(Vec3 pos, const MatchShapeModel& tile);
    void trackBroken(Vec3 pos, const MatchGridOverlay& overlay);
    void trackBroken(Vec3 pos, const MatchShapeModel& tile);
    void trackPowerup(PowerupType powerupType, Vec3 pos);
    void trackFallingTile(const MatchTile& tile, MatchCell newGridPos);
    bool trackSpawnedTile(Vec3 pos, const MatchShapeModel& tile); // false: no more of them are wanted
    void trackCreeperSpawn(const MatchGameGrid& grid);

    // ---- how it stands

    bool isSubgoalComplete(int which) const;
    int getSubgoalCount(int which) const;
    bool isActiveGoalTile(const MatchShapeModel& tile) const; // one that is still wanted
    bool isOutOfMoves(int moves) const;
    bool isComplete(int moves) const;
    bool timeElapsed(float elapsedTime) const;
    static bool matchesPowerupClass(PowerupType pupType, PowerupType classType, bool strict);

private:
    bool isBlocked(const Subgoal& subgoal) const;
    bool isOpen(const Subgoal& subgoal) const { return subgoal.isActive && !isBlocked(subgoal); }
    void updateSubgoalCounts();
    void collect(Subgoal& subgoal, Vec3 pos, const MatchShapeModel& tile, int target);
    void step(Subgoal& subgoal, Vec3 pos, const MatchShapeModel* tile, int target); // the end, too, at the target
    void report(const Subgoal& subgoal, int len, Vec3 pos, const MatchShapeModel* tile);
    void play(const Sound& sound) const;
    int indexOf(const Subgoal& subgoal) const { return int(&subgoal - subgoals.data()); }

    static inline engine::Static<engine::Ref<MatchGoalInstance>> current;
    engine::Ref<MatchGameGrid> gameGrid;
    engine::Ref<IMatchScoringDelegate> scoreDelegate;
    std::vector<int> objectiveCounts;
    int objectiveCountTotal = 0, overlayCount = 0;
};
