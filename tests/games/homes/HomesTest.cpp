// Every title's home screen: its buttons open what they show, the back key closes it, and practice leads into the game.
#include "engine/system/Device.hpp"
#include "frame/help/InstructionsView.hpp"
#include "frame/home/HomeController.hpp"
#include "frame/home/promo/PromoPulldownPanel.hpp"
#include "tests/Titles.hpp"
#include "tests/frame/FrameTesting.hpp"

using namespace engine;
using Title = AppModel::GameConfig;

// Runs its tests once for each title. The helpers work on whichever scene is loaded, so they go on
// working after a button has led elsewhere.
class HomesTest : public FrameTest, public testing::WithParamInterface<Title> {
protected:
    static void open(const std::string& scene)
    {
        // The wait lets the opening of the screen finish before anything is pressed.
        loadScene(scene);
        wait(2);
    }
    // Tries the names in turn and clicks the first button found, even a hidden one in a closed
    // menu, without going through the pointer. It returns right after the wait, because a click
    // may have loaded another scene and the objects being walked through would be gone. False
    // means that no such button exists.
    static bool press(std::initializer_list<const char*> names) // on the home screen or in its menu
    {
        for (const char* name : names)
            for (const auto& root : rootObjects())
                for (Button* button : root->allBelow<Button>(true))
                    if (button->name() == name) return button->clicked(), wait(0.8f), true;
        return false;
    }
    static void goBack()
    {
        InputFeed::pressBack();
        wait(0.8f);
    }
};

TEST_P(HomesTest, AllThatItOffersOpensAndCloses)
{
    const Title title = GetParam();
    // The first scene in a title's list is its home screen.
    const std::string home = AppModel::SceneList(title).front();
    if (!hasScene(home)) GTEST_SKIP() << "has no home screen yet";
    AppModel::setActiveConfig(title);
    open(home);
    // Both belong to the scene just loaded and mustn't be used once another one has replaced it.
    auto& controller = *findComponent<HomeController>(true);
    auto& games = *findComponent<PromoPulldownPanel>(true);

    ASSERT_TRUE(press({"icon-sound-on", "Sound"}));
    EXPECT_TRUE(controller.audioPanel->isOpen());
    goBack();
    EXPECT_FALSE(controller.audioPanel->isOpen());
    ASSERT_TRUE(press({"icon-newsletter", "Get our news"}));
    EXPECT_TRUE(games.isOpen());
    goBack();
    EXPECT_FALSE(games.isOpen());
    // Not every title has a score guide, so a missing button is no failure here, unlike the
    // others.
    if (press({"icon-trophy", "Score guide"})) {
        EXPECT_TRUE(controller.scoreGuideView->isVisible());
        goBack();
        EXPECT_FALSE(controller.scoreGuideView->isVisible());
    }
    // Each press of the back key so far had a panel to close, so none may have been taken as a
    // wish to leave the app.
    EXPECT_FALSE(Device::quitRequested());
    ASSERT_TRUE(press({"icon-help", "How to play"}));
    // Has to be asked before touching the controller, which is gone if the help replaced the
    // scene.
    if (sceneName() == home) { // else its help is a scene of its own
        EXPECT_TRUE(controller.helpView->isVisible());
        goBack();
        EXPECT_FALSE(controller.helpView->isVisible());
    }
    // Starts afresh, as the help may have led to another scene.
    open(home);
    tap("Practice");
    wait(1.5f);
    EXPECT_EQ(sceneName(), AppModel::GameScene(title));
}

TEST_P(HomesTest, WhoHasReadTheHelpMeetsNoneInTheFirstRound)
{
    const std::string home = AppModel::SceneList(GetParam()).front();
    if (!hasScene(home)) GTEST_SKIP() << "has no home screen yet";
    AppModel::setActiveConfig(GetParam());
    open(home);
    ASSERT_TRUE(press({"icon-help", "How to play"}));
    if (sceneName() != home) GTEST_SKIP() << "its help is a scene of its own";
    // Turns to the last page, one at a time with a pause for the movement; opening the help alone
    // isn't the case tested.
    PagedScrollView& pages = *findComponent<HomeController>()->helpView->scrollView;
    while (pages.curPage < pages.maxPages - 1) pages.nextPage(true), wait(0.5f);
    loadScene(AppModel::GameScene(GetParam()));
    wait(3);
    // Hidden views are searched too, so the check doesn't depend on whether the game builds its
    // help in advance.
    for (const auto& root : rootObjects())
        for (const InstructionsView* help : root->allBelow<InstructionsView>(true)) EXPECT_FALSE(help->isVisible());
}

// Low screens leave out scenery: what moves it must do without.
TEST_P(HomesTest, OpensOnALowScreen)
{
    const std::string home = AppModel::SceneList(GetParam()).front();
    if (!hasScene(home)) GTEST_SKIP() << "has no home screen yet";
    AppModel::setActiveConfig(GetParam());
    // Set before the scene loads, so that the home screen is already built for the low size.
    Screen::fixSize({375, 500});
    open(home);
    tap("Practice");
    wait(1.5f);
    EXPECT_EQ(sceneName(), AppModel::GameScene(GetParam()));
}

// Names the cases after their titles instead of numbers. GoogleTest needs these names to be unique
// and without spaces.
INSTANTIATE_TEST_SUITE_P(Titles, HomesTest, testing::ValuesIn(allTitles()),
                         [](const auto& info) { return AppModel::name(info.param); });
