/*
 * Boots the outside services as the program does and checks what they leave behind: lines in the
 * program's log, and calls in one file for each service in the data folder. The cloud comes up
 * some frames after its component was added, and the other services build on that, so a test sets
 * up the cloud's behaviour first, then boots, then steps frames. What happens before those frames
 * is a case of its own: events, exceptions and remote values are then met by services that aren't
 * ready.
 */
#include "core/titles/AppModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Device.hpp"
#include "sdk/Cloud.hpp"
#include "services/Analytics.hpp"
#include "services/CloudServicesInit.hpp"
#include "services/CrashHandler.hpp"
#include "services/DynamicLinkHandler.hpp"
#include "services/RemoteConfigManager.hpp"
#include "tests/sdk/Fixture.hpp"
#include <thread>

using engine::Log;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

class ServicesTest : public SdkTest {
protected:
    void SetUp() override
    {
        SdkTest::SetUp();
        AppModel::setActiveConfig(AppModel::GameConfig::Halvek);
        listener = Log::message().add(
            [this](const std::string& text, const std::string&, engine::LogType) { logged.push_back(text); });
    }
    // The listener holds a pointer to this test, so it must be gone before the test is.
    void TearDown() override
    {
        Log::message().remove(listener);
        SdkTest::TearDown();
    }
    // As the boot scene does it.
    engine::SceneObject& boot()
    {
        engine::SceneObject& services = engine::newObject("Services");
        services.add<CloudServicesInit>();
        services.add<CrashHandler>();
        services.add<RemoteConfigInit>();
        services.add<DynamicLinkHandler>();
        return services;
    }
    std::vector<std::string> logged;
    int listener = 0;
};

class Careless : public engine::Component {
    void update() override { throw engine::InvalidOperationError("a view broke"); }
};

} // namespace

TEST_F(ServicesTest, TheQueueRunsOnceInOrderWhenTheCloudIsUp)
{
    for (const float delay : {0.f, 2.f}) {
        engine::resetWorld();
        sdk::CloudStandIn::instance().startDelay = delay;
        engine::newObject("Services").add<CloudServicesInit>();
        std::string order;
        CloudServicesInit::afterInit([&] { order += 'a'; });
        CloudServicesInit::afterInit([&] { order += 'b'; });
        CloudServicesInit::afterInit([&] { throw engine::Error("third"); });
        CloudServicesInit::afterInit([&] { order += 'd'; });
        // With a delay of 2 these are 120 frames in which nothing may run yet; without a delay it
        // is none at all. The five frames after them are enough in both rounds.
        frames(int(delay * 60));
        EXPECT_EQ(order, "");
        frames(5);
        EXPECT_EQ(order, "ab"); // the one after the failure is dropped
        // The queue has had its run, so what is added now isn't called any more.
        CloudServicesInit::afterInit([&] { order += 'e'; });
        frames(5);
        EXPECT_EQ(order, "ab");
    }
    EXPECT_THAT(logged, Contains("Error: third"));
}

TEST_F(ServicesTest, WithoutTheCloudTheProgramAsksToQuitAndItsStartStillCounts)
{
    sdk::CloudStandIn::instance().status = sdk::Cloud::Status::Missing;
    boot();
    frames(10);
    // Quitting is asked for with 0 here, whereas an exception during a round asks with -1. The
    // frames go on after the request, so the start is still completed and counted.
    EXPECT_EQ(engine::Device::quitRequested(), 0);
    EXPECT_TRUE(CloudServicesInit::initialized);
    EXPECT_THAT(logged, Contains("Could not resolve all CloudServices dependencies: Missing.  QUITTING"));
    EXPECT_THAT(logged, Contains("CloudServicesInit initialization complete!"));
    EXPECT_THAT(sent("cloud"), Contains(HasSubstr("app_open")));
}

