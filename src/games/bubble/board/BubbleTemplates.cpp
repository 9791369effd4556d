/*
 * Builds the templates that a round copies and hands them to the spawner and to FX. Both fillers
 * walk bubbleColors in order, so the place in gameShapeTemplate, bubblePopParticles, popAnims and
 * dropAnims is the colour index. An effect is put together by chaining flash and sparks, which
 * share one length; its animator state ends by switching the object off, and FX takes an inactive
 * instance as free, so that ending is what returns it to its pool. Widths are given in units of
 * the drawn screen and become world units through bubbleUnit.
 */
#include "games/bubble/board/BubbleTemplates.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/FX.hpp"

using namespace engine;

// The place in this list is the colour index, not the number in the sprite's name: index 1 is
// bubble-6. A new order here changes the templates, the glow and the effects together.
const std::array<BubbleColor, 6> bubbleColors{{{"bubble-1", Colors::coralRamp},
                                               {"bubble-6", Colors::pinkRamp},
                                               {"bubble-2", Colors::sunRamp},
                                               {"bubble-3", Colors::leafRamp},
                                               {"bubble-4", Colors::skyRamp},
                                               {"bubble-5", Colors::violetRamp}}};

SpriteRenderer& addWorldPicture(SceneObject& parent, std::string_view sprite, float width, Color tint, int order)
{
    SceneObject& object = parent.add(std::string(sprite));
    auto& picture = object.add<SpriteRenderer>();
    picture.sprite = Sprite::find(sprite);
    picture.color = tint;
    picture.order = order;
    object.transform().setLocalScale(width * bubbleUnit / picture.sprite->size.x);
    return picture;
}

// ---- bubbles

namespace {

// The picture reaches beyond the cell with its shadow, so that neighbours touch.
constexpr float pictureScale = 1.138f;

// The face is a child of its own, so that its scale leaves the collider and the trail on the
// bubble as they are.
SpriteRenderer& addFace(SceneObject& bubble, std::string_view sprite)
{
    SceneObject& object = bubble.add("Image");
    object.transform().setLocalScale(pictureScale);
    auto& image = object.add<SpriteRenderer>();
    image.sprite = Sprite::find(sprite);
    return image;
}

SceneObject& addBubbleTemplate(Scene& scene, std::string_view sprite, int colorIndex)
{
    SceneObject& object = scene.addTemplate("Bubble");
    auto& shape = object.add<BubbleShape>();
    shape.colorIndex = colorIndex; // each bubble is named after it
    shape.circleCollider = object.add<CircleCollider>();
    auto& trail = object.add("Trail").add<TrailRenderer>();
    trail.fadeTime = 0.12f;
    // 26 / 0.65 gives 40 world units, a little narrower than the cell of 50.
    trail.startWidth = 26 * bubbleUnit;
    // Two colour keys, then two alpha keys that fall from one half to nothing. The rainbow
    // replaces the colours later and keeps this fading.
    trail.gradient = {{{0, {}}, {1, {}}}, {{0, 0.5f}, {1, 0}}};
    shape.trail = trail;
    shape.image = addFace(object, sprite);
    return object;
}

SceneObject& addOverlayTemplate(Scene& scene, std::string_view sprite)
{
    SceneObject& object = scene.addTemplate("Overlay");
    addFace(object, sprite);
    return object;
}

// ---- effects

constexpr int effectOrder = 3; // over the bubbles

// Pictures that grow and fade, and sparks; at the end the effect switches itself off.
class Effect {
public:
    Effect(Scene& scene, const char* name, float length) : object(scene.addTemplate(name)), length(length)
    {
        // Has to come before flash, which adds its tracks to the first state.
        object.add<Animator>().states = {{.name = "Play", .length = length, .deactivatesAtEnd = true}};
    }

    Effect& flash(std::string_view sprite, float from, float to, Color tint, float turn = 0)
    {
        SpriteRenderer& picture = addWorldPicture(object, sprite, 1, tint, effectOrder);
        // The picture was added with a width of 1, so its scale is that of one drawn unit, and the
        // size track can work in drawn units.
        const float unit = picture.transform().localScale().x;
        Animator::State& state = object.need<Animator>().states.front();
        // Most of the growth comes early: from 10 to 60 in 0.3 seconds, the picture is 50 wide
        // after 0.15 seconds.
        state.tracks.push_back({Curve::smooth({{0, from}, {length * 0.5f, blend(from, to, 0.8f)}, {length, to}}),
                                [at = Ref(picture.transform()), unit](float size) { at->setLocalScale(size * unit); }});
        // The tint's own alpha holds for the first 40 percent of the length, then fades to
        // nothing.
        state.tracks.push_back({Curve::smooth({{0, tint.a}, {length * 0.4f, tint.a}, {length, 0}}),
                                [image = Ref(picture)](float alpha) { image->color.a = alpha; }});
        if (turn != 0)
            state.tracks.push_back({Curve::smooth({{0, 0}, {length, turn}}), [at = Ref(picture.transform())](float z) {
                                        at->setLocalAngles({0, 0, z});
                                    }});
        return *this;
    }

