/*
 * Carries out what the board decides for one pooled tile. setModel() dresses it, scaleToSize()
 * needs that model, and addToGrid() gives it the board that falling, damage and transitions rely
 * on. From then on `state` ties the parts together: step() moves the tile only while it is
 * Falling, and the timed routines set a state of their own until they finish. Those that keep the
 * tile end in Ready; those that take it off the board end in leave(), which switches the object
 * off for its next use.
 */
#include "games/match3/tiles/MatchTile.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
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

// May be null; callers check it, so a tile also works where no goal is running.
MatchGoalInstance* goal() { return MatchGoalInstance::Instance(); }

// Where `value` lies between the two ends, 0 to 1.
float share(float value, Vec2 range) { return clamp01((value - range.x) / (range.y - range.x)); }

} // namespace

// ---- set-up and placement

void MatchTile::created()
{
    damageModel = object().get<MatchTileDamageModel>();
    highlight->object().setActive(false);
    play(animStateIdle);
}

void MatchTile::play(std::string_view move)
{
    if (!animator || move.empty()) return;
    // Only the idle state starts at a random point, so that neighbours don't move in step.
    // created() plays it before a model is set, hence the null check.
    const bool isRandom = move == animStateIdle && model && model->randomIdleAnim;
    animator->play(move, isRandom ? engine::Random::cosmetic().value() : 0);
}

void MatchTile::setModel(const MatchShapeModel& newModel)
{
    model = &newModel;
    useCount++;
    vel = Vec3(0);
    powerupDefused = false;
    isScoringPowerup = true;
    hitsToBreak = newModel.hitsToBreak;
    landAnimActive = false;
    // A damage model keeps its own count and its own pictures, so the image is left alone then.
    // Otherwise a tile that survives hits starts with the first of its break art.
    if (damageModel)
        damageModel->setModel(newModel);
    else
        image->sprite = hitsToBreak > 0 && !newModel.breakArt.empty() ? newModel.breakArt.front() : newModel.tileSprite;
    image->color = {};
    animTransform->setLocalScale(1);
    animTransform->setLocalAngles(Vec3(0));
    animTransform->setLocalPosition(Vec3(0));
    const bool isMirrored = newModel.randomFlipX && MatchTileSpawner::getRandomFlipX();
    // The mirroring lives in the sign of the image's x scale; updateLanding() reads it back from
    // there.
    image->transform().setLocalScale({isMirrored ? -1 : 1, 1, 1});
    setName();
    restart();
}

void MatchTile::scaleToSize(Vec2 cellSize)
{
    // targetScale is the size at rest, to which the animations return. A cell of 66 with art of 88
    // gives 0.75.
    targetSize = cellSize * Vec2(model->bigSize);
    targetScale = targetSize / baseSize;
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
    // A tile that is placed right on its floor never falls, so it lands without a call to
    // tileLanded().
    state = pos == floorPos ? State::Ready : State::Falling;
    if (initialTileDropVelocity > 1) vel = Vec3(0, -initialTileDropVelocity, 0);
}

void MatchTile::overrideDecal(PowerupType pup)
{
    if (!model->hasDecals) return;
    const auto* decal = model->tileSprite;
    switch (pup) {
    case PowerupType::RocketX:
        decal = model->decalSpriteRocketHorizontal ? model->decalSpriteRocketHorizontal : model->decalSpriteRocket;
        break;
    case PowerupType::RocketY:
    case PowerupType::RocketDouble:
    case PowerupType::RocketTriple:
        decal = model->decalSpriteRocket;
        break;
    case PowerupType::Bomb:
    case PowerupType::DoubleBomb:
        decal = model->decalSpriteBomb;
        break;
    case PowerupType::Spinner:
    case PowerupType::SpinnerBomb:
    case PowerupType::SpinnerRocket:
        decal = model->decalSpriteSpin;
        break;
    // None and DoubleSpinner show the tile itself.
    default:
        break;
    }
    if (!decal) decal = model->tileSprite;
    // The sign plays only when a new special comes into view. Repeating the same one, or going
    // back to the plain picture, stays silent.
    const bool isNewSign = decal != model->tileSprite && decal != image->sprite;
    image->sprite = decal;
    if (isNewSign) play(Moves::sign);
}

void MatchTile::restart() { play(animTriggerReset.empty() ? animStateIdle : animTriggerReset); }

