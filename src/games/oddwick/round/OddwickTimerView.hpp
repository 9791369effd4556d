// The HUD of a round on the lawn: its time warnings are a large number over the board and a glow of the board's frame.
#pragma once
#include "frame/hud/GameTimerCountdownView.hpp"
#include "frame/hud/GameTimerView.hpp"

namespace engine {
class Animator;
}

class OddwickTimerView : public GameTimerView, public ITimerViewDelegate {
public:
    // What a warning moves; each is optional.
    engine::Ref<engine::Animator> animatorTime;
    std::string triggerWarnTime;
    engine::Ref<GameTimerCountdownView> countdownView;
    engine::Ref<engine::SceneObject> key; // makes room for the minutes
    engine::Ref<engine::Graphic> boardBorder;
    float animMoveDist = 50; // how far points rise

    // The border glows from the first colour towards the second, as the curve says.
    engine::Curve warnColorCurve;
    float warnColorMinTime = 1, warnColorSecTime = 0.5f, warnColorIntroTime = 0.1f;
    Color warnColorBase, warnMinColor1, warnMinColor2, warnSecColor1, warnSecColor2;

    void warmup() override;
    void updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax) override;
    void warnTime(int mins, int secs) override;

protected:
    void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                        Vec3 fromPos) override;

private:
    engine::Routine clearKey();
    engine::Routine pulseBorder(Color first, Color second, float time);
    engine::RoutineHandle warningCR;
};
