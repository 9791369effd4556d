/*
 * Feeds presses, moves and releases to the engine and checks which handlers hear of them, and in
 * what order. InputFeed takes the raw input, the next step() turns it into events, and the small
 * handler components write these into one shared list. play() does one such round and hands over
 * the list emptied, so each expectation covers just its own step. Places are counted from the
 * middle of the screen, where the squares are laid out too.
 */
#include "engine/ui/Pointer.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include "tests/engine/Complaints.hpp"
#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Shared by all handlers, so that the order between different objects can be checked. SetUp clears
// it.
std::vector<std::string> heard;

class Presses : public Component, public PressHandler, public ClickHandler {
    void pointerDown(const PointerEvent&) override { heard.push_back(name() + " down"); }
    void pointerUp(const PointerEvent&) override { heard.push_back(name() + " up"); }
    void pointerClicked(const PointerEvent&) override { heard.push_back(name() + " click"); }
};
// Writes down how far the pointer went since the event before, rounded to whole units.
class Drags : public Component, public DragHandler {
    void dragBegan(const PointerEvent& e) override
    {
        heard.push_back(fmt::format("{} begin {:.0f}", name(), e.delta.x));
    }
    void dragged(const PointerEvent& e) override { heard.push_back(fmt::format("{} drag {:.0f}", name(), e.delta.x)); }
    void dragEnded(const PointerEvent&) override { heard.push_back(name() + " end"); }
};

class PointerTest : public testing::Test {
protected:
    Ref<SceneObject> canvas;

    void SetUp() override
    {
        resetWorld();
        heard.clear();
        registerScene("test", [](Scene& scene) { scene.addRect("canvas").add<Canvas>(); });
        loadScene("test");
        // The canvas can be looked up only after a step has brought the scene up.
        step(0);
        canvas = findObject("canvas");
    }
    void TearDown() override { resetWorld(); }

    // A square around a point counted from the middle of the screen.
    static SceneObject& square(SceneObject& parent, std::string name, Vec2 at = Vec2(0), float size = 100)
    {
        SceneObject& made = parent.add(std::move(name));
        made.rect().setAnchoredPosition(at);
        made.rect().setSize({size, size});
        // The image is what a press can hit; the handlers alone have no surface.
        made.add<Image>();
        return made;
    }
    static Vec2 fromMiddle(float x, float y = 0) { return Screen::size() / 2.f + Vec2(x, y); }
    // The feed is one of InputFeed's functions for press, move or release. What it caused is moved
    // out of the list, so a call whose result is ignored also clears away its events.
    static std::vector<std::string> play(void (*feed)(int, Vec2), float x, int pointer = mousePointer)
    {
        feed(pointer, fromMiddle(x));
        step(0.1f);
        return std::exchange(heard, {});
    }
};

TEST_F(PointerTest, APressOffersADragFirstAndAClickElse)
{
    SceneObject& board = square(*canvas, "board", {0, 0}, 300);
    board.add<Drags>();
    // A child of the board: the piece gets the press, while the drag goes to the board behind it.
    square(board, "piece").add<Presses>();

    EXPECT_THAT(play(InputFeed::press, 0), ElementsAre("piece down"));
    // 7 units are still a trembling finger, and the click survives them.
    EXPECT_THAT(play(InputFeed::move, 7), IsEmpty());
    EXPECT_THAT(play(InputFeed::release, 7), ElementsAre("piece up", "piece click"));

    play(InputFeed::press, 0);
    EXPECT_THAT(play(InputFeed::move, 5), IsEmpty());
    // The drag begins once the pointer is 8 away from the press, not from the last move. Those 8
    // come first and the remaining 1 follows as a move of its own.
    EXPECT_THAT(play(InputFeed::move, 9), ElementsAre("board begin 8", "board drag 8", "board drag 1"));
    EXPECT_THAT(play(InputFeed::move, 400), ElementsAre("board drag 391")); // past the edge
    // The way back to 0 is told before the end. The piece hears that the press is over but gets no
    // click, as it became a drag.
    EXPECT_THAT(play(InputFeed::release, 0), ElementsAre("board drag -400", "piece up", "board end"));
}

