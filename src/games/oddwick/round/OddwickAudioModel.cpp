/*
 * Chooses the sounds for pieces that land or come out of a join, and loads the whole set for a
 * round. addOddwickSounds() fills the fields that the two play methods read, so it has to run
 * before them.
 */
#include "games/oddwick/round/OddwickAudioModel.hpp"
#include "engine/sound/Audio.hpp"
#include "frame/Sounds.hpp"
#include "games/oddwick/board/OddwickTile.hpp"
#include <algorithm>

using Kind = OddwickTileModel::Type;

void OddwickAudioModel::playTileLanded(const OddwickTile& tile)
{
    if (tile.isA(Kind::Wanderer) || tile.isA(Kind::Jumper))
        Play(tileLandedSlime);
    else
        Play(tileLanded);
}

void OddwickAudioModel::playTileCreated(const OddwickTile& tile)
{
    // The two vectors run in parallel: the position of the model in tileSpecificModels is the
    // index of its sound in tileSpecificSounds. A model that isn't listed gets the default sound.
    const auto own = std::ranges::find(tileSpecificModels, tile.model);
    if (tile.isA(Kind::Type1))
        Play(tileMergByRank, tile.model->rank);
    else
        Play(own == tileSpecificModels.end() ? tileMergeDefault
                                             : tileSpecificSounds[std::size_t(own - tileSpecificModels.begin())]);
}

OddwickAudioModel& addOddwickSounds(engine::SceneObject& system, const OddwickTileSet& models)
{
    engine::SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<OddwickAudioModel>();
    sounds.musicCrossFade = sounds.musicFadeIn;
    sounds.buttonTapped = addSound(object, "tap");
    sounds.pregameMusic = addSound(object, "oddwick-calm", true);
    sounds.music = addSound(object, "oddwick", true);
    sounds.music->continues = sounds.pregameMusic; // the same tune, livelier
    sounds.music4m = addSound(object, "oddwick-night", true);
    sounds.tileSpawn = addSounds(object, "spawn");
    sounds.tileLanded = addSounds(object, "land-soft");
    // At least one sound is needed, as front() is copied below. The two copies at the head shift
    // the list so that a rank can be the index: index 2 holds the first loaded sound, index 3 the
    // second.
    sounds.tileMergByRank = addSounds(object, "merge");
    // Joins begin at rank 2.
    sounds.tileMergByRank.insert(sounds.tileMergByRank.begin(), 2, sounds.tileMergByRank.front());
    sounds.tilePickup = addSound(object, "pickup");
    sounds.tileDropToHopper = addSound(object, "drop");
    sounds.tileBlocked = addSound(object, "error");
    sounds.tileLandedSlime = addSound(object, "squish");
    sounds.tileDamage = addSound(object, "break-01");
    sounds.bombUsed = addSound(object, "explode-small");
    sounds.starUsed = addSound(object, "star-01");
    sounds.tileCollect = addSound(object, "coin");
    sounds.tileSpecificModels = models.allOf(Kind::Collectible);
    // Must be as long as the list of models, or the index found in playTileCreated() could run
    // past the end. tileCollect has to be loaded by now, as it fills each entry.
    sounds.tileSpecificSounds.assign(sounds.tileSpecificModels.size(), sounds.tileCollect);
    sounds.tileMergeDefault = addSound(object, "magic");
    sounds.tileVictory = addSound(object, "rainbow");
    sounds.undo = addSound(object, "undo");
    sounds.timesUp = addSound(object, "time-up");
    sounds.gameDoneTimeout = sounds.gameDoneManual = addSound(object, "round-end");
    sounds.gameDoneNoMoves = addSound(object, "out-of-moves");
    sounds.gameDoneComplete = addSound(object, "win");
    return sounds;
}
