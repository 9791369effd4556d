/*
 * Exercises layouts, sliders, buttons and animators without a window. Scene tests hand a builder
 * to open(), which registers and loads it and takes a step of no length, then returns the first
 * root object. From there they change values or feed in a pointer press, step again where the
 * change needs a frame, and compare positions, values or raised events. The world is reset before
 * and after each test, so no scene reaches the next one.
 */
#include "engine/ui/Widgets.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Layout.hpp"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class WidgetsTest : public testing::Test {
protected:
    void SetUp() override { resetWorld(); }
    void TearDown() override { resetWorld(); }

    // Builds the scene, and nothing has been played yet.
    static SceneObject& open(SceneBuilder build)
    {
        registerScene("test", build);
        loadScene("test");
        // The loaded scene is there only once a step has run; with no time in it, nothing moves
        // on.
        step(0);
        return *rootObjects().front();
    }
    static SceneObject& box(SceneObject& parent, std::string name, Vec2 size)
    {
        SceneObject& made = parent.add(std::move(name));
        made.rect().setSize(size);
        return made;
    }
};

std::vector<float> widthsSeen;
// Notes its width at the moment it is created. The boxes are made 1 wide, so a 30 in the list
// proves that the grid had sized them by then.
class SeesItsWidth : public Component {
    void created() override { widthsSeen.push_back(rect().width()); }
};

TEST_F(WidgetsTest, LayoutsAreSolvedBeforeAnythingIsCreatedAndWhenMembersChange)
{
    widthsSeen.clear();
    SceneObject& canvas = open([](Scene& scene) {
        SceneObject& row = box(scene.addRect("canvas"), "row", {300, 50});
        row.add<HorizontalLayout>().spacing.x = 10;
        for (const char* name : {"a", "b", "c"}) box(row, name, {40, 20});
        row.find("c")->add<LayoutIgnored>();
        SceneObject& grid = box(scene.addRect("other"), "grid", {100, 100});
        GridLayout& layout = grid.add<GridLayout>();
        layout.columns = 2, layout.cellSize = {30, 20}, layout.spacing = {5, 5};
        for (const char* name : {"1", "2", "3"}) box(grid, name, {1, 1}).add<SeesItsWidth>();
        box(grid, "fitted", {0, 0}).add<LayoutIgnored>();
        AspectFitter& fitter = grid.find("fitted")->add<AspectFitter>();
        fitter.aspect = 2;
    });
    const auto x = [&](const char* name) { return findObject(name)->transform().localPosition().x; };
    EXPECT_THAT(widthsSeen, ElementsAre(30, 30, 30));
    // The two members take 40 + 10 + 40 = 90, centred from -45 to 45, so their middles are at -25
    // and 25. The ignored c stays at 0 and takes no room.
    EXPECT_EQ(x("a"), -25);
    EXPECT_EQ(x("b"), 25);
    EXPECT_EQ(x("c"), 0);
    // Third cell, so first column and second row: x is -50 + 15 = -35, and y is 50 - 20 - 5 - 10 =
    // 15.
    EXPECT_EQ(Vec2(findObject("3")->transform().localPosition()), Vec2(-35, 15));
    // At an aspect of 2 the largest fit in 100 by 100 is 100 by 50.
    EXPECT_EQ(findObject("fitted")->rect().rect().size(), Vec2(100, 50));

    canvas.find("row/a")->setActive(false);
    findObject("b")->transform().setLocalScale(2); // no reason to arrange anything
    step(0);
    // With a hidden, b is alone and centred. Its doubled scale plays no part in the sum.
    EXPECT_EQ(x("b"), 0);
    findObject("b")->rect().setAnchoredPosition({7, 0});
    step(0);
    EXPECT_EQ(x("b"), 7); // movement belongs to whoever moves it

    findObject("other")->setActive(false);
    step(0.1f);
    findObject("grid")->rect().setWidth(200);
    step(0.1f);
    // Arranged anew at a width of 200, the first column would be at -100 + 15 = -85.
    EXPECT_EQ(x("3"), -35); // nobody looks after what is hidden
    destroyNow(*findObject("other"));
    // The grid went away with its new width still not dealt with, and the step has to cope with
    // that.
    step(0.1f);
}

