// The HUD with golf's own way to pay: a picture rises from the cup and hands its points to the score.
#pragma once
#include "frame/hud/GameTimerView.hpp"

class GolfTimerView : public GameTimerView {
public:
    float showBonusMoveMin = 100, shotBonusMoveMax = 300; // above the cup where it starts, and how far it then rises
    float shotBonusDelayMin = 0.25f;
    float shotBonusScaleTime = 1, shotBonusMoveTime = 1;
    Anims::Modes shotBonusScaleMode = Anims::Modes::Spring, shotBonusMoveMode = Anims::Modes::EaseOut;

    // `startPos` is a point of the game world. The picture: one of the combos by strokes, else one of the streaks.
    void setScoreWithShotBonus(float newScore, Vec3 startPos, int bonusIndex, bool combo, float extraScale);
    void spawnShotBonusEffect(float delta, Vec3 startPos, int bonusIndex, bool combo, float extraScale,
                              AtPosition onDone);
};
