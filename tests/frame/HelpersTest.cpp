/*
 * Checks the small building blocks of the frame one at a time: layer masks, sessions, best scores,
 * layouts, the fuse, the streak popup, tilting layers, the touch ring and the action sheet. The
 * mask rules are checked while compiling, the rest in a scene with one canvas, to which each test
 * adds the objects it needs. Most tests set up a component by hand, call it as its owner would,
 * let simulated time pass and read the resulting transforms, colours or callbacks.
 */
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "frame/Layers.hpp"
#include "frame/LayoutHelpers.hpp"
#include "frame/home/ActionSheet.hpp"
#include "frame/home/ImageFuse.hpp"
#include "frame/home/TiltInputControl.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "frame/hud/Hud.hpp"
#include "frame/hud/TouchVisualizerView.hpp"
#include "frame/session/BestScores.hpp"
#include "frame/session/GameSession.hpp"
#include "tests/frame/FrameTesting.hpp"
#include <nlohmann/json.hpp>

using engine::SceneObject;
using engine::Vec3;

// The second argument is the number of a bit, not a mask: taking out 2 clears the value 4, so the
// last digit F becomes B.
static_assert(Layers::MaskOut(Layers::All, 2) == 0x7FFFFFFB);
// Several layers in one call equal one call after another: 255 without bit 1 is 253, and without
// bit 2 as well 249.
static_assert(LayerModel::MaskOut(255, 1, 2) == LayerModel::MaskOut(LayerModel::MaskOut(255, 1), 2));

class HelpersTest : public FrameTest {
protected:
    HelpersTest()
    {
        load([](engine::Scene& scene) {
            SceneObject& canvas = scene.addRect("Canvas");
            canvas.add<engine::Canvas>();
            engine::copy(addStreakPopupTemplate(scene, Look::of("bubble")), &canvas.transform());
        });
    }
    static SceneObject& add(const char* name) { return engine::findObject("Canvas")->add(name); }
};

TEST_F(HelpersTest, ASessionBelongsToItsTitle)
{
    // The type alone tells the titles apart, so two empty structs are enough.
    struct Golf : GameSession {};
    struct Pipe : GameSession {};
    auto golf = GameSession::continueOrBegin<Golf>();
    golf->score = 2.5f;
    EXPECT_EQ(GameSession::continueOrBegin<Golf>(), golf);
    // The half is not rounded up: 2.5 gives 2.
    EXPECT_EQ(golf->roundedScore(), 2);
    EXPECT_FALSE(GameSession::ActiveGame<Pipe>());
    // Beginning a session of the other title takes the place of the active one. The old object can
    // still be read through golf, though it is no longer found as active.
    EXPECT_NE(GameSession::continueOrBegin<Pipe>()->score, golf->score);
    EXPECT_FALSE(GameSession::ActiveGame<Golf>());

    golf->updateFromJson({{"game", "g1"}, {"player", 5}});
    EXPECT_EQ(golf->gameId, "g1");
    EXPECT_EQ(golf->playerId, "");
}

TEST_F(HelpersTest, TodaysBestStartsAnewEachDay)
{
    struct {
        // The rounds build on each other, so their order matters. On day 5 the 80 leaves both
        // records at 100; on day 6 the same 80 starts the new day while 100 stays the best of all.
        // The last round goes back to day 5 and still starts anew: any other day counts, not only
        // a later one.
        int dayOfYear, score, today, allTime;
    } rounds[] = {{5, 100, 100, 100}, {5, 80, 100, 100}, {6, 80, 80, 100}, {6, 120, 120, 120}, {5, 10, 10, 120}};
    for (const auto& [day, score, today, allTime] : rounds) {
        engine::Time::setLocalDate({2026, day});
        const BestScores best = BestScores::record(score, "best", "today");
        EXPECT_EQ(best.today, today);
        EXPECT_EQ(best.allTime, allTime);
    }
}

