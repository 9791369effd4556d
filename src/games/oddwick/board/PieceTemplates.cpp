/*
 * Builds the templates for tiles, hints and effects in a scene and hangs them on the loaded
 * models. addPieceTemplates() makes one tile, one blast and one glint template for the models to
 * share, and a separate hint for each model whose type has a text. The particle effects go through
 * addBurstTemplate(), which takes a fill function and works out the time to live from the
 * particles it returns.
 */
#include "games/oddwick/board/PieceTemplates.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/World.hpp"
#include "games/oddwick/board/MergeDorvoTileHintView.hpp"
#include "games/oddwick/board/OddwickTile.hpp"

using namespace engine;
using Kind = OddwickTileModel::Type;

namespace {

constexpr Color bubbleColor = 0xFFF9EC_rgb, bubbleText = 0x3A1E0A_rgb;

// Nested boxes keep the movements apart: the tile holds the shadow and the picture, and the
// picture holds the standing box, so the shadow can stay behind while the picture moves, and the
// standing box can be scaled without either.
SceneObject& addTileTemplate(Scene& scene)
{
    constexpr float pictureSize = 96, foot = -36;
    SceneObject& object = scene.addRectTemplate("Tile", Vec2(78));
    auto& tile = object.add<OddwickTile>();
    tile.canvasGroup = object.add<CanvasGroup>();
    SceneObject& touch = addBox(object, "Touch", {0, 0, 128, 120});
    // Alpha 0 keeps the image out of sight, while its box of 128 by 120 is larger than the tile's
    // own 78.
    touch.add<Image>().color.a = 0;
    SceneObject& shadow = addBox(object, "Shadow", {0, foot, 72, 32});
    addPicture(shadow, "fx-shadow", {0, 0, 72, 32}, 0x0B1230_rgb);
    tile.shadowParent = shadow.transform();
    SceneObject& picture = addBox(object, "Picture", {});
    tile.imageTransform = picture.transform();
    // Set at the foot, so that scaling works from the ground and not from the middle. The face is
    // shifted back by the same 36 units: -36 + 36 leaves its centre at 0.
    SceneObject& standing = addBox(picture, "Standing", {0, foot});
    tile.scaleTransform = standing.transform();
    tile.face = addPieceFace(standing, {0, -foot, pictureSize});
    tile.moveSpeed = 280, tile.moveBounceSpeed = 0.1f;
    tile.jumpTimeMax = 0.5f, tile.jumpBounceDist = 120;
    tile.jumpBounceCurve = Curve::smooth({{0, 0}, {0.5f, 1}, {1, 0}});
    tile.jumpShadowCurve = Curve::smooth({{0, 1}, {0.5f, 0.6f}, {1, 1}});
    tile.hopperDropTime = 0.08f;
    return object;
}

// fill must return the particles that live longest, since the fuse is set by them alone. The
// blast's smoke lasts up to 0.9, which gives a time to live of 1.0; the glints' 0.6 gives 0.7.
SceneObject& addBurstTemplate(Scene& scene, const char* name, Particles& (*fill)(SceneObject&))
{
    SceneObject& object = scene.addRectTemplate(name);
    Particles& longest = fill(object);
    auto& fuse = object.add<DestroyFuse>();
    fuse.deactivateInsteadOfDestroy = true;
    fuse.timeToLive = longest.lifetime.to + 0.1f;
    return object;
}

// All at once, when the spawner says so.
Particles& addBurst(SceneObject& effect, const char* name, std::string_view sprite, int count, Color color = {})
{
    auto& burst = addBox(effect, name, {}).add<Particles>();
    burst.sprite = Sprite::find(sprite);
    burst.startColor = color;
    burst.burst = count;
    burst.duration = 0;
    burst.playsWhenShown = false;
    return burst;
}

Particles& addGlints(SceneObject& effect)
{
    Particles& glints = addBurst(effect, "Glints", "fx-glint", 7, Colors::sunRamp.light);
    glints.shapeRadius = 30;
    glints.speed = {40, 140}, glints.drag = 3;
    glints.lifetime = {0.3f, 0.6f};
    glints.size = {20, 44};
    glints.spin = 90;
    glints.sizeOverLife = {{0, 0}, {0.4f, 1}, {1, 0}};
    return glints;
}

// The smoke is returned because it outlives the sparks (0.5) and the flash (0.25); with either of
// those the fuse would cut it short.
Particles& addBlast(SceneObject& effect)
{
    Particles& flash = addBurst(effect, "Flash", "fx-disc", 1, Colors::orangeRamp.light);
    flash.speed = 0;
    flash.lifetime = 0.25f;
    flash.size = 240;
    Particles& sparks = addBurst(effect, "Sparks", "fx-spark", 8, Colors::orangeRamp.light);
    sparks.speed = {900, 1300}, sparks.drag = 10;
    sparks.lifetime = {0.25f, 0.5f};
    sparks.size = {12, 18};
    sparks.fliesHeadFirst = true;
    Particles& smoke = addBurst(effect, "Smoke", "fx-smoke", 3);
    smoke.shapeRadius = 24;
    smoke.speed = {40, 90}, smoke.direction = 90, smoke.spread = 140, smoke.drag = 2;
    smoke.lifetime = {0.6f, 0.9f};
    smoke.size = {60, 100};
    smoke.sizeOverLife = {{0, 0.4f}, {1, 1.2f}};
    return smoke;
}

SceneObject& addHintTemplate(Scene& scene, const char* text)
{
    // Both are the heights of middles. The bubble, 112 high, reaches from 44 to 156 and the tail,
    // 28 high, from 32 to 60, so they overlap by 16 and leave no gap.
    constexpr float above = 100, tailAbove = 46;
    SceneObject& hint = scene.addRectTemplate("Hint");
    // Otherwise the bubble would catch touches meant for what lies under it.
    hint.add<CanvasGroup>().blocksInput = false;
    auto& view = hint.add<MergeDorvoTileHintView>();
    view.tail = addPicture(hint, "oddwick/tail", {0, tailAbove, 44, 28}, bubbleColor).transform();
    SceneObject& bubble = addBox(hint, "Bubble", {0, above, 316, 112});
    addPicture(bubble, "chip", {0, 0, 316, 112}, bubbleColor, 2);
    addText(bubble, text, {0, 4, 290, 80}, {.size = 26, .color = bubbleText});
    view.bubble = bubble.transform();
    view.timeToShowMax = 4;
    return hint;
}

} // namespace