    Effect& sparks(std::string_view sprite, int count, float width, Color tint, float speed, float radius = 0)
    {
        auto& sparks = object.add("Sparks").add<Particles>();
        sparks.sprite = Sprite::find(sprite);
        sparks.startColor = tint;
        sparks.burst = sparks.most = count;
        sparks.speed = {speed * 0.6f, speed};
        sparks.drag = 5;
        // The longest life equals the effect's length; a spark that lived longer would be cut off
        // when the object switches off.
        sparks.lifetime = {length * 0.6f, length};
        sparks.size = {width * bubbleUnit * 0.7f, width * bubbleUnit};
        sparks.shapeRadius = radius * bubbleUnit;
        sparks.fliesHeadFirst = sprite == "fx-spark";
        sparks.staysBehind = false; // the effect is placed after it was switched on
        sparks.order = effectOrder;
        return *this;
    }

    // A chain yields a reference to a temporary Effect, so it has to become a Ref within the same
    // expression. The object itself belongs to the scene and stays.
    operator Ref<SceneObject>() const { return object; }

private:
    SceneObject& object;
    float length;
};

} // namespace

void addBubbleTemplates(Scene& scene, BubbleSpawnerView& spawner)
{
    // The size before each append is the colour index, 0 to 5, so the list has to be empty at the
    // start.
    for (const BubbleColor& color : bubbleColors)
        spawner.gameShapeTemplate.emplace_back(
            addBubbleTemplate(scene, color.sprite, int(spawner.gameShapeTemplate.size())));
    SceneObject& rainbow = addBubbleTemplate(scene, "bubble/rainbow", int(BubbleShape::ColorType::Rainbow));
    rainbow.need<BubbleShape>().trail->gradient.colors = {{0, Colors::coralRamp.light},
                                                          {0.3f, Colors::sunRamp.light},
                                                          {0.6f, Colors::leafRamp.light},
                                                          {1, Colors::skyRamp.light}};
    // The rainbow is a whole bubble, the others are pictures to lay over one. Places start with
    // the bomb at 0, whereas powerupAnims has the bomb at 1, after the entry for a plain bubble.
    spawner.powerupShapeTemplate = {addOverlayTemplate(scene, "bubble/bomb"), rainbow,
                                    addOverlayTemplate(scene, "bubble/ice"), addOverlayTemplate(scene, "bubble/bonus")};
}

SceneObject& addGlowTemplate(Scene& scene)
{
    SceneObject& object = scene.addTemplate("Glow");
    auto& glow = object.add<BubbleGlowView>();
    // Wider than the cell of 32.5 drawn units, so that it shows around the bubble, and ordered
    // below pictures of order 0.
    glow.detailImage = addWorldPicture(object, "fx-disc", 56, {}, -1);
    for (const BubbleColor& color : bubbleColors) glow.bubbleColors.push_back(color.ramp.light);
    return object;
}

void addEffectTemplates(Scene& scene, BubbleSpawnerView& spawner, FX& fx)
{
    const Color white = Colors::white();
    for (const BubbleColor& color : bubbleColors) {
        const Color light = color.ramp.light;
        // These go to the spawner, so FX::warmup makes no pool for them.
        spawner.bubblePopParticles.push_back(
            Effect(scene, "Burst", 0.25f).flash("fx-ring", 20, 50, light).sparks("fx-spark", 7, 6, light, 420));
        fx.popAnims.push_back(Effect(scene, "Pop", 0.3f).flash("fx-ring", 10, 60, white));
        fx.dropAnims.push_back(
            Effect(scene, "Drop", 0.3f).flash("fx-ring", 20, 50, light).sparks("fx-spark", 7, 7, light, 520));
    }
    fx.bombAnim = Effect(scene, "Bomb", 0.5f)
                      .flash("fx-disc", 120, 230, Colors::orangeRamp.light)
                      .sparks("fx-smoke", 7, 46, white.withAlpha(0.8f), 120, 44)
                      .flash("fx-disc", 60, 110, Colors::sunRamp.light)
                      .flash("fx-ring", 40, 142, Colors::coralRamp.base)
                      .flash("fx-ring", 20, 92, white)
                      .sparks("fx-spark", 11, 12, Colors::coralRamp.base, 900, 20)
                      .flash("fx-glint", 20, 70, white, 90);
    fx.rainbowAnim =
        Effect(scene, "Rainbow", 0.4f).flash("fx-ring", 30, 64, white).flash("fx-glint", 10, 40, white, 90);
    const Ref<SceneObject> ice = Effect(scene, "Ice", 0.5f)
                                     .sparks("fx-glint", 4, 12, Colors::aquaRamp.glow, 130, 14)
                                     .flash("fx-ring", 20, 44, Colors::aquaRamp.glow);
    const Ref<SceneObject> bonus = Effect(scene, "Bonus", 0.4f)
                                       .flash("fx-ring", 24, 66, Colors::sunRamp.light)
                                       .sparks("fx-glint", 5, 14, Colors::sunRamp.light, 240, 10);
    // Copies the Refs, so bombAnim and rainbowAnim have to be set by now.
    fx.powerupAnims = {nullptr, fx.bombAnim, fx.rainbowAnim, ice, bonus}; // a plain bubble has its colour's own
}