TEST_F(ServicesTest, AnEventReachesEverySinkInTheFormThatItTakes)
{
    Analytics::track("early", {{"score", 1}}); // the cloud isn't up yet
    // The message already shows the event's name as the cloud would get it, with a t in front.
    EXPECT_THAT(logged, ElementsAre("CloudServices not initialized yet, cannot track event [tearly]"));
    boot();
    frames(10);
    Analytics::track("game Done", {{"score", 12}, {"reason", "TimeUp"}, {"isCash", true}, {"part", 0.5f}});
    Analytics::setUserProperty("playedCash", true);

    const std::string all =
        R"("event":"game Done","properties":{"score":12,"reason":"TimeUp","isCash":true,"part":0.5}})";
    EXPECT_THAT(sent("product-analytics"), Contains(HasSubstr(all)));
    EXPECT_THAT(sent("engine-analytics"), Contains(HasSubstr(all)));
    // The cloud gets a cleaned name and no isCash, as a bool isn't passed on among the parameters.
    // The other two sinks get the name as it is and all four properties. As a user property a bool
    // does arrive, written as "True".
    EXPECT_THAT(
        sent("cloud"),
        Contains(R"({"call":"event","event":"tgame_Done","parameters":{"score":12,"reason":"TimeUp","part":0.5}})"));
    EXPECT_THAT(sent("cloud"), Contains(R"({"call":"userProperty","name":"tplayedCash","value":"True"})"));

    // With trackPlatform on, the platform is put before the caller's properties, so a caller's own
    // "platform" would be there twice. The list has a name because the commas in its braces would
    // split the arguments of the macro.
    Analytics::Properties twice{{"platform", "mine"}};
    Analytics::trackPlatform = true;
    EXPECT_THROW(Analytics::track("x", twice), engine::ArgumentError);
    Analytics::track("y", {{"score", 12}});
    EXPECT_THAT(sent("product-analytics"), Contains(HasSubstr(R"("properties":{"platform":"Android","score":12})")));
}

TEST_F(ServicesTest, NamesForTheCloudAreCleaned)
{
    EXPECT_EQ(CloudServicesInit::Sterilize(""), "t");
    // The digit is replaced like the spaces, which gives two underscores at the end.
    EXPECT_EQ(CloudServicesInit::Sterilize("home FTUE Stage 3"), "thome_FTUE_Stage__");
    // The first letter takes two bytes in UTF-8 but becomes a single underscore.
    EXPECT_EQ(CloudServicesInit::Sterilize("\u00fcber.x"), "t_ber_x");
    // The t counts towards the limit of 40 characters, so one x is cut.
    EXPECT_EQ(CloudServicesInit::Sterilize(std::string(40, 'x')), "t" + std::string(39, 'x'));
}

TEST_F(ServicesTest, AnExceptionIsReportedAndEndsTheProgramOnlyInARound)
{
    const engine::Ref<engine::SceneObject> services(boot());
    Log::exception(engine::Error("too early")); // goes to the console
    frames(10);
    Log::error("only a line");
    EXPECT_THAT(sent("crashes"), IsEmpty());

    engine::newObject("view").add<Careless>();
    // What update() throws doesn't leave the step: the engine hands it to the log, and this one
    // frame makes exactly one report.
    frames(1);
    EXPECT_THAT(sent("crashes"), ElementsAre(AllOf(HasSubstr(R"("message":"a view broke")"),
                                                   HasSubstr(R"("log":["Varnel CrashHandler.LogException"])"))));
    EXPECT_FALSE(engine::Device::quitRequested());

    CrashHandler::GameInProgress = true;
    sdk::CrashReporter::setCollecting(false);
    // An exception from another thread takes the same way. The join makes sure that it has been
    // handled before the next check, and no frame is needed for the request to quit.
    std::thread([] { Log::unhandled()(engine::Error("elsewhere")); }).join();
    EXPECT_EQ(engine::Device::quitRequested(), -1); // also when nobody collects reports
    EXPECT_TRUE(services);
}

