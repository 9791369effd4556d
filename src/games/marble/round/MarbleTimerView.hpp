// Marble's HUD: combos, chains and gap shots show what they bring before it flies to the score.
#pragma once
#include "frame/hud/BonusTimerView.hpp"

class MarbleTimerView : public BonusTimerView {
public:
    Template chainBrokenTemplate;
    std::vector<Color> comboTextColors;        // by streak
    std::vector<std::string> comboTextStrings; // by streak
    float gapScale = 1;                        // of its pop-up, beside the others
    engine::Ref<engine::Transform> board;      // they stand over it, and shrink with it on low screens

    void SetScoreWithComboBonus(float newScore, int streak);
    void SetScoreWithStreakBonus(float newScore, Vec3 startPos);
    void SetScoreWithGapShot(float newScore, Vec3 startPos);
    void SpawnStreakBokenEffect(Vec3 startPos);

protected:
    void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                        Vec3 fromPos) override;

private:
    void showScaled(float newScore, Bonus bonus); // as large as the board has it
    float size() const { return board->worldScale().y; }
};
