/*
 * Picks the round's music from a stored choice. initMusicTrack loads it, toggleMusicTrack moves it
 * on and saves it, and PlayMusicPregame acts on it.
 */
#include "games/tumbro/board/TumbroAudioModel.hpp"
#include "engine/system/Store.hpp"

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
    // The order is Shuffle, Classic, Club and round again; a stored number above Club also returns
    // to Shuffle. Choosing Shuffle leaves the present music running.
    musicTrackIndex = musicTrackIndex >= Club ? int(Shuffle) : musicTrackIndex + 1;
    if (musicTrackIndex != Shuffle) swapMusic(musicTrackIndex == Classic ? legacyMusic : gameMusic, true);
    Store::setInt(trackKey, musicTrackIndex);
}

void TumbroAudioModel::PlayMusicPregame()
{
    bool isClassic = musicTrackIndex == Classic;
    // Only Shuffle gets past both tests. A stored 0 plays pregameMusic and saves 1, so the next
    // round plays legacyMusic.
    if (useLegacyMusic() && !isClassic) { // the other one each time
        shuffleTrackIndex = Store::getInt(shuffleKey, shuffleTrackIndex);
        isClassic = shuffleTrackIndex != 0;
        Store::setInt(shuffleKey, isClassic ? 0 : 1);
    }
    PlayMusic(isClassic ? legacyMusic : pregameMusic, true, true);
}

void TumbroAudioModel::swapToGameMusic()
{
    if (*activeMusic && *activeMusic == pregameMusic) swapMusic(gameMusic, false);
}