TEST_F(WidgetsTest, ASliderRaisesChangedOnlyForOtherValues)
{
    SceneObject& canvas = open([](Scene& scene) {
        SceneObject& canvas = scene.addRect("canvas");
        canvas.add<Canvas>();
        SceneObject& object = box(canvas, "slider", {200, 40});
        object.add<Image>();
        Slider& slider = object.add<Slider>();
        slider.fill = box(object, "fill", {100, 10}).rect();
        slider.knob = box(object, "knob", {20, 20}).rect();
        slider.max = 4;
    });
    Slider& slider = *canvas.getBelow<Slider>();
    std::vector<float> values;
    slider.changed.add([&](float value) { values.push_back(value); });
    // The slider starts at 0, so this raises nothing, and neither does the second 3. The 9 is held
    // to the maximum and is heard as 4.
    slider.setValue(0);
    slider.setValue(3);
    slider.setValue(3);
    slider.setValue(9);
    EXPECT_THAT(values, ElementsAre(3, 4));
    // Pointers count from the screen's corner, the world from its middle, hence the added half.
    // The value is measured along the fill's first extent, -50 to 50: -25 lies a quarter of the
    // way, and a quarter of 4 is 1.
    InputFeed::press(mousePointer, Screen::size() / 2.f + Vec2(-25, 0));
    step(0);
    EXPECT_EQ(slider.value(), 1);
    EXPECT_EQ(slider.fill->worldRect(), (Rect{-50, -5, 25, 10}));
    EXPECT_EQ(slider.knob->position().x, -25);
}

TEST_F(WidgetsTest, AButtonAnswersOnlyWhereItAndTheGroupsAboveAllowIt)
{
    SceneObject& canvas = open([](Scene& scene) {
        SceneObject& canvas = scene.addRect("canvas");
        canvas.add<CanvasGroup>();
        canvas.add("button").add<Button>();
    });
    Button& button = *canvas.getBelow<Button>();
    int clicks = 0;
    button.clicked.add([&] { clicks++; });
    button.press();
    // Of the three presses only the first counts: the second is stopped by the group above, the
    // third by the button itself.
    canvas.get<CanvasGroup>()->isInteractable = false;
    button.press();
    canvas.get<CanvasGroup>()->isInteractable = true;
    button.isInteractable = false;
    button.press();
    EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, AnAnimatorKeepsTriggersAndFallsBackToItsFirstState)
{
    SceneObject& object = newObject("door");
    Animator& animator = object.add<Animator>();
    float height = -1;
    const auto lift = [&](float value) { height = value; };
    animator.states = {
        {.name = "Closed"},
        {.name = "Opening", .length = 1, .next = "Open", .tracks = {{{{0, 0, 8, 8}, {1, 8, 8, 8}}, lift}}},
        {.name = "Open"},
        {.name = "Locked"}};
    // Each entry names the state it leaves, its condition and its goal. An empty first name fits
    // whatever state is current, which is how Open gets to Locked.
    animator.transitions = {{"Closed", "Open", "Opening"}, {"", "Locks=2", "Locked"}, {"Locked", "Close", "Closed"}};
    animator.reset();
    animator.trigger("Open"); // before the first update
    animator.trigger("Nonsense");
    std::vector<std::string> states;
    const auto play = [&](float seconds) { step(seconds), states.push_back(animator.state()); };
    play(0.25f), play(0.25f);
    // The first update enters Opening at time 0 and only the second moves it on, so 0.25 seconds
    // have played: 0.25 * 8 = 2.
    EXPECT_FLOAT_EQ(height, 2);
    play(0.75f);
    EXPECT_FLOAT_EQ(height, 8);
    animator.trigger("Close"); // waits for a state that listens
    play(0.1f);
    animator.setInt("Locks", 2);
    play(0.1f);
    // Otherwise the transition open to all states would still hold in Locked. The Close from
    // before is still kept and now leads to Closed.
    animator.setInt("Locks", 0);
    play(0.1f);
    EXPECT_THAT(states, ElementsAre("Opening", "Opening", "Open", "Open", "Locked", "Closed"));

    animator.play("Open");
    object.setActive(false);
    animator.trigger("Open");
    object.setActive(true);
    play(0.1f);
    // Hiding sent it back to the first state, and the trigger given while hidden was dropped; had
    // it been kept, this would be Opening.
    EXPECT_EQ(animator.state(), "Closed");
}

} // namespace
