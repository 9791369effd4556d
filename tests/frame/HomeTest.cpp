// The home screen that all titles share, with what comes to it from outside.
#include "core/titles/AppModel.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/system/Device.hpp"
#include "frame/help/InstructionsView.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/home/HomePanelViewAnimator.hpp"
#include "frame/home/HomeScreen.hpp"
#include "frame/home/scenery/HomeDorvoAnimator.hpp"
#include "frame/home/scenery/TiltInputControl.hpp"
#include "sdk/Cloud.hpp"
#include "services/RemoteConfigManager.hpp"
#include "tests/engine/Server.hpp"
#include "tests/frame/FrameTesting.hpp"
#include <chrono>
#include <nlohmann/json.hpp>

using namespace engine;
using Json = nlohmann::json;

namespace {

HomePages pages(bool hasMenu)
{
    const HelpPages help{.name = "Home", .lines = {{"icon-hand", "Play."}}};
    return {.help = help, .scoreGuide = {.name = "Points", .rules = {{"One", "Rule"}}}, .hasMenu = hasMenu};
}
void buildHome(Scene& scene) { buildHomeScreen(scene, pages(false)); }
void buildHomeWithMenu(Scene& scene) { buildHomeScreen(scene, pages(true)); }

class HomeTest : public FrameTest {
protected:
    HomeTest()
    {
        // Requests to the local server must not take the way through a proxy named in the
        // environment.
        setenv("no_proxy", "*", 1);
        AppModel::setActiveConfig(AppModel::GameConfig::Tumbro);
    }

    static bool isOn(const Ref<SceneObject>& object) { return object->isActiveInScene(); }
    static void goBack()
    {
        // The wait lets whatever the key closes finish its move, so that the next press meets a
        // settled screen.
        InputFeed::pressBack();
        wait(1);
    }
};

} // namespace

// ---- what comes with the remote configuration

namespace {

// In whole days of UTC since 1970, the unit of forceDay too; the clock is set from it by
// multiplying with the seconds of a day.
constexpr long long today = 20'000;

// The defaults give an entry that can be shown, so a case spoils just the one property it is
// about.
Json app(std::string title, std::string color = "#2A92E6", std::string picture = "asset:emblems/golf")
{
    return {{"appTitle", title}, {"imageCdnUrl", picture}, {"maskcolor", color}, {"buttontext", title}};
}

// One configuration and what the home shows for it: the words of shows stand in the fixed order
// strip, question, order. A forceDay of 0 lies long past, so a newer version is then demanded at
// once.
struct News {
    const char* what;
    std::vector<Json> apps;
    std::string shows;
    std::string version = "";
    long long forceDay = 0;
    bool isHidden = false;
};

} // namespace

