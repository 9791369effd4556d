#include "games/match3/tiles/MatchTile.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>

using engine::blend;
using engine::clamp01;
using engine::Routine;
using engine::Vec2;
using engine::Vec3;
using Modes = Anims::Modes;
namespace Moves = MatchTileMoves;

namespace {

// Where `value` lies between the two ends, 0 to 1.
float share(float value, Vec2 range) { return clamp01((value - range.x) / (range.y - range.x)); }

} // namespace

// ---- set-up and placement

void MatchTile::created()
{
    highlight->object().setActive(false);
    play(Moves::idle);
}

void MatchTile::play(std::string_view move)
{
    animator->play(move, move == Moves::idle && model ? engine::Random::cosmetic().value() : 0);
}

void MatchTile::setModel(const MatchShapeModel& newModel)
{
    model = &newModel;
    useCount++;
    velocity = Vec3(0);
    powerupDefused = false;
    isScoringPowerup = true;
    hitsToBreak = newModel.hitsToBreak;
    gatherPos.reset();
    burstDelay = 0;
    landAnimActive = false;
    for (const auto& item : hitItems) item->setActive(true);
    if (hitItems.empty())
        image->sprite = hitsToBreak > 0 && !newModel.breakArt.empty() ? newModel.breakArt.front() : newModel.tileSprite;
    image->color = {};
    animTransform->setLocalScale(1);
    animTransform->setLocalAngles(Vec3(0));
    animTransform->setLocalPosition(Vec3(0));
    image->transform().setLocalScale(1);
    play(Moves::idle);
}

void MatchTile::scaleToSize(Vec2 cellSize)
{
    targetScale = cellSize * Vec2(model->bigSize) / baseSize;
    setScale(targetScale);
}

void MatchTile::addToGrid(MatchGameGrid& newGrid, Vec3 pos, Vec3 floorPos, MatchCell newGridPos)
{
    grid = newGrid;
    transform().setLocalPosition(pos);
    targetPos = floorPos;
    gridPos = newGridPos;
    setSelected(false);
    transform().setLastSibling();
    image->color = {};
    state = pos == floorPos ? State::Ready : State::Falling;
}

void MatchTile::overrideDecal(PowerupType pup)
{
    if (!model->hasDecals) return;
    const MatchShapeModel::Sprite decals[] = {model->tileSprite, model->decalSpriteRocket, model->decalSpriteBomb,
                                              model->decalSpriteSpin};
    const auto* decal = decals[MatchShapeModel::PowerupClass(pup, false)];
    const bool isNewSign = decal != model->tileSprite && decal != image->sprite;
    image->sprite = decal;
    if (isNewSign) play(Moves::sign);
}

Vec3 MatchTile::getPosition() const { return transform().position(); }

void MatchTile::setSelected(bool newSel)
{
    if (highlight->object().isActive() == newSel) return;
    highlight->object().setActive(newSel);
    highlight->color = {};
    play(newSel ? Moves::selected : Moves::idle);
}

// ---- falling and landing

void MatchTile::fallTo(Vec3 floorPos, MatchCell newGridPos)
{
    if (state == State::Spinning) engine::Log::warning("Falling when we're spinning? NO!");
    MatchGoalInstance::Instance().trackFallingTile(*this, newGridPos);
    gridPos = newGridPos;
    targetPos = floorPos;
    state = State::Falling;
}

void MatchTile::step(float time)
{
    if (landAnimActive) updateLanding(time);
    if (state == State::Falling) fall(time);
}

void MatchTile::fall(float time)
{
    velocity.y -= grid->getTileGravity(fallDelay > 0) * time;
    fallDelay -= time;
    const Vec3 next = boardPosition() + velocity * time;
    if (next.y < targetPos.y + MatchGameGrid::closestPlaces) return land();
    transform().setLocalPosition(next);
    image->color.a = grid->isAboveColumn(gridPos.x, next.y) ? 0.f : 1.f;
}

void MatchTile::land()
{
    const float power = share(engine::length(velocity), grid->landAnimSpeedMinMax);
    landAnimActive = true;
    landAnimTime = 0;
    landAnimTimeMax = blend(grid->landAnimTimeMinMax.x, grid->landAnimTimeMinMax.y, power);
    landAnimScale = blend(grid->landAnimScaleMin, grid->landAnimScaleMax, power);
    image->color.a = 1;
    transform().setLocalPosition(targetPos);
    velocity = Vec3(0);
    state = State::Ready;
    grid->audioModel->playTileLanded();
}

