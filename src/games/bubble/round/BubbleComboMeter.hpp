// The row of lamps: one for each match that the stage asks for. At a stage's end it tells how it went and shows the
// next goal.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/motion/Anims.hpp"

class BubbleComboMeter : public engine::Component {
public:
    using Color = engine::Color;
    using Image = engine::Ref<engine::Image>;

    // One of each a slot; marks stand below their background.
    std::vector<Image> slotFilled, slotMissed, slotBGs;
    std::vector<Color> slotFilledColors; // a full meter ends on the last one
    engine::Ref<engine::Transform> row;  // keeps the last slot of a goal in its place
    float slotPitch = 21;

    int needed = 4, filled = 0;
    float defaultScale = 1, introScale = 2, introTime = 0.7f, introDelayStep = 0.3f;
    float successGrowTime = 1, successGrow = 2;
    float failedShrink = 0.5f, failedShrinkTime = 0.5f;
    float stampInScale = 3, stampInTime = 1;

    void reset();
    void setActiveSlots(int slotNum, bool animated); // a new stage with that goal
    void setSlotsFilled(int slots, bool animated);
    void animateSlotShrink(int slot);
    bool isFilled() const { return filled >= needed; }
    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    void showGoal(int slots);
    void showEmpty(int slot, bool isShown);
    void light(int slot);
    void animateSlotGrow(int slot);
    void animateSlotStampIn(int slot);
    void animateBGSlotStampIn(int slot);
    engine::Routine animateSlotsNeeded(int newSlots);
    engine::Routine animateSuccess(int oldFilled, int newNeeded);
    engine::Routine animateFailure(int oldNeeded, int newNeeded);
    engine::Routine setSlotFilled(int slot, float delay);
    int slotCount() const { return int(slotBGs.size()); }

    float nextAnimTime = 0; // when the running sequence at a stage's end is over
    engine::Vec3 restPlace{0};
};
