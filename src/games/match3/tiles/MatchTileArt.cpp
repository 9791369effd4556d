/*
 * Builds in code the templates that the board's spawner copies: tiles, specials and their effects.
 * dressTiles() drives it: it gives the boards' tile models their sprites, colours and templates,
 * then hands the spawner its shapes, effects and a stock of ready tiles. The helpers above it
 * stack up: curves become tracks, tracks become animator states, and states go onto a tile or a
 * special. Tile moves write to one inner node, `animTransform`, so they never fight with whatever
 * places the tile itself. Durations and waits are repeated between animations and gameplay fields,
 * so change both together.
 */
#include "games/match3/tiles/MatchTileArt.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchHintView.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include <span>

using engine::Animator;
using engine::Color;
using engine::Curve;
using engine::Image;
using engine::Particles;
using engine::Ref;
using engine::SceneObject;
using engine::Sprite;
using engine::Vec2;
using engine::Vec3;
using PowerupType = MatchShapeModel::PowerupType;
using State = Animator::State;
namespace Moves = MatchTileMoves;

namespace {

// A single picture is wider than its cell, so it reaches 3 units past it on each side: (96 - 90) /
// 2.
constexpr float tileSize = 88, pictureSize = 96, cellPitch = 90; // in a tile's own units

// ---- movements

using Node = Ref<engine::Transform>;

// The setter holds its own copy of the node reference, because it lives on in the animator long
// after this call.
Animator::Track sizeTrack(const Node& node, Curve curve)
{
    return {std::move(curve), [node](float size) { node->setLocalScale(size); }};
}
Animator::Track angleTrack(const Node& node, Curve curve)
{
    return {std::move(curve), [node](float angle) { node->setLocalAngles({0, 0, angle}); }};
}
// Sets the whole position, so y and z go back to 0. The idle state relies on that to undo a
// creeping move.
Animator::Track sideTrack(const Node& node, Curve curve)
{
    return {std::move(curve), [node](float x) { node->setLocalPosition({x, 0, 0}); }};
}
Animator::Track alphaTrack(const Ref<engine::Graphic>& graphic, Curve curve)
{
    return {std::move(curve), [graphic](float alpha) { graphic->color.a = alpha; }};
}

// There and back once a period, between two values.
Curve swing(float from, float to, float period) { return Curve::smooth({{0, from}, {period / 2, to}, {period, from}}); }
// To both sides, fading out.
Curve shiver(float reach, float length)
{
    // Seven keys at equal steps. For reach 10 and length 0.24 they are 0, 10, -10, 10, -10, 10, 0,
    // one every 0.04 seconds. The zeros at both ends let the move start from rest, hand over to
    // the idle state and repeat without a jump.
    Curve curve;
    constexpr int turns = 6;
    for (int i = 0; i <= turns; i++) {
        const float side = i == 0 || i == turns ? 0 : i % 2 ? 1.f : -1.f;
        curve.keys.push_back({length * float(i) / turns, side * reach});
    }
    return curve;
}

// What a tile does while no other move plays. Breathes works on the light behind the tile and not
// on the tile, so it needs a look whose light has some alpha.
enum class Idle { Still, Sways, Beats, Breathes };

// Needs `animTransform` to be set, and `light` too if the tile breathes. Sets `tile.animator`,
// which addCreeping() extends later.
void addMoves(MatchTile& tile, Idle idle, const Ref<Image>& light)
{
    const Node node = tile.animTransform;
    auto& animator = tile.object().add<Animator>();
    // The idle state drives size, angle and side even when the tile is still. This puts right what
    // a move leaves behind: collecting ends at size 0, and the size track here brings it back to
    // 1. The order counts, since the branches below replace tracks by index: 0 is size, 1 is
    // angle.
    State rest{.name = std::string(tile.animStateIdle), .tracks = {sizeTrack(node, {{0, 1}, {1, 1}})}};
    rest.tracks.push_back(angleTrack(node, {{0, 0}, {1, 0}}));
    rest.tracks.push_back(sideTrack(node, {{0, 0}, {1, 0}}));
    if (idle == Idle::Sways) {
        rest.length = 1.2f;
        rest.tracks[1] = angleTrack(node, swing(-3, 3, rest.length));
    } else if (idle == Idle::Beats) { // on every fourth second
        rest.length = 4;
        // Up to 1.04 and back within the first 0.4 seconds, then still until the fourth second
        // ends.
        rest.tracks[0] = sizeTrack(node, Curve::smooth({{0, 1}, {0.15f, 1.04f}, {0.4f, 1}, {4, 1}}));
    } else if (idle == Idle::Breathes) {
        rest.length = 1.6f;
        // An extra track, so size, angle and side stay at rest. It takes over the alpha that the
        // light was built with.
        rest.tracks.push_back(alphaTrack(light, swing(0.4f, 0.7f, rest.length)));
    }
    rest.isLooping = rest.length > 0;
    // A move that runs once names the idle state as its successor; a looping one does not.
    const auto add = [&](std::string_view name, float length, std::vector<Animator::Track> tracks,
                         bool isLooping = false) {
        animator.states.push_back({.name = std::string(name),
                                   .length = length,
                                   .isLooping = isLooping,
                                   .next = isLooping ? "" : std::string(tile.animStateIdle),
                                   .tracks = std::move(tracks)});
    };
    // `rest` is moved away here, so anything that reads or changes it has to come before.
    animator.states.push_back(std::move(rest));
    // Grows within 0.06 seconds and then holds for the rest of a minute, so that a selected tile
    // stays large while the player thinks.
    add(Moves::selected, 60, {sizeTrack(node, Curve::smooth({{0, 1}, {0.06f, 1.06f}, {60, 1.06f}}))});
    // Gone after 0.18 seconds, the same time as `animCollectBlockTime`. The remaining 0.82 seconds
    // hold it at 0, because the idle state that follows would show it at full size again.
    add(tile.animTriggerCollect, 1, {sizeTrack(node, Curve::smooth({{0, 1}, {0.06f, 1.15f}, {0.18f, 0}, {1, 0}}))});
    add(Moves::shake, 0.24f, {sideTrack(node, shiver(10, 0.24f))});
    add(tile.animTriggerStage2, 0.24f, {angleTrack(node, shiver(5, 0.24f))});
    add(tile.animTriggerStage3, 0.24f, {angleTrack(node, shiver(7, 0.24f))});
    add(Moves::sign, 0.14f, {sizeTrack(node, Curve::smooth({{0, 0.8f}, {0.14f, 1}}))});
    add(tile.animTriggerPowerupMerged, 0.3f, {sizeTrack(node, swing(1, 1.2f, 0.3f))});
    add(Moves::intro, 0.26f, {sizeTrack(node, Curve::smooth({{0, 0.4f}, {0.16f, 1.15f}, {0.26f, 1}}))});
    add(tile.animTriggerPowerupSpinSpawn, 0.26f,
        {sizeTrack(node, Curve::smooth({{0, 0.4f}, {0.16f, 1.15f}, {0.26f, 1}}))});
    add(Moves::hint, 1, {angleTrack(node, Curve::smooth({{0, 0}, {0.2f, 4}, {0.6f, -4}, {1, 0}}))});
    // Used in two looping states: it begins and ends at angle 0, so the rounds join smoothly.
    const Curve trembling = shiver(6, 0.2f);
    add(tile.animTriggerSpinning, 0.2f, {angleTrack(node, trembling)}, true);
    // The flat size track keeps the tile at 1.08 throughout, which tells it from the ordinary
    // spinning state.
    add(tile.animTriggerSpinningGoal, 0.2f, {angleTrack(node, trembling), sizeTrack(node, {{0, 1.08f}, {0.2f, 1.08f}})},
        true);
    tile.animator = animator;
}

// Towards the cell that it spreads to.
void addCreeping(MatchTile& fire)
{
    // Must run after addMoves(), which makes the animator that these states are added to. The time
    // matches `creeperSpawnAnimTime` on the tile.
    constexpr float time = 0.25f, reach = 24;
    const std::pair<std::string_view, Vec3> ways[] = {{fire.animTriggerCreepUp, {0, 1, 0}},
                                                      {fire.animTriggerCreepDown, {0, -1, 0}},
                                                      {fire.animTriggerCreepLeft, {-1, 0, 0}},
                                                      {fire.animTriggerCreepRight, {1, 0, 0}}};
    for (const auto& [name, way] : ways) {
        // Node and direction are captured by value, since the setter outlives both the loop and
        // the `ways` array.
        const auto lean = [node = Node(fire.animTransform), way = way](float far) {
            node->setLocalPosition(way * far);
        };
        // Creeping up, for instance, goes from y 0 to 24 at 0.125 seconds and is back at 0 after
        // 0.25.
        fire.animator->states.push_back({.name = std::string(name),
                                         .length = time,
                                         .next = std::string(fire.animStateIdle),
                                         .tracks = {{swing(0, reach, time), lean}}});
    }
}

// ---- tiles

struct TileLook {
    MatchCell size{1, 1};
    Idle idle = Idle::Still;
    Color light = {1, 1, 1, 0}; // behind it; none without alpha
};

// The light and the highlight hang on the tile itself, the picture on the inner Motion box. A
// shaking or swelling tile therefore moves only its picture, while the frame around it holds
// still. The light is added first so that it lies behind the rest.
MatchTile& addTileTemplate(engine::Scene& scene, const char* name, const TileLook& look = {})
{
    SceneObject& object = scene.addRectTemplate(name);
    // Only single tiles get the overhang: 1 x 1 gives 90 + 6 = 96, while 2 x 2 gives exactly 180.
    // `baseSize` goes by the smaller tile size instead, so it is 88 and 176.
    const Vec2 size = Vec2(look.size) * cellPitch + Vec2(look.size == MatchCell(1, 1) ? pictureSize - cellPitch : 0);
    object.rect().setSize(size);
    auto& tile = object.add<MatchTile>();
    tile.baseSize = Vec2(look.size) * tileSize;
    Ref<Image> light;
    if (look.light.a > 0) light = addPicture(object, "fx-disc", {0, 0, 144, 144}, look.light);
    tile.highlight = addPicture(object, "match3/select", {0, 0, 120, 120});
    SceneObject& motion = addBox(object, "Motion", {0, 0, size.x, size.y});
    tile.animTransform = motion.transform();
    Image& picture = addPicture(motion, "white", {0, -size.y / 2, size.x, size.y});
    picture.object().name = "Picture";
    picture.rect().setPivot({0.5f, 0}); // it lands on its foot
    // With the pivot at the bottom middle, this places the foot: at -48 for a picture 96 high,
    // which then fills the box from -48 to 48.
    picture.rect().setAnchoredPosition({0, -size.y / 2});
    tile.image = picture;
    tile.animBlockScaleDown = true;
    tile.animCollectBlockTime = 0.18f;
    tile.creeperSpawnAnimTime = 0.25f;
    tile.creeperSpawnAnimMode = Anims::Modes::Spring;
    // Comes last because the tracks capture `animTransform` and the light.
    addMoves(tile, look.idle, light);
    return tile;
}

// Cupcakes on a tray: the last one goes first.
MatchTile& addTrayTemplate(engine::Scene& scene, const char* name, int width, float cupcake,
                           std::span<const Vec2> places)
{
    // The ordinary tile picture becomes the tray. The cupcakes are put beside it on the moving
    // node, so they shake and swell along with it. `hitItems` keeps the order of `places`, which
    // thereby decides the order in which they go.
    MatchTile& tile = addTileTemplate(scene, name, {.size = {width, width}});
    Image& tray = *tile.image;
    tray.sprite = Sprite::find("match3/tray");
    tray.cornerScale = 2.14f;
    // Slightly larger than its cells: a tray of 2 is 184 x 188. Its foot then sits at -94 - 2 =
    // -96, so the top ends at 92 and the extra height shows mainly at the bottom.
    const Vec2 size = Vec2(float(width) * cellPitch) + Vec2(4, 8);
    tray.rect().setSize(size);
    tray.rect().setAnchoredPosition({0, -size.y / 2 - 2});
    auto& damage = tile.object().add<MatchTileDamageModel>();
    for (const Vec2 place : places)
        damage.hitItems.emplace_back(addPicture(tile.animTransform->object(), "match3/cupcake",
                                                {place.x * cellPitch, place.y * cellPitch, cupcake * cellPitch})
                                         .object());
    return tile;
}

// ---- effects

SceneObject& addEffectTemplate(engine::Scene& scene, const char* name, float lifetime)
{
    // The lifetime has to cover the slowest part of the effect, or that part is cut off when the
    // fuse runs out.
    SceneObject& object = scene.addRectTemplate(name, Vec2(tileSize));
    auto& fuse = object.add<DestroyFuse>();
    // The object is only switched off, so the spawner's pool can use it again.
    fuse.deactivateInsteadOfDestroy = true;
    fuse.timeToLive = lifetime;
    return object;
}

// One picture that grows and fades.
Particles& addPuff(SceneObject& effect, const char* picture, Color color, float size, float time, float from, float to)
{
    auto& puff = addBox(effect, picture, {}).add<Particles>();
    puff.sprite = Sprite::find(picture);
    puff.startColor = color;
    // One particle at most, sent out at once and without speed, so it acts as a single animated
    // picture.
    puff.burst = puff.most = 1;
    puff.duration = 0;
    puff.speed = 0;
    puff.lifetime = time;
    puff.size = size;
    // Four fifths of the growth fall in the first half of its life. From 0.6 to 1.25, it is
    // already at 1.12 halfway.
    puff.sizeOverLife = Curve::smooth({{0, from}, {0.5f, engine::blend(from, to, 0.8f)}, {1, to}});
    puff.staysBehind = false;
    return puff;
}

// All shards leave in one burst. The pairs are ranges, so that no two need look alike, and gravity
// bends their paths down.
Particles& addShards(SceneObject& effect, Color color, int count)
{
    auto& shards = addBox(effect, "Shards", {}).add<Particles>();
    shards.sprite = Sprite::find("match3/shard");
    shards.startColor = color;
    shards.burst = shards.most = count;
    shards.duration = 0;
    shards.shapeRadius = 18;
    shards.speed = {120, 340};
    shards.gravity = 900;
    shards.lifetime = {0.35f, 0.6f};
    shards.size = {14, 30};
    shards.angle = {0, 360};
    shards.spin = {-400, 400};
    shards.staysBehind = false;
    return shards;
}

// The ring takes 0.3 seconds and the slowest shard 0.6, both within the 0.65 that the effect
// lives.
SceneObject& addBurstTemplate(engine::Scene& scene, Color color)
{
    SceneObject& effect = addEffectTemplate(scene, "Burst", 0.65f);
    addPuff(effect, "fx-ring", color, 110, 0.3f, 0.6f, 1.25f);
    addShards(effect, color, 6);
    return effect;
}

// Sparks come out for 0.25 seconds and live up to 0.45 more, which is just the 0.7 of the effect.
// At 40 a second that makes about 10, below the limit of 12.
SceneObject& addTrailTemplate(engine::Scene& scene, Color color)
{
    constexpr float flightTime = 0.25f;
    SceneObject& effect = addEffectTemplate(scene, "Trail", 0.7f);
    auto& sparks = addBox(effect, "Sparks", {}).add<Particles>();
    sparks.sprite = Sprite::find("fx-spark");
    sparks.startColor = color;
    sparks.rate = 40;
    sparks.most = 12;
    sparks.duration = flightTime;
    sparks.shapeRadius = 20;
    sparks.speed = {20, 90};
    sparks.lifetime = {0.2f, 0.45f};
    sparks.size = {8, 15};
    sparks.fliesHeadFirst = true;
    return effect;
}

// Its ring lasts 0.35 seconds, a little less than the effect.
SceneObject& addRingTemplate(engine::Scene& scene, Color color)
{
    SceneObject& effect = addEffectTemplate(scene, "Ring", 0.4f);
    addPuff(effect, "fx-ring", color, 120, 0.35f, 0.6f, 1.3f);
    return effect;
}

// ---- specials

// `animate` shows it going off; the object stays `lifetime` unless its work takes longer.
MatchPowerup& addPowerup(engine::Scene& scene, MatchTileSpawner& spawner, PowerupType type, float lifetime)
{
    // `type` must be one that powerupTemplate() has a place for. It returns null for others, and
    // the result is written through at once.
    SceneObject& object = addEffectTemplate(scene, "Powerup", lifetime);
    *spawner.powerupTemplate(type) = object;
    return object.add<MatchPowerup>();
}

// Makes two states: "Rest", which holds the first value of each track, and the firing move under
// the special's own `animName`. A track that starts at size 0 thus stays hidden until the move is
// played.
Animator& addFiring(MatchPowerup& powerup, float length, std::vector<Animator::Track> tracks)
{
    auto& animator = powerup.object().add<Animator>();
    State rest{.name = "Rest"};
    // Reads the curves and copies the setters, so it has to come before `tracks` is moved below.
    for (const Animator::Track& track : tracks) {
        const float first = track.curve.at(0);
        rest.tracks.push_back({{{0, first}, {1, first}}, track.set});
    }
    animator.states = {std::move(rest), {.name = powerup.animName, .length = length, .tracks = std::move(tracks)}};
    powerup.animator = animator;
    return animator;
}

// The picture of a joined special swells while it winds up.
void addWindUp(MatchPowerup& powerup, const char* picture, float time)
{
    // For a time of 0.6 the picture pops up to 1.15 at 0.12 seconds, settles at 1 by 0.48, swells
    // to 1.4 at 0.6 and is gone at 0.68. The time must be above 0.15, or the key at 0.8 of it
    // would come before the one at 0.12.
    Image& image = addPicture(powerup.object(), picture, {0, 0, 130, 130});
    addFiring(powerup, time + 0.1f,
              {sizeTrack(image.transform(),
                         Curve::smooth({{0, 0}, {0.12f, 1.15f}, {time * 0.8f, 1}, {time, 1.4f}, {time + 0.08f, 0}}))});
}

void addExplosion(MatchPowerup& powerup, float cells, float wait)
{
    constexpr float growTime = 0.18f, fadeTime = 0.25f;
    const float width = cells * MatchGameGrid::usualSpacing, length = wait + growTime + fadeTime;
    const Curve size = Curve::smooth({{0, 0}, {wait, 0.6f}, {wait + growTime, 1.1f}, {length, 1.15f}});
    // The key one millisecond before the end of the wait makes the picture appear at once. Without
    // it, alpha would climb slowly through the whole wait. `wait` must therefore be longer than
    // that millisecond.
    const Curve alpha{{0, 0}, {wait - 0.001f, 0}, {wait, 1}, {wait + growTime, 1}, {length, 0}};
    std::vector<Animator::Track> tracks;
    // Two layers of the same picture, the lighter one at 82% on top of the darker one, share the
    // same curves and so move as one.
    for (const auto& [part, color] :
         {std::pair(1.f, Colors::orangeRamp.base), std::pair(0.82f, Colors::sunRamp.light)}) {
        Image& burst = addPicture(powerup.object(), "match3/burst", {0, 0, width * part, width * part}, color);
        tracks.push_back(sizeTrack(burst.transform(), size));
        tracks.push_back(alphaTrack(burst, alpha));
    }
    Image& ring = addPicture(powerup.object(), "fx-ring", {0, 0, width * 1.25f, width * 1.25f}, Colors::sunRamp.glow);
    tracks.push_back(sizeTrack(ring.transform(), size));
    tracks.push_back(alphaTrack(ring, alpha));
    addFiring(powerup, length, std::move(tracks));
}

// Only the atom turns; the disc behind it has no track. A full turn of -360 degrees looks the same
// as 0, so the loop has no seam.
void addSpinning(MatchPowerup& powerup, const char* picture)
{
    constexpr float period = 0.8f;
    addPicture(powerup.object(), "fx-disc", {0, 0, 190, 190}, Colors::violetRamp.glow.withAlpha(0.7f));
    Image& atom = addPicture(powerup.object(), picture, {0, 0, 110, 110});
    Animator& animator = addFiring(powerup, period, {angleTrack(atom.transform(), {{0, 0}, {period, -360}})});
    // addFiring() puts the firing state last, so this loops that one and leaves "Rest" alone.
    animator.states.back().isLooping = true;
    powerup.spinAnimDelay = 0.6f;
    powerup.tendrilStartTimeVariance = 0.25f;
}

void addSpecials(engine::Scene& scene, MatchTileSpawner& spawner)
{
    using enum PowerupType;
    // Each wait goes both to the special's delay and to its animation, so that the tiles pop when
    // the burst appears.
    constexpr float bombWait = 0.15f, doubleBombWait = 0.25f, tripleWait = 0.6f;
    // These three have no picture or animator of their own here, just the special itself and a
    // short life.
    addPowerup(scene, spawner, RocketX, 0.1f);
    addPowerup(scene, spawner, RocketY, 0.1f);
    addPowerup(scene, spawner, RocketDouble, 0.1f);
    MatchPowerup& triple = addPowerup(scene, spawner, RocketTriple, 0.8f);
    triple.tripleBoltDelayTime = tripleWait;
    addWindUp(triple, "match3/bolt-bomb", tripleWait);
    MatchPowerup& bomb = addPowerup(scene, spawner, Bomb, 0.7f);
    bomb.bombPopDelayTime = bombWait;
    // The burst is three cells across here and seven for the double bomb.
    addExplosion(bomb, 3, bombWait);
    MatchPowerup& doubleBomb = addPowerup(scene, spawner, DoubleBomb, 0.9f);
    doubleBomb.bombPopDelayTime = doubleBombWait;
    addExplosion(doubleBomb, 7, doubleBombWait);
    addSpinning(addPowerup(scene, spawner, Spinner, 3), "match3/atom");
    addSpinning(addPowerup(scene, spawner, SpinnerBomb, 9), "match3/atom-bomb");
    addSpinning(addPowerup(scene, spawner, SpinnerRocket, 9), "match3/atom-bolt");

    MatchPowerup& all = addPowerup(scene, spawner, DoubleSpinner, 9);
    addSpinning(all, "match3/atom-atom");
    all.minLifeTime = 1.4f;
    all.positionAtGridCenter = true;
    // Looks the same as the double atom itself, with the same disc and picture, but carries a path
    // to fly along in place of a special.
    SceneObject& flying = addEffectTemplate(scene, "FlyingAtom", 0.1f);
    addPicture(flying, "fx-disc", {0, 0, 190, 190}, Colors::violetRamp.glow.withAlpha(0.7f));
    addPicture(flying, "match3/atom-atom", {0, 0, 110, 110});
    addBox(flying, "Path", {}).add<BezierSpline>();
    all.templateAnimateAtomToMid = flying;
}

// `behind` moves both pictures along x while the object's own origin stays put, so the actor's
// position is not changed by it.
SceneObject& addCharge(engine::Scene& scene, float width, float height, float behind)
{
    SceneObject& object = scene.addRectTemplate("Charge");
    auto& actor = object.add<MatchGridActor>();
    actor.moveSpeed = 2400;
    actor.refillLength = MatchGameGrid::RefillLength::Long;
    actor.minLifeTime = 0.3f;
    addPicture(object, "fx-disc", {behind, 0, width * 1.1f, height * 2.4f}, Colors::sunRamp.base.withAlpha(0.6f));
    addPicture(object, "match3/charge", {behind, 0, width, height});
    return object;
}

} // namespace

