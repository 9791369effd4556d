// How far the round's goal has come. Board and tiles tell it what happens; it tells the round each step and each
// subgoal that is done.
#pragma once
#include "games/match3_engine/MatchAudioModel.hpp"
#include "games/match3_engine/MatchDelegates.hpp"
#include "games/match3_engine/MatchGameGrid.hpp"

class MatchGoalInstance : public engine::Object {
public:
    using Vec3 = engine::Vec3;
    using PowerupType = MatchShapeModel::PowerupType;

    // Of the running round; none before the first.
    static MatchGoalInstance* Instance() { return current->get(); }

    const MatchGoalModel* model = nullptr;
    engine::Ref<MatchAudioModel> audioModel;

    // For each subgoal, in the goal's order.
    std::vector<MatchShapeModel::Type> randomTypes;
    std::vector<int> subgoalProgress, subgoalCounts, subgoalStartCounts, subgoalNumCollected;
    std::vector<bool> subgoalActive;
    std::vector<const MatchShapeModel*> subgoalTypes; // what it counts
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
    using Type = MatchGoalModel::Type;
    const MatchGoalModel::SubGoal& subgoal(int which) const { return model->subgoals[std::size_t(which)]; }
    int count() const { return int(model->subgoals.size()); }
    bool isBlocked(int which) const;
    bool counts(int which, const MatchShapeModel& tile) const; // a specific tile
    int styleCount(int which) const { return subgoal(which).getCount(); }
    void updateSubgoalCounts();
    void step(int which, Vec3 pos, const MatchShapeModel* tile, int target); // with the end, if it reaches the target
    void report(int which, int len, Vec3 pos, const MatchShapeModel* tile);
    void play(const Sound& sound) const;

    static inline engine::Static<engine::Ref<MatchGoalInstance>> current;
    engine::Ref<MatchGameGrid> gameGrid;
    engine::Ref<IMatchScoringDelegate> scoreDelegate;
    std::vector<int> objectiveCounts;
    int objectiveCountTotal = 0, overlayCount = 0;
};
