#include "games/bubble/round/BubbleComboMeter.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

namespace {

constexpr float stagger = 0.3f; // from slot to slot
constexpr float growTime = 1, stampTime = 1;

void show(const Ref<Image>& image, bool isShown) { image->object().setActive(isShown); }

Routine stampIn(const Ref<Image>& mark, float time, float from)
{
    return Anims::interp(time, 0, Modes::Linear, [=](float f) {
        mark->color.a = Anims::getPct(f, 1, Modes::EaseOut);
        mark->transform().setLocalScale(blend(from, 1.f, Anims::getPct(f, 1, Modes::Spring)));
    });
}

Routine burst(const Ref<Image>& mark)
{
    return Anims::interp(growTime, 0, Modes::Linear, [=](float f) {
        mark->color = Colors::green(1 - f);
        mark->transform().setLocalScale(lerp(1.f, 2.f, f));
    });
}

} // namespace

void BubbleComboMeter::created() { restPlace = row->localPosition(); }

void BubbleComboMeter::reset()
{
    stopRoutines();
    nextAnimTime = 0;
    for (const auto& background : slotBGs) { // the last round may have ended while they came in
        background->transform().setLocalScale(1);
        background->color.a = 1;
    }
    setActiveSlots(0, false);
}

void BubbleComboMeter::showGoal(int slots)
{
    row->setLocalPosition(restPlace + Vec3(slotPitch * float(slotCount() - slots), 0, 0));
}

void BubbleComboMeter::showEmpty(int slot, bool isShown)
{
    show(slotBGs[slot], isShown);
    show(slotFilled[slot], false);
    show(slotMissed[slot], false);
}

void BubbleComboMeter::setActiveSlots(int slotNum, bool animated)
{
    if (animated) {
        stopRoutines();
        start(isFilled() ? animateSuccess(filled, slotNum) : animateFailure(needed, slotNum));
    } else {
        showGoal(slotNum);
        for (int slot = 0; slot < slotCount(); slot++) showEmpty(slot, slot < slotNum);
    }
    filled = 0;
    needed = slotNum;
}

void BubbleComboMeter::addMatch()
{
    const float wait = nextAnimTime - Time::scene(); // until the new goal comes in
    if (!isFilled()) start(setSlotFilled(filled++, wait > 0 ? wait + 1 : 0));
}

Routine BubbleComboMeter::setSlotFilled(int slot, float delay)
{
    if (delay > 0) co_await seconds(delay);
    slotFilled[slot]->color = slotFilledColors.end()[slot - needed];
    show(slotFilled[slot], true);
    start(Anims::scale(slotFilled[slot]->transform(), 0.01f, 1, 1, 0, Modes::Spring));
}

// ---- the end of a stage

Routine BubbleComboMeter::animateSlotsNeeded(int newSlots)
{
    showGoal(newSlots);
    for (int slot = 0; slot < slotCount(); slot++) show(slotBGs[slot], false);
    for (int slot = 0; slot < newSlots; slot++) {
        showEmpty(slot, true);
        start(stampIn(slotBGs[slot], 0.7f, 2));
        co_await seconds(stagger);
    }
}

Routine BubbleComboMeter::animateSuccess(int oldFilled, int newNeeded)
{
    nextAnimTime = Time::scene() + stagger * float(oldFilled) + growTime;
    for (int slot = 0; slot < oldFilled; slot++) {
        show(slotFilled[slot], true);
        slotFilled[slot]->color = Colors::green();
        start(burst(slotFilled[slot]));
        co_await seconds(stagger);
    }
    nextAnimTime = Time::scene() + growTime;
    co_await seconds(growTime - stagger);
    co_await animateSlotsNeeded(newNeeded);
}

// Also slots that had been filled get the mark.
Routine BubbleComboMeter::animateFailure(int oldNeeded, int newNeeded)
{
    nextAnimTime = Time::scene() + stagger * float(oldNeeded) + stampTime;
    for (int slot = 0; slot < slotCount(); slot++) {
        show(slotFilled[slot], false);
        if (slot >= oldNeeded) continue;
        show(slotMissed[slot], true);
        start(stampIn(slotMissed[slot], stampTime, 3));
        co_await seconds(stagger);
    }
    co_await seconds(stampTime - stagger);
    co_await animateSlotsNeeded(newNeeded);
}

void BubbleComboMeter::describe(Description& values) const
{
    values("filled", filled);
    values("needed", needed);
}
