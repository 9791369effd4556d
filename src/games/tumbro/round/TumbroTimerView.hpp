// Tumbro's HUD: bonuses for lines at once and for streaks spring up below the board.
#pragma once
#include "frame/hud/GameTimerView.hpp"

class GameGrid;

class TumbroTimerView : public GameTimerView {
public:
    engine::Ref<engine::Transform> bonusTransform; // where bonuses appear
    // From the board's lowest row up to there: on phones, on those with cut-outs, and on tablets.
    float bonusGridOffset = 0, bonusGridOffsetX = 0, bonusGridOffsetTablet = 0;
    Color comboColor, streakColor; // of the rays and the figures
    Color comboText, streakText;

    void arrangeGrid(const engine::Ref<GameGrid>& grid);
    // Shows the difference on a picture first, `bonusIndex` of comboSprites or streakSprites, and returns it.
    float setDorvoScoreWithBonus(float newScore, int bonusIndex, bool isCombo);
    void forgetBonuses() { lastBonusEffectTime = -minBonusEffectTime; } // a new round

private:
    static constexpr float minBonusEffectTime = 1.333f; // between two of them
    float lastBonusEffectTime = -minBonusEffectTime;
};