void MatchTile::updateLanding(float time)
{
    landAnimTime += time;
    landAnimActive = landAnimTime < landAnimTimeMax;
    Vec2 scale(1);
    if (landAnimActive) {
        const float at = landAnimTime / landAnimTimeMax;
        scale.x = engine::lerp(landAnimScale.x, landAnimScale.y, grid->landAnimWidthCurve.at(at));
        scale.y = engine::lerp(landAnimScale.x, landAnimScale.y, grid->landAnimHeightCurve.at(at));
    }
    image->transform().setLocalScale({scale, 1});
}

// ---- damage

bool MatchTile::applyDamage(bool isPowerupDamage)
{
    if (model->powerupDamageOnly && !isPowerupDamage) return false;
    if (!hitItems.empty()) return takeItem();
    hitsToBreak--;
    const bool isBroken = !model->swapOnDamage && hitsToBreak < 0;
    if (model->spawnOnDamage) {
        if (!MatchGoalInstance::Instance().trackSpawnedTile(getPosition(), *model->spawnOnDamage)) return isBroken;
        shake();
    } else if (hitsToBreak < 0) {
        grid->audioModel->playTile(*model);
    } else {
        showStage();
    }
    spawnFx(model->fxDamage);
    return isBroken;
}

bool MatchTile::takeItem()
{
    engine::SceneObject& item = *hitItems.at(std::size_t(--hitsToBreak));
    item.setActive(false);
    if (hitsToBreak == 0)
        grid->audioModel->playTile(*model);
    else
        MatchGoalInstance::Instance().trackCollect(item.transform().position(), *model);
    return hitsToBreak == 0;
}

void MatchTile::showStage()
{
    const int stage = model->hitsToBreak - hitsToBreak;
    if (stage == 1) play(Moves::stage2);
    if (stage == 2) play(Moves::stage3);
    if (model->breakArt.empty()) return;
    image->sprite = model->breakArt[std::min(std::size_t(stage), model->breakArt.size() - 1)];
    MatchAudioModel& sounds = *grid->audioModel;
    if (model->hitsToBreak == 1)
        sounds.PlayButNotTooMuch(model->powerupDamageOnly ? sounds.objectivePowerupDamageHit : sounds.objectiveIceCrack,
                                 true);
}

void MatchTile::spawnFx(const Template& fx) const
{
    engine::SceneObject* effect = MatchTileSpawner::get().spawnEffect(fx);
    if (!effect) return;
    effect->transform().setPosition(getPosition());
    effect->transform().setLocalScale(targetScale.x);
}

// ---- what takes its time

void MatchTile::leave()
{
    state = State::Ready;
    object().setActive(false);
}

Routine MatchTile::animateTo(Vec3 pos, MatchCell newGridPos, float time, float scaleTo)
{
    transform().setLastSibling();
    gridPos = newGridPos;
    targetPos = pos;
    state = State::Swapping;
    const Vec3 from = boardPosition();
    for (float at = 0; at < time; at += engine::Time::delta()) {
        const float way = at / time;
        const float grown =
            way < 0.5f ? Anims::getPct(2 * way, 1, Modes::EaseOut) : Anims::getPct(2 * (1 - way), 1, Modes::EaseIn);
        transform().setLocalPosition(blend(from, pos, Anims::getPct(way, 1, Modes::EaseInOut)));
        setScale(targetScale * blend(1.f, scaleTo, grown));
        co_await engine::frame();
    }
    transform().setLocalPosition(pos);
    setScale(targetScale);
    state = State::Ready;
}

Routine MatchTile::mergeTo(Vec3 pos)
{
    constexpr float time = 0.25f;
    state = State::Collecting;
    setSelected(false);
    transform().setLastSibling();
    co_await Anims::localMove(transform(), boardPosition(), pos, time, 0, Modes::EaseIn);
    play(Moves::merged);
    state = State::Ready;
}

void MatchTile::gatherAt(Vec3 pos) { gatherPos = pos; }

