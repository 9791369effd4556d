/*
 * Puts the home screen's world together. addGolfHomeGarden() builds landscape, course, lawn and
 * shooter and links them; the ground itself comes later, when HomeCourse starts, lays two holes
 * and fits eye, lawn and clouds to them. The shooter hangs on the eye, so its tee and zones move
 * along when the eye is placed, while the balls have a parent of their own in the scene.
 */
#include "games/golf/home/GolfHomeGarden.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "games/golf/course/GolfBallColors.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include "games/golf/course/GolfCourseParts.hpp"
#include "games/golf/course/GolfHole.hpp"
#include "games/golf/course/GolfTerrain.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "games/golf/course/GolfThings.hpp"
#include "games/golf/home/GolfHomeShooter.hpp"
#include "games/golf/landscape/BackgroundLayerSelector.hpp"
#include "games/golf/landscape/CloudSpawner.hpp"
#include "games/golf/landscape/GolfLandscape.hpp"
#include "games/golf/landscape/GolfTerrainSimple.hpp"
#include "games/golf/landscape/GradientSky.hpp"
#include <algorithm>

using namespace engine;

namespace {

// Ties the eye, the flight and the tee together. The eye stands at z = -60 and the flight hangs 59
// in front of it, so the balls pass just before the course at z = 0.
constexpr float distance = 60; // from the eye to the course

// Lays the ground when all that grows it is there, and places the eye before the scenery settles below it.
class HomeCourse : public Component {
public:
    Ref<GolfTerrainSpawner> course;
    Ref<Transform> eye;
    Ref<Transform> lawn; // level ground behind the hole

