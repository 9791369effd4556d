/*
 * Shows a stage's goal as a row of slots, of which the first ones light up as they are filled.
 * setSlotsFilled adds lamps; setActiveSlots ends the stage, plays success or failure and brings in
 * the slots of the next one. The counts change at once while the pictures follow in routines, so
 * nextAnimTime tells new lamps how long to wait for the old stage to clear.
 */
#include "games/bubble/round/BubbleComboMeter.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

namespace {

void show(const Ref<Image>& image, bool isShown) { image->object().setActive(isShown); }

// One linear run drives both curves, so alpha can ease out while the scale springs. The lambda
// keeps its own copy of the Ref, as it runs on after this call has returned.
Routine stampIn(const Ref<Image>& mark, float time, float from, float to)
{
    return Anims::interp(time, 0, Modes::Linear, [=](float f) {
        mark->color.a = Anims::getPct(f, 1, Modes::EaseOut);
        mark->transform().setLocalScale(blend(from, to, Anims::getPct(f, 1, Modes::Spring)));
    });
}

} // namespace

// Later, when a round begins, the first slot may still be on its way in.
void BubbleComboMeter::created()
{
    restPlace = row->localPosition();
    defaultScale = slotBGs.front()->transform().localScale().x;
}

void BubbleComboMeter::reset()
{
    // Comes first, or a running movement would go on changing the slots after they were put back.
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
    // Moves the row by one pitch for each slot that isn't needed: with 3 of 5, by two pitches. The
    // last needed slot then stands where the fifth would.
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
        // Also drops lamps that are still waiting; they would pick their colour by the new value
        // of needed.
        stopRoutines();
        // The old counts go in by value, before they are overwritten below.
        start(isFilled() ? animateSuccess(filled, slotNum) : animateFailure(needed, slotNum));
    } else {
        showGoal(slotNum);
        for (int slot = 0; slot < slotCount(); slot++) showEmpty(slot, slot < slotNum);
    }
    filled = 0;
    needed = slotNum;
}

void BubbleComboMeter::setSlotsFilled(int slots, bool animated)
{
    // Lamps are added here, not taken away. With 2 filled and 4 needed, a call for 6 lights slots
    // 2 and 3.
    if (filled >= slots || filled >= needed) return;
    slots = std::min(slots, needed);
    // One second more than what is left of the closing movement: with 0.6 seconds to go, the first
    // lamp waits 1.6, and each further one introDelayStep longer.
    float delay = Time::scene() < nextAnimTime ? nextAnimTime - Time::scene() + 1 : 0;
    for (int slot = filled; slot < slots; slot++, delay += introDelayStep) {
        if (animated) {
            start(setSlotFilled(slot, delay));
        } else {
            light(slot);
            slotFilled[slot]->transform().setLocalScale(1);
        }
    }
    filled = slots;
}

void BubbleComboMeter::light(int slot)
{
    // Colours count from the end of the list, so the last needed slot gets the last colour: with 3
    // needed, slot 0 takes the third from the end. The list needs at least as many colours as
    // there are slots needed.
    slotFilled[slot]->color = slotFilledColors.end()[slot - needed];
    show(slotFilled[slot], true);
}

Routine BubbleComboMeter::setSlotFilled(int slot, float delay)
{
    if (delay > 0) co_await seconds(delay);
    light(slot);
    start(Anims::scale(slotFilled[slot]->transform(), 0.01f, 1, 1, 0, Modes::Spring));
}

// ---- the movements of a slot

void BubbleComboMeter::animateSlotGrow(int slot)
{
    start(Anims::interp(successGrowTime, 0, Modes::Linear, [mark = slotFilled[slot], size = successGrow](float f) {
        mark->color = Colors::green(1 - f);
        mark->transform().setLocalScale(lerp(1.f, size, f));
    }));
}

void BubbleComboMeter::animateSlotShrink(int slot)
{
    start(Anims::scale(slotFilled[slot]->transform(), 1, failedShrink, failedShrinkTime, 0, Modes::Linear));
}

void BubbleComboMeter::animateSlotStampIn(int slot) { start(stampIn(slotMissed[slot], stampInTime, stampInScale, 1)); }
void BubbleComboMeter::animateBGSlotStampIn(int slot)
{
    // Backgrounds have a scale of their own, so the intro factor multiplies it; the marks simply
    // end at 1.
    start(stampIn(slotBGs[slot], introTime, defaultScale * introScale, defaultScale));
}

// ---- the end of a stage

// A quick match may light a lamp before its slot is there: then both come together.
Routine BubbleComboMeter::animateSlotsNeeded(int newSlots)
{
    showGoal(newSlots);
    for (int slot = 0; slot < slotCount(); slot++) showEmpty(slot, false);
    for (int slot = 0; slot < newSlots; slot++) {
        show(slotBGs[slot], true);
        animateBGSlotStampIn(slot);
        co_await seconds(introDelayStep);
    }
}

Routine BubbleComboMeter::animateSuccess(int oldFilled, int newNeeded)
{
    // Set before the first wait, so that a match made during the movement already sees it.
    nextAnimTime = Time::scene() + introDelayStep * float(oldFilled) + successGrowTime;
    for (int slot = 0; slot < oldFilled; slot++) {
        show(slotFilled[slot], true);
        slotFilled[slot]->color = Colors::green();
        animateSlotGrow(slot);
        co_await seconds(introDelayStep);
    }
    nextAnimTime = Time::scene() + successGrowTime;
    // The last slot began one step ago, so this is what remains of its growth.
    co_await seconds(successGrowTime - introDelayStep);
    co_await animateSlotsNeeded(newNeeded);
}

// Also slots that had been filled get the mark.
Routine BubbleComboMeter::animateFailure(int oldNeeded, int newNeeded)
{
    nextAnimTime = Time::scene() + introDelayStep * float(oldNeeded) + stampInTime;
    for (int slot = 0; slot < slotCount(); slot++) {
        show(slotFilled[slot], false);
        // Slots beyond the old goal lose their lamp but get no mark and cost no time.
        if (slot >= oldNeeded) continue;
        show(slotMissed[slot], true);
        animateSlotStampIn(slot);
        co_await seconds(introDelayStep);
    }
    co_await seconds(stampInTime - introDelayStep);
    co_await animateSlotsNeeded(newNeeded);
}

void BubbleComboMeter::describe(Description& values) const
{
    values("filled", filled);
    values("needed", needed);
}