TEST_F(PointerTest, TheTopmostGraphicThatTakesHitsGetsThePress)
{
    square(*canvas, "below").add<Presses>();
    SceneObject& above = square(*canvas, "above");
    above.add<Presses>();
    Image& image = *above.get<Image>();
    CanvasGroup& group = above.add<CanvasGroup>();
    // Names who heard the press first, and releases again so that the next try starts afresh.
    const auto pressed = [&] {
        const auto all = play(InputFeed::press, 0);
        play(InputFeed::release, 0);
        return all.empty() ? "" : all.front();
    };

    // Being invisible does not matter; only takesHits and blocksInput let a press through.
    image.color.a = 0, group.alpha = 0;
    EXPECT_EQ(pressed(), "above down");
    image.takesHits = false;
    EXPECT_EQ(pressed(), "below down");
    image.takesHits = true, group.blocksInput = false;
    EXPECT_EQ(pressed(), "below down");
    group.blocksInput = true, above.setActive(false);
    EXPECT_EQ(pressed(), "below down");
    // As first sibling it is drawn under the other square.
    above.setActive(true), above.transform().setFirstSibling();
    EXPECT_EQ(pressed(), "below down");
    above.add<Canvas>().order = 1; // nested, with an order of its own
    EXPECT_EQ(pressed(), "above down");
    canvas->add<Clip>();
    // The canvas now clips everything to a width of 0, which leaves no place to hit, even in the
    // nested canvas.
    canvas->rect().setWidth(0);
    EXPECT_EQ(pressed(), "");
}

TEST_F(PointerTest, TheScreenDecidesBetweenCamerasAndOverlays)
{
    registerScene("cameras", [](Scene& scene) {
        // Both cameras and their canvases stand at the same place, so just the order of the
        // cameras decides. The higher one is drawn later and gets the press.
        for (const auto& [name, order] : {std::pair("upper", 1), std::pair("lower", 0)}) {
            Camera& camera = scene.add(name).add<Camera>();
            camera.transform().setPosition({500, 0, -10});
            camera.order = order;
            SceneObject& canvas = scene.addRect(std::string(name) + " canvas");
            canvas.transform().setPosition({500, 0, 0});
            canvas.add<Canvas>().camera = camera;
            square(canvas, name).add<Presses>();
        }
        SceneObject& overlay = scene.addRect("overlay");
        overlay.add<Canvas>();
        // Covers 30 to 50 both ways, so presses in the middle miss it.
        square(overlay, "corner", {40, 40}, 20).add<Presses>();
    });
    loadScene("cameras");
    step(0);
    EXPECT_EQ(play(InputFeed::press, 0).front(), "upper down");
    play(InputFeed::release, 0);
    // A canvas whose camera is off can't be hit, which uncovers the lower one.
    findObject("upper")->get<Camera>()->setEnabled(false);
    EXPECT_EQ(play(InputFeed::press, 0).front(), "lower down");
    play(InputFeed::release, 0);
    InputFeed::press(mousePointer, fromMiddle(40, 40));
    step(0);
    EXPECT_THAT(heard, ElementsAre("corner down"));
}

TEST_F(PointerTest, AGestureStaysWithWhatWasPressed)
{
    SceneObject& piece = square(*canvas, "piece");
    piece.add<Presses>();
    piece.add<Drags>();
    play(InputFeed::press, 0);
    // While it has no canvas, nothing under the pointer is the piece, yet the drag has to go on.
    piece.transform().setParent(nullptr);
    play(InputFeed::move, 20);
    piece.transform().setParent(&canvas->transform());
    square(*canvas, "cover", {0, 0}, 300).add<Presses>();
    // From 20 to 30 is 10. The cover lies on top by now but hears nothing, as the press was not
    // its own.
    EXPECT_THAT(play(InputFeed::release, 30), ElementsAre("piece drag 10", "piece up", "piece end"));

    // The focus is lost with the button held: no click.
    play(InputFeed::press, 0);
    InputFeed::letGo();
    step(0);
    EXPECT_THAT(heard, ElementsAre("cover up"));
    EXPECT_FALSE(Input::isMouseHeld());
}

TEST_F(PointerTest, PressAndReleaseAreNeverSeenInOneFrame)
{
    square(*canvas, "piece").add<Presses>();
    InputFeed::press(mousePointer, fromMiddle(0));
    InputFeed::release(mousePointer, fromMiddle(0));
    InputFeed::press(mousePointer, fromMiddle(0));
    std::vector<std::size_t> events; // up to each frame's end
    for (int i = 0; i < 4; i++) step(0.1f), events.push_back(heard.size());
    // The three inputs came at once but are spread over frames: the press, then the release with
    // its click, then the second press, then nothing.
    EXPECT_THAT(events, ElementsAre(1, 3, 4, 4));
    EXPECT_THAT(heard, ElementsAre("piece down", "piece up", "piece click", "piece down"));
}

