// The sounds of the round: quick flags climb a scale.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class SweeperAudioModel : public RoundAudioModel {
public:
    Sound pregameMusic, gameMusic, loadingLoop; // the first is optional
    Sound tileRevealTap, tileRevealFill, flagRemoved, chordFailed;
    Sounds flagPlaced;               // a rising scale
    Sounds bombRevealed;             // by strike
    Sounds bombExplode;              // at the end of the round, the first mine's last
    float flagScaleTimeMax = 0.333f; // after a longer pause the scale begins anew

    void playFlagPlaced(const Sounds& srcs);

private:
    int flagScale = 0;
    float flagScaleTimeLast = 0;
};