void MatchTile::setName()
{
    // Unknown is -1 and must be caught before the value is used as an index into typeNames.
    const std::string kind =
        model->isPowerup()             ? std::string("tile-pup ") + MatchShapeModel::powerupNames[int(model->powerup)]
        : model->type == Type::Unknown ? "tile Unknown"
                                       : std::string("tile ") + MatchShapeModel::typeNames[int(model->type)];
    object().name = kind + std::to_string((*NameIndex)++);
}

bool MatchTile::shouldRemoveOnLocked() const
{
    return model->isBasic() && !model->isPowerup() && !model->canDamage && !model->willCreep && !model->isBig;
}
bool MatchTile::canCreeperEat() const
{
    // Unlike shouldRemoveOnLocked(), this doesn't ask about canDamage: a basic tile that takes
    // damage can be eaten, but isn't removed on locking.
    return model->isBasic() && !model->isPowerup() && !model->willCreep && !model->isBig;
}

Vec3 MatchTile::getPosition() const { return transform().position(); }

void MatchTile::moveTo(Vec3 pos, MatchCell newGridPos)
{
    // `pos` is in the world here, while fallTo() and animateTo() take units of the board.
    setPosition(pos);
    gridPos = newGridPos;
}

void MatchTile::debugPosition() { image->color = {1, 0, 1}; }

void MatchTile::setSelected(bool newSel)
{
    // Set even if the choice is unchanged, because the spin animation switches the same highlight
    // without touching isSelected. The early return then keeps the animation from starting over.
    highlight->object().setActive(newSel);
    if (std::exchange(isSelected, newSel) == newSel) return;
    highlight->color = {};
    play(newSel ? Moves::selected : animStateIdle);
}

void MatchTile::setState(State newState)
{
    // Deselecting a chosen tile plays the idle state, so callers play their own move after this
    // call.
    if (newState == State::Collecting) setSelected(false);
    state = newState;
}

// ---- falling and landing

void MatchTile::fallTo(Vec3 floorPos, MatchCell newGridPos)
{
    if (state == State::Spinning) engine::Log::warning("Falling when we're spinning? NO!");
    // Told before gridPos changes, so the goal can still read the old cell from the tile and gets
    // the new one beside it.
    if (goal()) goal()->trackFallingTile(*this, newGridPos);
    gridPos = newGridPos;
    targetPos = floorPos;
    // Otherwise the tile keeps its speed, and one whose floor drops further while it falls goes on
    // smoothly.
    if (initialTileDropVelocity > 1) vel = Vec3(0, -initialTileDropVelocity, 0);
    state = State::Falling;
}

void MatchTile::step(float time)
{
    // Landing comes first, so a landing that begins in this frame's fall is animated from the next
    // frame on.
    if (landAnimActive) updateLanding(time);
    if (state == State::Falling) fall(time);
}

void MatchTile::fall(float time)
{
    // fallDelay doesn't stop the fall; it only picks the gravity. A delay of 0.25 with frames of
    // 0.125 covers two frames.
    vel.y -= grid->getTileGravity(fallDelay > 0) * time;
    fallDelay -= time;
    const Vec3 next = boardPosition() + vel * time;
    // Close to the floor or past it, the tile is put exactly on it, so a long frame can't carry it
    // through.
    if (next.y < targetPos.y + MatchGameGrid::closestPlaces) return land(targetPos);
    transform().setLocalPosition(next);
    // Hidden while it is still above its column.
    image->color.a = grid->isAboveColumn(gridPos.x, next.y) ? 0.f : 1.f;
}

void MatchTile::land(Vec3 floorPos)
{
    image->color.a = 1;
    transform().setLocalPosition(floorPos);
    if (grid->tileLandBounce) {
        const float damping = grid->tileBounceDampConst * grid->getCellScale();
        vel *= grid->tileBounceDampFrac;
        // The speed is negative on arrival, so it takes a negative tileBounceDampFrac to send the
        // tile up again. With -0.5, an arrival at -8 and a damping of 1, it leaves at 3 and stays
        // Falling. Once too little is left, it rests.
        if (vel.y > damping) {
            vel.y -= damping;
            return;
        }
        vel = Vec3(0);
        state = State::Ready;
        return;
    }
    // Read before it is cleared, since the strength of the landing depends on it.
    const float speed = engine::length(vel);
    vel = Vec3(0);
    if (grid->tileLandAnim) beginLanding(speed);
    // Ready must be set before the board hears of the landing, so that it finds a settled tile.
    state = State::Ready;
    grid->tileLanded(*this);
}

