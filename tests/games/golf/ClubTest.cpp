/*
 * Feeds presses, moves and releases to a golf club and checks the power, angle and messages that
 * come out. The fixture builds a small scene with a canvas, a button, a camera and the club, and
 * puts a Listener where the round would be. Input goes through InputFeed and takes effect when the
 * engine steps, so the order of feeding and stepping is part of what is tested. The Listener
 * gathers the club's messages in one string, which shows their order as well as their number.
 */
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "games/golf/course/GolfClub.hpp"
#include "games/golf/course/GolfCourseParts.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "services/DeviceMonitor.hpp"
#include <gtest/gtest.h>

using engine::InputFeed;
using engine::Ref;
using engine::Vec2;

namespace {

// In place of a round: notes what the club tells.
struct Listener : engine::Component, IGolfGameDelegate {
    bool isOpen = true;
    std::string told;
    float force = 0;

    bool fireBall(engine::Vec3, float forcePct) override
    {
        told += "fire ";
        force = forcePct;
        // Nothing here flies: the shot is only noted, with its force from 0 to 1.
        return false;
    }
    void ballCollided(GolfBall&, engine::Vec3) override {}
    bool ballAudioActive(GolfBall&) override { return false; }
    void ballBounced(GolfBall&, int) override {}
    void ballStopped(GolfBall&) override {}
    void ballEnteredHole(GolfBall&) override {}
    void killBall(GolfBall&, bool) override {}
    void clubPullStart() override { told += "start "; }
    // This also follows a shot that was fired, so "end" alone doesn't mean that the pull was given
    // up.
    void clubPullCancel() override { told += "end "; }
    void clubAimUpdate(int) override {}
    void clubAimLoosened() override { told += "loosened "; }
    void clubAimTightened() override { told += "tightened "; }
    // One flag answers both questions about input, so a test opens or closes the club with a
    // single assignment.
    bool isInputActive() const override { return isOpen; }
    bool isShotInputActive() const override { return isOpen; }
    bool allowInputResume() const override { return false; }
};

struct GolfClubTest : testing::Test {
    Ref<GolfClub> club;
    Ref<Listener> listener;

    void SetUp() override
    {
        engine::resetWorld();
        engine::registerScene("club", [](engine::Scene& scene) {
            scene.screen = {600, 450}; // its diagonal is 750
            engine::SceneObject& canvas = scene.addRect("Canvas");
            canvas.add<engine::Canvas>();
            addButton(canvas, {.label = "Pause"}, {200, 150, 100, 60});
            engine::SceneObject& eye = scene.add("Eye");
            eye.transform().setPosition({0, 0, -60});
            auto& camera = eye.add<engine::Camera>();
            camera.isOrthographic = false;
            GolfClub& club = addGolfClub(scene, camera);
            // The delegate and the sounds are hooked up while the scene is built, before the first
            // step runs the club.
            club.gameDelegate = Ref<IGolfGameDelegate>(scene.add("Listener").add<Listener>());
            club.audioModel = scene.add("Sounds").add<GolfAudioModel>();
        });
        engine::loadScene("club");
        step();
        step();
        club = engine::findComponent<GolfClub>();
        listener = engine::findComponent<Listener>();
    }
    void TearDown() override { engine::resetWorld(); }

