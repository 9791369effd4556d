// The sounds that every round has, whatever the game: its controls and its end, which RoundController plays, and music
// that may change with the first move, which a title's controller starts. A title's sound set derives from it.
#pragma once
#include "presentation/sound/AudioModel.hpp"
#include <map>

class RoundAudioModel : public AudioModel {
public:
    Sound buttonTapped;
    Sound gameDoneTimeout, gameDoneNoMoves, gameDoneComplete, gameDoneManual;
    float musicCrossFade = 1, musicCrossFadeFast = 0.3f;
    float notTooMuchTime = 0.05f; // between two plays of one sound

    void PlayButNotTooMuch(const Sound& src, bool randomize); // a dozen at once are heard as one
    void swapMusic(const Sound& src, bool swapFast = false);  // one after the other, if they come in quick succession

    // Let the player hear the level that a slider of the open panel is being drawn to.
    engine::Ref<engine::Component> audioPanel;
    float secondsBetweenDings = 0.2f;
    void PlayAudioSliderDing() { ding(audioVolume); }
    void PlayMusicSliderDing() { ding(musicVolume); }

protected:
    std::map<std::uint64_t, float> lastPlayed; // by the source's id

private:
    void ding(float level);
    void finishSwap();

    double lastPlayedDing = 0; // in real time
    int swapActive = 0;
    Sound nextTrack; // waits for the crossfade that runs
};
