// The HUD with golf's own way to pay: a picture rises from the cup and hands its points to the score.
#pragma once
#include "frame/hud/GameTimerView.hpp"

class GolfTimerView : public GameTimerView {
public:
    // `startPos` is a point of the game world.
    void setScoreWithShotBonus(float newScore, Vec3 startPos, std::string_view picture, float extraScale = 1);
    void warmup() override;
};