    static void step() { engine::step(1 / 60.f); }
    // Each helper feeds one event and lets a frame pass, a release two. Tests that need several
    // events in one frame call InputFeed directly.
    void press(Vec2 at) { InputFeed::press(engine::mousePointer, at), step(); }
    void move(Vec2 at) { InputFeed::move(engine::mousePointer, at), step(); }
    void release(Vec2 at) { InputFeed::release(engine::mousePointer, at), step(), step(); }
};

constexpr Vec2 middle(300, 225);

TEST_F(GolfClubTest, TheLengthOfThePullIsThePower)
{
    struct {
        float pull;
        // Power runs from 1 to 30 percent of the diagonal. Of 750 pixels that is 7.5 to 225: a
        // pull of 116.25 is 15.5 percent, and (15.5 - 1) / 29 gives 50. A pull of exactly 7.5 is
        // still no shot, and 290 stays at 100.
        int power; // 0: no shot
    } const cases[] = {{7, 0}, {7.5f, 0}, {30, 10}, {116.25f, 50}, {225, 100}, {290, 100}};
    for (const auto& [pull, power] : cases) {
        listener->told.clear();
        press(middle);
        move(middle - Vec2(pull, 0));
        release(middle - Vec2(pull, 0));
        EXPECT_EQ(listener->told.find("fire") != std::string::npos, power > 0) << pull;
        if (power) {
            EXPECT_EQ(club->displayAimPower, power);
        }
    }
}

TEST_F(GolfClubTest, TheBallFliesAgainstThePull)
{
    struct {
        Vec2 pull;
        int angle;
    } const cases[] = {{{-100, 0}, 0}, {{0, -100}, 90}, {{100, 0}, 180}, {{100, -100}, 135}, {{-100, 100}, -45}};
    for (const auto& [pull, angle] : cases) {
        press(middle);
        move(middle + pull);
        EXPECT_EQ(club->displayAimAngle, angle);
        // Letting go where the press began leaves a pull of length 0, so the next case starts
        // without a shot in between.
        release(middle);
    }
}

TEST_F(GolfClubTest, PowerAndAngleAreReadWhereverThePullBegins)
{
    constexpr Vec2 half{40, 20}; // of the two lines
    // The starts hug the edges and corners, and some pulls leave the screen: from (10, 10) by
    // (-100, 0) the finger ends at x = -90. The text must stay readable even then.
    for (const Vec2 from : {Vec2(10, 10), {300, 5}, {590, 10}, {10, 225}, {590, 225}, {10, 440}, {400, 445}})
        for (const Vec2 pull : {Vec2(100, 0), {-100, 0}, {0, 100}, {0, -100}, {60, 80}, {60, -80}, {-60, -80}}) {
            press(from);
            move(from + pull);
            const Vec2 seen(club->mainCam->toScreen(club->statusTextParent->position()));
            // Clamping leaves a point alone only if it was inside already. On this screen the
            // middle of the text must lie between 40 and 560 across and between 20 and 430 up.
            EXPECT_EQ(seen, glm::clamp(seen, half, engine::Screen::size() - half)) << from.x << " " << from.y;
            EXPECT_GT(length(seen - from - pull), 40) << "below the finger";
            release(from);
        }
}

TEST_F(GolfClubTest, AimingStaysSmooth)
{
    club->object().add<DeviceMonitor>().alwaysOn = false;
    press(middle);
    // Three seconds of holding still, without a single move, must not lower the frame rate.
    for (int i = 0; i < 180; i++) step();
    EXPECT_EQ(engine::Time::targetFrameRate(), 60);
}

// The mouse tells more than once a frame, and has gone on when the next one comes.
TEST_F(GolfClubTest, AQuickPullCountsFromPressToRelease)
{
    InputFeed::press(engine::mousePointer, middle);
    InputFeed::move(engine::mousePointer, middle - Vec2(50, 0));
    step();
    InputFeed::move(engine::mousePointer, middle - Vec2(100, 0));
    // The release is what counts: 116.25 pixels make half the force. The move fed after it in the
    // same frame would give nearly full power and an angle of about 27 degrees.
    InputFeed::release(engine::mousePointer, middle - Vec2(116.25f, 0));
    InputFeed::move(engine::mousePointer, middle - Vec2(200, 100));
    step();
    EXPECT_EQ(listener->told, "start fire end ");
    EXPECT_FLOAT_EQ(listener->force, 0.5f);
    EXPECT_EQ(club->displayAimPower, 50);
    EXPECT_EQ(club->displayAimAngle, 0);
}

TEST_F(GolfClubTest, AShotIsFiredThoughTheNextPressFollowsAtOnce)
{
    for (const int pointer : {engine::mousePointer, 0}) {
        listener->told.clear();
        InputFeed::press(pointer, middle);
        step();
        InputFeed::release(pointer, middle - Vec2(100, 0));
        // Release and next press arrive in the same frame. The old pull must be fired from its own
        // end before the new one starts.
        InputFeed::press(pointer, middle);
        step();
        step();
        EXPECT_EQ(listener->told, "start fire end start ") << pointer;
        // Ends the second pull without a shot; its message is cleared when the next pointer's turn
        // begins.
        InputFeed::release(pointer, middle);
        step();
    }
}

TEST_F(GolfClubTest, PressesOfOthersDontCount)
{
    // The middle of the Pause button, which the fixture placed 200 right and 150 up. A press
    // belongs to whatever it began on, even when it is dragged off.
    const Vec2 button = middle + Vec2(200, 150);
    press(button);
    move(middle);
    release(middle);
    EXPECT_EQ(listener->told, "");

    listener->isOpen = false; // a press from before the club may be used
    press(middle);
    // Opening the input while the finger is already down must not turn the old press into a pull.
    listener->isOpen = true;
    move(middle - Vec2(100, 0));
    release(middle);
    EXPECT_EQ(listener->told, "");
}

TEST_F(GolfClubTest, TellsOfBigChangesOfPower)
{
    press(middle);
    // In percent the power runs about 42, 100, 100, 66, 24 and 6 after the first still frame. Each
    // direction is told once, not at every step, and the last 20 pixels are still above the 7.5
    // that a shot needs.
    for (const float pull : {0, 100, 225, 225, 150, 60, 20}) move(middle - Vec2(pull, 0));
    release(middle - Vec2(20, 0));
    EXPECT_EQ(listener->told, "start tightened loosened fire end ");
}

} // namespace
