#include "games/bubble/round/BubbleComboMeter.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using engine::lerp;
using engine::Ref;
using engine::seconds;
using engine::Time;
using Modes = Anims::Modes;

namespace {

const Ref<engine::Image>& at(const std::vector<Ref<engine::Image>>& images, int slot)
{
    return images[std::size_t(slot)];
}
void show(const std::vector<Ref<engine::Image>>& images, int slot, bool isShown)
{
    at(images, slot)->object().setActive(isShown);
}

} // namespace

void BubbleComboMeter::created() { restPlace = row->localPosition(); }

void BubbleComboMeter::reset()
{
    stopRoutines();
    nextAnimTime = 0;
    for (const auto& background : slotBGs) { // the last round may have ended while they came in
        background->transform().setLocalScale(defaultScale);
        background->color.a = 1;
    }
    setActiveSlots(0, false);
}

void BubbleComboMeter::showGoal(int slots)
{
    row->setLocalPosition(restPlace + engine::Vec3(slotPitch * float(slotCount() - slots), 0, 0));
}

void BubbleComboMeter::setActiveSlots(int slotNum, bool animated)
{
    if (animated) {
        stopRoutines();
        start(isFilled() ? animateSuccess(filled, slotNum) : animateFailure(needed, slotNum));
    } else {
        showGoal(slotNum);
        for (int slot = 0; slot < slotCount(); slot++) {
            show(slotBGs, slot, slot < slotNum);
            show(slotFilled, slot, false);
            show(slotMissed, slot, false);
        }
    }
    filled = 0;
    needed = slotNum;
}

void BubbleComboMeter::setSlotsFilled(int slots, bool animated)
{
    if (filled >= slots || filled >= needed) return;
    slots = std::min(slots, needed);
    const auto colors = slotFilledColors.end() - needed;
    for (int slot = 0; slot < slots; slot++) at(slotFilled, slot)->color = colors[slot];
    float delay = Time::scene() < nextAnimTime ? nextAnimTime - Time::scene() + 1 : 0;
    for (int slot = filled; slot < slots; slot++, delay += introDelayStep) {
        if (animated) {
            start(setSlotFilled(slot, delay));
        } else {
            show(slotFilled, slot, true);
            at(slotFilled, slot)->transform().setLocalScale(1);
        }
    }
    filled = slots;
}

engine::Routine BubbleComboMeter::setSlotFilled(int slot, float delay)
{
    if (delay > 0) co_await seconds(delay);
    at(slotFilled, slot)->color = slotFilledColors.end()[slot - needed]; // the last goal's burst may have faded it
    show(slotFilled, slot, true);
    start(Anims::scale(at(slotFilled, slot)->transform(), 0.01f, 1, 1, 0, Modes::Spring));
}

// ---- the movements of a slot

void BubbleComboMeter::animateSlotGrow(int slot)
{
    start(Anims::interp(successGrowTime, 0, Modes::Linear, [mark = at(slotFilled, slot), size = successGrow](float f) {
        mark->color = Colors::green(1 - f);
        mark->transform().setLocalScale(lerp(1.f, size, f));
    }));
}

void BubbleComboMeter::animateSlotStampIn(int slot)
{
    start(Anims::interp(stampInTime, 0, Modes::Linear, [mark = at(slotMissed, slot), size = stampInScale](float f) {
        mark->color.a = Anims::getPct(f, 1, Modes::EaseOut);
        mark->transform().setLocalScale(engine::blend(size, 1.f, Anims::getPct(f, 1, Modes::Spring)));
    }));
}

void BubbleComboMeter::animateBGSlotStampIn(int slot)
{
    const float size = defaultScale * introScale;
    start(Anims::interp(introTime, 0, Modes::Linear, [mark = at(slotBGs, slot), size, rest = defaultScale](float f) {
        mark->color.a = Anims::getPct(f, 1, Modes::EaseOut);
        mark->transform().setLocalScale(engine::blend(size, rest, Anims::getPct(f, 1, Modes::Spring)));
    }));
}

// ---- the end of a stage

engine::Routine BubbleComboMeter::animateSlotsNeeded(int newSlots)
{
    showGoal(newSlots);
    for (int slot = 0; slot < slotCount(); slot++) show(slotBGs, slot, false);
    for (int slot = 0; slot < newSlots; slot++) {
        show(slotBGs, slot, true);
        show(slotFilled, slot, false);
        show(slotMissed, slot, false);
        animateBGSlotStampIn(slot);
        co_await seconds(introDelayStep);
    }
}

engine::Routine BubbleComboMeter::animateSuccess(int oldFilled, int newNeeded)
{
    nextAnimTime = Time::scene() + introDelayStep * float(oldFilled) + successGrowTime;
    for (int slot = 0; slot < slotCount(); slot++) {
        if (slot >= oldFilled) {
            show(slotBGs, slot, false);
            continue;
        }
        show(slotFilled, slot, true);
        at(slotFilled, slot)->color = Colors::green();
        animateSlotGrow(slot);
        co_await seconds(introDelayStep);
    }
    nextAnimTime = Time::scene() + successGrowTime;
    co_await seconds(successGrowTime - introDelayStep);
    co_await animateSlotsNeeded(newNeeded);
}

// Also slots that had been filled get the mark.
engine::Routine BubbleComboMeter::animateFailure(int oldNeeded, int newNeeded)
{
    nextAnimTime = Time::scene() + introDelayStep * float(oldNeeded) + stampInTime;
    for (int slot = 0; slot < slotCount(); slot++) {
        show(slotFilled, slot, false);
        if (slot >= oldNeeded) continue;
        show(slotMissed, slot, true);
        animateSlotStampIn(slot);
        co_await seconds(introDelayStep);
    }
    co_await seconds(stampInTime - introDelayStep);
    co_await animateSlotsNeeded(newNeeded);
}

void BubbleComboMeter::describe(engine::Description& values) const
{
    values("filled", filled);
    values("needed", needed);
}