TEST_F(HelpersTest, ChildrenStandOnACircleFromTheLastOneOn)
{
    SceneObject& ring = add("Ring");
    for (const char* name : {"a", "b", "c", "d"}) ring.add(name);
    ring.add<LayoutHelperCircle>().arrangeChildren();
    // Four children stand 90 degrees apart, clockwise, at the default radius of 20. The last one
    // is at the top and the first a quarter turn on from it, at the right, which is also why its
    // angle is 270, the same as -90.
    const Vec3 places[] = {{20, 0, 0}, {0, -20, 0}, {-20, 0, 0}, {0, 20, 0}};
    for (std::size_t i = 0; i < 4; i++)
        EXPECT_LT(engine::length(ring.transform().child(i).localPosition() - places[i]), 0.01f) << i;
    EXPECT_FLOAT_EQ(ring.transform().child(0).localAngles().z, 270);
}

TEST_F(HelpersTest, FartherImagesAreDrawnFirst)
{
    SceneObject& group = add("Group");
    // 0 and 0.05 count as equally far and keep their order, whereas 0.3 and 0.05 are far enough
    // apart to be sorted.
    const float depths[] = {0, 0.05f, 0.3f, 5};
    for (const float depth : depths) {
        SceneObject& image = group.add(std::to_string(depth));
        image.add<engine::Image>();
        image.transform().setLocalPosition({0, 0, depth});
    }
    group.add<ImageSorter>().sortChildren();
    const float sorted[] = {5, 0.3f, 0, 0.05f}; // too close to tell apart: as they were
    for (std::size_t i = 0; i < 4; i++) EXPECT_FLOAT_EQ(group.transform().child(i).localPosition().z, sorted[i]);
}

TEST_F(HelpersTest, AFuseWaitsBurnsAndCallsOnce)
{
    auto& fuse = add("Fuse").add<ImageFuse>();
    fuse.fuseImage = fuse.object().add<engine::Image>();
    int calls = 0;
    // Burns for 2 s after a delay of 1 s. At 0.9 s the image is still full; at 1.9 s it has burnt
    // for 0.9 s, which leaves 1 - 0.9 / 2 = 0.55. The pause of 5 s would outlast the rest, so an
    // unchanged amount shows that it holds.
    fuse.startFuse(2, 1, [&] { calls++; });
    wait(0.9f);
    EXPECT_EQ(fuse.fuseImage->fillAmount, 1);
    wait(1);
    fuse.pause();
    const float left = fuse.fuseImage->fillAmount;
    EXPECT_NEAR(left, 0.55f, 0.05f);
    wait(5);
    EXPECT_EQ(fuse.fuseImage->fillAmount, left);
    fuse.resume();
    wait(3);
    EXPECT_EQ(calls, 1);
}

TEST_F(HelpersTest, AStreakAddsUpAndHandsItsTotalOver)
{
    auto& streak = *engine::findComponent<BackgammonStreakView>();
    float total = 0;
    const auto done = [&](Vec3, float value) { total += value; };
    streak.show(120, "Streak x2", "", {}, {});
    streak.appear(0, 0.1f, 0, 1, 0.3f, Anims::Modes::Spring);
    // Would hand over 120 after a good second, but the removal scheduled below has to replace it.
    streak.scheduleRemove(1, 1, 0.2f, 0.2f, done);
    wait(0.8f);
    // The last argument adds to the value on show instead of replacing it: 120 + 80 = 200.
    streak.show(80, "Streak x3", "", {}, {}, true);
    EXPECT_TRUE(seen("+200"));
    streak.scheduleRemove(1, 1, 0.2f, 0.2f, done);
    wait(0.8f);
    // By now 1.6 s have passed since the first schedule, so a total of 0 shows that it was
    // dropped. Only the second one may report, once and with the whole sum.
    EXPECT_EQ(total, 0);
    wait(0.3f);
    const auto& plate = streak.valueLabel->object().need<engine::Image>();
    EXPECT_EQ(plate.color.a, streak.valueLabel->color.a) << "no empty plate stays behind";
    // Makes sure that the fade is under way; before it, equal alphas would prove nothing.
    EXPECT_LT(plate.color.a, 1);
    wait(0.3f);
    EXPECT_EQ(total, 200);
    EXPECT_FALSE(streak.object().isActive());
}