void MatchTile::beginLanding(float speed)
{
    landAnimActive = true;
    landAnimTime = 0;
    // Between ends of 2 and 10, a speed of 6 gives 0.5; slower than 2 gives 0 and faster than 10
    // gives 1. Duration and squash both follow from this share.
    landAnimPower = share(speed, grid->landAnimSpeedMinMax);
    landAnimTimeMax = blend(grid->landAnimTimeMinMax.x, grid->landAnimTimeMinMax.y, landAnimPower);
    landAnimScale = blend(grid->landAnimScaleMin, grid->landAnimScaleMax, landAnimPower);
}

void MatchTile::updateLanding(float time)
{
    landAnimTime += time;
    // In the frame in which time runs out, the scale stays at 1, which puts the image back to its
    // normal size.
    landAnimActive = landAnimTime < landAnimTimeMax;
    Vec2 scale(1);
    if (landAnimActive) {
        const float at = landAnimTime / landAnimTimeMax;
        scale.x = engine::lerp(landAnimScale.x, landAnimScale.y, grid->landAnimWidthCurve.at(at));
        scale.y = engine::lerp(landAnimScale.x, landAnimScale.y, grid->landAnimHeightCurve.at(at));
    }
    const float side = image->transform().localScale().x < 0 ? -1 : 1;
    image->transform().setLocalScale({side * scale.x, scale.y, 1});
}

// ---- damage

bool MatchTile::takesHit(bool isPowerupDamage, Type dmgType) const
{
    // Only matches must have the right colour. Damage from a special passes whatever damageByColor
    // and powerupDamageOnly say.
    const bool isRightColor = model->damageByColor == Type::Unknown || model->damageByColor == dmgType;
    return isPowerupDamage || (isRightColor && !model->powerupDamageOnly);
}

bool MatchTile::applyDamage(int dmg)
{
    if (damageModel) return damageModel->applyDamage(*model, *grid, *this, dmg);

    hitsToBreak -= dmg;
    // The count is of hits survived, so it breaks below zero: with 1, the first hit leaves 0 and
    // the second breaks it. A tile that swaps on damage never reports itself broken.
    const bool isBroken = !model->swapOnDamage && hitsToBreak < 0;
    if (model->spawnOnDamage) {
        // If the goal turns the spawned tile down, there is neither shake nor effect.
        if (goal() && !goal()->trackSpawnedTile(getPosition(), *model->spawnOnDamage)) return isBroken;
        shake();
    } else if (hitsToBreak < 0) {
        if (goal()) goal()->trackBroken(getPosition(), *model);
    } else {
        // Hits taken so far, which is also the index into the break art: 3 at first and 1 left
        // gives stage 2. Past the end of the art its last picture stays.
        const int stage = model->hitsToBreak - hitsToBreak;
        if (stage == 1) play(animTriggerStage2);
        if (stage == 2) play(animTriggerStage3);
        if (model->hitsToBreak > 0 && !model->breakArt.empty()) {
            image->sprite = Tools::atOrLast(model->breakArt, stage);
            grid->tileDamaged(*this);
        }
    }
    spawnFx(model->fxDamage);
    return isBroken;
}

void MatchTileDamageModel::setModel(const MatchShapeModel& newModel)
{
    hitsToBreak = newModel.hitsToBreak;
    // The object is pooled, so pictures that its last use switched off must come back.
    for (const auto& item : hitItems) item->setActive(true);
}

bool MatchTileDamageModel::applyDamage(const MatchShapeModel& model, MatchGameGrid& grid, MatchTile& tile, int dmg)
{
    // Pictures go from the last to the first: with 3 hits left, index 2 is switched off. This has
    // to be worked out before the count drops, and hitItems needs an entry for it.
    const std::size_t which = std::size_t(std::max(0, hitsToBreak - 1));
    engine::SceneObject& item = *hitItems.at(which);
    item.setActive(false);
    Vec3 place = tile.getPosition();
    if (which < hitItemFX.size()) {
        place = item.transform().position();
        if (auto* effect = MatchTileSpawner::get().spawnEffect(hitItemFX[which])) {
            effect->transform().setPosition(place);
            effect->transform().setLocalScale(tile.targetScale.x);
        }
    }
    hitsToBreak -= dmg;
    // Breaks at zero, unlike a tile without a damage model: here the count is of all hits, so a
    // value of 1 breaks with the first.
    if (hitsToBreak <= 0) {
        if (goal()) goal()->trackBroken(tile.getPosition(), model);
    } else {
        grid.tileDamaged(tile);
        MatchGoalInstance::TrackCollect(place, model);
    }
    if (auto* effect = MatchTileSpawner::get().spawnEffect(model.fxDamage))
        effect->transform().setPosition(tile.getPosition());
    return hitsToBreak <= 0;
}