TEST_F(HomeTest, ShowsThreeGamesAndAsksForNewVersions)
{
    const Json tumbro = app("tumbro"), golf = app("golf"), pipe = app("pipe"), marble = app("marble");
    const std::vector<Json> three{tumbro, golf, pipe};
    // The installed version is 1.10. Versions are compared number by number, so 1.9 is older
    // although it sorts later as text, and one without a dot asks for nothing. The day of grace is
    // included: with forceDay today the player is asked, with yesterday ordered. Three usable
    // entries are needed for the strip, and one bad colour or picture spoils it. The last case has
    // a newer version but not the running title among its apps, so nothing is asked.
    const std::vector<News> cases{
        {"no games", {}, ""},
        {"two games fill no strip", {tumbro, golf}, ""},
        {"three", three, "strip "},
        {"one of an unknown colour", {tumbro, golf, app("pipe", "sort of blue")}, ""},
        {"one without a picture", {tumbro, golf, app("pipe", "red", "http://127.0.0.1:1/x.png")}, ""},
        {"four, of which one is running", {tumbro, golf, pipe, marble}, "strip "},
        {"the same version", three, "strip ", "1.10", today},
        {"an older one: 9 comes before 10", three, "strip ", "1.9"},
        {"a newer one on its last day of grace", three, "strip question ", "1.11", today},
        {"the day after", three, "order ", "1.11", today - 1},
        {"no day at all", three, "order ", "2.0"},
        {"no dot", three, "strip ", "2"},
        {"the strip is hidden, the question isn't", three, "question ", "2.0", today, true},
        {"an app that isn't ours", {golf, pipe, marble}, "strip ", "2.0"},
    };
    std::filesystem::create_directories(folder);
    for (const News& news : cases) {
        SCOPED_TRACE(news.what);
        // Clears what the case before has left, including the fixture's choice of title, which is
        // why that is made again.
        resetWorld();
        AppModel::setActiveConfig(AppModel::GameConfig::Tumbro);
        Device::setAppVersion("1.10");
        // Five seconds into the day, so that a day counted too early or too late would show.
        Time::setUtcSeconds(today * 24 * 60 * 60 + 5);
        Json remote{{"version", news.version}, {"forceUpdateDay", news.forceDay}, {"hideXpromo", news.isHidden}};
        // No games means that the key is missing altogether, not that its list is empty.
        if (!news.apps.empty()) remote["xpromo"] = {{"data", news.apps}};
        for (const Json& each : news.apps) remote["xpromo_" + each["appTitle"].get<std::string>()] = 1;
        writeAtomically(folder / "remote.json", remote.dump());
        sdk::CloudStandIn::instance().remoteFile = folder / "remote.json";
        sdk::CloudStandIn::instance().appTitle = "tumbro";
        // The file and the title have to be in place before this, and the configuration before the
        // scene is built.
        RemoteConfigManager::InitRemoteConfig({});
        load(buildHome);
        wait(1.5f);
        const auto& loader = *findComponent<PromoLoader>(true);
        const float strip = loader.object().need<CanvasGroup>().alpha;
        // An alpha between 0 and 1 gets words of its own, so a fade that has stalled fails instead
        // of passing for shown or hidden.
        EXPECT_EQ(std::string(strip == 0   ? ""
                              : strip == 1 ? "strip "
                                           : "half a strip ") +
                      (isOn(loader.versionUpdatePopup) ? "question " : "") +
                      (isOn(loader.forcedVersionUpdatePopup) ? "order " : ""),
                  news.shows);
        // With four entries one can be spared, and it must be the running title. With just three
        // the strip needs them all.
        const bool hasOthers = news.apps.size() > three.size();
        EXPECT_FALSE(hasOthers && loader.object().find("tumbro"));
    }
}

TEST_F(HomeTest, TheNewsletterTakesAnAddressAgainAfterEachAnswer)
{
    const auto reply = [](const char* status) {
        // The length of 0 tells the client that the answer is complete without waiting for more.
        return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: 0\r\n\r\n";
    };
    load(buildHome);
    wait(1);
    auto& panel = *findComponent<PromoPulldownPanel>(true);
    std::vector<PromoPulldownPanel::Answer> answers;
    panel.answered.add([&](PromoPulldownPanel::Answer answer) { answers.push_back(answer); });
    // Presses the button and returns the text shown once exactly this press has been answered. The
    // button is away while the request runs, so nobody can send twice, and has to be back whatever
    // the answer was.
    const auto send = [&] {
        const std::size_t before = answers.size();
        SceneObject& button = *panel.object().find("MainPanel/Sheet/Newsletter/Sign up");
        button.need<Button>().press(); // and no frame more, in which the answer might come
        EXPECT_FALSE(button.isActive());
        // The answer comes over a real socket, so the limit is in real time. The scene advances by
        // only a thousandth of a second per round, lest the text of the answer time out meanwhile.
        const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (answers.size() == before && std::chrono::steady_clock::now() < patience) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            step(0.001f);
        }
        EXPECT_TRUE(button.isActive());
        return panel.emailResponseLabel->text;
    };
    panel.togglePanel();
    wait(1);
    // The plus sign is there for the encoding: in a form a bare + means a space, so it must arrive
    // as %2B.
    panel.emailInputField->setText("mira+news@varnel.example");
    {
        // Given out in this order, one for each request. The server ends with this block, which
        // leaves the address without anyone listening for the fourth try.
        Server server({reply("404 Not Found"), reply("500 Oh"), reply("204 Fine")});
        panel.signupAddress = server.url("/emailsignup");
        EXPECT_EQ(send(), "Please enter a valid email address");
        EXPECT_EQ(send(), "Whoops! Please try again later");
        EXPECT_EQ(send(), "Thank you!");
        EXPECT_NE(server.lastRequest.find("email_address=mira%2Bnews%40varnel.example&referrer=varnel_xpromo_pulldown"
                                          "&email_list=varnel_studios&app_title=tumbro"),
                  std::string::npos);
    }
    EXPECT_EQ(send(), "Thank you!"); // nobody is there any more: the text stays, the button is free again
    using enum PromoPulldownPanel::Answer;
    // A missing connection is an answer too, None; otherwise the button would stay away for good.
    EXPECT_EQ(answers, (std::vector{WrongAddress, Trouble, Good, None}));
    wait(6);
    EXPECT_EQ(panel.emailResponseLabel->text, "");
}