std::shared_ptr<const OddwickTileSet> addPieceTemplates(Scene& scene)
{
    constexpr std::pair<Kind, const char*> hints[] = {{Kind::MergeAny, "Put it between groups:\nit joins them all"},
                                                      {Kind::DamageAny, "Drop it on a tile\nto clear it"},
                                                      {Kind::Wanderer, "Fence it in:\nit leaves a coin"},
                                                      {Kind::Jumper, "Bomb it:\nit leaves a moon"},
                                                      {Kind::Collectible, "Tap the coin\nfor points"}};
    const auto models = OddwickTileSet::load();
    SceneObject &tile = addTileTemplate(scene), &blast = addBurstTemplate(scene, "Blast", addBlast),
                &glints = addBurstTemplate(scene, "Glints", addGlints);
    for (const auto& model : models->all()) {
        model->tileTemplate = tile;
        if (model->type == Kind::DamageAny) model->fxDamage = blast;
        if (model->type == Kind::MergeAny || model->type == Kind::Collectible) model->fxCollect = glints;
        // The text is built into the template, so types can't share one. A type that isn't in the
        // table gets no hint here.
        for (const auto& [type, text] : hints)
            if (model->type == type) model->hintTemplate = addHintTemplate(scene, text);
    }
    return models;
}
