#include "games/match3/board/MatchAudioModel.hpp"
#include "engine/base/Random.hpp"
#include "engine/sound/Audio.hpp"

// Nothing is heard more often: not always the same, and never two at once.
void MatchAudioModel::playTileLanded()
{
    if (!landings.empty()) tileLanded->clip = landings[engine::Random::cosmetic().range(0, int(landings.size()))];
    PlayButNotTooMuch(tileLanded, true);
}

Sound MatchAudioModel::getSampleForTile(const MatchShapeModel& tile) const
{
    const auto found = tileSpecificSounds.find(&tile);
    return found == tileSpecificSounds.end() ? Sound() : found->second;
}