TEST_F(HomeTest, TheOtherThirteenGamesAreOffered)
{
    load(buildHome);
    wait(1);
    findComponent<PromoPulldownPanel>(true)->togglePanel();
    wait(1);
    int offered = 0;
    for (PromoPulldownGameButton* game : findObject("Sheet")->allBelow<PromoPulldownGameButton>()) {
        // The running title is not offered to those who already play it, so the thirteen are all
        // others.
        EXPECT_NE(game->appTitle, "tumbro");
        offered++;
    }
    EXPECT_EQ(offered, 13);
}

TEST_F(HomeTest, EveryButtonClicks)
{
    load(buildHomeWithMenu);
    wait(1);
    const auto& sounds = *findComponent<HomeAudioModel>();
    const auto& prompts = *findComponent<PromoLoader>(true);
    // Without a remote configuration neither prompt opens by itself.
    for (const auto& prompt : {prompts.versionUpdatePopup, prompts.forcedVersionUpdatePopup}) prompt->setActive(true);
    for (const char* name : {"Open menu", "Return", "Update/Fit/Box/Later", "ForcedUpdate/Fit/Box/Update"}) {
        // Silences the click of the button before, so that a playing sound can come only from this
        // press.
        sounds.buttonTap->stop();
        findObject(name)->need<Button>().press();
        EXPECT_TRUE(sounds.buttonTap->isPlaying()) << name;
    }
}

TEST_F(HomeTest, NobodyTapsTheStripWhileItIsHidden)
{
    load(buildHome);
    wait(1);
    const auto& strip = findComponent<PromoLoader>(true)->object();
    EXPECT_EQ(strip.need<CanvasGroup>().alpha, 0);
    // An invisible group would still catch taps meant for what lies beneath it.
    EXPECT_FALSE(strip.need<CanvasGroup>().blocksInput);
}

TEST_F(HomeTest, ADoubleTapOpensTheHelpAndDoesNotCloseIt)
{
    load(buildHome);
    wait(1);
    // From world coordinates, which start in the middle, to screen coordinates, which start in the
    // corner: a button at x = 0 is tapped at half the width.
    const Vec2 at = Vec2(findObject("Buttons/icon-help")->transform().position()) + Screen::size() / 2.f;
    for (int i = 0; i < 2; i++) { // the pages have their cross there
        InputFeed::press(mousePointer, at);
        InputFeed::release(mousePointer, at);
        // The second tap comes while the pages are opening or have just opened, and must not count
        // as a tap on the cross.
        wait(0.3f);
    }
    wait(1);
    EXPECT_TRUE(findComponent<HomeScreenController>()->helpView->isVisible());
}

