/*
 * Covers a cell, counts the hits it takes and shrinks away once it is broken. scaleToSize() and
 * addToGrid() set it up, applyDamage() tells whether a hit was the last one, and collect() plays
 * the break and switches the object off, so the caller has to follow up a true result.
 */
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/motion/Anims.hpp"

void MatchGridOverlay::created() { object().name = "overlay " + std::to_string((*NameIndex)++); }

void MatchGridOverlay::scaleToSize(Vec2 newTargetSize)
{
    targetSize = newTargetSize;
    // A target of 110 over a base of 88 gives a scale of 1.25.
    targetScale = targetSize / baseSize;
    transform().setLocalScale({targetScale, 1});
}

void MatchGridOverlay::addToGrid(engine::Transform& parent, engine::Vec3 pos, MatchCell newGridPos)
{
    gridPos = newGridPos;
    if (transform().parent() != &parent) transform().setParent(&parent, false);
    transform().setPosition(pos);
    transform().setLastSibling();
    hitsTaken = 0;
    if (!breakArt.empty()) image->sprite = breakArt.front();
}

bool MatchGridOverlay::applyDamage(bool isPowerupDamage)
{
    if (powerupDamageOnly && !isPowerupDamage) return false;
    hitsTaken++;
    // With hitsToBreak at 3, the first two hits ask for pictures 1 and 2; the third returns true
    // and leaves the picture alone.
    if (hitsTaken < hitsToBreak && !breakArt.empty()) image->sprite = Tools::atOrLast(breakArt, hitsTaken);
    return hitsTaken >= hitsToBreak;
}

void MatchGridOverlay::collect() { start(collecting()); }
engine::Routine MatchGridOverlay::collecting()
{
    constexpr float shrinkTime = 0.3f;
    if (auto* goal = MatchGoalInstance::Instance()) goal->trackBroken(transform().position(), *this);
    if (auto* effect = MatchTileSpawner::get().spawnEffect(breakFX)) {
        effect->transform().setPosition(transform().position());
        effect->transform().setLocalScale(targetScale.x);
    }
    co_await Anims::scale(transform(), targetScale.x, 0, shrinkTime, 0, Anims::Modes::EaseIn);
    object().setActive(false);
}
