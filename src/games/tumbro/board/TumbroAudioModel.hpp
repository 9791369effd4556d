// Tumbro's sounds, and the choice between its music tracks: one may wait before the first move and then cross over into
// the game's.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class TumbroAudioModel : public RoundAudioModel {
public:
    Sound cantPlace, shapePickup, timesUp;
    Sound pregameMusic, gameMusic, legacyMusic;
    Sounds lineCleared;                // by its place in the drop
    Sounds shapeAppear;                // by its place in the tray
    Sounds shapeDropped;               // by its number of cells
    Sounds shapePlaced;                // one by chance
    Sounds scoreStreaks, scoreBonuses; // from the second line or piece on

    void initMusicTrack() override;
    void toggleMusicTrack() override;
    std::string getTrackName() override;
    bool useLegacyMusic() const { return musicTrackIndex != Club; }

    void PlayMusicPregame(); // a round begins
    void swapToGameMusic();  // with its first move

private:
    enum Track { Shuffle, Classic, Club };

    int musicTrackIndex = Shuffle, shuffleTrackIndex = 0;
};