// The strip of other games lies where the pages had their large button.
TEST_F(HomeTest, WhoTapsOnAfterTheLastHelpPageStartsNoOtherGame)
{
    load(buildHome);
    auto& home = *findComponent<HomeScreenController>();
    const auto& strip = findComponent<PromoLoader>(true)->object().need<CanvasGroup>();
    home.viewHelp();
    wait(1);
    home.helpView->hideInstructions();
    // The strip stays locked for a while after the pages have gone: still at 1.2 s, no longer at
    // 1.4 s.
    wait(1.2f);
    EXPECT_FALSE(strip.isInteractable);
    wait(0.2f);
    EXPECT_TRUE(strip.isInteractable);
}

TEST_F(HomeTest, ControlsKeepClearOfCutOuts)
{
    // Leaves 34 free below and ends at 34 + 589 = 623. It has to be set before the scene is built.
    const Rect safe{0, 34, 375, 589};
    Screen::setSafeArea(safe);
    load(buildHomeWithMenu);
    wait(2);
    const auto checkButtons = [&] {
        // Only the graphic that is a button's face is measured, not its label or other parts.
        for (const auto& item : visible().items)
            if (const auto* button = item.graphic->object().get<Button>(); button && button->face) {
                // Counted from the middle of the screen, hence the half height taken off the safe
                // area's edges below.
                const Rect place = button->rect().worldRect();
                if (place.y > Screen::height() / 2) continue; // waits above the screen
                EXPECT_GE(place.y, safe.y - Screen::height() / 2) << button->name();
                EXPECT_LE(place.yMax(), safe.yMax() - Screen::height() / 2) << button->name();
            }
    };
    checkButtons();
    findComponent<HomeScreenController>()->viewHelp();
    wait(1);
    checkButtons();
}

// ---- the back key

TEST_F(HomeTest, TheBackKeyClosesTheUppermostAndLeavesFromTheBareHome)
{
    load(buildHomeWithMenu);
    wait(1);
    auto& menu = *findComponent<HomePanelViewAnimator>(true);
    auto& pulldown = *findComponent<PromoPulldownPanel>(true);
    auto& home = *findComponent<HomeScreenController>(true);
    auto& prompts = *findComponent<PromoLoader>(true);
    // Opened from the lowest to the uppermost: menu, games, help, sound and the question about the
    // version.
    menu.togglePanel();
    wait(1);
    pulldown.togglePanel();
    pulldown.emailInputField->focus();
    home.viewHelp();
    home.audioPanel->show();
    prompts.versionUpdatePopup->setActive(true);
    wait(1);
    // Names what is open, uppermost first, so each press of the key must take away exactly the
    // first word.
    const auto open = [&] {
        return std::string(isOn(prompts.versionUpdatePopup) ? "question " : "") +
               (home.audioPanel->isOpen() ? "sound " : "") + (home.helpView->isVisible() ? "help " : "") +
               (pulldown.isOpen() ? "games " : "") + (menu.panelIsFront ? "" : "menu");
    };
    for (const char* left : {"sound help games menu", "help games menu", "games menu", "menu", ""}) {
        goBack();
        EXPECT_EQ(open(), left);
        EXPECT_FALSE(Device::quitRequested());
    }
    EXPECT_FALSE(TextField::focused()); // nobody types into a form that is gone
    // Five presses have closed five things; only the sixth, with nothing left above the home, may
    // leave the program.
    goBack();
    EXPECT_TRUE(Device::quitRequested());
}

TEST_F(HomeTest, TheBackKeyDoesNotLeaveWhileTheMenuIsOpening)
{
    load(buildHomeWithMenu);
    wait(1);
    findComponent<HomePanelViewAnimator>(true)->togglePanel();
    // The menu has not arrived yet, but the home is no longer bare either.
    wait(0.1f);
    goBack();
    EXPECT_FALSE(Device::quitRequested());
}

