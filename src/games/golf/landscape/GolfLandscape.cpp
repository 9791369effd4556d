/*
 * Builds the garden out of sprites, meshes and templates, and moves it with the eye.
 * addGolfLandscape hangs the pieces on one Scenery object: sky and clouds, then the strips of
 * ground, then what stands on them, and at last the three sets that BackgroundLayerSelector gets.
 * GolfScenery keeps that object at the eye's height, so y 0 in the pieces is level with the eye.
 * Larger z is farther away, and things on the ground stand one or two units nearer than the strip
 * that carries them.
 */
#include "games/golf/landscape/GolfLandscape.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "games/golf/course/GolfThings.hpp"
#include "games/golf/landscape/BackgroundLayerSelector.hpp"
#include "games/golf/landscape/BackgroundTerrainSpawner.hpp"
#include "games/golf/landscape/CloudSpawner.hpp"
#include "games/golf/landscape/ClutterSpawner.hpp"
#include "games/golf/landscape/GolfTerrainSimple.hpp"
#include "games/golf/landscape/GradientSky.hpp"
#include "games/golf/landscape/RollingTerrainMesh.hpp"
#include "games/golf/landscape/TemplateSpawner.hpp"
#include "games/golf/landscape/WeatherController.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/Spinner.hpp"

using engine::Color;
using engine::SceneObject;
using engine::Sprite;
using engine::SpriteRenderer;
using engine::Vec2;
using engine::Vec3;
using engine::operator""_rgb;

void GolfScenery::settle() { transform().setPosition({eye->position().x, eye->position().y, 0}); }

static constexpr float travel = 450; // of the eye, over five holes

// On a longer course the garden begins again.
void GolfScenery::late()
{
    // The height follows the eye each frame, but x moves only in jumps of 450, at most one a
    // frame: with the place at 0 and the eye at 501 it goes to 450, which leaves the eye 51 to its
    // right.
    Vec3 place = transform().position();
    place.y = eye->position().y;
    if (eye->position().x > place.x + travel + 50) place.x += travel;
    transform().setPosition(place);
}

