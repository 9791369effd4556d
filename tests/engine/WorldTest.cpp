/*
 * Pins down the order in which the world creates, starts, hides, copies and destroys things, and
 * how routines, time, rectangles and transforms behave along the way. Most tests make a few
 * objects, call step() to play frames, and compare a record of what happened with the exact order
 * expected. Teller writes such a record into the shared list calls, which take() empties, while
 * Timed keeps its own log with a bar after each frame. Some calls act at once and others wait for
 * the next step, so the place of a step() in a test matters.
 */
#include "engine/scene/World.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "tests/engine/Complaints.hpp"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Shared by all Tellers, so it shows their order among each other. It also outlives them, which
// lets it hold what they say while being destroyed.
std::vector<std::string> calls;

// Writes down each call it gets from the world. The fields make it interfere from inside such a
// call: hide or destroy itself in created, wake another in started, or destroy another in
// destroyed.
class Teller : public Component {
public:
    bool hidesItself = false, diesAtOnce = false;
    int place = 0;
    Ref<Teller> wakes, takesAlong;
    int rank() const override { return place; }

protected:
    void say(const char* what) { calls.push_back(name() + " " + what); }
    void created() override
    {
        say("created");
        if (hidesItself) object().setActive(false);
        // Comes last, after the note is made, since nothing of the component may be used once its
        // object is destroyed.
        if (diesAtOnce) destroyNow(object());
    }
    void enabled() override { say("enabled"); }
    void started() override
    {
        say("started");
        if (wakes) wakes->object().setActive(true);
    }
    void disabled() override { say("disabled"); }
    void destroyed() override
    {
        say("destroyed");
        // Runs in the middle of a destruction, so the target may be on its way out too, or be this
        // very object.
        if (takesAlong) destroyNow(takesAlong->object());
    }
};

class WorldTest : public testing::Test {
protected:
    void SetUp() override
    {
        resetWorld();
        calls.clear();
    }
    void TearDown() override { resetWorld(); }
    // Hands over the notes and leaves the list empty, so the next check sees only what came after.
    std::vector<std::string> take() { return std::exchange(calls, {}); }
};

Teller& teller(SceneObject& parent, std::string name, int rank = 0)
{
    Teller& made = parent.add(std::move(name)).add<Teller>();
    // Set after add, which under an active parent has already run created. The rank therefore
    // counts only where creation waits, as while a scene is being built.
    made.place = rank;
    return made;
}

TEST_F(WorldTest, ASceneIsCreatedWholeBeforeAnythingStartsAndRanksComeFirst)
{
    registerScene("test", [](Scene& scene) {
        SceneObject& root = scene.add("root");
        teller(root, "controller", 100);
        Teller& sleeper = teller(root, "sleeper");
        sleeper.object().setActive(false);
        // Wakes the sleeper from within started, in the middle of the round of starts.
        teller(root, "hud").wakes = sleeper;
    });
    loadScene("test");
    step(0);
    // The lower rank goes first although the controller was added earlier. The sleeper is inactive
    // and isn't even created yet.
    EXPECT_THAT(take(), ElementsAre("hud created", "hud enabled", "controller created", "controller enabled"));
    step(0.1f);
    // The sleeper catches up on all its calls at once and, with rank 0, still starts before the
    // controller with 100.
    EXPECT_THAT(take(), ElementsAre("hud started", "sleeper created", "sleeper enabled", "sleeper started",
                                    "controller started"));
}

TEST_F(WorldTest, CreationMayHideOrDestroyItsOwnObject)
{
    SceneObject& root = newObject("root");
    // Under an inactive parent nothing is created, which leaves time to set the flags below.
    root.setActive(false);
    teller(root, "shy").hidesItself = true;
    Ref<Teller> brief = teller(root, "brief");
    brief->diesAtOnce = true;
    root.setActive(true);
    // Neither was ever enabled, so neither is told that it is disabled.
    EXPECT_THAT(take(), ElementsAre("shy created", "brief created", "brief destroyed"));
    EXPECT_FALSE(brief);
    step(0.1f);
    EXPECT_THAT(take(), ElementsAre());
    root.find("shy")->setActive(true);
    step(0.1f);
    // Creation happens once; showing the object again goes straight to enabled.
    EXPECT_THAT(take(), ElementsAre("shy enabled", "shy started"));
}

