// The sounds of the round: quick flags climb a scale, a flood of tiles stays music, and tracks change softly.
#pragma once
#include "presentation/sound/AudioModel.hpp"
#include <map>

class SweeperAudioModel : public AudioModel {
public:
    float musicCrossFade = 1, musicCrossFadeFast = 0.3f;
    Sound pregameMusic, gameMusic, loadingLoop; // the first is optional
    Sound buttonTapped, tileRevealTap, tileRevealFill, flagRemoved, chordFailed;
    Sounds flagPlaced;   // a rising scale
    Sounds bombRevealed; // by strike
    Sounds bombExplode;  // at the end of the round, the first mine's last
    Sound gameDoneTimeout, gameDoneNoMoves, gameDoneComplete, gameDoneManual;
    float notTooMuchTime = 0.05f;
    float flagScaleTimeMax = 0.333f; // after a longer pause the scale begins anew

    void PlayButNotTooMuch(const Sound& src, bool randomize);
    void playFlagPlaced(const Sounds& srcs);
    void swapMusic(const Sound& src, bool swapFast = false); // one after the other, if they come in quick succession

private:
    void finishSwap();

    int swapActive = 0;
    Sound nextTrack;
    std::map<std::uint64_t, float> lastPlayed; // by the source's id
    int flagScale = 0;
    float flagScaleTimeLast = 0;
};
