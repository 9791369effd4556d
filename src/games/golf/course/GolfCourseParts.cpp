/*
 * Builds the course, the balls, the club and the effects of a golf round as scene objects and
 * wires their components together. Each of the four functions at the end adds one object and
 * returns its main component; the helpers before them make the parts and templates that go into
 * its fields. Some numbers hang together across functions: the stage template is built for one
 * spawn size, the ball's size decides its shadow and its place on a tee, and texts sit on small
 * canvases with a scale of their own.
 */
#include "games/golf/course/GolfCourseParts.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfBallColors.hpp"
#include "games/golf/course/GolfBallSpawner.hpp"
#include "games/golf/course/GolfClub.hpp"
#include "games/golf/course/GolfCourseDecor.hpp"
#include "games/golf/course/GolfFX.hpp"
#include "games/golf/course/GolfHole.hpp"
#include "games/golf/course/GolfTerrain.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "games/golf/course/GolfThings.hpp"
#include "games/golf/course/GolfTrigger.hpp"
#include "presentation/kit/ScreenKit.hpp"

using engine::Color;
using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using engine::Sprite;
using engine::Vec2;
using engine::Vec3;
using engine::operator""_rgb;

namespace {

constexpr float grip = 0.4f, spring = 0.3f; // of ball and grass
constexpr float unitsOnScreen = 5.4f;       // canvas units that a world unit takes on a hole of the usual length
// Everything lies on the plane of the course, some of it by a hair before or behind it.
constexpr float inSoil = -0.02f, onGround = -0.001f, inGrass = -0.04f, front = -0.1f, teeDepth = 0.2f, cupDepth = 0.3f;

// A place for texts among the things of the world. One of its units is `scale` of its parent's.
SceneObject& addTexts(Scene& scene, SceneObject& parent, engine::Camera& eye, Vec3 place,
                      float scale = 1 / unitsOnScreen)
{
    SceneObject& texts = scene.addRectTemplate("Texts");
    texts.layer = engine::Layer::Default;
    texts.add<engine::Canvas>().camera = eye;
    texts.transform().setParent(&parent.transform(), false);
    texts.transform().setLocalPosition(place);
    // At the default scale a canvas unit is 1 / 5.4, about 0.185, of the parent's units: 3 canvas
    // units to the side are 0.56 there.
    texts.transform().setLocalScale(Vec3(scale, scale, 1));
    return texts;
}

// ---- the course

engine::MeshRenderer& addDecorMesh(SceneObject& parent, std::string_view sprite, float depth)
{
    auto& renderer = addThing(parent, "Decor", {0, 0, depth}).add<engine::MeshRenderer>();
    // The shade goes without a picture, as its mesh has colours and no uvs. Props, flecks and
    // finds can't: plant() reads the size of their texture.
    if (!sprite.empty()) renderer.texture = Sprite::find(sprite);
    renderer.takesLight = true;
    return renderer;
}

GolfCourseDecor& addDecor(SceneObject& parent)
{
    // The meshes stay empty until grow() fills them. It writes to each of them without asking, so
    // none of these references may be left out.
    auto& decor = parent.add<GolfCourseDecor>();
    decor.shade = addDecorMesh(parent, "", onGround);
    decor.sides = addDecorMesh(parent, "golf/turf-side", onGround);
    decor.props = addDecorMesh(parent, "golf/clutter", inGrass);
    decor.flecks = addDecorMesh(parent, "golf/fleck", inSoil);
    // growFinds() picks an index from 0 to 2, so at least three are needed. Their depth of -0.03
    // puts them before the flecks and behind the props.
    for (const char* find : {"golf/find-1", "golf/find-2", "golf/find-3"})
        decor.finds.push_back(addDecorMesh(parent, find, 1.5f * inSoil));
    return decor;
}

void addFlag(Scene& scene, GolfHole& hole, engine::Camera& eye)
{
    constexpr float scale = 0.155f, foot = -2;
    SceneObject& flag = addThing(hole.object(), "Flag", {0, foot, front});
    // The pole's middle is 48 * 0.155 = 7.44 above the flag's origin, so that lowering the flag
    // turns it about its foot, 2 units below the hole's origin, and not about its middle.
    addSprite(flag, "golf/pole", {0, 48 * scale, 0}, scale);
    SceneObject& cloth = addThing(flag, "Cloth", {0.3f, 12.1f, -0.01f});
    // Shifted to the right by 27 * 0.155, about 4.2, so that the cloth waves about its edge at the
    // pole. The number is a child of the cloth and moves with it.
    addSprite(cloth, "golf/pennant", {27 * scale, -scale, 0}, scale);
    SceneObject& texts = addTexts(scene, cloth, eye, {21 * scale, 0, -0.01f});
    hole.flagNumber =
        addText(texts, "1", {0, 0, 60}, {.size = Type::label, .rim = 1.2f, .rimColor = Colors::coralRamp.deep});
    // Two nested transforms: the outer one is for raising and lowering, the inner one for waving,
    // so neither movement overwrites the angles of the other.
    hole.flagTransform = flag.transform();
    hole.flagWaveTransform = cloth.transform();
    hole.anglesLowered = {0, 0, 95};
    hole.anglesRaised = {0, 0, 0};
    hole.wave = {{0, 0, 6}, {2, 3, 0}};
}

void addDistance(Scene& scene, GolfHole& hole, engine::Camera& eye)
{
    SceneObject& texts = addTexts(scene, hole.object(), eye, {0, 17, front});
    const auto add = [&](const char* text, float x, engine::Label::Align align) {
        return Ref(addText(texts, text, {x, 0, 60},
                           {.size = Type::note, .align = align, .rim = 1.6f, .rimColor = Colors::steelRamp.ink}));
    };
    // The number is aligned to the right and the unit to the left, so a longer number grows away
    // from the unit and the gap between them stays.
    hole.distanceNumber = add("0", -3, engine::Label::Align::Right);
    hole.distanceLabel = add("yds", 1, engine::Label::Align::Left);
    hole.distanceAlpha = 1;
}

void addHoleTee(SceneObject& hole)
{
    constexpr Vec3 lowered(0, -3, 0);
    SceneObject& tee = addThing(hole, "HoleTee", lowered);
    auto& logic = tee.add<GolfHoleTee>();
    // The same value as the object's starting place, so the tee begins exactly where its logic
    // takes it to be lowered.
    logic.positionLowered = lowered;
    logic.positionRaised = {0, 0.27f, 0};
    auto& dish = tee.add<engine::BoxCollider>();
    dish.size = {2.4f, 1};
    dish.friction = grip;
    addSprite(tee, "golf/tee", {0, -0.31f, teeDepth}, 0.09f);
    // The dish is 1 high, so its top is 0.5 above the middle; a ball 1.6 across adds its radius of
    // 0.8, which makes 1.3. Another ball size or dish height needs another place, or the ball
    // starts in the dish or above it.
    logic.ballSpawnTransform = addThing(tee, "BallPlace", {0, 1.3f, front}).transform();
}

void addHole(Scene& scene, SceneObject& stage, Vec3 worldUnit, engine::Camera& eye)
{
    SceneObject& object = addThing(stage, "Hole", Vec3(0), worldUnit);
    auto& hole = object.add<GolfHole>();
    auto& cup = addSprite(object, "golf/cup", {0, 0, cupDepth}, 1);
    cup.takesLight = true;
    hole.cup = cup;
    addHoleTee(object);
    // The zone reaches from -2.4 to -1.4. The lowered tee has its top at -3 + 0.5 = -2.5, so a
    // ball lying on it is within the zone.
    SceneObject& zone = addThing(object, "Trigger", {0, -1.9f, 0});
    zone.layer = engine::Layer::IgnoreRaycast;
    auto& area = zone.add<engine::BoxCollider>();
    area.size = {2.3f, 1};
    // A trigger reports what enters it but doesn't hold it up, so the ball can fall on into the
    // cup.
    area.isTrigger = true;
    hole.holeTrigger = zone.add<GolfTriggerHole>();
    addFlag(scene, hole, eye);
    addDistance(scene, hole, eye);
}

SceneObject& addStageTemplate(Scene& scene, float size, engine::Camera& eye)
{
    SceneObject& stage = scene.addTemplate("Stage");
    stage.transform().setLocalScale({size, size, 1});
    // Undoes the scale of the stage for its children: size * (1 / size) = 1, so they are laid out
    // in world units. What belongs to the stage itself is in fractions of its size: at a size of
    // 100, 0.035 would be 3.5 world units. The size must not be 0.
    const Vec3 worldUnit(1 / size, 1 / size, 1);
    auto& mesh = stage.add<engine::MeshRenderer>();
    mesh.texture = Sprite::find("golf/turf");
    // GolfCourseDecor repeats the turf of steep sides every 100 / 6 units to look like these six
    // repeats; change both together.
    mesh.tiling = {6, 1};
    mesh.takesLight = true;
    auto& collider = stage.add<engine::OutlineCollider>();
    collider.friction = grip;
    collider.bounciness = spring;
    auto& terrain = stage.add<GolfTerrain>();
    terrain.polyCollider = collider;
    terrain.teeHeight = 0.016f;
    terrain.cupWidthEasy = 0.035f;
    terrain.vertColor = Colors::white(); // the picture has colours of its own
    terrain.decor = addDecor(addThing(stage, "Ground", Vec3(0), worldUnit));

    SceneObject& tee = addThing(stage, "Tee", Vec3(0), worldUnit);
    // The picture lies 1.61 below the origin, as far as it is below the ball's place on a hole's
    // tee: 1.3 + 0.31. So the origin here is the spot for the ball's middle.
    tee.add<GolfTee>().picture = addSprite(tee, "golf/tee", {0, -1.61f, inGrass}, 0.09f).object();
    addHole(scene, stage, worldUnit, eye);
    return stage;
}

// ---- ball and club

SceneObject& addTrail(SceneObject& ball, Color color)
{
    SceneObject& object = addThing(ball, "Trail");
    auto& trail = object.add<engine::TrailRenderer>();
    trail.startWidth = 1.35f;
    trail.endWidth = 0.2f;
    trail.fadeTime = 0.7f;
    trail.minStep = 0.5f;
    // One colour all along; only the opacity changes, from 0.8 at the start to 0 at the end.
    trail.gradient = {{{0, color}}, {{0, 0.8f}, {1, 0}}};
    // A trail starts switched off and hidden. addBallTemplate() shows just the plain one again,
    // and that one doesn't emit yet either.
    trail.isEmitting = false;
    object.setActive(false);
    return object;
}

// What lies on the ball but doesn't turn with it.
class StaysUpright : public engine::Component {
protected:
    // Light and shadow hang from the rolling ball and would circle around it; with the angles back
    // at 0 the shadow stays below and the light on its side.
    void late() override { transform().setAngles({0, 0, 0}); }
};

SceneObject& addBallTemplate(Scene& scene)
{
    constexpr float ownSize = 48; // of the picture; the ball's scale makes it as large as wanted
    SceneObject& object = scene.addTemplate("Ball");
    object.layer = engine::Layer::Player;
    auto& circle = object.add<engine::CircleCollider>();
    circle.friction = grip;
    circle.bounciness = spring;
    object.add<engine::Body>();
    auto& ball = object.add<GolfBall>();
    ball.circleCollider = circle;
    ball.image = addSprite(object, "golf/ball", {0, 0, front}, 1);
    SceneObject& upright = addThing(object, "Upright");
    upright.add<StaysUpright>();
    addSprite(upright, "golf/ball-light", {0, 0, front - 0.01f}, 1);
    constexpr Color shade = 0x0B1230_rgb;
    // Meant to be 2.7 world units wide under a ball of 1.6. The scale is about 1.27, which makes a
    // picture of 64 units 81 wide; with 48 units to 1.6 world units that is 2.7. It starts at the
    // ball's lower rim, half of 48 down.
    ball.shadow = addSprite(upright, "fx-shadow", {0, -ownSize / 2, front + 0.01f}, 2.7f / 1.6f * ownSize / 64);
    ball.shadow->color = shade.withAlpha(0.45f);
    // Both lists are filled in the same pass, so one index gives the colour of a ball and the
    // trail that goes with it.
    for (int i = 0; i < GolfBall::GolfBallColorMax; i++) {
        ball.ballColors.push_back(golfBallColor(i));
        ball.allTrails.push_back(addTrail(object, golfTrailColor(i)));
    }
    ball.trail = addTrail(object, {});
    ball.trail->setActive(true);

    ball.shadowAlphaRange = {0.45f, 0}; // none high up in the air
    ball.shadowAlphaHeight = {0.3f, 0.5f};

    // Found by trying: shots carry as far as the holes are long, and balls lie still on gentle slopes.
    ball.linearDragAir = 0;
    ball.linearDragGround = 0.3f;
    ball.fireTorqueMin = 160;
    ball.fireTorqueMax = 1200;
    ball.groundCheckDist = 1.3f;
    ball.angularSlopeRange = {0.985f, 1};
    ball.angularDragSlope = {0, 8};
    ball.angularVelRange = {4, 1};
    ball.angularDragVel = {0, 5};
    ball.resetVelMin = 1.2f;
    ball.bounceVelMin = 1.5f;
    ball.resetAngVelMin = 110;
    ball.resetVelTimeMax = 0.6f;
    return object;
}

// Blades of grass and a puff of dust.
SceneObject& addBounceTemplate(Scene& scene, int blades)
{
    SceneObject& object = scene.addTemplate("Bounce");
    auto& grass = object.add<engine::Particles>();
    grass.sprite = Sprite::find("golf/blade");
    grass.colors = {Colors::limeRamp.light, Colors::limeRamp.base, Colors::limeRamp.deep};
    grass.burst = blades;
    grass.duration = 0.1f;
    grass.spread = 120;
    grass.speed = {6, 14};
    grass.gravity = 30;
    grass.size = 8 * 0.11f;
    grass.fliesHeadFirst = true;
    grass.lifetime = {0.35f, 0.5f};
    // The grass switches off the whole object, dust included. Its blades live up to 0.5 seconds,
    // the dust 0.45; dust that lived longer would be cut off.
    grass.deactivatesAtEnd = true;
    auto& dust = addThing(object, "Dust", {0, 0.4f, 0.01f}).add<engine::Particles>();
    dust.sprite = Sprite::find("fx-smoke");
    dust.startColor = Colors::white(0.55f);
    // Whole-number division: 5 and 9 blades give 2 puffs, 14 give 3. The 1 keeps a puff even for
    // fewer than 5 blades.
    dust.burst = 1 + blades / 5;
    dust.duration = 0.1f;
    dust.speed = {1, 3};
    dust.spread = 180;
    dust.size = {64 * 0.05f, 64 * 0.085f};
    dust.lifetime = 0.45f;
    return object;
}

// ---- signs

SceneObject& addSign(Scene& scene, std::string_view sprite, Vec2 tip)
{
    constexpr float scale = 0.13f;
    SceneObject& sign = scene.addTemplate("Sign");
    const Vec2 size = Sprite::find(sprite)->size;
    // The tip is counted in picture units from the upper left corner, while a sprite is placed by
    // its middle. The shift brings the tip to the sign's origin: with a picture of 48 by 60 and a
    // tip at {24, 53}, the middle goes 0 sideways and 23 * 0.13 = 2.99 up.
    addSprite(sign, sprite, {(size.x / 2 - tip.x) * scale, (tip.y - size.y / 2) * scale, front}, scale);
    return sign;
}

SceneObject& addBurst(Scene& scene)
{
    SceneObject& burst = scene.addTemplate("Burst");
    auto& confetti = burst.add<engine::Particles>();
    confetti.sprite = Sprite::find("fx-confetti");
    confetti.colors = {Colors::coralRamp.light, Colors::sunRamp.light,    Colors::leafRamp.light,
                       Colors::skyRamp.light,   Colors::violetRamp.light, Colors::pinkRamp.light};
    confetti.burst = 40;
    confetti.duration = 0.1f;
    confetti.spread = 90;
    confetti.speed = {24, 58};
    confetti.gravity = 26;
    confetti.drag = 0.9f;
    confetti.size = 1.5f;
    confetti.angle = {0, 360};
    confetti.spin = {-400, 400};
    confetti.lifetime = {1, 2};
    confetti.staysBehind = false; // it is put in its place when it has begun
    // Confetti lives up to 2 seconds and the glows 1.6, so it is the confetti that ends the burst
    // for all of them.
    confetti.deactivatesAtEnd = true;

    const auto addGlow = [&](const char* sprite, float size, Color color, Vec3 place) -> engine::Particles& {
        auto& glow = addThing(burst, "Glow", place).add<engine::Particles>();
        glow.sprite = Sprite::find(sprite);
        glow.startColor = color;
        glow.burst = 1;
        glow.duration = 0.1f;
        glow.speed = 0;
        glow.size = size;
        // Pops up and settles: a glow of size 28 starts at 8.4, swells to 29.4 after 0.24 of its
        // 1.6 seconds and is back at 28 after 0.48.
        glow.sizeOverLife = engine::Curve::smooth({{0, 0.3f}, {0.15f, 1.05f}, {0.3f, 1}, {1, 1}});
        glow.lifetime = 1.6f;
        glow.staysBehind = false;
        return glow;
    };
    addGlow("fx-disc", 28, Colors::sunRamp.light.withAlpha(0.5f), {0, 3, -0.06f});
    // Only the rays turn; the helper returns the particles so that the spin can be set on them
    // alone.
    addGlow("fx-rays", 39, Paint::gold, {0, 9, -0.07f}).spin = 12;
    return burst;
}

} // namespace

