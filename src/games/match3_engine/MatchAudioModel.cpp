/*
 * Finds a sound by the address of the tile model; unlisted models get a default Sound.
 */
#include "games/match3_engine/MatchAudioModel.hpp"

Sound MatchAudioModel::getSampleForTile(const MatchShapeModel& tile) const
{
    const auto found = tileSpecificSounds.find(&tile);
    return found == tileSpecificSounds.end() ? Sound() : found->second;
}
