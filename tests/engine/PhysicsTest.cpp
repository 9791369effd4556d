/*
 * Builds small worlds of balls, boxes and outlines, lets time pass frame by frame and compares
 * places, speeds and touches with values worked out by hand. The fixture's helpers make the
 * objects, step() moves the world on, and the Witness on balls and boxes keeps what the handlers
 * were told until the test reads it. The Solver is shared between tests, so SetUp puts its meter
 * back before anything is made. Tests that repeat a scene in a loop destroy its bodies at the end
 * of each round.
 */
#include "engine/physics/Physics.hpp"
#include "engine/physics/Solver.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <bit>
#include <gmock/gmock.h>

using namespace engine;

namespace {

// Keeps copies, so that a test can still read them after the step in which the calls came.
class Witness : public Component, public ContactHandler, public TriggerHandler {
public:
    std::vector<Contact> contacts;
    std::vector<std::string> entered;
    // If set, the object that touched this one dies while the contact is still being told.
    bool endsBall = false;
    void touched(const Contact& contact) override
    {
        // Stored before the other object may be destroyed below.
        contacts.push_back(contact);
        if (endsBall) destroyNow(contact.other->object());
    }
    void triggerEntered(Collider& other) override { entered.push_back(other.name()); }
};

class PhysicsTest : public testing::Test {
protected:
    void SetUp() override
    {
        resetWorld();
        // Some tests set the meter to 32, and the next one must not inherit that.
        Solver::get().setMeter(1);
    }
    void TearDown() override { resetWorld(); }

