// The sounds of the match-3 titles.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"
#include "presentation/sound/RoundAudioModel.hpp"
#include <map>

namespace engine {
struct AudioClip;
}

class MatchAudioModel : public RoundAudioModel {
public:
    Sound pregameMusic, music; // until the first move, and from then on

    // ---- moves, and what they clear

    Sound tileLanded, tileSwap, tileSwapFail, match3, match3Cascade, tileFill;
    std::vector<const engine::AudioClip*> landings;             // tileLanded plays one of them by chance
    std::map<const MatchShapeModel*, Sound> tileSpecificSounds; // when such a tile is collected or breaks

    // ---- specials: made, winding up (Start), going off (Trigger), and the points of joined ones

    Sound powerupCreateRocket, powerupCreateBomb, powerupCreateSpin;
    Sound powerupTriggerRocket, powerupStartBomb, powerupTriggerBomb, powerupTriggerSpin;
    Sound comboScoreRocketDouble, comboScoreRocketTriple, comboScoreBombDouble;
    Sound powerupTriggerRocketDouble, poweruStartRocketTriple, powerupTriggerRocketTriple, powerupStartBombDouble,
        powerupTriggerBombDouble, powerupTriggerSpinRocket, powerupTriggerSpinBomb, powerupTriggerSpinSpin;

    // ---- goals, and the end of the round

    Sound objectiveOverlayPop, objectiveTileSpawned, objectiveCreeperCreep, objectiveIceCrack,
        objectivePowerupDamageHit;
    Sound goalAdvance, goalComplete, goalCompleteAll, moveBonus;
    Sound collectStar1, collectStar2, collectStar3; // of the star bar
    Sound timesUp;
    Sound warnMoves10, warnMoves5, warnMoves3, warnMoves2, warnMoves1;

    void playTileLanded();
    void resetTileLandTime() { lastPlayed.clear(); }
    Sound getSampleForTile(const MatchShapeModel& tile) const; // none if it has no sound of its own
};
