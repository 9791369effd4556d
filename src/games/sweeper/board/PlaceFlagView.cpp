/*
 * Times the ring around a held tile: a delay, then a fill from 0 to 1, then a call of full(),
 * where a hidden tile gets its flag. BeginFilling() starts the clock, update() reads it and
 * Reset() ends the run.
 */
#include "games/sweeper/board/PlaceFlagView.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "frame/HapticManager.hpp"

void ChordProgressView::BeginFilling(SweeperTile& tile)
{
    isFilling = true;
    isTriggered = false;
    heldTile = tile;
    startTime = engine::Time::scene();
    barImage->fillAmount = 0;
    transform().setPosition(tile.transform().position());
}

float ChordProgressView::sinceDelay() const { return engine::Time::scene() - startTime - fillDelaySeconds; }

void ChordProgressView::update()
{
    if (!IsProgressing()) return;
    if (!std::exchange(isTriggered, true)) begun();
    // Looks at the fill of the update before, so the ring stands at 1 once before full() is
    // called.
    if (barImage->fillAmount >= 1) return full();
    barImage->fillAmount = engine::clamp01(sinceDelay() / fillDurationSeconds);
}

void ChordProgressView::Reset()
{
    isFilling = false;
    heldTile = nullptr;
    object().setActive(false);
}

void PlaceFlagView::begun() { animator->trigger("PlaceFlagTrigger"); }

void PlaceFlagView::full()
{
    // Reset() clears heldTile, so the tile is kept here.
    const engine::Ref<SweeperTile> flagTile = heldTile;
    if (!flagTile->IsHidden()) return; // it has opened meanwhile, and the finger on it still has the ring
    Reset();
    flagTile->SetFlagged(true);
    HapticManager::TriggerImpactMedium();
}