    int rank() const override { return 120; }

private:
    void started() override
    {
        constexpr float aside = 46, above = 33, weather = 0.4f, sky = 300;
        constexpr int niceHole = 42984; // a hump, a dip, and the cup on level ground
        const auto hole = std::make_shared<GolfCourse>(GolfCourse{.stageSeeds = {niceHole}});
        // With a spawnSize of 100 these are centred on x = -100 and 0, and the lawn goes to x =
        // 100. The course is handed over directly, so no game has to be active.
        for (const int stage : {-1, 0}) course->spawnTerrainForStage(stage, hole, true);
        for (const GolfHole* each : course->object().allBelow<GolfHole>())
            for (const auto& label : {each->flagNumber, each->distanceNumber, each->distanceLabel})
                label->object().setActive(false);
        const GolfTerrain& ground = course->getTerrainObject(0).need<GolfTerrain>();
        Vec3 low, high;
        ground.getWorldLimits(low, high);
        // The height is measured from the lowest ground: if that is at y = -70, the eye goes to
        // -37.
        eye->setPosition({aside, low.y + above, -distance});
        const float end = ground.transform().toWorld(Vec3(ground.path().back(), 0)).y;
        // Half a size above the lawn's centre is the height at which the path ends: for an end at
        // y = -40 and a size of 100 the centre goes to -90.
        lawn->setPosition({course->spawnSize, end - course->spawnSize / 2, 0});
        // Comes after the eye is placed, because the clouds begin at the left edge of the camera's
        // view. The weather is a seed here, so a fixed one gives the same clouds.
        CloudSpawner::instance.get()->SpawnClouds(weather, sky);
        BackgroundLayerSelector::instance.get()->show(0);
    }
    // The garden is the same each time. The courses to come aren't, also where the local generator draws them.
    void destroyed() override
    {
        engine::Random::local().setSeed(std::uint32_t(engine::Random::cosmetic().value() * 0x1p24f));
    }
};

// Only the size is known yet; HomeCourse sets the place once the ground has an end to join.
SceneObject& addLawn(Scene& scene, float size)
{
    SceneObject& lawn = scene.add("Lawn");
    lawn.transform().setLocalScale({size, size, 1});
    auto& mesh = lawn.add<MeshRenderer>();
    mesh.texture = Sprite::find("golf/turf");
    mesh.tiling = {6, 1};
    mesh.takesLight = true;
    lawn.add<GolfTerrainSimple>();
    return lawn;
}

// Dips in the ground let one see below the garden's own lawn.
void extendLawn(SceneObject& scenery)
{
    constexpr float top = -34, bottom = -90, side = 200, depth = 30;
    constexpr Color green = 0x5DB045_rgb;
    SceneObject& below = scenery.add("LawnBelow");
    below.transform().setLocalPosition({0, 0, depth});
    auto& lawn = below.add<MeshRenderer>();
    lawn.takesLight = true;
    lawn.mesh.vertices = {{-side, bottom, 0}, {-side, top, 0}, {side, top, 0}, {side, bottom, 0}};
    lawn.mesh.colors.assign(4, green);
    lawn.mesh.triangles = {0, 1, 2, 2, 3, 0};
}

// To the left of the buttons, where it can be seen.
void moveWindmill(const SceneObject& scenery)
{
    constexpr float place = -24, foot = -3.9f;
    const std::vector<std::unique_ptr<SceneObject>>& set = scenery.find("WindmillSet")->children();
    // The name alone doesn't decide: the first windmill right of the middle is moved, and if there
    // is none, nothing is.
    const auto isNear = [](const auto& thing) {
        return thing->name == "Windmill" && thing->transform().localPosition().x > 0;
    };
    const auto mill = std::find_if(set.begin(), set.end(), isNear);
    if (mill != set.end()) (*mill)->transform().setLocalPosition({place, foot, (*mill)->transform().localPosition().z});
}

SceneObject& addLongTrail(SceneObject& ball, Color color)
{
    SceneObject& object = ball.add("Trail");
    auto& trail = object.add<TrailRenderer>();
    trail.startWidth = 3, trail.endWidth = 0.4f;
    trail.fadeTime = 0.9f;
    trail.minStep = 0.5f;
    trail.gradient = {{{0, color}}, {{0, 0.7f}, {1, 0}}};
    trail.order = 1;
    // Off until GolfBallDecoy::setColorIndex() picks this colour.
    object.setActive(false);
    return object;
}

SceneObject& addDecoy(Scene& scene)
{
    constexpr float size = 3.2f, pictureSize = 48;
    SceneObject& ball = scene.addTemplate("Decoy");
    ball.layer = Layer::Player;
    ball.add<Body>();
    ball.add<CircleCollider>().radius = size / 2;
    // Must be on the same object as the collider, since GolfHomeTrigger looks for it only there.
    auto& look = ball.add<GolfBallDecoy>();
    look.sprite = addSprite(ball, "golf/ball", Vec3(0), size / pictureSize);
    addSprite(ball, "golf/ball-light", Vec3(0), size / pictureSize).order = look.sprite->order = 2;
    for (int i = 0; i < golfBallCount; i++) {
        look.colors.push_back(golfBallColor(i));
        look.trails.push_back(addLongTrail(ball, golfBallColor(i)));
    }
    return ball;
}

// Beyond all edges of the picture the balls go back.
void addZones(SceneObject& flight)
{
    // The inner edges lie at 160 - 20 = 140 to the left, to the right and above, and at 80 - 20 =
    // 60 below. The tee must stay inside them, or a ball would be taken back as it starts.
    constexpr float reach = 160, thickness = 40;
    struct Zone {
        Vec2 place, size;
    };
    for (const Zone& zone : {Zone{{-reach, 0}, {thickness, 4 * reach}}, Zone{{reach, 0}, {thickness, 4 * reach}},
                             Zone{{0, reach}, {4 * reach, thickness}}, Zone{{0, -reach / 2}, {4 * reach, thickness}}}) {
        SceneObject& object = flight.add("Zone");
        object.transform().setLocalPosition(Vec3(zone.place, 0));
        auto& area = object.add<BoxCollider>();
        area.size = zone.size;
        area.isTrigger = true;
        object.add<GolfHomeTrigger>();
    }
}

GolfHomeShooter& addShooter(Scene& scene, Camera& eye)
{
    SceneObject& flight = eye.object().add("Flight"); // in front of the eye, wherever that is
    flight.transform().setLocalPosition({0, 0, distance - 1});
    SceneObject& tee = flight.add("Tee");
    // Half the width of the view at the course. A field of view of 60 degrees on a 16:9 screen
    // gives 60 * tan(30°) * 16 / 9, about 61.6, so the tee is at -65.6, just out of sight.
    const float edge = distance * std::tan(radians(eye.fieldOfView / 2)) * Screen::width() / Screen::height();
    tee.transform().setLocalPosition({-edge - 4, -8, 0});
    addZones(flight);
    auto& shooter = flight.add<GolfHomeShooter>();
    shooter.ballTemplateList = {addDecoy(scene)};
    shooter.ballParent = scene.add("Balls").transform();
    shooter.ballTee = tee.transform();
    shooter.shotDelay = {1.5f, 3.5f};
    shooter.shotPower = {1200, 2600};
    shooter.shotAngle = {35, 70};
    shooter.shotTorque = {-600, -150};
    return shooter;
}

} // namespace

GolfHomeGarden addGolfHomeGarden(Scene& scene, Camera& eye)
{
    eye.isOrthographic = false;
    GolfScenery& scenery = addGolfLandscape(scene, eye);
    GradientSky& sky = *scenery.object().getBelow<GradientSky>(true);
    sky.updateLocalTime = true;
    auto& home = scene.add("HomeCourse").add<HomeCourse>();
    home.course = addGolfCourse(scene, eye);
    home.eye = eye.transform();
    home.lawn = addLawn(scene, home.course->spawnSize).transform();
    moveWindmill(scenery.object());
    extendLawn(scenery.object());
    return {sky, addShooter(scene, eye)};
}
