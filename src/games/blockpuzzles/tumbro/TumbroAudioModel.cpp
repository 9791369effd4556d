/*
 * Chooses the music track, remembers the choice in the store and crossfades between tracks. A
 * round starts with the classic or the pregame track; the first move then crosses from pregame to
 * game music. One crossfade runs at a time, and a track asked for meanwhile waits in nextTrack
 * until finishSwap() picks it up.
 */
#include "games/blockpuzzles/tumbro/TumbroAudioModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/system/Store.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Log;
using engine::Store;

static constexpr const char *trackKey = "MusicTrack", *shuffleKey = "MusicTrackShuffle";

void TumbroAudioModel::initMusicTrack() { musicTrackIndex = Store::getInt(trackKey); }

std::string TumbroAudioModel::getTrackName()
{
    if (musicTrackIndex == Classic) return "Music: Classic Dorvo";
    return musicTrackIndex == Club ? "Music: Club Club" : "Music: Shuffle";
}

void TumbroAudioModel::toggleMusicTrack()
{
    // The order is Shuffle, Classic, Club and round again. Going to Shuffle leaves the current
    // track playing.
    musicTrackIndex = musicTrackIndex >= Club ? int(Shuffle) : musicTrackIndex + 1;
    if (musicTrackIndex != Shuffle) swapMusic(musicTrackIndex == Classic ? legacyMusic : gameMusic, true);
    Store::setInt(trackKey, musicTrackIndex);
}

void TumbroAudioModel::PlayMusicPregame()
{
    bool isClassic = musicTrackIndex == Classic;
    // Only Shuffle gets in here: a stored 0 plays the pregame track and stores 1, so the next
    // round plays the classic one.
    if (useLegacyMusic() && !isClassic) { // the other one each time
        shuffleTrackIndex = Store::getInt(shuffleKey, shuffleTrackIndex);
        isClassic = shuffleTrackIndex != 0;
        Store::setInt(shuffleKey, isClassic ? 0 : 1);
    }
    PlayMusic(isClassic ? legacyMusic : pregameMusic, true, true);
}

void TumbroAudioModel::swapToGameMusic()
{
    // The classic track is left to play on through the round.
    if (*activeMusic && *activeMusic == pregameMusic) swapMusic(gameMusic, false);
}

void TumbroAudioModel::swapMusic(const Sound& src, bool swapFast)
{
    if (!src || src == *activeMusic) return;
    if (swapActive > 0) {
        nextTrack = src;
        return;
    }
    constexpr float margin = 0.05f;
    const float time = swapFast ? musicCrossFadeFast : musicCrossFade;
    // Kept because activeMusic is about to change, and the old track still has to fade out.
    const Sound before = *activeMusic;
    activeMusic = src;
    applyBaseVolume(src, 0);
    if (musicEnabled && musicVolume > 0) {
        if (debugSounds) Log::info("Swapping to Music Clip: {0}", src->clip ? src->clip->name : "");
        src->play(); // before the old one fades: it may go on where that one is
        FadeInAnimated(src, time);
        swapActive++;
        // The margin lets both fades end before the next swap may begin: 1.05 seconds after a
        // normal start, 0.35 after a fast one.
        start(Anims::delay(time + margin, [self = engine::Ref(this)] { self->finishSwap(); }));
    }
    FadeOutAnimated(before, time);
}

void TumbroAudioModel::finishSwap()
{
    swapActive--;
    if (debugSounds) Log::info("Finish Swap {0}, next {1}", swapActive, nextTrack ? nextTrack->clip->name : "");
    if (swapActive == 0 && nextTrack) swapMusic(std::exchange(nextTrack, nullptr), true);
}
