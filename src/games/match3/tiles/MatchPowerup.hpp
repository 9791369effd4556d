// A special that has gone off: carries out its effect on the board, which counts as busy meanwhile. Bolts send charges,
// bombs clear a square, atoms take all tiles of a colour, or turn them into specials, or take everything.
#pragma once
#include "games/match3/board/MatchDelegates.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/tiles/MatchFlight.hpp"

namespace engine {
class Animator;
}
class DestroyFuse;
class MatchAudioModel;
class MatchTile;
class TendrilView;

class MatchPowerup : public engine::Component, public MatchFlight {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using PowerupType = MatchShapeModel::PowerupType;
    using Type = MatchShapeModel::Type;
    using RefillLength = MatchGameGrid::RefillLength;

    // Set on each template.
    engine::Ref<engine::Animator> animator; // optional: plays `animName` when it acts
    std::string animName = "Fire";
    bool positionAtGridCenter = false; // shows in the middle of the board, wherever it acts
    // How long it winds up: any, a bolt with a bomb, a bomb.
    float mergeDelayTime = 0, tripleBoltDelayTime = 1, bombPopDelayTime = 0;
    RefillLength bombRefillDelay = RefillLength::Long;

    // Atoms: they reach for their tiles, hold them, and take them; specials that they make go off one by one.
    float minLifeTime = 0; // a double one needs longer than its last column takes
    float tendrilSeekTime = 0.3f, tendrilStartTimeVariance = 0.9f;
    float spinAnimDelay = 0.5f, spinPopDelayTime = 0.2f;
    bool delaySpawnedTiles = false; // specials are made only after `spinAnimDelay`
    // Two atoms: column by column, each held for a while.
    float spinSpinStartDelay = 0.05f, spinSpinColPrepDelay = 0.05f, spinSpinPopDelay = 0.7f;
    // First they fly to the middle as one, which has its path below it.
    MatchShapeModel::Template templateAnimateAtomToMid;
    bool autoDisableTemplate = false;                 // it goes on arrival, not when its fuse says so
    float pathOffsetStart = 100, pathOffsetEnd = 100; // how far the path swings out at its ends

    // `pos` is where it shows, `cell` where it acts. `tileA` has fired; `tileB` is the other one of a combination.
    void spawn(MatchGameGrid& newGrid, IMatchScoringDelegate* scoring, Vec3 pos, MatchCell cell, Type tileType,
               PowerupType powerupType, MatchTile& tileA, MatchTile* tileB = nullptr);

protected:
    void created() override;

private:
    // A tile that had to do with it. Its object may by now be another tile elsewhere.
    struct Source {
        engine::Ref<MatchTile> tile;
        int use = 0;
        MatchCell cell{noCell};
    };
    static Source sourceOf(MatchTile* tile);
    MatchTile* heldTile(const Source& source) const; // none if the board doesn't hold it any more
    void clearSources(RefillLength refill);
    void removeSources(RefillLength refill);
    void hideSources() const; // two atoms, or one with another special, are shown as one
    void playAnimation() const;
    void finish();
    void leave(); // atoms hide themselves

    engine::Routine run(Type tileType, PowerupType powerupType);
    engine::Routine fireTriple();
    engine::Routine explode(int radius, bool bigShake);
    engine::Routine spin(Type seekType, bool addRockets, bool addBombs);
    engine::Routine spinAll();
    engine::Routine animateAtomToMid();
    engine::Routine spinAndClearColumn(int col);
    void beginSpinSpinAnim(MatchCell cell);
    void removeOrTrigger(MatchCell cell);
    bool isSourceCell(MatchCell cell) const; // holds one of the two atoms
    void fireSingle(PowerupType powerupType);
    void fireDouble();
    void spawnRocketActor(PowerupType type, Vec3 pos, MatchCell cell, Anims::SlideDir dir);

    template <class Work> void forEachMatch(Type seekType, Work work);
    void reachFor(const MatchTile& tile);
    void clearTendrils();

    engine::Ref<MatchGameGrid> grid;
    engine::Ref<MatchAudioModel> audioModel;
    engine::Ref<DestroyFuse> fuse;
    MatchCell gridPos{noCell};
    Source tileA, tileB;
    std::vector<Source> spawnedTiles;
    std::vector<engine::Ref<TendrilView>> tendrilList;
    int totalRockets = 0; // tells its charges apart
};

// A sign with a picture for either side. It doesn't turn yet.
class MatchPowerupSignView : public engine::Component {
public:
    engine::Ref<engine::SceneObject> parentLeft, parentRight;
    float spinTime = 0.5f;
    Anims::Modes spinMode = Anims::Modes::Spring;
    engine::Curve spinCurve;

    void showSide(bool, bool) {} // the right one? animated?
};
