// The sounds of a round on the lawn.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class OddwickTile;

class OddwickAudioModel : public RoundAudioModel {
public:
    // The first until the first move, the second from then on; long rounds have one of their own throughout.
    Sound pregameMusic, music, music4m;
    Sounds tileSpawn, tileLanded;
    Sounds tileMergByRank; // by the rank that comes out of the join
    Sound tilePickup, tileDropToHopper, tileBlocked, tileLandedSlime, tileDamage, tileMergeDefault, tileCollect,
        tileVictory, bombUsed, starUsed, coinMerged, undo;
    Sound timesUp;

    void playTileLanded(const OddwickTile& tile);
    void playTileCreated(const OddwickTile& tile, int ranks); // so many were swept up: a run up to its own sound
};

OddwickAudioModel& addOddwickSounds(engine::SceneObject& system);