void MatchTile::collect() { start(collecting()); }
Routine MatchTile::collecting()
{
    constexpr float burstTime = 0.18f, gatherTime = 0.15f;
    MatchGoalInstance::Instance().trackCollect(getPosition(), *model);
    const State before = std::exchange(state, State::Collecting);
    if (before == State::Removing) {
        leave();
        co_return;
    }
    if (before == State::Spinning) {
        spawnFx(model->fxCollect);
        leave();
        co_return;
    }
    setSelected(false);
    if (gatherPos) {
        start(Anims::scale(transform(), targetScale.x, 0.4f * targetScale.x, gatherTime, 0, Modes::EaseIn));
        co_await Anims::localMove(transform(), boardPosition(), *gatherPos, gatherTime, 0, Modes::EaseIn);
    } else {
        if (burstDelay > 0) co_await engine::seconds(burstDelay);
        spawnFx(model->fxCollect);
        play(Moves::collect);
        co_await engine::seconds(burstTime);
    }
    leave();
}

void MatchTile::collapse(Vec3 toPos) { start(collapsing(toPos)); }
Routine MatchTile::collapsing(Vec3 toPos)
{
    play(Moves::merged);
    state = State::Collecting;
    MatchGoalInstance::Instance().trackCollect(getPosition(), *model);
    setSelected(false);
    const float time = 0.5f * collapseTimeScalar;
    if (auto* trail = MatchTileSpawner::get().spawnEffect(model->fxCollapse))
        start(Anims::move(trail->transform(), getPosition(), grid->transform().toWorld(toPos), time, 0, Modes::EaseIn));
    start(Anims::scale(transform(), targetScale.x, targetScale.x / 2, 0.3f * collapseTimeScalar, 0, Modes::EaseIn));
    co_await Anims::localMove(transform(), boardPosition(), toPos, time, 0, Modes::EaseIn);
    leave();
}

void MatchTile::remove(bool animated)
{
    state = State::Removing;
    if (animated)
        start(removing());
    else
        leave();
}
Routine MatchTile::removing()
{
    constexpr float time = 0.25f;
    co_await engine::seconds(time);
    leave();
}

void MatchTile::shake() { start(shaking()); }
Routine MatchTile::shaking()
{
    constexpr float shakeTime = 0.24f;
    const State before = std::exchange(state, State::Shaking);
    play(Moves::shake);
    co_await engine::seconds(shakeTime);
    if (state != State::Shaking) co_return; // something else has happened to it meanwhile
    state = before == State::Falling ? State::Falling : State::Ready;
}

void MatchTile::creeperSpawn() { start(growing()); }
Routine MatchTile::growing()
{
    constexpr float time = 0.25f;
    state = State::Shaking;
    spawnFx(model->fxCreeperSpawn);
    co_await Anims::scale(transform(), 0, targetScale.x, time, 0, Modes::Spring);
    state = State::Ready;
}

void MatchTile::appear()
{
    play(Moves::intro);
    spawnFx(model->fxCreated);
}

void MatchTile::beginSpinAnimation()
{
    state = State::Spinning;
    highlight->color = model->primaryColor;
    highlight->object().setActive(true);
    play(MatchGoalInstance::Instance().isActiveGoalTile(*model) ? Moves::spinningGoal : Moves::spinning);
}
void MatchTile::endSpinAnimation()
{
    if (state != State::Spinning) return;
    state = boardPosition() == targetPos ? State::Ready : State::Falling; // the atom may have caught it in the air
    highlight->object().setActive(false);
    play(Moves::idle);
}

void MatchTile::beginTransition(bool transIn) { start(transition(transIn)); }
Routine MatchTile::transition(bool transIn)
{
    state = State::Transitioning;
    const float time = transIn ? grid->lockedTransAnimInTime : grid->lockedTransAnimOutTime;
    const Modes mode = transIn ? grid->lockedTransInMode : grid->lockedTransOutMode;
    const float size = targetScale.x;
    co_await Anims::scale(transform(), transIn ? 0 : size, transIn ? size : 0, time, 0, mode);
    if (transIn)
        state = State::Ready;
    else
        leave();
}

void MatchTile::describe(engine::Description& values) const
{
    values("model", model ? model->name : "");
    values("isReady", isReady());
}
