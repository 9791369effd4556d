// How far the round's goal has come. Board and tiles tell it what happens; it tells the round each step and each
// subgoal that is done.
#pragma once
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameGrid.hpp"

class MatchGoalInstance : public engine::Object {
public:
    using Vec3 = engine::Vec3;
    using PowerupType = MatchShapeModel::PowerupType;

    static MatchGoalInstance& Instance() { return *current.get(); } // of the running round

    const MatchGoalModel* model = nullptr;

    struct Subgoal {
        const MatchGoalModel::SubGoal* goal = nullptr;
        MatchShapeModel::Type randomType = MatchShapeModel::Type::Unknown; // if it asks for a colour
        const MatchShapeModel* tile = nullptr;                             // what it counts
        bool isActive = true;                                              // the board has what it asks for
        int progress = 0, count = 0;                                       // so far, and in all
        int startCount = 0;                                                // what spreads adds to the count
        int collected = 0;                                                 // also of what has spread
        int left() const { return count - progress; }
        bool isComplete() const { return !isActive || left() <= 0; }
    };
    std::vector<Subgoal> subgoals; // in the goal's order

    void setModel(IMatchScoringDelegate* newScoreDel, const MatchGoalModel& newModel, MatchGameGrid& newGameGrid);
    void reset();           // for a new round; draws the colours from the match stream
    void setupTileCounts(); // once the board is full

    // ---- what happens

    void trackCollect(Vec3 pos, const MatchShapeModel& tile);
    void trackDamage(Vec3 pos, const MatchShapeModel& tile);
    void trackBroken(Vec3 pos); // a bubble
    void trackPowerup(PowerupType powerupType, Vec3 pos);
    void trackFallingTile(const MatchTile& tile, MatchCell newGridPos);
    bool trackSpawnedTile(Vec3 pos, const MatchShapeModel& tile); // false: no more of them are wanted
    void trackCreeperSpawn(const MatchGameGrid& grid);

    // ---- how it stands

    bool isActiveGoalTile(const MatchShapeModel& tile) const; // one that is still wanted
    bool isOutOfMoves(int moves) const;
    bool isComplete() const;
    static bool matchesPowerupClass(PowerupType pupType, PowerupType classType, bool strict);
    MatchAudioModel& sounds() const { return *gameGrid->audioModel; }

private:
    bool isOpen(const Subgoal& subgoal) const; // it counts now
    void step(Subgoal& subgoal, Vec3 pos, const MatchShapeModel* tile = nullptr);
    void report(const Subgoal& subgoal, int len, Vec3 pos, const MatchShapeModel* tile);
    int indexOf(const Subgoal& subgoal) const { return int(&subgoal - subgoals.data()); }

    static inline engine::Static<engine::Ref<MatchGoalInstance>> current;
    engine::Ref<MatchGameGrid> gameGrid;
    engine::Ref<IMatchScoringDelegate> scoreDelegate;
};
