#include "games/match3_engine/MatchAudioModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"

void MatchAudioModel::PlayButNotTooMuch(const Sound& src, bool randomize)
{
    if (!src) return;
    float& last = lastPlayed[src.get()]; // 0 at first: nothing plays while the scene opens
    const float now = engine::Time::scene();
    if (now - last < notTooMuchTime) return;
    last = now;
    if (randomize)
        PlayRandomPitch(src, 0);
    else
        Play(src);
}

Sound MatchAudioModel::getSampleForTile(const MatchShapeModel& tile) const
{
    const auto found = tileSpecificSounds.find(&tile);
    return found == tileSpecificSounds.end() ? Sound() : found->second;
}

void MatchAudioModel::swapMusic(const Sound& src)
{
    if (!src || activeMusic.get() == src) return;
    if (debugSounds) engine::Log::info("Swapping to Music Clip: {0}", src->name());
    PlayMusic(src, true);
}