void MatchTile::spawnFx(const Template& fx, float angle) const
{
    engine::SceneObject* effect = MatchTileSpawner::get().spawnEffect(fx);
    if (!effect) return;
    effect->transform().setPosition(getPosition());
    // Takes the size at rest, so an effect comes out full size even while the tile itself is
    // shrunk.
    effect->transform().setLocalScale(targetScale.x);
    effect->transform().setLocalAngles({0, 0, angle});
}

// ---- what takes its time

void MatchTile::leave()
{
    // Reset first, so the pooled object doesn't carry its old state along. Callers do this last,
    // as switching off ends the routines on the tile.
    state = State::Ready;
    object().setActive(false);
}

Routine MatchTile::animateTo(Vec3 pos, MatchCell newGridPos, float time, Modes mode, engine::Curve curve, float scaleTo)
{
    transform().setLastSibling();
    // The tile belongs to its new cell from the start, not from the moment it arrives.
    gridPos = newGridPos;
    targetPos = pos;
    state = State::Swapping;
    const Vec3 from = boardPosition();
    for (float at = 0; at < time; at += engine::Time::delta()) {
        // The move runs once over the whole time, while the size goes up to scaleTo at the halfway
        // point and back down.
        const float way = at / time;
        const float grown =
            way < 0.5f ? Anims::getPct(2 * way, 1, Modes::EaseOut) : Anims::getPct(2 * (1 - way), 1, Modes::EaseIn);
        transform().setLocalPosition(blend(from, pos, Anims::getPct(way, 1, mode, curve)));
        setScale(targetScale * blend(1.f, scaleTo, grown));
        co_await engine::frame();
    }
    // The loop ends short of the goal, so the exact place and size are set here; with a time of 0
    // this is all that happens.
    transform().setLocalPosition(pos);
    setScale(targetScale);
    state = State::Ready;
}

Routine MatchTile::mergeTo(Vec3 pos)
{
    setState(State::Collecting);
    transform().setLastSibling();
    co_await Anims::localMove(transform(), boardPosition(), pos, animSpeedMerge, 0, animModeMerge);
    play(animTriggerPowerupMerged);
    state = State::Ready;
}

void MatchTile::collect() { start(collecting()); }
Routine MatchTile::collecting()
{
    constexpr float shrinkTime = 0.3f;
    MatchGoalInstance::TrackCollect(getPosition(), *model);
    // Kept because setState() overwrites it, and how the tile goes depends on what it was doing:
    // one being removed just vanishes, one held by an atom shows only the atom's effect, and
    // others play or shrink first.
    const State before = state;
    setState(State::Collecting);
    if (before == State::Removing) {
        leave();
        co_return;
    }
    if (before == State::Spinning) {
        spawnFx(model->fxCollectSpinner);
        leave();
        co_return;
    }
    if (isFxTriggeredWithTile) spawnFx(model->fxCollect);
    play(animTriggerCollect);
    if (animBlockScaleDown)
        co_await engine::seconds(animCollectBlockTime);
    else
        co_await Anims::scale(transform(), targetScale.x, 0, shrinkTime, 0, Modes::EaseIn);
    leave();
}

void MatchTile::collapse(Vec3 toPos, bool deactivateOnEnd) { start(collapsing(toPos, deactivateOnEnd)); }
Routine MatchTile::collapsing(Vec3 toPos, bool deactivateOnEnd)
{
    setState(State::Collecting);
    play(animTriggerPowerupMerged);
    MatchGoalInstance::TrackCollect(getPosition(), *model);
    const float time = 0.5f * collapseTimeScalar;
    // The trail moves in the world and the tile in units of the board, so the same target is
    // converted for the trail.
    if (auto* trail = MatchTileSpawner::get().spawnEffect(model->fxCollapse))
        start(Anims::move(trail->transform(), getPosition(), grid->transform().toWorld(toPos), time, 0, Modes::EaseIn));
    // Done before the tile arrives: at a scalar of 1 it shrinks for 0.3 seconds of the 0.5 that
    // the move takes.
    start(Anims::scale(transform(), targetScale.x, targetScale.x / 2, 0.3f * collapseTimeScalar, 0, Modes::EaseIn));
    co_await Anims::localMove(transform(), boardPosition(), toPos, time, 0, Modes::EaseIn);
    if (deactivateOnEnd)
        leave();
    else
        state = State::Ready;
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
    co_await engine::seconds(animSpeedRemove);
    leave();
}