TEST_F(ServicesTest, TheCrashHandlerOutlivesTheSceneAndIsInstalledOnce)
{
    engine::registerScene("next", [](engine::Scene& scene) {
        scene.add("Services").add<CloudServicesInit>();
        scene.add("Services").add<CrashHandler>();
    });
    boot();
    frames(10);
    engine::LogHandler* const first = &Log::handler();
    engine::loadScene("next");
    frames(10);
    // The second scene brings a crash handler too, but the first stays installed. Had it gone with
    // its scene, the next log line would be written through an object that no longer exists.
    EXPECT_EQ(&Log::handler(), first);
    Log::info("still written");
    EXPECT_THAT(logged, Contains("still written"));
}

TEST_F(ServicesTest, RemoteValuesAreReadOrReported)
{
    const std::string file = (folder / "remote.json").string();
    engine::writeAtomically(file, R"({"day": 20000, "word": "many", "hide_it": true})");
    sdk::CloudStandIn::instance().remoteFile = file;

    long long whole = 5;
    RemoteConfigManager::GetValue("day", whole);
    // A value that can't be had is set to zero, or to an empty text; the caller's old value is
    // never kept as a default.
    EXPECT_EQ(whole, 0);
    EXPECT_THAT(logged, ElementsAre("Accessing RemoteConfigManager before initialization."));
    boot();
    frames(10);
    ASSERT_TRUE(RemoteConfigManager::initialized);
    RemoteConfigManager::GetValue("day", whole);
    EXPECT_EQ(whole, 20000);
    bool hides = false;
    // The space becomes an underscore before the lookup, so this finds "hide_it". The event about
    // a missing value names the changed form too.
    RemoteConfigManager::GetValue("hide it", hides);
    EXPECT_TRUE(hides);

    double number = 3;
    RemoteConfigManager::GetValue("word", number);
    EXPECT_EQ(number, 0);
    std::string text = "old";
    RemoteConfigManager::GetValue("no such", text);
    EXPECT_EQ(text, "");
    const auto event = [](const char* name, const char* variable) {
        // Doubled braces stand for single ones in a format string. These two events keep the
        // blanks in their names, unlike those that go through Analytics.
        return fmt::format(R"({{"call":"event","event":"{}","parameters":{{"variable":"{}"}}}})", name, variable);
    };
    EXPECT_THAT(sent("cloud"), Contains(event("RemoteConfig requested invalid double parameter.", "word")));
    EXPECT_THAT(sent("cloud"), Contains(event("RemoteConfig requested unknown parameter.", "no_such")));
}

TEST_F(ServicesTest, AFailedFetchLetsTheHomeScreenGoOn)
{
    sdk::CloudStandIn::instance().failsToFetch = true;
    boot();
    frames(10);
    // Being initialized means that the attempt to fetch is over, not that it brought any values.
    EXPECT_TRUE(RemoteConfigManager::initialized);
    EXPECT_THAT(logged, Contains(HasSubstr("could not be fetched")));
}

TEST_F(ServicesTest, TheShippedRemoteConfigurationPromotesApps)
{
    boot();
    frames(10);
    std::string apps;
    RemoteConfigManager::GetValue("xpromo", apps);
    int weighty = 0;
    // The value is a text that holds JSON of its own. The parsed document needs a name, or the
    // loop could run over a part of a temporary that is already destroyed.
    const auto document = nlohmann::json::parse(apps);
    for (const auto& app : document.at("data")) {
        double weight = 0;
        // Each app has its weight in a separate value. One that is missing gives 0 and isn't
        // counted.
        RemoteConfigManager::GetValue("xpromo_" + app.at("appTitle").get<std::string>(), weight);
        weighty += weight > 0;
    }
    EXPECT_GE(weighty, 3);
}

TEST_F(ServicesTest, DeepLinksAreLogged)
{
    boot();
    frames(10);
    sdk::CloudStandIn::deliver({"https://varnel.example/golf", sdk::DeepLinks::Match::Strong});
    frames(5);
    EXPECT_THAT(logged, Contains("***** Dynamic link received: https://varnel.example/golf Strength: StrongMatch"));
}
