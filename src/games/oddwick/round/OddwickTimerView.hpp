// The HUD of a round on the lawn: its time warnings are a large number over the board and a glow of the board's frame.
#pragma once
#include "frame/hud/GameTimerCountdownView.hpp"
#include "frame/hud/GameTimerView.hpp"

class OddwickTimerView : public GameTimerView {
public:
    engine::Ref<GameTimerCountdownView> countdownView;
    engine::Ref<engine::SceneObject> key; // makes room for the minutes
    engine::Ref<engine::Graphic> boardBorder;

    void warmup() override;
    void updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax) override;

protected:
    void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                        Vec3 fromPos) override;

private:
    engine::Routine clearKey();
    engine::Routine pulseBorder(bool isLast);
    engine::RoutineHandle warningCR;
};
