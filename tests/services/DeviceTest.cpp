/*
 * Checks services that depend on the device by changing what it reports, such as its size,
 * orientation or platform, and then stepping the world until they have noticed. Most of them are
 * reached through static members or single instances, so a test only has to place the component
 * that does the work in each frame. What they do is noted by listeners, by a delegate or by an
 * Android activity that records its calls.
 */
#include "engine/system/Device.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "services/Ads.hpp"
#include "services/AndroidActivity.hpp"
#include "services/DeviceDetection.hpp"
#include "services/DeviceMonitor.hpp"
#include "services/SceneServices.hpp"
#include "tests/FreshWorld.hpp"
#include <fmt/format.h>

using engine::Time;
using testing::ElementsAre;

namespace {

class DeviceTest : public FreshWorld {
protected:
    static void run(float seconds)
    {
        // The added half rounds to the nearest number of steps: a product just below a whole
        // number would otherwise lose one.
        for (int i = 0; i < int(seconds * 10 + 0.5f); i++) engine::step(0.1f);
    }
};

// Runs what is meant for the UI thread at once, so the list of calls is complete when the tested
// method returns.
class RecordingActivity : public AndroidActivity {
public:
    std::vector<std::string> calls;
    bool canLaunch(const std::string& package) override { return package.find("samsung") != package.npos; }
    void runOnUiThread(std::function<void()> target) override { target(); }
    void setWindowFlags(std::int32_t flags, std::int32_t) override { add("flags", flags); }
    void setSystemUiVisibility(std::int32_t value) override { add("visibility", value); }
    void setStatusBarColor(std::int32_t argb) override { add("status", argb); }
    void setNavigationBarColor(std::int32_t argb) override { add("navigation", argb); }

private:
    void add(const char* name, std::int32_t value)
    {
        // Without the cast a colour whose top bit is set would be printed as a negative number,
        // not as ff000000.
        calls.push_back(fmt::format("{} {:x}", name, std::uint32_t(value)));
    }
};

} // namespace

TEST_F(DeviceTest, SmoothFramesLastAsLongAsTheLatestRequest)
{
    engine::newObject("monitor").add<DeviceMonitor>().alwaysOn = false;
    run(0.2f);
    EXPECT_EQ(Time::targetFrameRate(), 30);
    DeviceMonitor::highFPS(5);
    EXPECT_EQ(Time::targetFrameRate(), 60);
    run(1);
    // The newer request wins although the older one had 4 seconds left: the rate is back at 30
    // within the 0.8 seconds that follow.
    DeviceMonitor::highFPS(0.2f); // shortens it
    run(0.8f);
    EXPECT_EQ(Time::targetFrameRate(), 30);
}

TEST_F(DeviceTest, TellsOfANewSizeAndOfUprightOrientations)
{
    std::vector<std::string> heard;
    DeviceMonitor::onResolutionChanged->add(
        [&](engine::Vec2 size) { heard.push_back(fmt::format("{}x{}", size.x, size.y)); });
    DeviceMonitor::onOrientationChanged->add([&](DeviceOrientation now) { heard.push_back(std::to_string(int(now))); });
    engine::newObject("monitor").add<DeviceMonitor>().alwaysOn = false;
    run(0.6f);
    engine::Device::setOrientation(5); // face up
    run(0.6f);
    // Neither the size found at the start nor an orientation that isn't upright is told as a
    // change.
    EXPECT_TRUE(heard.empty());
    engine::Device::setOrientation(3);
    engine::Screen::setSize({667, 375});
    run(1.2f);
    // The size is told before the orientation, although it was set after it.
    EXPECT_THAT(heard, ElementsAre("667x375", "3"));
}

TEST_F(DeviceTest, AndroidsBarsAreSetOnlyThere)
{
    RecordingActivity activity;
    AndroidActivity::hosting = &activity;
    // An activity is present, and it would say yes to a Samsung package, but the platform isn't
    // Android yet. The platform decides, so nothing may reach the activity.
    DeviceMonitor::setNavColor();
    EXPECT_FALSE(DeviceDetection::CanOpenSamsungStore());
    EXPECT_TRUE(activity.calls.empty());

    engine::resetWorld();
    AndroidActivity::hosting = &activity;
    engine::Device::setPlatform(engine::Device::android);
    EXPECT_TRUE(DeviceDetection::CanOpenSamsungStore());
    DeviceMonitor::setNavColor();
    // The numbers are hexadecimal. The bars are set twice, and the order counts because the later
    // colour is the one that stays.
    EXPECT_THAT(activity.calls, ElementsAre("flags 800", "visibility 100", "status ff000000", "navigation ff000000",
                                            "status ff888888", "navigation ff888888", "flags 80000800"));
}

TEST_F(DeviceTest, AdvertsFailAtOnceSoThatTheRoundBegins)
{
    class Title : public engine::Component, public IAdDisplayDelegate {
    public:
        std::string heard;
        void adShown() override { heard += 's'; }
        void adHidden() override { heard += 'h'; }
        void adFailed() override { heard += 'f'; }
    };
    auto& title = engine::newObject("title").add<Title>();
    Ads::Instance().showInterstitial(engine::Ref<IAdDisplayDelegate>(title));
    EXPECT_EQ(title.heard, "f");
    std::string counts;
    for (int i = 0; i < 5; i++) counts += Ads::Instance().trackGameStart() ? 'y' : 'n';
    // The first three starts don't call for an advert, the fourth and those after it do.
    EXPECT_EQ(counts, "nnnyy");
    run(31);
    // Enough rounds and seconds have passed by now: switching the platform off is all it takes to
    // turn this answer into yes.
    EXPECT_FALSE(Ads::Instance().shouldShowInterstitial()); // the tournament platform is on
    VarnelBuildConfig::Instance()->TourneyEnabled = false;
    EXPECT_TRUE(Ads::Instance().shouldShowInterstitial());
}

TEST_F(DeviceTest, DevelopersSeeTheFrameRate)
{
    engine::registerScene("watched", [](engine::Scene& scene) { addSceneServices(scene); });
    engine::loadScene("watched");
    engine::step(0);
    EXPECT_FALSE(engine::findObject("FrameRateDebugView"));
    engine::InputFeed::pressDebug();
    engine::step(0.05f);
    // Together with the step before, these are twelve frames of 0.05 seconds, and 1 / 0.05 gives
    // the 20 in both labels.
    for (int i = 0; i < 11; i++) engine::step(0.05f);
    engine::step(0); // a frame without time isn't infinitely fast
    const engine::SceneObject* view = engine::findObject("FrameRateDebugView");
    ASSERT_TRUE(view);
    EXPECT_EQ(view->getBelow<engine::Label>()->text, "20.00");
    EXPECT_EQ(engine::findObject("FpsMonitor")->getBelow<engine::Label>()->text, "20");
    EXPECT_TRUE(engine::findObject("Danger")->isActive());
    engine::InputFeed::pressDebug();
    engine::step(0.05f);
    // The view is only hidden. It isn't destroyed, so the pointer from above may still be used.
    EXPECT_FALSE(view->isActiveInScene());
}
