#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/motion/Anims.hpp"

void MatchGridOverlay::addToGrid(engine::Transform& parent, engine::Vec3 pos, engine::Vec2 cellSize)
{
    targetScale = cellSize / baseSize;
    if (transform().parent() != &parent) transform().setParent(&parent, false);
    transform().setLocalScale({targetScale, 1});
    transform().setPosition(pos);
    transform().setLastSibling();
}

engine::Routine MatchGridOverlay::collecting()
{
    constexpr float shrinkTime = 0.3f;
    MatchGoalInstance::Instance().trackBroken(transform().position());
    engine::Transform& effect = MatchTileSpawner::get().spawnEffect(breakFX)->transform();
    effect.setPosition(transform().position());
    effect.setLocalScale(targetScale.x);
    co_await Anims::scale(transform(), targetScale.x, 0, shrinkTime, 0, Anims::Modes::EaseIn);
    object().setActive(false);
}
