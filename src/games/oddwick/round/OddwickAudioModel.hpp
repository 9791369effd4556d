// The sounds of a round on the lawn.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class OddwickTile;
struct OddwickTileModel;
class OddwickTileSet;

class OddwickAudioModel : public RoundAudioModel {
public:
    // The first until the first move, the second from then on; long rounds have one of their own throughout.
    Sound pregameMusic, music, music4m;
    Sounds tileSpawn, tileLanded;
    Sounds tileMergByRank; // by the rank that comes out of the join
    // The joins that make other pieces: some have a sound of their own.
    std::vector<const OddwickTileModel*> tileSpecificModels;
    Sounds tileSpecificSounds;
    Sound tilePickup, tileDropToHopper, tileBlocked, tileLandedSlime, tileDamage, tileMergeDefault, tileCollect,
        tileVictory, bombUsed, starUsed, undo;
    Sound timesUp;

    void playTileLanded(const OddwickTile& tile);
    void playTileCreated(const OddwickTile& tile); // by a join
};

OddwickAudioModel& addOddwickSounds(engine::SceneObject& system, const OddwickTileSet& models);
