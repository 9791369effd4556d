// Parts of screens that no title has yet.
#include "core/titles/AppModel.hpp"
#include "frame/help/HowToPlay.hpp"
#include "frame/home/HomeScreen.hpp"
#include "presentation/screens/ImageFuse.hpp"
#include "shelf/frame/ActionSheet.hpp"
#include "shelf/frame/HomeScreenSimpleController.hpp"
#include "shelf/frame/InstructionsViewAnimator.hpp"
#include "shelf/frame/LayoutHelpers.hpp"
#include "tests/frame/FrameTesting.hpp"

using engine::SceneObject;
using engine::Vec3;

class ScreenPartsTest : public FrameTest {
protected:
    ScreenPartsTest()
    {
        // Every test starts with a scene that holds only this canvas, and add() relies on finding
        // it by name.
        load([](engine::Scene& scene) { scene.addRect("Canvas").add<engine::Canvas>(); });
    }
    static SceneObject& add(const char* name) { return engine::findObject("Canvas")->add(name); }
};

TEST_F(ScreenPartsTest, ChildrenStandOnACircleFromTheLastOneOn)
{
    SceneObject& ring = add("Ring");
    for (const char* name : {"a", "b", "c", "d"}) ring.add(name);
    ring.add<LayoutHelperCircle>().arrangeChildren();
    // The last child stands at the top and the others follow clockwise from it, so the first is at
    // the right, turned by -90 degrees, which reads as 270.
    const Vec3 places[] = {{20, 0, 0}, {0, -20, 0}, {-20, 0, 0}, {0, 20, 0}};
    for (std::size_t i = 0; i < 4; i++)
        EXPECT_LT(engine::length(ring.transform().child(i).localPosition() - places[i]), 0.01f) << i;
    EXPECT_FLOAT_EQ(ring.transform().child(0).localAngles().z, 270);
}

TEST_F(ScreenPartsTest, AFuseWaitsBurnsAndCallsOnce)
{
    auto& fuse = add("Fuse").add<ImageFuse>();
    fuse.fuseImage = fuse.object().add<engine::Image>();
    int calls = 0;
    // The fuse burns for 2 s after a delay of 1 s. At 0.9 s it is still full; at 1.9 s it has
    // burnt for 0.9 s, which leaves 1.1 / 2 = 0.55.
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
    // Only 1.1 s of burning are left, so in 3 s a fuse that called more than once would have had
    // time to show it.
    wait(3);
    EXPECT_EQ(calls, 1);
}

TEST_F(ScreenPartsTest, AnActionSheetReportsChoicesAndStaysUp)
{
    struct Owner : engine::Component, IActionSheetDelegate {
        std::string heard;
        void actionSheetSelected(int index) override { heard += std::to_string(index); }
        void actionSheetCanceled() override { heard += "x"; }
    };
    auto& owner = add("Owner").add<Owner>();
    SceneObject& object = add("Sheet");
    // The object is off while the sheet is added, so that the sheet doesn't start before its
    // fields are set.
    object.setActive(false);
    auto& sheet = object.add<ActionSheet>();
    sheet.dialogTransform = object.transform();
    SceneObject& button = add("Option");
    button.add<engine::Button>();
    button.add("Label").add<engine::Label>();
    sheet.buttonTemplate = button;
    sheet.setup({"Old"});
    // A second setup replaces the buttons of the first instead of adding to them.
    sheet.setup({"Small", "Large"});
    sheet.show(true, &owner);
    wait(1);
    EXPECT_FALSE(seen("Old"));
    object.find("Option")->get<engine::Button>()->press();
    object.children()[1]->get<engine::Button>()->press();
    // Neither a choice nor a cancel closes the sheet; that is left to the owner, who has to call
    // hide().
    sheet.cancel();
    EXPECT_EQ(owner.heard, "01x");
    EXPECT_TRUE(object.isActive());
    sheet.hide(true);
    wait(1);
    EXPECT_FALSE(object.isActive());
    // Once hidden, the sheet is back at its own height, so that the next show() doesn't start from
    // where the last one slid to.
    EXPECT_EQ(object.transform().position().y, 0);

    object.transform().setPosition({0, 40, 0}); // the screen has another shape now
    // The sheet has to take its resting place anew each time it is shown. A height remembered from
    // the first time would bring it back to 0.
    sheet.show(true, &owner);
    wait(1);
    EXPECT_EQ(object.transform().position().y, 40);
}

TEST_F(ScreenPartsTest, HelpCanBeSqueezedIntoItsButton)
{
    struct Reader : engine::Component, IInstructionViewDelegate {
        int closed = 0;
        void instructionsDone() override { closed++; }
    };
    SceneObject& canvas = *engine::findObject("Canvas");
    auto& reader = add("Reader").add<Reader>();
    auto& help = buildHowToPlay(canvas, Look::of("golf"), {.name = "Help", .lines = {{"icon-star", "One"}}});
    auto& squeeze = help.object().add<InstructionsViewAnimator>();
    squeeze.InstructionsView = help;
    squeeze.AnimationRoot = help.scrollView->object().rect();
    squeeze.HelpButton = addRoundButton(canvas, "icon-help", {152, -36, 0, 0, From::Top});
    const Vec3 button = squeeze.HelpButton->transform().position();

    help.showInstructions(&reader);
    wait(1);
    squeeze.HideInstructions();
    // The second call comes while the first is still at work and must not report the closing
    // twice.
    squeeze.HideInstructions();
    wait(0.15f);
    EXPECT_LT(help.transform().localScale().x, 0.5f);
    wait(1);
    EXPECT_FALSE(help.isVisible());
    EXPECT_EQ(reader.closed, 1);
    // Size and place are put back after the squeeze, or the help would come up tiny the next time.
    // The button it shrinks towards must not have moved either.
    EXPECT_EQ(help.transform().localScale(), Vec3(1));
    EXPECT_EQ(help.transform().localPosition(), Vec3(0));
    EXPECT_LT(engine::length(squeeze.HelpButton->transform().position() - button), 0.01f);
}

TEST_F(ScreenPartsTest, ThePlainHomeLeadsIntoTheGameForItsHelp)
{
    AppModel::setActiveConfig(AppModel::GameConfig::Tumbro);
    // The game's scene is empty but has to be registered, since the button below loads it by name;
    // the name follows from the active config.
    engine::registerScene("TumbroGame", [](engine::Scene&) {});
    load([](engine::Scene& scene) {
        buildHomeScreen<HomeScreenSimpleController>(scene,
                                                    {.help = {.name = "Home", .lines = {{"icon-hand", "Play."}}}});
    });
    wait(1);
    engine::findObject("icon-help")->need<engine::Button>().press();
    wait(1);
    EXPECT_EQ(engine::sceneName(), "TumbroGame");
}