void MatchTile::shake()
{
    endSpinAnimation(); // a purse stays, and its light must go
    start(shaking());
}
Routine MatchTile::shaking()
{
    constexpr float halfTime = 0.05f;
    // shake() has ended any spin by now, so the saved state isn't Spinning. Only a fall is resumed
    // afterwards; anything else becomes Ready.
    const State before = std::exchange(state, State::Shaking);
    play(Moves::shake);
    co_await Anims::scale(transform(), targetScale.x, targetScale.x / 2, halfTime, 0, Modes::EaseOut);
    co_await Anims::scale(transform(), targetScale.x / 2, targetScale.x, halfTime, 0, Modes::EaseIn);
    if (state != State::Shaking) co_return; // something else has happened to it meanwhile
    state = before == State::Falling ? State::Falling : State::Ready;
}

void MatchTile::creepTo(MatchCell dir)
{
    state = State::Creeping;
    // Sideways is tested first, and a direction of zero counts as up. The effect is turned to
    // match, with 0 for up.
    play(dir.x < 0   ? animTriggerCreepLeft
         : dir.x > 0 ? animTriggerCreepRight
         : dir.y < 0 ? animTriggerCreepDown
                     : animTriggerCreepUp);
    spawnFx(model->fxCreeping, dir.x < 0 ? 90.f : dir.x > 0 ? -90.f : dir.y < 0 ? 180.f : 0.f);
    state = State::Ready; // the rest is the animator's
}

void MatchTile::creeperSpawn() { start(growing()); }
Routine MatchTile::growing()
{
    // Keeps the tile from counting as settled until it is fully grown.
    state = State::Shaking;
    spawnFx(model->fxCreeperSpawn);
    co_await Anims::scale(transform(), 0, targetScale.x, creeperSpawnAnimTime, 0, creeperSpawnAnimMode, {},
                          creeperSpawnAnimCurve);
    state = State::Ready;
}

void MatchTile::appear()
{
    play(Moves::intro);
    spawnFx(model->fxCreated);
}

void MatchTile::beginSpinAnimation()
{
    // Such a tile keeps its state, so it can go on falling, and endSpinAnimation() later passes it
    // over.
    if (!model->hasSpinState) return;
    state = State::Spinning;
    spawnFx(model->fxSpinning);
    highlight->color = model->primaryColor;
    highlight->object().setActive(true);
    play(goal() && goal()->isActiveGoalTile(*model) ? animTriggerSpinningGoal : animTriggerSpinning);
}
void MatchTile::endSpinAnimation()
{
    if (state != State::Spinning) return;
    // land() and animateTo() put a tile exactly on targetPos, so comparing for equality is enough.
    state = boardPosition() == targetPos ? State::Ready : State::Falling; // the atom may have caught it in the air
    highlight->object().setActive(false);
    restart();
}

void MatchTile::beginTransition(bool transIn) { start(transition(transIn)); }
Routine MatchTile::transition(bool transIn)
{
    state = State::Transitioning;
    const float time = transIn ? grid->lockedTransAnimInTime : grid->lockedTransAnimOutTime;
    const Modes mode = transIn ? grid->lockedTransInMode : grid->lockedTransOutMode;
    const float size = targetScale.x;
    co_await Anims::scale(transform(), transIn ? 0 : size, transIn ? size : 0, time, 0, mode, {},
                          transIn ? grid->lockedTransInCurve : grid->lockedTransOutCurve);
    // Coming in ends on the board, going out ends in the pool.
    if (transIn)
        state = State::Ready;
    else
        leave();
}

void MatchTile::scaleUp(float newScale, float time)
{
    // Neither changes the state nor scales back: the new size stays until something else sets it.
    start(Anims::scale(transform(), targetScale.x, targetScale.x * newScale, time, 0, Modes::EaseInOut));
}

void MatchTile::describe(engine::Description& values) const
{
    values("model", model ? model->name : "");
    values("isReady", isReady());
}