TEST_F(WorldTest, DestroyedThingsReadAsEmptyAndLeaveInOrder)
{
    SceneObject& root = newObject("root");
    Ref<Teller> one = teller(root, "one"), two = teller(root, "two");
    take();
    // Only marks the object: it can still be used and found, and goes during the next step.
    destroy(two->object());
    EXPECT_TRUE(two && two->object().isDoomed());
    // Takes the component alone. Its object stays and is found at the end of the test without it.
    destroyNow(*one);
    EXPECT_FALSE(one);
    EXPECT_EQ(root.getBelow<Teller>(), two.get());
    step(0.1f);
    EXPECT_FALSE(two);
    EXPECT_THROW(two->object(), NullReferenceError);
    // The doomed one still gets its start in the step that removes it, so its calls remain
    // complete.
    EXPECT_THAT(take(), ElementsAre("one disabled", "one destroyed", "two started", "two disabled", "two destroyed"));
    EXPECT_EQ(root.find("one")->get<Teller>(), nullptr);
}

TEST_F(WorldTest, WhatIsDestroyedMayTakeOthersAlong)
{
    SceneObject& root = newObject("root");
    Teller &one = teller(root, "one"), &two = teller(root, "two"), &three = teller(root, "three");
    // The three cases are destroying itself again, something already destroyed, and the one
    // destroyed just before. No call may come twice through any of them.
    one.takesAlong = one;
    two.takesAlong = one;
    three.takesAlong = two;
    take();
    destroyNow(root);
    // Everything is disabled before the first is destroyed, so destroyed never meets a neighbour
    // that is still running.
    EXPECT_THAT(take(), ElementsAre("one disabled", "two disabled", "three disabled", "one destroyed", "two destroyed",
                                    "three destroyed"));
    // A transform can't be taken from its object.
    EXPECT_THROW(destroyNow(newObject("bare").transform()), InvalidOperationError);
}

class LastWords : public Component {
public:
    Ref<Label> on;

protected:
    // Starts a routine while the component is already going. Were it to live on, speak() would
    // touch a destroyed component one frame later.
    void disabled() override { start(speak()); }

private:
    Routine speak()
    {
        co_await frame();
        on->text = "still here";
    }
};

TEST_F(WorldTest, ARoutineThatBeginsAtTheEndOfItsComponentEndsWithIt)
{
    SceneObject& object = newObject("object");
    Label& label = object.add<Label>();
    LastWords& last = object.add<LastWords>();
    last.on = label;
    destroyNow(last);
    step(0.1f);
    // The routine waits one frame, and the second step leaves room for a late one to show itself.
    step(0.1f);
    EXPECT_EQ(label.text, "");
}

// Holds the kinds of links a copy has to sort out: single references, a list of them and a
// listener to an event.
class Holder : public Component {
public:
    Ref<Transform> inside, outside;
    std::vector<Ref<Component>> many;
    Event<> event;
    // A copy takes over neither the 5 set later nor this 3; it begins at 0.
    Fresh<int> count = 3;
    int heardEvents = 0;
    void hear() { heardEvents++; }
};

TEST_F(WorldTest, ACopyPointsIntoItself)
{
    SceneObject& root = newObject("root");
    SceneObject& model = root.add("model");
    Holder& holder = model.add<Holder>();
    holder.inside = model.add("child").transform();
    holder.outside = root.transform();
    holder.many = {holder, root.transform()};
    holder.event.add(holder, &Holder::hear);
    holder.count = 5;

    // Copying a component copies its whole object, children included, and returns the component's
    // twin.
    Holder& twin = copy(holder);
    // Links into the copied object now lead to the copy's own parts, while those to things
    // outside, such as root, stay as they were.
    EXPECT_EQ(twin.inside, &twin.transform().child(0));
    EXPECT_EQ(twin.outside, &root.transform());
    EXPECT_EQ(twin.many[0], &twin);
    EXPECT_EQ(twin.many[1], &root.transform());
    EXPECT_EQ(twin.count, 0);
    twin.event();
    // The listener was moved over as well: the twin's event reaches the twin and not the model.
    EXPECT_EQ(twin.heardEvents, 1);
    EXPECT_EQ(holder.heardEvents, 0);
    EXPECT_EQ(twin.object().parent(), nullptr);

    Event<> lasting;
    lasting.add(twin, &Holder::hear);
    EXPECT_FALSE(lasting.empty());
    destroyNow(twin.object());
    // An event outside both drops a listener whose component is destroyed, with no call to remove
    // it.
    EXPECT_TRUE(lasting.empty());
}