TEST_F(HomeTest, NothingButTheStoreOrTheWayOutIsLeftUnderTheForcedQuestion)
{
    load(buildHome);
    wait(1);
    findComponent<PromoLoader>(true)->forcedVersionUpdatePopup->setActive(true);
    tap("Practice");
    // The scene's name is unchanged, so the tap did not get through to the button beneath.
    EXPECT_EQ(sceneName(), "Test");
    // Unlike the question with "Later", this prompt cannot be closed, so the key leaves at once.
    goBack();
    EXPECT_TRUE(Device::quitRequested());
}

// ---- moves

TEST_F(HomeTest, TheHomeStepsAsideForItsMenuAndLeavesAStrip)
{
    load(buildHomeWithMenu);
    wait(1);
    auto& menu = *findComponent<HomePanelViewAnimator>(true);
    menu.togglePanel();
    wait(0.1f);
    menu.togglePanel(); // not while it moves
    wait(1);
    const Rect front = menu.frontTF->worldRect();
    // The left edge of the home stops screenRemain short of the right edge of the screen, and that
    // strip is what remains to be tapped.
    EXPECT_NEAR(front.x, Screen::width() / 2 - menu.screenRemain, 0.01f);
    EXPECT_NEAR(front.width, Screen::width() * menu.scaleMin, 0.01f);
    InputFeed::press(mousePointer, {Screen::width() - 30, Screen::height() / 2 + 52}); // where "Play match" is seen
    InputFeed::release(mousePointer, {Screen::width() - 30, Screen::height() / 2 + 52});
    // The tap brings the home back but must not reach the button under it, which would have
    // changed the scene.
    wait(1);
    EXPECT_TRUE(menu.panelIsFront);
    EXPECT_EQ(menu.frontTF->localPosition(), Vec3(0));
    EXPECT_EQ(sceneName(), "Test");
}

TEST_F(HomeTest, DriftingTilesKeepApart)
{
    load([](Scene& scene) {
        SceneObject& area = scene.addRect("Area");
        auto& spawner = area.add<HomeDorvoAnimator>();
        spawner.dorvoTemplate = scene.addRectTemplate("Tile");
        spawner.dorvoChannel = area.transform();
        // Far in the future, so that no tile comes by itself and child i is the one from call i.
        spawner.nextDorvoTime = 1e9f;
    });
    auto& spawner = *findComponent<HomeDorvoAnimator>();
    float last = 0;
    for (int i = 0; i < 50; i++) {
        spawner.spawnDorvo();
        const Vec3 place = spawner.transform().child(std::size_t(i)).position();
        // Each tile keeps its distance from the one just before it, not from all, so the check
        // runs over a long row. The first is compared with height 0.
        EXPECT_GE(std::abs(place.y - last), spawner.blockZone - 0.01f);
        // They start 100 beyond the left edge, out of sight.
        EXPECT_NEAR(place.x, -Screen::width() / 2 - 100, 0.01f);
        last = place.y;
    }
}

TEST_F(HomeTest, LayersFollowADragAndGoBackToRest)
{
    load([](Scene& scene) { scene.addRect("Canvas").add<Canvas>(); });
    auto& tilt = findObject("Canvas")->add("Tilt").add<TiltInputControl>();
    SceneObject& layer = tilt.object().add("Layer");
    tilt.transforms = {layer.transform()};
    tilt.transformMoveRanges = {{-50, 50}};
    // The control gets empty events and reads the pointer itself, so the input has to be fed and
    // stepped before each call.
    InputFeed::press(mousePointer, {100, 300});
    step(0.01f);
    tilt.pointerDown({});
    InputFeed::move(mousePointer, {300, 300});
    step(0.01f);
    tilt.dragged({});
    wait(1);
    // Moved 200 to the right, the layer stands at the end of its range; let go, it drifts back to
    // 0 over the following seconds.
    EXPECT_NEAR(layer.transform().localPosition().x, 50, 1);
    tilt.pointerUp({});
    wait(5);
    EXPECT_NEAR(layer.transform().localPosition().x, 0, 1);
}