GolfTerrainSpawner& addGolfCourse(Scene& scene, engine::Camera& eye)
{
    auto& course = scene.add("Course").add<GolfTerrainSpawner>();
    course.gameCamera = eye;
    // The inverse scale of the stage's parts is fixed when the template is made. If spawnSize is
    // to differ, set it before this line, or hole, tee and decor come out in the wrong size.
    course.grassTemplate = addStageTemplate(scene, course.spawnSize, eye);
    course.poolSize = 7; // five holes and their neighbours
    return course;
}

GolfBallSpawner& addGolfBalls(Scene& scene)
{
    auto& balls = scene.add("Balls").add<GolfBallSpawner>();
    // The shadow's scale in addBallTemplate() and the ball's place in addHoleTee() are worked out
    // for 1.6 and have to follow a change.
    balls.ballSize = Vec2(1.6f);
    balls.golfBallTemplate = addBallTemplate(scene);
    for (int blades : {5, 9, 14}) balls.grassBounceTemplates.push_back(addBounceTemplate(scene, blades));
    return balls;
}

GolfClub& addGolfClub(Scene& scene, engine::Camera& eye)
{
    // Belongs to GolfClub::rescaleToSize: two units of the parts take 32 canvas units, so one
    // takes 16.
    constexpr float unit = 1 / 16.f; // a canvas unit, for what keeps its size on the screen
    SceneObject& object = scene.add("Club");
    auto& club = object.add<GolfClub>();
    club.mainCam = eye;
    club.colorCursorForceMin = Colors::sunRamp.light;
    club.colorCursorForceMax = Colors::coralRamp.base;
    SceneObject& parts = addThing(object, "Aim");
    club.aimCursorCanvas = parts.transform();
    const auto addAim = [&](std::string_view sprite, float size, int order) {
        // Dividing by the picture's width makes the result independent of its resolution: the ring
        // is 32 / 16 = 2 units wide, whether its picture has 64 or 128.
        auto& picture = addSprite(parts, sprite, Vec3(0), size * unit / Sprite::find(sprite)->size.x);
        picture.sortingLayer = "fx_over";
        picture.order = order;
        return Ref(picture);
    };
    club.aimCursor = addAim("golf/aim-ring", 32, 1);
    club.aimArrow = addAim("golf/aim-arrow", 30, 3);
    // A child of the club and not of the parts: those are rescaled to keep their size on the
    // screen, while the line covers a distance in the world.
    auto& line = addThing(object, "Line").add<DashedLine>();
    line.texture = Sprite::find("golf/aim-dash");
    club.aimLine1 = line;

    SceneObject& readout = addThing(parts, "Readout");
    club.statusTextParent = readout.transform();
    SceneObject& texts = addTexts(scene, readout, eye, Vec3(0), unit);
    texts.need<engine::Canvas>().order = 1;
    const auto addRow = [&](const char* name, float y, Ref<engine::Label>& value, Ref<engine::Label>& label) {
        TextStyle style{.size = Type::primary,
                        .align = engine::Label::Align::Right,
                        .rim = 2.5f,
                        .rimColor = Colors::steelRamp.ink};
        // The value has to be added before the style is changed for its label. It ends 2 units
        // left of the middle and the label starts 3 to the right, so the value can gain digits
        // without pushing the label.
        value = addText(texts, "", {-2, y, 60}, style);
        style.size = Type::note;
        style.align = engine::Label::Align::Left;
        label = addText(texts, name, {3, y, 60}, style);
    };
    addRow("power", 9.5f, club.aimPowerValue, club.aimPowerLabel);
    addRow("angle", -9.5f, club.aimAngleValue, club.aimAngleLabel);
    // These places are in units of the parts, not of the canvas: 3.6 to the side is 57.6 canvas
    // units. Left and right mirror each other, so a change to one belongs in the other.
    club.statusPosRight = {3.6f, -1.9f, 0}; // below the arrow of a flat shot
    club.statusPosLeft = {-3.6f, -1.9f, 0};
    club.statusPosTop = {0, 3.4f, 0};
    club.statusPosBot = {0, -3.4f, 0};
    return club;
}

GolfFX& addGolfEffects(Scene& scene, engine::Camera& eye)
{
    SceneObject& object = scene.add("Effects");
    auto& effects = object.add<GolfFX>();
    effects.fxParent = object.transform();
    effects.readyTemplate = addSign(scene, "golf/sign-ready", {24, 53});
    effects.readyMoveMin = {0, 2, 0};
    effects.readyMoveMax = {0, 3, 0};
    effects.holeTemplate = addSign(scene, "golf/sign-hole", {24, 53});
    // 30 picture units above the tip, with the 0.13 that addSign() uses as its scale; the two must
    // stay equal or the number leaves its field. The text lies a hair before the sign, which would
    // otherwise cover it.
    SceneObject& number = addTexts(scene, *effects.holeTemplate, eye, {0, 30 * 0.13f, front - 0.01f});
    addText(number, "1", {0, 0, 40}, {.size = Type::label, .color = Colors::orangeRamp.ink});
    effects.holeMoveMin = {0, 19, 0};
    effects.holeMoveMax = {0, 20, 0};
    effects.foreTemplate = addSign(scene, "golf/sign-fore", {32, 26});
    effects.foreMove = {0, 6};
    effects.bombTemplate = addBurst(scene);
    return effects;
}