TEST_F(HelpersTest, LayersFollowADragAndGoBackToRest)
{
    auto& tilt = add("Tilt").add<TiltInputControl>();
    SceneObject& layer = tilt.object().add("Layer");
    tilt.transforms = {layer.transform()};
    tilt.transformMoveRanges = {{-50, 50}};
    // The events handed over below are empty, so the control has to take positions from the
    // engine's input. That is why each is fed and stepped before the call that uses it.
    engine::InputFeed::press(engine::mousePointer, {100, 300});
    engine::step(0.01f);
    tilt.pointerDown({});
    engine::InputFeed::move(engine::mousePointer, {300, 300});
    engine::step(0.01f);
    tilt.dragged({});
    wait(1);
    // A drag of 200 to the right brings the layer to the upper end of its range.
    EXPECT_NEAR(layer.transform().localPosition().x, 50, 1);
    tilt.pointerUp({});
    wait(5);
    EXPECT_NEAR(layer.transform().localPosition().x, 0, 1);
}

TEST_F(HelpersTest, TheTouchRingFollowsThePointerAndPopsAway)
{
    SceneObject& object = add("Ring");
    auto& ring = object.add<TouchVisualizerView>();
    ring.CanvasGroup = object.add<engine::CanvasGroup>();
    engine::Input::setSecondPointer(engine::Vec2(200, 400));
    engine::InputFeed::press(0, {10, 10});
    // The second finger stays when the first one has lifted.
    for (const int pointer : {engine::mousePointer, engine::secondPointerId, 1}) {
        SCOPED_TRACE(pointer);
        engine::InputFeed::press(pointer, {100, 300});
        engine::step(0.01f);
        engine::InputFeed::release(0, {10, 10});
        engine::PointerEvent press;
        press.position = {100, 300};
        press.pointer = pointer;
        ring.TrackTouch(press);
        engine::InputFeed::move(pointer, {200, 400});
        wait(0.1f);
        // World positions count from the middle of the screen: on a width of 375, 200 - 187.5 =
        // 12.5.
        EXPECT_FLOAT_EQ(object.transform().position().x, 12.5f);
        engine::InputFeed::release(pointer, {200, 400});
        wait(0.3f);
        // The ring switches its own object off after the release, so TrackTouch has to switch it
        // on again in the next pass.
        EXPECT_FALSE(object.isActive());
    }
    EXPECT_EQ(ring.TouchId, TouchVisualizerView::noTouch);
}

TEST_F(HelpersTest, AnActionSheetReportsChoicesAndStaysUp)
{
    struct Owner : engine::Component, IActionSheetDelegate {
        std::string heard;
        void actionSheetSelected(int index) override { heard += std::to_string(index); }
        void actionSheetCanceled() override { heard += "x"; }
    };
    auto& owner = add("Owner").add<Owner>();
    SceneObject& object = add("Sheet");
    object.setActive(false);
    auto& sheet = object.add<ActionSheet>();
    sheet.dialogTransform = object.transform();
    SceneObject& button = add("Option");
    button.add<engine::Button>();
    button.add("Label").add<engine::Label>();
    sheet.buttonTemplate = button;
    sheet.setup({"Old"});
    // A second setup replaces the options of the first, so the numbering starts again at 0.
    sheet.setup({"Small", "Large"});
    sheet.show(true, &owner);
    wait(1);
    EXPECT_FALSE(seen("Old"));
    object.find("Option")->get<engine::Button>()->press();
    object.children()[1]->get<engine::Button>()->press();
    sheet.cancel();
    // Choices are reported by their position, and neither they nor cancelling close the sheet:
    // that is left to the owner, who calls hide.
    EXPECT_EQ(owner.heard, "01x");
    EXPECT_TRUE(object.isActive());
    sheet.hide(true);
    wait(1);
    EXPECT_FALSE(object.isActive());
    EXPECT_EQ(object.transform().position().y, 0);
}