// Call it once for each spawner, since the shape lists are added to and not cleared. The order
// matters: colours fill `shapesBase` first, the common atom must exist before the coloured ones
// are derived from it, and the ready tiles at the end need the first shape. It also has to run
// before the spawner's created(), which files those tiles in its pool.
void dressTiles(engine::Scene& scene, MatchBoards& boards, MatchTileSpawner& spawner, const MatchTileArt& art)
{
    // The colours.
    MatchTile& basic = addTileTemplate(scene, "Tile");
    basic.collapseTimeScalar = art.collapseTimeScalar;
    for (std::size_t i = 0; i < art.ramps.size(); i++) {
        const std::string number = std::to_string(i + 1), picture = std::string(art.basics) + number;
        MatchShapeModel& model = boards.tile("Basic" + number);
        model.tileSprite = model.goalSprite = Sprite::find(picture);
        if (art.showsSigns) {
            model.hasDecals = true;
            model.decalSpriteRocket = Sprite::find(picture + "-bolt");
            model.decalSpriteBomb = Sprite::find(picture + "-bomb");
            model.decalSpriteSpin = Sprite::find(picture + "-atom");
        }
        model.primaryColor = art.ramps[i]->light;
        // All colours share one template, and a tile gets its colour from the model when it is
        // spawned. A pooled tile can so come back in another colour.
        model.tileTemplate = basic.object();
        // Effects do carry their colour in the template, so each model needs its own.
        model.fxCollect = model.fxCollectSpinner = addBurstTemplate(scene, model.primaryColor);
        model.fxCollapse = addTrailTemplate(scene, model.primaryColor);
        // The position in this list is the type number that the spawner looks up. The pointers do
        // not own the models, so the boards must keep them in place, also while atoms are added
        // further down.
        spawner.shapesBase.push_back(&model);
    }

    // All others.
    const auto dress = [&](const char* name, const char* picture, MatchTile& tile, Color color) -> MatchShapeModel& {
        MatchShapeModel& model = boards.tile(name);
        model.tileSprite = model.goalSprite = Sprite::find(picture);
        model.primaryColor = color;
        model.tileTemplate = tile.object();
        model.fxCollect = model.fxCollectSpinner = addBurstTemplate(scene, color);
        return model;
    };
    // Each special gets a template of its own because the colour of the light is part of it. The
    // alpha is above 0, as Breathes requires.
    const auto special = [&](const char* name, const char* picture, Color color) -> const MatchShapeModel* {
        MatchShapeModel& model =
            dress(name, picture,
                  addTileTemplate(scene, name, {.idle = Idle::Breathes, .light = color.withAlpha(0.62f)}), color);
        model.fxCreated = addRingTemplate(scene, color);
        return &model;
    };
    spawner.shapeCommonRow = special("BoltRow", "match3/bolt-h", Colors::sunRamp.light);
    spawner.shapeCommonCol = special("BoltColumn", "match3/bolt-v", Colors::sunRamp.light);
    spawner.shapeCommonBomb = special("Bomb", "match3/bomb", Colors::indigoRamp.light);
    spawner.shapeCommonSpinner = special("Atom", "match3/atom", Colors::violetRamp.glow);
    // Without atom pictures the list stays empty, and the spawner falls back to the common atom.
    for (std::size_t i = 0; i < art.ramps.size() && !art.atoms.empty(); i++) {
        const std::string number = std::to_string(i + 1), name = "Atom" + number;
        // The model has to be added before special() looks it up by name. Its type is the index of
        // the colour, which is also its place in `shapeColoredSpinner`: "Atom3" has type 2 and
        // place 2.
        boards.addTile(name, *spawner.shapeCommonSpinner).type = MatchShapeModel::Type(i);
        spawner.shapeColoredSpinner.push_back(
            special(name.c_str(), (std::string(art.atoms) + number).c_str(), art.ramps[i]->light));
    }

    MatchTile& plain = addTileTemplate(scene, "Block");
    dress("Pillar", "match3/pillar", plain, Colors::steelRamp.light);
    dress("Balloon", "match3/balloon", plain, Colors::coralRamp.light);
    MatchShapeModel& twins = dress("TwinBalloons", "match3/balloons", plain, Colors::coralRamp.light);
    // The whole picture first, then a single balloon once one is gone.
    twins.breakArt = {twins.tileSprite, Sprite::find("match3/balloon")};
    twins.fxDamage = addBurstTemplate(scene, Colors::coralRamp.light);
    MatchShapeModel& crate = dress("Crate", "match3/crate-1", plain, Colors::walnutRamp.light);
    crate.breakArt = Sprite::series("match3/crate");
    crate.fxDamage = addBurstTemplate(scene, Colors::walnutRamp.light);
    // Not the plain template, because the creeping states go into this tile's own animator.
    MatchTile& flame = addTileTemplate(scene, "Fire", {.idle = Idle::Sways});
    addCreeping(flame);
    MatchShapeModel& fire = dress("Fire", "match3/fire", flame, Colors::orangeRamp.light);
    SceneObject& smoke = addEffectTemplate(scene, "Smoke", 0.5f);
    addPuff(smoke, "fx-smoke", Colors::orangeRamp.light, 150, 0.45f, 0.5f, 1.1f);
    fire.fxCreeperSpawn = smoke;
    dress("Microphone", "match3/mic", addTileTemplate(scene, "Microphone", {.idle = Idle::Beats}),
          Colors::steelRamp.light);
    // The size comes from the board's model, so picture and occupied cells agree.
    const auto addBig = [&](const char* name, const char* picture) {
        dress(name, picture, addTileTemplate(scene, name, {.size = boards.tile(name).bigSize, .idle = Idle::Beats}),
              Colors::steelRamp.light);
    };
    addBig("Amplifier", "match3/amp");
    addBig("BoomBox", "match3/boombox");
    addBig("Console", "match3/console");
    MatchTile& small = addTrayTemplate(scene, "SmallTray", 2, 0.86f, smallTray);
    // A grid with steps of 0.86 cells, raised by 0.05: the rows are at 0.91, 0.05 and -0.81. The
    // array lives only until this call ends, which is enough as the places are read during it.
    MatchTile& large = addTrayTemplate(scene, "LargeTray", 3, 0.95f,
                                       std::array<Vec2, 9>{{{-0.86f, 0.91f},
                                                            {0, 0.91f},
                                                            {0.86f, 0.91f},
                                                            {-0.86f, 0.05f},
                                                            {0, 0.05f},
                                                            {0.86f, 0.05f},
                                                            {-0.86f, -0.81f},
                                                            {0, -0.81f},
                                                            {0.86f, -0.81f}}});
    SceneObject& crumbs = addBurstTemplate(scene, Colors::pinkRamp.light);
    for (MatchTile* tray : {&small, &large}) {
        auto& damage = tray->object().need<MatchTileDamageModel>();
        // One entry for each cupcake, 5 and 9, all with the same crumbs.
        damage.hitItemFX.assign(damage.hitItems.size(), crumbs);
    }
    dress("SmallTray", "match3/cupcake", small, Colors::pinkRamp.light);
    dress("LargeTray", "match3/cupcake", large, Colors::pinkRamp.light);
    MatchShapeModel& coin = dress("Coin", "match3/coin", plain, Colors::sunRamp.light);
    MatchShapeModel& purse = dress("CoinPurse", "match3/purse", plain, Colors::sunRamp.light);
    purse.fxDamage = addRingTemplate(scene, Colors::sunRamp.light);
    dress("Strongbox", "match3/chest", plain, Colors::steelRamp.light);
    dress("SealedBox", "match3/chest", plain, Colors::steelRamp.light);
    dress("OpenBox", "match3/chest-open", plain, Colors::sunRamp.light);
    // They follow the colours, so with six ramps they are types 6, 7 and 8. Another number of
    // ramps shifts them.
    spawner.shapesBase.insert(spawner.shapesBase.end(), {&boards.tile("Pillar"), &coin, &purse});

    // What lies over and behind them.
    SceneObject& bubble = scene.addRectTemplate("Bubble", Vec2(tileSize));
    auto& overlay = bubble.add<MatchGridOverlay>();
    overlay.image = addPicture(bubble, "match3/bubble", {0, 0, 95, 95});
    overlay.breakFX = addRingTemplate(scene, Colors::aquaRamp.light);
    spawner.overlayTemplate = bubble;
    SceneObject& hint = scene.addRectTemplate("Hint", Vec2(128));
    // Lets touches through to the tile under the hint.
    hint.add<engine::CanvasGroup>().blocksInput = false;
    addPicture(hint, "match3/select", {0, 0, 128, 128}, Paint::gold);
    hint.add<MatchHintView>();
    spawner.tileHintTemplate = hint;

    addSpecials(scene, spawner);
    spawner.fxRocket = addCharge(scene, 294, 84, 0);
    spawner.fxRocketTriple = addCharge(scene, 294, 84, 0);
    // Thinner than the others, with its pictures moved 42 units along x.
    spawner.fxRocketBlank = addCharge(scene, 226, 42, 42);

    for (int i = 0; i < art.prespawned; i++) {
        MatchTile& tile = engine::copy(basic, spawner.poolTransform.get());
        // The pool files a ready tile under its model's template, so the model must be set. The
        // first shape uses `basic`, the template copied here, as long as there is at least one
        // ramp.
        tile.model = spawner.shapesBase.front();
        tile.object().setActive(false);
        spawner.prespawnPool.emplace_back(tile);
    }
}