namespace {

// seenAt reckons with this angle, so it has to agree with the camera's; a much wider view would
// show where the strips end.
constexpr float fieldOfView = 60;
constexpr float left = -295, right = 605; // ends of what is near

struct Strip {
    float from, to;
};
// What can be seen at a depth behind the course, from the first hole to the last.
Strip seenAt(float depth)
{
    // Half the view's width at this depth, and 100 to spare: for 900 on a 16:9 screen, 900 * 0.577
    // * 1.78 is about 924, so the strip goes from -1024 to 1474. The screen is measured while the
    // garden is built, so strips don't grow with a window that is widened later.
    const float half =
        100 + depth * std::tan(engine::radians(fieldOfView / 2)) * engine::Screen::width() / engine::Screen::height();
    return {-half, half + travel};
}

// ---- pieces

// A picture that stands or turns on one of its own points.
SpriteRenderer& addStanding(SceneObject& parent, std::string_view sprite, Vec2 pivot)
{
    // The pivot counts from the picture's upper left corner, y downward, while a sprite is placed
    // by its middle. A picture of 64 by 96 with the pivot at 32, 90 moves by 0, 42, so its lower
    // edge lies 6 below the point it stands on.
    const Vec2 size = Sprite::find(sprite)->size;
    auto& picture = addSprite(parent, sprite, {size.x / 2 - pivot.x, pivot.y - size.y / 2, 0});
    picture.takesLight = true;
    return picture;
}

// The picture again and again, standing on a line; `scale`: world units a picture unit.
void addTiled(SceneObject& parent, std::string_view sprite, float depth, float foot, float scale)
{
    const Strip strip = seenAt(depth);
    const Vec2 size = Sprite::find(sprite)->size;
    // Rounded up to whole pictures and kept in picture units, since the scale applies to the tiles
    // as well. A strip of 2498 at scale 3.7 with a picture 100 wide needs 6.75 of them, takes 7
    // and gets 700. The row starts at strip.from and runs over the far end.
    const float width = std::ceil((strip.to - strip.from) / scale / size.x) * size.x;
    const Vec3 middle(strip.from + width * scale / 2, foot + size.y * scale / 2, depth);
    auto& picture = addSprite(parent, sprite, middle, scale);
    picture.tileSize = {width, size.y};
    picture.takesLight = true;
}

// Its edge is a wave about the mean; the second colour begins so much deeper.
struct Hill {
    float depth, mean, height, length, deep;
    Color top, bottom;
    // One full wave takes `length`, its crest at a quarter: mean 2, height 11 and length 330 give
    // 13 at x 82.5 and -9 at 247.5.
    float edgeAt(float x) const { return mean + height * std::sin(2 * engine::pi * x / length); }
};

void addHill(SceneObject& parent, const Hill& hill, Strip strip)
{
    constexpr float below = 120;
    constexpr int stepsPerWave = 16;
    auto& renderer = addThing(parent, "Hill", {0, 0, hill.depth}).add<engine::MeshRenderer>();
    renderer.takesLight = true;
    engine::MeshData& mesh = renderer.mesh;
    const float step = hill.length / stepsPerWave;
    const int count = int(std::ceil((strip.to - strip.from) / step));
    // One column more than there are steps, as both ends need one; the last may pass strip.to by
    // less than a step.
    for (int i = 0; i <= count; i++) {
        const float x = strip.from + step * float(i), y = hill.edgeAt(x);
        const int c = int(mesh.vertices.size());
        // The edge, the depth where the second colour is reached, and a skirt of 120 below it in
        // that colour alone.
        mesh.vertices.insert(mesh.vertices.end(), {{x, y, 0}, {x, y - hill.deep, 0}, {x, y - hill.deep - below, 0}});
        mesh.colors.insert(mesh.colors.end(), {hill.top, hill.bottom, hill.bottom});
        if (!i) continue;
        // Joins the column to the one before, three numbers back, which the first column lacks.
        // For c = 3 the upper quad is 0, 3, 1 and 1, 3, 4, the lower one 1, 4, 2 and 2, 4, 5.
        for (int row : {c, c + 1})
            mesh.triangles.insert(mesh.triangles.end(), {row - 3, row, row - 2, row - 2, row, row + 1});
    }
}

// ---- the sky

void addStars(SceneObject& parent, GradientSky& sky)
{
    constexpr int count = 24;
    // The fixed seed gives the same stars each time the garden is built.
    engine::Random chance(7);
    for (int i = 0; i < count; i++) {
        const bool isGlint = i % 4 == 3;
        const float x = chance.range(-1000.f, 1000.f), y = chance.range(120.f, 690.f);
        SpriteRenderer& star = addSprite(parent, isGlint ? "fx-glint" : "fx-disc", {x, y, 0}, isGlint ? 0.75f : 0.28f);
        sky.stars.push_back(star);
        if (!isGlint) continue;
        auto& breath = star.object().add<Varnel::AnimAutoScale>();
        breath.animMin = Vec3(0.45f);
        breath.animMax = Vec3(0.85f);
        // The glints are numbers 3, 7 and so on up to 23, so their periods run from 3.6 to 7.6 and
        // they don't breathe in step.
        breath.animPeriod = 3 + 0.2f * float(i);
    }
}

// Midday, afternoon, evening, night and morning.
void setHours(GradientSky& sky)
{
    // GradientSky reads these lists by one index, so they need the same order and length; a new
    // hour has to go into each of them.
    sky.topColors = {0x2F93E8_rgb, 0x58A8F4_rgb, 0x4A3A9C_rgb, 0x0C1140_rgb, 0x5585DE_rgb};
    sky.midColors = {0xB4E4FB_rgb, 0xFFE9C4_rgb, 0xFF8A8E_rgb, 0x2C4394_rgb, 0xFFD0BE_rgb};
    sky.botColors = {0xFFF4D6_rgb, 0xFFCB88_rgb, 0xFFC06E_rgb, 0x5B7BC4_rgb, 0xFFE9B8_rgb};
    sky.ambientColors = {0xFFFFFF_rgb, 0xFFF4E0_rgb, 0xFFD4C6_rgb, 0x93A5F0_rgb, 0xFFE8DC_rgb};
    sky.fogColors = {0xD2EEFA_rgb, 0xFFD6B6_rgb, 0xFF9F8E_rgb, 0x34529E_rgb, 0xFFD9C4_rgb};
    sky.fogDistances = {{100, 2000}, {100, 2100}, {100, 1250}, {100, 1700}, {100, 1800}};
    sky.sunColors = {0xFFF3B8_rgb, 0xFFE070_rgb, 0xFFB05A_rgb, 0xFFFFFF_rgb, 0xFFE08A_rgb};
    for (const float alpha : {0.f, 0.f, 0.35f, 1.f, 0.15f}) sky.starColors.emplace_back(1, 1, 1, alpha);
    // Degrees that rise through the day, so a blend carries the sun forward. From 352 on to 52
    // GradientSky adds a full turn.
    sky.sunAng = {52, 125, 166, 255, 352};
}

void addSky(SceneObject& scenery, engine::Camera& eye)
{
    constexpr float depth = 1200, height = 800, size = 3.2f;
    // Half the breadth, since the sky's mesh goes from -1 to 1. travel comes off again because the
    // sky follows the eye: on a 16:9 screen about 1332 is left, and 1500 wins.
    const float width = std::max(1500.f, seenAt(depth).to - travel);
    SceneObject& object = addThing(scenery, "Sky", {0, 0, depth}, {width, height, 1});
    object.add<engine::MeshRenderer>();
    auto& sky = object.add<GradientSky>();
    setHours(sky);
    sky.eye = eye.transform();
    sky.moveCamera = true;
    sky.dayColors = 3;
    // Measured in the stretched sky: with a width of 1500 the sun gets 900 to either side, and 0.5
    // of 800 takes it 400 up.
    sky.sunArc = {0.6f, 0.5f};
    // One value for both, as the sun shows from it upward and the moon below it: exactly one of
    // them is up.
    sky.sunThreshold = sky.moonThreshold = -0.05f;
    sky.sunGlowThreshold = 0.1f;
    // Cancels the parent's stretch, without which the discs and stars would be drawn out by width
    // and height like the sky.
    const Vec3 unit(1 / width, 1 / height, 1); // a world unit of what hangs on it
    addStars(addThing(object, "Stars", {0, 0, -1}, unit), sky);

    SceneObject& sun = addThing(object, "Sun", {0, 0, -5}, unit);
    sky.sunGlare = addSprite(sun, "fx-disc", {0, 0, 0}, 14);
    sky.sunSprite = addSprite(sun, "golf/sun", {0, 0, -1}, size);
    sky.sunParent = sun;
    SceneObject& moon = addThing(object, "Moon", {0, 0, -5}, unit);
    addSprite(moon, "fx-disc", {0, 0, 0}, 12).color = Color(1, 1, 1, 0.12f);
    addSprite(moon, "golf/moon", {0, 0, -1}, size);
    sky.moonParent = moon;
}

SceneObject& addCloudTemplate(engine::Scene& scene, std::string_view sprite, float scale)
{
    SceneObject& cloud = scene.addTemplate("Cloud");
    cloud.transform().setLocalScale(Vec3(scale));
    addSprite(cloud, sprite, Vec3(0)).takesLight = true;
    cloud.add<CloudMover>();
    return cloud;
}

void addClouds(engine::Scene& scene, SceneObject& scenery, engine::Camera& eye)
{
    auto& clouds = scenery.add("Clouds").add<CloudSpawner>();
    clouds.gameCamera = eye;
    clouds.backgroundTemplates = {addCloudTemplate(scene, "golf/cloud-1", 2.4f),
                                  addCloudTemplate(scene, "golf/cloud-2", 2.6f),
                                  addCloudTemplate(scene, "golf/cloud-3", 2.1f)};
    clouds.poolSizeBG = 2;
    clouds.densityMinBGClouds = {600, 900};
    clouds.densityMaxBGClouds = {400, 600};
    clouds.spawnPosMinBG = {-100, 250, 930};
    clouds.spawnPosMaxBG = {100, 520, 980};
    // These hang at 80 to 100 instead of 930 to 980, hence the much smaller scale.
    clouds.foregroundTemplates = {addCloudTemplate(scene, "golf/cloud-2", 0.4f),
                                  addCloudTemplate(scene, "golf/cloud-3", 0.4f)};
    clouds.densityMaxFGClouds = {300, 600};
    clouds.spawnPosMinFG = {-100, 60, 80};
    clouds.spawnPosMaxFG = {100, 100, 100};
}

// ---- the three far landscapes

// Trees in twos and threes, now and then.
void addGroves(SceneObject& set, const Hill& hill)
{
    engine::Random chance(11);
    const Strip strip = seenAt(hill.depth);
    for (float x = strip.from; x < strip.to; x += chance.range(70.f, 150.f)) {
        const std::string_view tree = chance.value() < 0.5f ? "golf/tree-tall" : "golf/tree-round";
        // The foot is a point of the picture itself, so another tree needs its own pair here.
        const Vec2 foot = tree == "golf/tree-tall" ? Vec2(20, 106) : Vec2(32, 90);
        const int count = chance.range(1, 4);
        for (int i = 0; i < count; i++) {
            const float at = x + float(i) * chance.range(9.f, 14.f);
            // The height is taken at the tree's own x, not the grove's, and one unit lower, so the
            // foot sinks into a slope. One unit nearer keeps the hill from covering it.
            const Vec3 place(at, hill.edgeAt(at) - 1, hill.depth - 1);
            addStanding(addThing(set, "Tree", place, Vec3(chance.range(0.24f, 0.34f))), tree, foot);
        }
    }
}

void addWindmills(SceneObject& set, const Hill& hill)
{
    constexpr float first = 78, apart = 620;
    const Strip strip = seenAt(hill.depth);
    // Begins one interval to the left: -542, 78, 698 and on. On the hill used here 78 is close to
    // the crest at 82.5, so that mill stands almost at the top.
    for (float x = first - apart; x < strip.to; x += apart) {
        SceneObject& mill = addThing(set, "Windmill", {x, hill.edgeAt(x) - 1, hill.depth - 2}, Vec3(0.8f));
        addStanding(mill, "golf/windmill", {32, 90});
        // The hub is 28 below the picture's top and the foot 90, so the sails sit 62 above the
        // foot. As a child of the mill they take its 0.8 too, which makes 49.6.
        SpriteRenderer& sails = addSprite(mill, "golf/sails", {0, 90 - 28, -1});
        sails.takesLight = true;
        sails.object().add<Spinner>().spin = {0, 0, -20};
    }
}

SceneObject& addWindmillSet(SceneObject& scenery)
{
    SceneObject& set = scenery.add("WindmillSet");
    addTiled(set, "golf/peaks", 900, -170, 3.7f);
    addHill(set, {420, -5, 14, 520, 60, 0x8ED27C_rgb, 0x5DB36A_rgb}, seenAt(420));
    // Kept in a variable because groves and mills must ask the same wave for their height that the
    // mesh is made from.
    const Hill near{250, 2, 11, 330, 50, 0xA6DC6A_rgb, 0x63B858_rgb};
    addHill(set, near, seenAt(250));
    addGroves(set, near);
    addWindmills(set, near);
    return set;
}

SceneObject& addForestSet(SceneObject& scenery)
{
    SceneObject& set = scenery.add("ForestSet");
    addTiled(set, "golf/peaks", 800, -50, 2.6f);
    addTiled(set, "golf/forest", 480, -14, 1.25f);
    addHill(set, {330, -6, 9, 420, 50, 0x6CC080_rgb, 0x3F9A68_rgb}, seenAt(330));
    // The foot at -16 lies below the lowest edge of the nearer hill, -6 - 7 = -13, so that hill
    // hides where the trees end.
    addTiled(set, "golf/forest", 240, -16, 0.95f);
    addHill(set, {200, -6, 7, 300, 50, 0x86D070_rgb, 0x4BA860_rgb}, seenAt(200));
    return set;
}

// Sails slowly and rocks on the waves.
void addBoat(SceneObject& set, Vec3 place, float scale)
{
    SceneObject& boat = addThing(set, "Boat", place, Vec3(scale));
    auto& sailing = boat.add<CloudMover>();
    // With both ends equal the wind has no choice, and the boats keep their distances.
    sailing.windRange = {1, 1};
    // The hull is a child so that it can rock about its own pivot while the mover shifts the boat.
    SceneObject& hull = boat.add("Hull");
    addStanding(hull, "golf/boat", {26, 46});
    auto& rocking = hull.add<Varnel::AnimAutoRotate>();
    rocking.animMin = {0, 0, -3};
    rocking.animMax = {0, 0, 3};
    rocking.animPeriod = 2.4f;
    rocking.animMode = Anims::Modes::ExpSCurve;
}

SceneObject& addCoastSet(SceneObject& scenery)
{
    SceneObject& set = scenery.add("CoastSet");
    addTiled(set, "golf/sea", 900, -158, 3.2f);
    addBoat(set, {-330, -9, 820}, 0.9f);
    addBoat(set, {310, -9, 819}, 0.9f);
    addBoat(set, {-150, -14, 640}, 1.3f);
    addBoat(set, {620, -14, 639}, 1.3f);
    const Hill headland{420, -40, 36, 760, 60, 0x9AD884_rgb, 0x57B078_rgb};
    const float top = headland.length / 4;
    // From trough to trough, so one rise stands alone in the sea: at -190 and at 570 the edge is
    // -40 - 36 = -76, at the top, x 190, it is -4.
    addHill(set, headland, {-headland.length / 4, headland.length * 3 / 4});
    addStanding(addThing(set, "Lighthouse", {top, headland.edgeAt(top) - 1, 419}), "golf/lighthouse", {22, 110});
    addHill(set, {240, -20, 9, 330, 50, 0xB4E072_rgb, 0x6CBB5C_rgb}, seenAt(240));
    return set;
}

// ---- the near ground, and what stands on it

RollingTerrainMesh& addGround(SceneObject& scenery, const Hill& hill)
{
    // The object is stretched to width and depth, so the mesh works in shares of them. The meadow,
    // 900 wide with waves of 150, gets 6 cycles in 96 steps, and its height of 4.2 out of 22
    // becomes 0.19.
    const float width = right - left, cycles = width / hill.length;
    SceneObject& object =
        addThing(scenery, "Ground", {(left + right) / 2, hill.mean - hill.deep / 2, hill.depth}, {width, hill.deep, 1});
    object.add<engine::MeshRenderer>().takesLight = true;
    auto& ground = object.add<RollingTerrainMesh>();
    for (float start : {0.f, 0.3f, 0.6f})
        ground.terrainParams.push_back({.vertScale = hill.height / hill.deep,
                                        .steps = int(16 * cycles),
                                        .curveCycles = cycles,
                                        .curveStart = start,
                                        .colorTop = hill.top,
                                        .colorBot = hill.bottom});
    // Where the course lies low one sees below the strip, too.
    constexpr float below = 60, overlap = 1, behind = 0.05f;
    // The middle of the base in the strip's stretched units. For a strip 22 deep it is -0.5 - 29 /
    // 22; half the base, 30 / 22, brings its top to one world unit above the strip's lower end, so
    // no gap opens between them.
    const float foot = -0.5f + (overlap - below / 2) / hill.deep;
    SceneObject& base = addThing(object, "Base", {0, foot, behind}, {1, below / hill.deep, 1});
    base.add<engine::MeshRenderer>().takesLight = true;
    base.add<GolfTerrainSimple>().vertColor = hill.bottom;
    return ground;
}

SceneObject& addStandingTemplate(engine::Scene& scene, std::string_view sprite, Vec2 foot, float scale = 1)
{
    SceneObject& thing = scene.addTemplate("Thing");
    thing.transform().setLocalScale(Vec3(scale));
    addStanding(thing, sprite, foot);
    return thing;
}

SceneObject& addTrees(SceneObject& scenery, RollingTerrainMesh& ground, std::vector<engine::Ref<SceneObject>> templates)
{
    SceneObject& object = addThing(scenery, "Trees", {0, 0, 69});
    auto& trees = object.add<TemplateSpawner>();
    trees.templates = std::move(templates);
    trees.ground = ground;
    trees.startX = left;
    trees.walkMin = {4, 0, 0};
    trees.walkMax = {27, 0, 0};
    trees.scaleMin = Vec3(0.13f);
    trees.scaleMax = Vec3(0.25f);
    // Steps of 4 to 27 average 15.5. Dividing 900 by a little more gives 54 things over some 837
    // units, which leaves room for a walk that turns out long.
    trees.numSpawns = int((right - left) / 16.5f);
    trees.flipsEveryOther = true;
    return object;
}

SceneObject& addFence(engine::Scene& scene, SceneObject& scenery, engine::Camera& eye)
{
    constexpr int pictures = 8;
    SceneObject& object = addThing(scenery, "Fence", {0, -12.9f, 33});
    auto& fence = object.add<BackgroundTerrainSpawner>();
    fence.gameCamera = eye;
    SceneObject& piece = scene.addTemplate("Fence");
    const Vec2 size = Sprite::find("golf/fence")->size;
    // Eight pictures fill templateWidth exactly, so a piece ends where a picture does. If the
    // width were 200 and the picture 50, the scale would be 0.5.
    const float scale = fence.templateWidth / pictures / size.x;
    auto& picture = addSprite(piece, "golf/fence", {0, size.y * scale / 2, 0}, scale);
    picture.tileSize = {pictures * size.x, size.y};
    picture.takesLight = true;
    fence.piece = piece;
    return object;
}

void addProps(SceneObject& scenery, RollingTerrainMesh& ground)
{
    constexpr float scale = 0.13f;
    constexpr int kinds = 6;
    SceneObject& object = addThing(scenery, "Props", {0, 0, 29});
    auto& renderer = object.add<engine::MeshRenderer>();
    renderer.texture = Sprite::find("golf/clutter");
    renderer.takesLight = true;
    const Vec2 size = renderer.texture->size * scale;
    auto& props = object.add<ClutterSpawner>();
    props.ground = ground;
    props.startX = left;
    // Both ends have the same y, which sinks each prop 0.3 into the lawn.
    props.walkMin = {9, -0.3f, 0};
    props.walkMax = {17, -0.3f, 0};
    // The size of the whole picture, from which ClutterSpawner cuts each group's share: a picture
    // 600 wide becomes 78, and one of six props 13.
    props.scaleMin = props.scaleMax = Vec3(size, 1);
    // 13 is the mean of the steps from 9 to 17, so 69 props cover about the whole width.
    props.numQuads = int((right - left) / 13);
    for (int i = 0; i < kinds; i++)
        props.clutterGroups.push_back({{float(i) / kinds, 0}, {float(i + 1) / kinds, 1}, {}});
}

} // namespace