TEST_F(WorldTest, TemplatesStayAsleepAndTheirCopiesWake)
{
    // Static, so that the builder can reach it without capturing anything.
    static Ref<SceneObject> model;
    registerScene("test", [](Scene& scene) {
        model = scene.addTemplate("model");
        model->add<Teller>();
    });
    loadScene("test");
    step(0);
    // Switching a template off and on would wake an ordinary object; here it must leave no trace.
    model->setActive(false), model->setActive(true);
    EXPECT_THAT(take(), ElementsAre());
    EXPECT_FALSE(model->isActiveInScene());
    copy(*model);
    // The copy is awake as soon as it is made, without a step.
    EXPECT_THAT(take(), ElementsAre("model created", "model enabled"));
}

class Timed : public Component {
public:
    std::vector<std::string> log;
    RoutineHandle handle;

    Routine steps()
    {
        log.push_back("a");
        co_await frame();
        log.push_back("b");
        co_await seconds(0);
        log.push_back("c");
        co_await seconds(0.25f);
        log.push_back("d");
    }
    Routine empty()
    {
        log.push_back("inner");
        co_return;
    }
    Routine oneFrame() { co_await frame(); }
    // Waits in turn for a routine that ends at once, one that takes a frame, an empty one and a
    // handle to one already running. Only the first lets it go on in the same frame; even the
    // empty one costs a frame.
    Routine nested()
    {
        co_await empty();
        log.push_back("same frame");
        co_await oneFrame();
        log.push_back("next frame");
        co_await Routine();
        log.push_back("after none");
        co_await handle;
        log.push_back("after handle");
    }
    // Hiding its object ends a routine only at its next wait, so the line after it still runs.
    Routine hides()
    {
        object().setActive(false);
        log.push_back("step goes on");
        co_await frame();
        log.push_back("never");
    }
    // The handle belongs to the routine that waits for this one, so stopping it must end both.
    Routine stops()
    {
        handle.stop();
        co_await frame();
        log.push_back("never");
    }
    Routine stoppedFromInside()
    {
        co_await frame();
        co_await stops();
        log.push_back("never");
    }
    // Ends without a wait of its own, so the routine waiting for it must notice by itself that the
    // object is hidden.
    Routine hidesAndEnds()
    {
        object().setActive(false);
        co_return;
    }
    Routine hiddenFromInside()
    {
        co_await hidesAndEnds();
        log.push_back("never");
    }
    Routine fails()
    {
        co_await frame();
        throw ApplicationError("broken");
    }
    Routine catches()
    {
        try {
            co_await fails();
        } catch (const ApplicationError& error) {
            log.push_back(error.what());
        }
    }
    void run(float time = 0.1f)
    {
        step(time);
        log.push_back("|");
    }
};

TEST_F(WorldTest, RoutinesWaitForFramesSecondsAndEachOther)
{
    Timed& timed = newObject("timed").add<Timed>();
    timed.start(timed.steps());
    for (int i = 0; i < 6; i++) timed.run();
    // Up to its first wait a routine runs inside start, so a comes before any frame. Waiting 0
    // seconds still takes a frame. The quarter second begins with c and is over on the third frame
    // after it, at 0.3.
    EXPECT_THAT(timed.log, ElementsAre("a", "b", "|", "c", "|", "|", "|", "d", "|", "|"));

    timed.log.clear();
    timed.handle = timed.start(timed.steps());
    timed.start(timed.nested());
    for (int i = 0; i < 6; i++) timed.run();
    // The bars show that awaiting the handle ends in the very frame in which steps() writes its
    // last letter.
    EXPECT_THAT(timed.log, ElementsAre("a", "inner", "same frame", "b", "next frame", "|", "c", "after none", "|", "|",
                                       "|", "d", "after handle", "|", "|"));
}

