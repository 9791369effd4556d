/*
 * Brings up golf worlds and checks what a player would see of clouds, fence, sky, props, home
 * screen, camera and flag. All tests but one build a GolfPlayer, which starts a round from a seed,
 * then look up a component, change its inputs and read the result back from children, transforms
 * or the air. The home screen test builds a small scene by hand instead. The world is shared, so a
 * component reference is good only as long as the player or scene it came from.
 */
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfCamera.hpp"
#include "games/golf/home/GolfHomeShooter.hpp"
#include "games/golf/landscape/BackgroundTerrainSpawner.hpp"
#include "games/golf/landscape/CloudSpawner.hpp"
#include "games/golf/landscape/ClutterSpawner.hpp"
#include "games/golf/landscape/GradientSky.hpp"
#include "games/golf/landscape/RollingTerrainMesh.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <gtest/gtest.h>

using engine::Ref;
using engine::SceneObject;

namespace {

// Counts direct children that are switched on, so templates and pooled objects waiting for reuse
// don't show up. The positions are copied, which lets the result outlive the world it was read
// from.
template <class T> std::vector<engine::Vec3> placesBelow(const T& parent)
{
    std::vector<engine::Vec3> places;
    for (const auto& child : parent.object().children())
        if (child->isActive()) places.push_back(child->transform().position());
    return places;
}

// The clouds of a match are the same for both players, and in another one they are others.
TEST(GolfSceneryTest, TheSameWeatherBringsTheSameClouds)
{
    // Starts a whole new round per call, so equal lists can't come from clouds that were left
    // standing.
    const auto cloudsOf = [](std::uint32_t seed) {
        GolfPlayer player(seed);
        return placesBelow(*engine::findComponent<CloudSpawner>());
    };
    const auto clouds = cloudsOf(3);
    // Two empty lists would be equal as well and prove nothing.
    EXPECT_GT(clouds.size(), 3);
    EXPECT_EQ(clouds, cloudsOf(3));
    EXPECT_NE(clouds, cloudsOf(4));
}

TEST(GolfSceneryTest, SingleCloudsComeOnRequest)
{
    GolfPlayer player(3);
    CloudSpawner& clouds = *engine::findComponent<CloudSpawner>();
    const std::size_t before = placesBelow(clouds).size();
    // Both layers are asked for the same index, and the flags are set anew for each request. The
    // result counts from `before`, so it adds up over the calls: 0, then 1, then 1 + 2 = 3.
    const auto request = [&](int which) {
        clouds.forceSpawnBG = clouds.forceSpawnFG = true;
        clouds.nextSpawnIndex = which;
        player.step(2);
        return placesBelow(clouds).size() - before;
    };
    EXPECT_EQ(request(3), 0); // of three and two templates
    // Index 2 exists only in the list of three, so one layer gets a cloud. Index 0 exists in both
    // and brings two more.
    EXPECT_EQ(request(2), 1);
    EXPECT_EQ(request(0), 3);
}

TEST(GolfSceneryTest, TheFenceIsWhereverTheEyeIs)
{
    GolfPlayer player(1);
    // The fence may be switched off at first, so the search includes inactive objects, and it is
    // switched on before the eye moves.
    auto* fence = engine::findComponent<BackgroundTerrainSpawner>(true);
    fence->object().setActive(true);
    // The eye jumps both ways, and farther than one fence is wide, so pieces must move to either
    // side.
    for (const float x : {-400.f, 0.f, 900.f, 250.f}) {
        engine::Transform& eye = fence->gameCamera->transform();
        eye.setPosition({x, 0, eye.position().z});
        engine::step(0);
        // Start values beyond any place: if no piece is active, `first` stays at 1e9 and the check
        // against x - 80 fails.
        float first = 1e9f, last = -1e9f;
        for (const engine::Vec3 place : placesBelow(*fence)) {
            first = std::min(first, place.x);
            last = std::max(last, place.x);
        }
        EXPECT_LT(first, x - 80);
        EXPECT_GT(last, x + 80);
        // After the jump from 0 to 900, a piece left behind below -80 would make the span more
        // than 1060.
        EXPECT_LT(last - first, 500); // the others have gone back
    }
}

TEST(GolfSceneryTest, TheSkyPassesThroughItsHours)
{
    GolfPlayer player(1);
    GradientSky& sky = *engine::findComponent<GradientSky>();
    // Takes the time left, not the time gone: of 300 seconds, 300 left is the first colour, 200
    // the second and 100 the third. The light is read from the shared air, where the sky puts it.
    const auto lightAt = [&](float timeLeft) {
        sky.setTime(timeLeft, 300);
        return engine::Air::now().light;
    };
    for (int hour = 0; hour < 3; hour++)
        EXPECT_EQ(lightAt(300 - 100 * float(hour)), sky.ambientColors[std::size_t(hour)]);
    // With no time left the sky stays at the fourth colour instead of starting over, and the moon
    // is up.
    EXPECT_EQ(lightAt(0), sky.ambientColors[3]);
    EXPECT_TRUE(sky.moonParent->isActive());
    EXPECT_FALSE(sky.sunParent->isActive());

    // By its own clock the last hour leads to the first.
    sky.setTimeInc(299.99f, 300);
    EXPECT_NEAR(engine::Air::now().light.r, sky.ambientColors[0].r, 0.01f);
    EXPECT_TRUE(sky.sunParent->isActive());
}

TEST(GolfSceneryTest, AFullMeshTakesNoMoreProps)
{
    GolfPlayer player(1);
    auto& props = *engine::findComponent<ClutterSpawner>();
    // The round has already filled the mesh as it was built, so there is no room until
    // clearClutter empties it. The return value tells whether the prop was taken.
    EXPECT_FALSE(props.addClutter({0, 0, 0}, {1, 1, 1}));
    props.clearClutter();
    EXPECT_TRUE(props.addClutter({0, 0, 0}, {1, 1, 1}));
}

TEST(GolfSceneryTest, TheHomeScreensBallsFlyAndComeBack)
{
    // Scenes and objects of earlier tests would otherwise be found by findComponent. The same call
    // at the end clears up for later ones.
    engine::resetWorld();
    engine::registerScene("home", [](engine::Scene& scene) {
        SceneObject& ball = scene.addTemplate("Ball");
        ball.add<engine::CircleCollider>();
        ball.add<engine::Body>();
        auto& look = ball.add<GolfBallDecoy>();
        look.sprite = ball.add<engine::SpriteRenderer>();
        look.colors = {Colors::red(), Colors::blue()};
        // One trail for each of the two colours.
        for (int i = 0; i < 2; i++) look.trails.push_back(ball.add("Trail"));
        auto& shooter = scene.add("Shooter").add<GolfHomeShooter>();
        shooter.ballTemplateList = {ball};
        // Balls become children of the shooter, which is why they can be counted below it. The tee
        // is a root of its own and stays out of that count.
        shooter.ballParent = shooter.transform();
        shooter.ballTee = scene.add("Tee").transform();
        // Equal ends leave nothing to chance: a shot comes every half second with the same power.
        shooter.shotPower = {3000, 3000};
        shooter.shotDelay = {0.5f, 0.5f};
        SceneObject& wall = scene.add("Wall");
        // The trigger is 10 wide around x = 40, so balls flying from the tee at 0 enter it at 35.
        wall.transform().setPosition({40, 0, 0});
        wall.add<GolfHomeTrigger>();
        auto& area = wall.add<engine::BoxCollider>();
        area.size = {10, 400};
        area.isTrigger = true;
    });
    engine::loadScene("home");
    engine::step(0);
    engine::step(0);
    auto& shooter = *engine::findComponent<GolfHomeShooter>();
    shooter.setColorIndex(1);
    std::size_t most = 0;
    // Ten seconds, enough for about twenty shots. The pool must serve them all without growing.
    for (int i = 0; i < 600; i++) {
        engine::step(1 / 60.f);
        most = std::max(most, shooter.object().allBelow<GolfBallDecoy>().size());
    }
    // Shots are 0.5 seconds apart, so a ball meets its successor for 0.1 seconds and a third is
    // never there.
    EXPECT_EQ(most, 2); // each is gone after 0.6 seconds
    EXPECT_EQ(shooter.object().children().size(), std::size_t(shooter.templatePoolSize));
    for (const GolfBallDecoy* ball : shooter.object().allBelow<GolfBallDecoy>())
        EXPECT_EQ(ball->sprite->color, Colors::blue());
    engine::resetWorld();
}

TEST(GolfCameraTest, FramesWhatItIsTold)
{
    GolfPlayer player(1);
    GolfCamera& camera = *GolfCamera::instance.get();
    camera.holeObjectBorder = 50;
    // The middle of 0 and 100 is 50 and that of 4 and 8 is 6. The border is added once to the
    // width, not on both sides: 100 + 50 = 150. No step runs before the checks, so the camera must
    // be there at once.
    camera.showHoleObjects({0, 4, 0}, {100, 8, 0}, false);
    EXPECT_EQ(engine::Vec2(camera.transform().position()), engine::Vec2(50, 6 + camera.heightOffset));
    EXPECT_NEAR(camera.seenFrom(camera.destination()).width, 150, 0.01f);
    camera.showHole(2, false); // the third one, from edge to edge
    // Holes are 100 wide and centred on multiples of 100, so index 2 reaches from 150 to 250.
    EXPECT_NEAR(camera.seenFrom(camera.destination()).x, 150, 0.01f);
    EXPECT_NEAR(camera.seenFrom(camera.destination()).xMax(), 250, 0.01f);
}

TEST(GolfHoleTest, TellsTheDistanceInYards)
{
    struct {
        float away;
        const char *number, *unit;
    } const cases[] = {{1.4f, "0", "yds"}, {-2.2f, "1", "yd"}, {3.6f, "3", "yds"}, {83, "82", "yds"}};
    // The expected number is the sideways distance less one, rounded: 3.6 gives 2.6 and so "3".
    // Only 1 takes the singular, 0 doesn't.
    GolfPlayer player(1);
    GolfHole& hole = *player.round->flag();
    for (const auto& [away, number, unit] : cases) {
        // The height of 5 must not count: with it, 1.4 would become more than 5.
        hole.setDistance(hole.transform().position() + engine::Vec3(away, 5, 0));
        EXPECT_EQ(hole.distanceNumber->text, number);
        EXPECT_EQ(hole.distanceLabel->text, unit);
        EXPECT_EQ(hole.currentDirection, away < 0);
    }
}

} // namespace
