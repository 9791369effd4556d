// Marble's HUD: combos, chains and gap shots show what they bring before it flies to the score.
#pragma once
#include "frame/hud/BonusTimerView.hpp"

class MarbleTimerView : public BonusTimerView {
public:
    Template chainBrokenTemplate;
    std::vector<Color> comboTextColors;        // by streak; 8 is the chain's, 24 the gap shot's
    std::vector<std::string> comboTextStrings; // by streak
    engine::Ref<engine::Transform> board;      // they stand over it, and shrink with it on low screens

    // They return the seconds until the pop-up comes.
    float SetScoreWithComboBonus(float newScore, int streak, bool moveDown);
    float SetScoreWithStreakBonus(float newScore, Vec3 startPos);
    float SetScoreWithGapShot(float newScore, Vec3 startPos);
    void SpawnStreakBokenEffect(Vec3 startPos);

protected:
    void spawnTimeEffect(const std::string& text) override;
    void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                        Vec3 fromPos) override;

private:
    float size() const { return board->worldScale().y; }
};