    // The point is the centre: a ball of radius 0.5 at y = 0.5 just touches ground whose top is at
    // 0. The returned reference is good until the object is destroyed.
    static Body& ball(Vec2 at, float radius = 0.5f)
    {
        SceneObject& object = newObject("ball");
        object.transform().setPosition({at, 0});
        object.add<CircleCollider>().radius = radius;
        object.add<Witness>();
        return object.add<Body>();
    }
    // Has no Body, so it serves as floor, wall or zone and moves when a test sets its transform.
    // The point is its middle: at y = -1 with a height of 2, the top lies at 0.
    static BoxCollider& box(Vec2 at, Vec2 size)
    {
        SceneObject& object = newObject("box");
        object.transform().setPosition({at, 0});
        BoxCollider& collider = object.add<BoxCollider>();
        collider.size = size;
        object.add<Witness>();
        return collider;
    }
    // The points are local and grow with the scale. There is no Witness here, so witness() is not
    // for grounds.
    static OutlineCollider& ground(std::vector<Vec2> points, Vec2 at = Vec2(0), float scale = 1)
    {
        SceneObject& object = newObject("ground");
        object.transform().setPosition({at, 0});
        object.transform().setLocalScale(scale);
        OutlineCollider& collider = object.add<OutlineCollider>();
        collider.setPoints(std::move(points));
        return collider;
    }
    static void run(float seconds, float frame = Physics::step)
    {
        // Adding 0.5 rounds to the nearest count: 0.1 / 0.02 may come out a hair under 5, and the
        // cut to int would then lose a frame.
        for (int i = 0, frames = int(seconds / frame + 0.5f); i < frames; i++) step(frame);
    }
    // Reads what the transform shows, which lags up to one step behind the simulated place.
    static Vec2 place(const Component& of) { return Vec2(of.transform().position()); }
    static Witness& witness(const Component& of) { return of.object().need<Witness>(); }
};

TEST_F(PhysicsTest, ForcesActForOneStepHoweverLongTheFramesAre)
{
    struct Case {
        float frame;
        int frames;
    };
    // One step from one frame, one step from four short frames, and five steps from one long
    // frame. The force must count once in each case.
    for (Case c : {Case{0.02f, 1}, {0.005f, 4}, {0.1f, 1}}) {
        Body& body = ball({0, 0});
        body.gravityScale = 0;
        body.mass = 2;
        body.drag = 5;
        body.addForce({3000, 0});
        for (int i = 0; i < c.frames; i++) step(c.frame);
        // 3000 / 2 * 0.02 gives 30, and a drag of 5 over 0.02 seconds divides by 1.1, which leaves
        // about 27.27.
        float expected = 3000.f / 2 * 0.02f / 1.1f; // force, then drag, in the first step; only drag in later ones
        // Dividing by 0.0199 instead of 0.02 keeps rounding from losing a step: 0.1 gives 5, so
        // four more divisions by 1.1 follow and about 18.63 is left.
        for (int steps = int(c.frame * float(c.frames) / 0.0199f); steps > 1; steps--) expected /= 1.1f;
        EXPECT_NEAR(body.velocity().x, expected, 1e-3f) << c.frame;
        destroyNow(body.object());
        step(0); // the next ball begins with fresh time
    }
}

TEST_F(PhysicsTest, GravityWindAndSpinWorkInUnitsAndDegrees)
{
    // Speeds must come out the same for both meters; only the ball's radius, and with it the
    // inertia, grows.
    for (float meter : {1.f, 32.f}) {
        Solver::get().setMeter(meter);
        Body& body = ball({0, 0}, meter / 2);
        body.gravityScale = 2;
        body.mass = 4;
        body.constantForce = {8, 0};
        body.angularDrag = 0;
        // Like a force, the torque acts in the first step only, while gravity and constantForce
        // act in all five. Without angular drag the spin then stays as it is.
        body.addTorque(100);
        run(0.1f);
        EXPECT_NEAR(body.velocity().y, -9.81f * 2 * 0.1f, 1e-3f);
        EXPECT_NEAR(body.velocity().x, 8.f / 4 * 0.1f, 1e-4f);
        // A disc has half of mass times radius squared: 0.5 for a meter of 1, so the spin is 100 *
        // 0.02 / 0.5 = 4 radians, about 229 degrees, per second.
        float inertia = 0.5f * 4 * (meter / 2) * (meter / 2);
        EXPECT_NEAR(body.angularVelocity(), degrees(100 * 0.02f / inertia), 0.01f);
        destroyNow(body.object());
    }
}

TEST_F(PhysicsTest, WhatIsSeenIsBlendedBetweenSteps)
{
    Body& body = ball({0, 0});
    body.gravityScale = 0;
    body.setVelocity({10, 0});
    step(0.02f);
    // The step has already taken the body to 0.2, but the picture starts from where it was before.
    EXPECT_FLOAT_EQ(place(body).x, 0);
    step(0.01f);
    // Half a step later the picture is halfway between 0 and 0.2.
    EXPECT_FLOAT_EQ(place(body).x, 0.1f);
    body.transform().setPosition({50, 0, 0}); // moved by hand: there at once
    step(0.01f);
    // Blending from the old place would show the ball somewhere on the way to 50.
    EXPECT_FLOAT_EQ(place(body).x, 50);
    step(0.02f);
    EXPECT_NEAR(place(body).x, 50.2f, 1e-4f);
}

TEST_F(PhysicsTest, AMovedParentTakesItsBodiesAlong)
{
    SceneObject& page = newObject("page");
    Body& body = ball({0, 0});
    body.transform().setParent(&page.transform());
    body.gravityScale = 0;
    body.setVelocity({10, 0});
    for (int i = 0; i < 60; i++) {
        step(1 / 60.f);
        // Moved after the step, so the last move has to show in the ball's place without another
        // step.
        page.transform().setLocalPosition({0, float(i + 1), 0});
    }
    // One second at speed 10, less the one step of 0.2 that the picture lags behind.
    EXPECT_NEAR(place(body).x, 9.8f, 0.11f);
    EXPECT_NEAR(place(body).y, 60, 1e-3f);
}

TEST_F(PhysicsTest, ABallComesToRestOnTheGroundAndSleeps)
{
    // The whole scene grows with the meter, gravity included, so the ball must come to rest in the
    // same manner at both sizes.
    for (float meter : {1.f, 32.f}) {
        Solver::get().setMeter(meter);
        BoxCollider& floor = box({0, -meter / 2}, Vec2(20, 1) * meter);
        Body& body = ball(Vec2(0, 3) * meter, meter / 2);
        body.gravityScale = 3 * meter;
        body.object().get<CircleCollider>()->bounciness = 0.5f;
        run(5);
        EXPECT_TRUE(body.isAsleep());
        // Exactly zero, not nearly: sleep has to clear the last trembling.
        EXPECT_EQ(body.velocity(), Vec2(0));
        EXPECT_NEAR(place(body).y, meter / 2, meter * 0.01f);
        destroyNow(body.object());
        destroyNow(floor.object());
    }
}

TEST_F(PhysicsTest, ContactsTellOncePerMeetingWithTheSpeedBeforeIt)
{
    BoxCollider& floor = box({0, -1}, {20, 2});
    Body& body = ball({0, 5});
    body.object().get<CircleCollider>()->bounciness = 0.6f;
    // A fall of 4.5 from rest takes about 0.958 seconds, so this stops just short of the floor.
    run(0.94f);
    EXPECT_TRUE(witness(body).contacts.empty());
    // Long enough for the first touch, too short for a second: the ball leaves with about 5.6 and
    // stays up for more than a second.
    run(0.2f);
    ASSERT_EQ(witness(body).contacts.size(), 1u);
    const Contact& contact = witness(body).contacts[0];
    EXPECT_EQ(contact.other, &floor);
    // The speed of the fall, about 9.4 downwards, not that of the bounce. One step changes it by
    // about 0.2, hence the tolerance.
    EXPECT_NEAR(contact.velocity.y, -std::sqrt(2 * 9.81f * 4.5f), 0.3f);
    // The normal points towards the one who is told, so the ball hears 1 and the floor -1.
    EXPECT_NEAR(contact.normal.y, 1, 1e-5f);
    ASSERT_EQ(contact.points().size(), 1u);
    EXPECT_NEAR(contact.points()[0].y, 0, 0.05f);
    ASSERT_EQ(witness(floor).contacts.size(), 1u);
    EXPECT_NEAR(witness(floor).contacts[0].normal.y, -1, 1e-5f);
    run(6);
    std::size_t bounces = witness(body).contacts.size();
    EXPECT_GT(bounces, 2u);
    run(2);
    EXPECT_EQ(witness(body).contacts.size(), bounces); // resting is one long touch
}

TEST_F(PhysicsTest, HandlersMayEndWhatTouchedThem)
{
    BoxCollider& floor = box({0, -1}, {20, 2});
    witness(floor).endsBall = true;
    // Both fall the same way and reach the floor together, so the second contact has to be told
    // although the first has just destroyed a ball. The Refs turn false when their bodies are
    // gone.
    Ref<Body> first = ball({0, 1}), second = ball({3, 1});
    run(1);
    EXPECT_FALSE(first);
    EXPECT_FALSE(second);
}

TEST_F(PhysicsTest, AZoneNoticesAlsoABallThatSleepsInIt)
{
    box({0, -1}, {20, 2});
    Body& body = ball({0, 0.5f});
    run(2);
    ASSERT_TRUE(body.isAsleep());
    // Reaches from y = 0.4 to 0.6: it overlaps the ball but not the floor, so one name is
    // expected.
    BoxCollider& zone = box({0, 0.5f}, {2, 0.2f});
    zone.isTrigger = true;
    step(0.02f);
    EXPECT_THAT(witness(zone).entered, testing::ElementsAre("ball"));
    EXPECT_FALSE(Physics::rayCast({0, 3}, {0, -1}, 2)->distance < 1.99f);
    run(1);
    // Staying inside is not entering again.
    EXPECT_EQ(witness(zone).entered.size(), 1u);
    for (float x : {5.f, 0.f}) { // out and in again
        body.transform().setPosition({x, 0.5f, 0});
        step(0.02f);
    }
    EXPECT_EQ(witness(zone).entered.size(), 2u);
}

TEST_F(PhysicsTest, FastBallsStopAtThinWalls)
{
    box({30, 0}, {0.1f, 10});
    Body& body = ball({0, 0});
    body.gravityScale = 0;
    // 1.9 units in a step: the fifteenth ends at 28.5 and the next would end at 30.4, beyond the
    // middle of the wall, from where a push out of it would go to the far side.
    body.setVelocity({95, 0});
    run(1);
    EXPECT_LT(place(body).x, 29.96f);
}

TEST_F(PhysicsTest, ARisingFloorLiftsTheBallThatSleepsOnIt)
{
    BoxCollider& tee = box({0, -0.5f}, {4, 1});
    Body& body = ball({0, 0.5f});
    body.gravityScale = 3;
    run(2);
    ASSERT_TRUE(body.isAsleep());
    // The top rises from 0 to 1 in half a second, so the ball's centre has to end at 1.5.
    for (int i = 0; i < 25; i++) {
        tee.transform().setPosition({0, -0.5f + 0.04f * float(i + 1), 0});
        step(0.02f);
    }
    run(1);
    EXPECT_NEAR(place(body).y, 1.5f, 0.02f);
}

// Flat ground in two halves, the second made as badly as generated ground can be.
TEST_F(PhysicsTest, NothingCatchesAtSeamsDoubledPointsAndFolds)
{
    struct Case {
        const char* what;
        std::vector<Vec2> right;
    };
    std::vector<Vec2> plain{{0, -50}, {0, 0}, {100, 0}, {100, -50}};
    for (const Case& c : {
             Case{"same corner", plain},
             {"doubled points", {{0, -50}, {0, 0}, {0, 0}, {20, 0}, {20.001f, 0}, {20, 0}, {100, 0}, {100, -50}}},
             {"folds back", {{0, -50}, {0, 0}, {22, 0}, {18, 0}, {100, 0}, {100, -50}}},
             {"crosses itself", {{0, -50}, {0, 0}, {22, 0}, {20, -1}, {18, 0}, {100, 0}, {100, -50}}},
             {"overlaps the left half", {{-10, -50}, {-10, 0}, {100, 0}, {100, -50}}},
             {"other depth", {{0, -20}, {0, 0}, {100, 0}, {100, -20}}},
         }) {
        // Scaled by 100, this reaches from x = -100 to 0 and 50 deep, its top level with that of
        // the right half. The seam is at x = 0.
        OutlineCollider& left = ground({{-1, -0.5f}, {-1, 0}, {0, 0}, {0, -0.5f}}, {0, 0}, 100);
        OutlineCollider& right = ground(c.right);
        for (float speed : {60.f, 5.f, 4.f}) {
            // At speed 5 a step covers 0.1 and at 4 it covers 0.08, so the slow balls cross x = 0
            // in small steps. The fast one gets from -30 to 42 and so passes the folds around 20
            // too. All start 0.005 deep in the ground.
            Body& body = ball({speed < 10 ? -2.03f : -30, 0.495f}); // slow ones step closely over the seams
            body.gravityScale = 3;
            // Without friction nothing but a bump can change the speed along the ground.
            body.object().get<CircleCollider>()->friction = 0;
            body.setVelocity({speed, 0});
            float highest = 0;
            for (int i = 0; i < 60; i++) {
                step(0.02f);
                highest = std::max(highest, place(body).y);
            }
            EXPECT_NEAR(body.velocity().x, speed, 0.01f) << c.what;
            EXPECT_LT(highest, 0.51f) << c.what;
            destroyNow(body.object());
        }
        destroyNow(left.object());
        destroyNow(right.object());
    }
}

TEST_F(PhysicsTest, AnOutlineThatRunsUpAndBackLeavesItsNeighboursWall)
{
    const Outline block{{0, 0}, {10, 0}, {10, 10}, {0, 10}};
    // Goes from (0, 0) up to (0, 10) and straight back, a stretch without any area that lies
    // exactly on the left wall of the block.
    const Outline spiked{{-10, -5}, {0, -5}, {0, 0}, {0, 10}, {0, 0}, {-10, 0}};
    const Outline* both[] = {&block, &spiked};
    const std::vector<Edge> edges = weld(both, 0.01f);
    EXPECT_TRUE(std::ranges::any_of(edges, [](const Edge& edge) { return edge.from.x == 0 && edge.to.x == 0; }));
}

TEST_F(PhysicsTest, CastsMeetWhatLiesAheadAndNothingTheyAlreadyTouch)
{
    BoxCollider& wall = box({10, 0}, {2, 20}); // its left face at x = 9
    wall.object().layer = Layer::Boundary;
    BoxCollider& top = box({0, 20}, {40, 2}); // its lower face at y = 19
    SceneObject& bubble = newObject("bubble");
    bubble.transform().setPosition({4, 0, 0});
    bubble.transform().setLocalScale(2);
    bubble.add<CircleCollider>().radius = 0.5f; // 1 in the world
    struct Case {
        Vec2 from;
        float radius;
        Vec2 way;
        std::uint32_t layers;
        float distance; // below 0: nothing
        Vec2 normal;
    };
    constexpr std::uint32_t all = Physics::usualLayers;
    for (const Case& c : {
             // The way has length 2, yet the distance is 3: it is measured in units of the world,
             // not in lengths of the way.
             Case{{0, 0}, 0, {2, 0}, all, 3, {-1, 0}},              // the bubble
             {{0, 0}, 1, {1, 0}, all, 2, {-1, 0}},                  // a circle meets it earlier
             {{0, 0}, 1, {1, 0}, 1 << Layer::Boundary, 8, {-1, 0}}, // the wall behind it
             {{0, 0}, 1, {0, 1}, 1 << Layer::Boundary, -1, {}},     // nothing there
             {{0, 5}, 2, {1, 0}, all, 7, {-1, 0}},                  //
             {{7, 3}, 2, {0, 1}, all, 14, {0, -1}},                 // along the wall, in touch with it
             {{7.0001f, 3}, 2, {0, 1}, all, 14, {0, -1}},           // the same, a trifle inside
             {{7, 5}, 2, {-1, 0}, 1 << Layer::Boundary, -1, {}},    // away from it
             {{7, 5}, 2, {1, 0}, 1 << Layer::Boundary, 0, {-1, 0}}, // into it
             {{0, 12}, 3, {1, 0}, 1 << Layer::Boundary, 9 - std::sqrt(5.f), {-1, 0}}, // its corner
             {{0, 0}, 0, {0, -1}, all, -1, {}},
         }) {
        auto hit = Physics::circleCast(c.from, c.radius, c.way, 100, c.layers);
        ASSERT_EQ(bool(hit), c.distance >= 0) << c.from.x << ' ' << c.from.y << ' ' << c.way.x;
        if (!hit) continue;
        EXPECT_NEAR(hit->distance, c.distance, 1e-4f);
        // At the corner the normal is slanted, so the table's value does not apply.
        if (c.radius != 3) {
            EXPECT_NEAR(glm::distance(hit->normal, c.normal), 0, 1e-4f);
        }
        EXPECT_NEAR(glm::distance(hit->center, hit->point), c.radius, 1e-3f);
    }
    // The path climbs 1 for every 3 across and so passes below the upper box, which ends at x =
    // 20. The hits come nearest first, and the bubble does not hide the wall.
    auto all3 = Physics::circleCastAll({0, 0}, 1, {3, 1}, 1000);
    ASSERT_EQ(all3.size(), 2u);
    EXPECT_EQ(all3[0].collider->name(), "bubble");
    EXPECT_EQ(all3[1].collider, &wall);
    // Has to work at once, with no step between.
    top.setEnabled(false);
    EXPECT_FALSE(Physics::rayCast({0, 0}, {0, 1}, 100));
}

// Shots over hilly ground with walls and other balls: the slightest drift of any compiler or library shows.
TEST_F(PhysicsTest, AWholeSimulationEndsTheSameEverywhere)
{
    for (int stage = 0; stage < 4; stage++) {
        // The lower corners, right then left; the surface follows from left to right and closes
        // the outline.
        std::vector<Vec2> hills{{0.5f, -0.5f}, {-0.5f, -0.5f}};
        for (int i = 0; i <= 40; i++) {
            int wave = (i * 7 + i / 5 * 3) % 10; // whole numbers: no library has a say
            // Both ends have height 0, so neighbouring stages meet without a ledge. At i = 7 the
            // wave is (49 + 3) % 10 = 2, which the scale of 100 turns into a height of 0.5.
            hills.push_back({float(i) / 40 - 0.5f, i % 40 ? float(wave) / 400 : 0});
        }
        ground(hills, {float(stage) * 100, 0}, 100);
    }
    box({352, 0}, {4, 400}).bounciness = 0.8f;
    std::uint32_t hash = 2166136261u;
    std::vector<Ref<Body>> balls;
    for (int i = 0; i < 12; i++) {
        Body& body = ball({-40 + float(i) * 8, 6});
        body.gravityScale = 2.5f;
        body.drag = 0.1f;
        body.object().get<CircleCollider>()->bounciness = 0.5f;
        body.addForce({400 + 200 * float(i), 900});
        body.addTorque(-50);
        balls.push_back(body);
    }
    for (int i = 0; i < 600; i++) {
        // Frames of 1/60 do not fit the physics step, so the blending goes into the result as
        // well.
        step(1 / 60.f);
        for (auto& body : balls)
            for (float value : {place(*body).x, place(*body).y, body->velocity().x, body->velocity().y})
                hash = (hash ^ std::bit_cast<std::uint32_t>(value)) * 16777619u;
    }
    // No hill dips below 0, so a lower ball would have fallen through the ground.
    for (auto& body : balls) EXPECT_GT(place(*body).y, 0);
    // Made from the exact bits of places and speeds in a fixed order. Any deliberate change to the
    // solver's arithmetic or order of work needs a new number here.
    EXPECT_EQ(hash, 3142859942u);
}

} // namespace
