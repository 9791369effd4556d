// Tumbro's sounds, and the choice between its music tracks: one may wait before the first move and then cross over into
// the game's.
#pragma once
#include "presentation/sound/AudioModel.hpp"

class TumbroAudioModel : public AudioModel {
public:
    float musicCrossFade = 1, musicCrossFadeFast = 0.3f;
    Sound buttonTapped, cantPlace, shapePickup, timesUp;
    Sound pregameMusic, gameMusic, legacyMusic;
    Sounds lineCleared;  // by its place in the drop
    Sounds shapeAppear;  // by its place in the tray
    Sounds shapeDropped; // by its number of cells
    Sounds shapePlaced;  // one by chance
    Sounds scoreStreaks, scoreBonuses;
    Sound gameDoneTimeout, gameDoneNoMoves, gameDoneComplete, gameDoneManual;

    void initMusicTrack() override;
    void toggleMusicTrack() override;
    std::string getTrackName() override;
    bool useLegacyMusic() const { return musicTrackIndex != Club; }

    void PlayMusicPregame(); // a round begins
    void swapToGameMusic();  // with its first move
    void swapMusic(const Sound& src, bool swapFast);

private:
    enum Track { Shuffle, Classic, Club };
    void finishSwap();

    int musicTrackIndex = Shuffle, shuffleTrackIndex = 0;
    int swapActive = 0;
    Sound nextTrack; // waits for the crossfade that runs
};
