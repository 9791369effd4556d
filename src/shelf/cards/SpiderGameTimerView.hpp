// The HUD of a card game in which finished stacks count.
#pragma once
#include "frame/hud/GameTimerView.hpp"

class SpiderGameTimerView : public GameTimerView {
public:
    engine::Ref<engine::Label> stackLabel;
    engine::Ref<engine::Image> stackIcon;
    int stacksDone = 0, stacksMax = 0;

    void setMaxStacks(int stacks); // none of them is done yet
    void setStacks(int newStacks, bool animated = false, Vec3 atPos = Vec3(0));
    void spawnStackDeltaEffect(int delta, Vec3 fromPos);

    void describe(engine::Description& values) const override;

protected:
    void started() override;
};