GolfScenery& addGolfLandscape(engine::Scene& scene, engine::Camera& eye)
{
    SceneObject& object = scene.add("Scenery");
    auto& scenery = object.add<GolfScenery>();
    scenery.eye = eye.transform();
    object.add<WeatherController>();
    addSky(object, eye);
    addClouds(scene, object, eye);

    // Made before the trees, which hold on to it to find their height; the lawn does the same for
    // the props.
    RollingTerrainMesh& meadow = addGround(object, {70, -7, 4.2f, 150, 22, 0xBDE65F_rgb, 0x6DBB48_rgb});
    addGround(object, {34, -13, 2.2f, 110, 20, 0xC9EC62_rgb, 0x6DBB48_rgb});
    RollingTerrainMesh& lawn = addGround(object, {30, -14.5f, 1.2f, 84, 20, 0xB5E254_rgb, 0x5DB045_rgb});

    SceneObject& round = addStandingTemplate(scene, "golf/tree-round", {32, 90});
    SceneObject& tall = addStandingTemplate(scene, "golf/tree-tall", {20, 106});
    SceneObject& pine = addStandingTemplate(scene, "golf/tree-pine", {32, 102});
    SceneObject& rock = addStandingTemplate(scene, "golf/rock", {36, 42}, 0.6f);
    // A template listed twice has two chances: round trees take two of four.
    SceneObject& trees = addTrees(object, meadow, {round, round, tall, rock});
    SceneObject& pines = addTrees(object, meadow, {pine, pine, rock});
    SceneObject& fence = addFence(scene, object, eye);
    addProps(object, lawn);

    auto& sets = object.add<BackgroundLayerSelector>();
    // Trees and fence belong to two sets, the pines to the forest alone. The strips of ground are
    // in none of them.
    sets.activeSets = {{{addWindmillSet(object), trees, fence}},
                       {{addForestSet(object), pines}},
                       {{addCoastSet(object), trees, fence}}};
    return scenery;
}