// People tap twice: the second tap was meant for what lay there before, a dialog's "Done" above "End round", say.
TEST_F(PointerTest, ADoubleTapDoesNotReachTheButtonThatComesToLight)
{
    int below = 0, above = 0, beside = 0;
    const auto addButton = [&](const char* name, float x, int& clicks) -> SceneObject& {
        SceneObject& made = square(*canvas, name, {x, 0});
        made.add<Button>().clicked.add([&clicks] { clicks++; });
        return made;
    };
    // Waits, then presses and releases in frames of their own, 0.01 seconds each.
    const auto tapAfter = [](float seconds, float x = 0) {
        step(seconds);
        for (const auto feed : {InputFeed::press, InputFeed::release}) {
            feed(mousePointer, fromMiddle(x));
            step(0.01f);
        }
    };
    addButton("below", 0, below);
    addButton("beside", 120, beside);
    SceneObject& cover = addButton("above", 0, above);
    tapAfter(1);
    tapAfter(0.1f);
    EXPECT_EQ(above, 2) << "as often as it is there";
    // Uncovers the button at the same place, which the next tap then hits too soon.
    cover.setActive(false);
    tapAfter(0.2f);
    EXPECT_EQ(below, 0);
    tapAfter(0.01f, 120);
    EXPECT_EQ(beside, 1) << "another place is meant";
    // Both of these count: the first comes after a tap at another place, the second after one on
    // this same button.
    tapAfter(0.01f);
    tapAfter(0.3f);
    EXPECT_EQ(below, 2);
}

TEST_F(PointerTest, AQuickTapReachesTheNeighbourThatLayThereAllAlong)
{
    int clicks = 0;
    // They share an edge at x = 0: the left one covers -100 to 0, the right one 0 to 100.
    SceneObject &left = square(*canvas, "left", {-50, 0}), &right = square(*canvas, "right", {50, 0});
    left.add<Button>();
    right.add<Button>().clicked.add([&clicks] { clicks++; });
    const auto slide = [](float from, float to) {
        InputFeed::press(mousePointer, fromMiddle(from));
        step(0.1f);
        InputFeed::move(mousePointer, fromMiddle(to));
        step(0.1f);
        InputFeed::release(mousePointer, fromMiddle(to));
        step(0.1f);
    };
    // Pressed on one and released on the other, so neither is clicked. The next press is where
    // this one ended, and the right button has been there all the time.
    slide(-50, 50); // no click
    slide(50, 50);
    EXPECT_EQ(clicks, 1) << "after a press that slid over to it";
    // Long enough for the tap before to be forgotten.
    step(1);
    // The taps are just 10 apart, but on different sides of the edge.
    slide(-5, -5);
    slide(5, 5);
    EXPECT_EQ(clicks, 2) << "right beside the tap before";
    step(1);
    left.add<Drags>();
    // 20 units make this a drag. Then both squares move, and the right one comes to lie where the
    // drag began; a tap there still counts, since the gesture before was no tap.
    slide(-50, -30);
    left.rect().setAnchoredPosition({-150, 0});
    right.rect().setAnchoredPosition({-50, 0});
    slide(-50, -50);
    EXPECT_EQ(clicks, 3) << "in a list that was drawn along";
}

TEST_F(PointerTest, FingersHaveTheirOwnGesturesUnlessOnlyOneIsAllowed)
{
    square(*canvas, "left", {-100, 0}).add<Presses>();
    square(*canvas, "right", {100, 0}).add<Presses>();
    play(InputFeed::press, -100, 0);
    EXPECT_THAT(play(InputFeed::press, 100, 1), ElementsAre("right down"));
    EXPECT_EQ(Input::touches().size(), 2u);
    // A finger is not the mouse.
    EXPECT_FALSE(Input::isMouseHeld());
    play(InputFeed::release, 100, 1);
    // A lifted finger is still listed in the frame of its release, marked as over.
    EXPECT_TRUE(Input::touches().back().isOver);

    // The left finger is still down. Its gesture goes on to the click, while the other finger is
    // ignored from press to release.
    Input::setMultiTouch(false);
    EXPECT_THAT(play(InputFeed::press, 100, 1), IsEmpty());
    EXPECT_THAT(play(InputFeed::release, 100, 1), IsEmpty());
    EXPECT_THAT(play(InputFeed::release, -100, 0), ElementsAre("left up", "left click"));
    EXPECT_THAT(play(InputFeed::press, 1000), IsEmpty()); // in the bars
    EXPECT_FALSE(Input::isMouseHeld());
}

TEST_F(PointerTest, AFailingHandlerDoesNotKeepTheOthersFromTheirEvents)
{
    class Fails : public Component, public PressHandler {
        void pointerDown(const PointerEvent&) override
        {
            // The worst case: the handler destroys its own object and then throws, so it must not
            // use any member after this.
            destroyNow(object());
            throw Error("broken");
        }
    };
    // Collects the reported errors, so it has to exist before the press.
    const Complaints complaints;
    SceneObject& piece = square(*canvas, "piece");
    piece.add<Fails>();
    piece.add<Drags>();
    EXPECT_THAT(play(InputFeed::press, 0), IsEmpty());
    // The object is gone, so the release may not reach its Drags or anything else.
    EXPECT_THAT(play(InputFeed::release, 50), IsEmpty());
    EXPECT_THAT(complaints.heard, ElementsAre("broken"));
}

} // namespace