TEST_F(WorldTest, RoutinesEndWithTheirObjectAndWhenStopped)
{
    Timed& timed = newObject("timed").add<Timed>();
    timed.start(timed.hides());
    // Showing the object again does not bring back the routine that ended when it was hidden.
    timed.object().setActive(true);
    timed.run();
    EXPECT_THAT(timed.log, ElementsAre("step goes on", "|"));

    timed.log.clear();
    timed.handle = timed.start(timed.steps());
    timed.handle.stop();
    EXPECT_FALSE(timed.handle.isRunning());
    timed.run();
    EXPECT_THAT(timed.log, ElementsAre("a", "|"));
    // Starting nothing is allowed and has no effect.
    timed.start(nullptr);

    timed.log.clear();
    timed.handle = timed.start(timed.stoppedFromInside());
    timed.run(), timed.run();
    timed.start(timed.hiddenFromInside());
    timed.run();
    EXPECT_THAT(timed.log, ElementsAre("|", "|", "|"));
}

TEST_F(WorldTest, AnErrorIsReportedOnceAndTheFrameGoesOn)
{
    const Complaints complaints;
    Timed& timed = newObject("timed").add<Timed>();
    timed.start(timed.fails());
    timed.start(timed.catches());
    timed.start(timed.steps());
    timed.run();
    // The failure is heard once, though fails() runs twice: the second time catches() awaits it,
    // so the error goes there and into its log.
    EXPECT_THAT(complaints.heard, ElementsAre("broken"));
    EXPECT_THAT(timed.log, ElementsAre("a", "broken", "b", "|"));
}

TEST_F(WorldTest, ASceneWithAFrameStepPlaysWholeFramesAtEveryFrameRate)
{
    // Static because a class inside a function can't use that function's ordinary variables.
    static std::vector<float> steps;
    struct Counter : Component {
        void update() override { steps.push_back(Time::delta()); }
    };
    registerScene("test", [](Scene& scene) {
        scene.frameStep = 1 / 60.f;
        scene.add("counter").add<Counter>();
    });
    for (const float rate : {10, 25, 30, 59, 60, 75, 120, 144, 240}) {
        loadScene("test");
        // Builds the scene. What it played is then cleared, so that exactly two seconds are
        // counted.
        step(1 / rate);
        steps.clear();
        for (int i = 0; i < int(2 * rate); i++) step(1 / rate);
        // At 10 frames a second a step holds six updates, at 240 only every fourth holds one. Both
        // come to 120 in two seconds, give or take one at the ends.
        EXPECT_NEAR(steps.size(), 120, 1) << rate;
        EXPECT_THAT(steps, testing::Each(1 / 60.f)) << rate;
    }
}

TEST_F(WorldTest, DialogsKeepTheirPaceOverAGameThatIsHeldOrSlowed)
{
    struct Clock : Component {
        float shown = 0;
        bool hasRung = false;
        void update() override { shown += Time::delta(); }
        Routine ring()
        {
            co_await seconds(1);
            hasRung = true;
        }
    };
    for (const float scale : {0.f, 0.25f, 1.f, 2.f}) {
        resetWorld();
        Clock& game = newObject("game").add<Clock>();
        SceneObject& dialogs = newObject("dialogs");
        // What lies below this object keeps to real time, whatever the scale.
        dialogs.add<GoesOn>();
        Clock& dialog = dialogs.add("dialog").add<Clock>();
        for (Clock* clock : {&game, &dialog}) clock->start(clock->ring());
        Time::setScale(scale);
        for (int i = 0; i < 12; i++) step(0.1f);
        EXPECT_NEAR(game.shown, 1.2f * scale, 1e-4f);
        EXPECT_NEAR(dialog.shown, 1.2f, 1e-4f) << scale;
        // The game gets 1.2 * scale seconds: 0.3 at a quarter, too few for the one second ring()
        // waits, and enough from 1 upwards.
        EXPECT_EQ(game.hasRung, scale >= 1);
        EXPECT_TRUE(dialog.hasRung) << scale;
    }
}

