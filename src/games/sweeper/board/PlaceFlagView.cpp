#include "games/sweeper/board/PlaceFlagView.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "frame/HapticManager.hpp"

void PlaceFlagView::BeginFilling(SweeperTile& tile)
{
    isFilling = true;
    isTriggered = false;
    flagTile = tile;
    startTime = engine::Time::scene();
    barImage->fillAmount = 0;
    transform().setPosition(tile.transform().position());
}

float PlaceFlagView::sinceDelay() const { return engine::Time::scene() - startTime - fillDelaySeconds; }

void PlaceFlagView::update()
{
    if (!IsProgressing()) return;
    if (!std::exchange(isTriggered, true)) animator->trigger("PlaceFlagTrigger");
    if (barImage->fillAmount < 1) {
        barImage->fillAmount = engine::clamp01(sinceDelay() / fillDurationSeconds);
        return;
    }
    const engine::Ref<SweeperTile> tile = flagTile;
    Reset();
    tile->SetFlagged(true);
    HapticManager::TriggerImpactMedium();
}

void PlaceFlagView::Reset()
{
    isFilling = false;
    flagTile = nullptr;
    object().setActive(false);
}
