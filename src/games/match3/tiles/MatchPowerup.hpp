// A special that has gone off: carries out its effect on the board, which counts as busy meanwhile. Bolts send charges,
// bombs clear a square, atoms take all tiles of a colour, or turn them into specials, or take everything.
#pragma once
#include "games/match3/board/MatchGameGrid.hpp"

class DestroyFuse;
class MatchAudioModel;
class TendrilView;

class MatchPowerup : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    using PowerupType = MatchShapeModel::PowerupType;
    using Type = MatchShapeModel::Type;
    using RefillLength = MatchGameGrid::RefillLength;

    MatchShapeModel::Template templateAnimateAtomToMid; // of two atoms: flies to the middle, with a path below it

    // `pos` is where it shows, `cell` where it acts. `tileA` has fired; `tileB` is the other one of a combination.
    void spawn(MatchGameGrid& newGrid, Vec3 pos, MatchCell cell, Type tileType, PowerupType powerupType,
               MatchTile& tileA, MatchTile* tileB);
    static float windUpTime(PowerupType powerupType); // until it goes off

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

    engine::Routine run(Type tileType, PowerupType powerupType);
    engine::Routine fireTriple();
    engine::Routine explode(PowerupType powerupType);
    engine::Routine spin(Type seekType);
    engine::Routine spinInto(Type seekType, bool isBomb);
    engine::Routine spinAll();
    engine::Routine animateAtomToMid();
    engine::Routine spinAndClearColumn(int col);
    void fireSingle(PowerupType powerupType);
    void fireDouble();
    void sendCharge(MatchCell cell, Anims::SlideDir dir, bool isWeak = false);

    template <class Work> void forEachMatch(Type seekType, Work work);
    Type reachFor(Type seekType);
    void clearTendrils();
    void letGo();

    engine::Ref<MatchGameGrid> grid;
    engine::Ref<MatchAudioModel> audioModel;
    MatchCell gridPos{noCell};
    Source tileA, tileB;
    std::vector<MatchCell> held; // by an atom
    std::vector<engine::Ref<TendrilView>> tendrilList;
};