TEST_F(WorldTest, RectanglesFollowTheirAnchorsAtOnce)
{
    SceneObject* canvas = nullptr;
    static SceneObject** out = &canvas;
    registerScene("test", [](Scene& scene) { *out = &scene.addRect("canvas"); });
    // The static is set up only the first time through. On a repeated run it would still point at
    // the canvas variable of the run before.
    out = &canvas;
    loadScene("test");
    step(0);
    RectTransform& panel = canvas->add("panel").rect();
    panel.stretch(10, 20, 30, 40);
    // The margins are left, bottom, right and top on 375 by 667: x is -187.5 + 10, the width 375 -
    // 10 - 30 = 335, y is -333.5 + 20 and the height 667 - 20 - 40 = 607.
    EXPECT_EQ(panel.worldRect(), (Rect{-177.5f, -313.5f, 335, 607}));
    RectTransform& badge = panel.object().add("badge").rect();
    badge.setAnchor({1, 1});
    badge.setPivot({1, 1});
    badge.setSize({50, 60});
    badge.setAnchoredPosition({-5, -5});
    // The panel's upper right corner is (157.5, 293.5). The badge's own corner sits 5 inside it,
    // and taking off 50 and 60 gives the lower left.
    EXPECT_EQ(badge.worldRect(), (Rect{102.5f, 228.5f, 50, 60}));
    canvas->rect().setWidth(475);
    // The canvas grows by 100 around its middle, so its right edge and all that hangs on it move
    // 50, from 152.5 to 202.5.
    EXPECT_FLOAT_EQ(badge.worldRect().xMax(), 202.5f);
    badge.setPosition({0, 0, 0});
    EXPECT_EQ(Vec2(badge.position()), Vec2(0, 0));
    badge.setLocalScale(2);
    // Scaling happens around the pivot, here the upper right corner, so the rectangle grows to the
    // left and downwards.
    EXPECT_EQ(badge.worldRect(), (Rect{-100, -120, 100, 120}));
    canvas->add<Canvas>();
    EXPECT_EQ(copy(*canvas).rect().rect().size(), Screen::size()); // a template's canvas can't know it
}

TEST_F(WorldTest, AnglesReadBackAsSetAndParentsKeepWorldPlacement)
{
    Transform& outer = newObject("outer").transform();
    outer.setLocalAngles({0, 0, 90});
    outer.setPosition({10, 0, 0});
    outer.setLocalScale(2);
    Transform& inner = newObject("inner").transform();
    inner.setPosition({10, 20, 5});
    inner.setAngles({0, 0, 400});
    inner.setParent(&outer);
    EXPECT_FLOAT_EQ(inner.angles().z, 400);
    // The inner one lies 20 above the outer one. Turned back by 90 degrees that is 20 along x, and
    // halved by the scale it is 10.
    EXPECT_NEAR(inner.localPosition().x, 10, 1e-4);
    EXPECT_NEAR(inner.localPosition().y, 0, 1e-4);
    EXPECT_FLOAT_EQ(inner.localScale().x, 0.5f);
    inner.setParent(nullptr, false);
    // Without keeping its place it keeps its local angle, 400 - 90 = 310, and reads that as its
    // own.
    EXPECT_FLOAT_EQ(inner.angles().z, 310);
    outer.setLocalScale({0, 2, 1}); // in the middle of a flip
    // A width of 0 can't be divided by. The offset (0, 6) is only turned back, which gives 6 along
    // x.
    EXPECT_NEAR(outer.toLocal({10, 6, 0}).x, 6, 1e-4);
}

TEST_F(WorldTest, ASceneThatCantBeBuiltLeadsToTheRefuge)
{
    registerScene("refuge", [](Scene& scene) { scene.add("shelter"); });
    registerScene("broken", [](Scene& scene) {
        // Made before the error, so it shows that a half-built scene is cleared away and not mixed
        // into the refuge.
        scene.add("half");
        throw Error("its file is missing");
    });
    setRefuge("refuge");
    // Keeps the report of the expected error out of the test's output.
    testing::internal::CaptureStderr();
    loadScene("broken");
    step(0.1f);
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(sceneName(), "refuge");
    EXPECT_TRUE(findObject("shelter"));
    EXPECT_FALSE(findObject("half"));
}

} // namespace
