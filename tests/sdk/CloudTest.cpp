#include "sdk/Cloud.hpp"
#include "Fixture.hpp"
#include "engine/base/Errors.hpp"
#include "sdk/ProductAnalytics.hpp"
#include "sdk/Social.hpp"

using namespace sdk;
using testing::ElementsAre;

namespace {

using CloudTest = SdkTest;

TEST_F(CloudTest, TheStartIsAnsweredInALaterFrameWithTheStatusThatWasSet)
{
    CloudStandIn::instance().set("status=Missing startDelay=0.5");
    // The refused text must not disturb the status set before, which is still the answer below.
    EXPECT_THROW(CloudStandIn::instance().set("status=Nonsense"), engine::ArgumentError);
    std::string answer;
    Cloud::start([&](Cloud::Status status) { answer = Cloud::name(status); });
    frames(29);
    EXPECT_EQ(answer, "");
    frames(3);
    EXPECT_EQ(answer, "Missing");

    engine::resetWorld();
    Cloud::start([&](Cloud::Status status) { answer = Cloud::name(status); });
    // Still the old answer, so start() doesn't call back before it returns.
    EXPECT_EQ(answer, "Missing");
    frames(2);
    EXPECT_EQ(answer, "Available");
}

TEST_F(CloudTest, WhatIsSentIsKeptLineByLine)
{
    CloudAnalytics::track("tgame_Done", {{"score", 12LL}, {"reason", "TimeUp"}, {"part", 0.5}});
    CloudAnalytics::setUserProperty("tplayedCash", "2");
    EXPECT_THAT(
        sent("cloud"),
        ElementsAre(R"({"call":"event","event":"tgame_Done","parameters":{"score":12,"reason":"TimeUp","part":0.5}})",
                    R"({"call":"userProperty","name":"tplayedCash","value":"2"})"));

    // The float must come out as 0.6, not with the digits it gains when widened to double, and an
    // empty value becomes null.
    ProductAnalytics::track("home", {{"isCash", true}, {"fee", 0.6f}, {"none", {}}});
    ProductAnalytics::setUserProperty("name", "M\xff"); // no valid text: replaced, not lost
    // The byte 0xff can't occur in UTF-8 and is replaced by U+FFFD, the bytes ef bf bd. These need
    // escapes, hence no raw string.
    EXPECT_THAT(sent("product-analytics"),
                ElementsAre(R"({"call":"event","event":"home","properties":{"isCash":true,"fee":0.6,"none":null}})",
                            "{\"call\":\"userProperty\",\"name\":\"name\",\"value\":\"M\xef\xbf\xbd\"}"));
}

TEST_F(CloudTest, ACrashReportCarriesItsContextOnce)
{
    CrashReporter::setUser("Mira");
    CrashReporter::setKey("Cash", "True");
    CrashReporter::log("before");
    CrashReporter::record(engine::InvalidOperationError("first"));
    // The log went out with the first report, so this one has an empty log, while user and keys
    // stay for both.
    CrashReporter::record(engine::Error("second"));
    CrashReporter::setCollecting(false);
    CrashReporter::record(engine::Error("third"));
    EXPECT_THAT(
        sent("crashes"),
        ElementsAre(
            R"({"call":"report","kind":"InvalidOperationError","message":"first","log":["before"],"user":"Mira","keys":{"Cash":"True"}})",
            R"({"call":"report","kind":"Error","message":"second","log":[],"user":"Mira","keys":{"Cash":"True"}})"));
}

TEST_F(CloudTest, RemoteValuesCountOnceActivatedAndBeatTheDefaults)
{
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "remote.json")
        << R"({"days": 3, "share": 0.25, "isOn": true, "list": {"a": [1]}, "word": "x"})";
    CloudStandIn::instance().remoteFile = folder / "remote.json";
    RemoteConfig::setDefaults({{"days", "1"}, {"other", "yes"}});
    bool hasEnded = false;
    RemoteConfig::fetch([&] { hasEnded = true; });
    frames(2);
    ASSERT_TRUE(hasEnded);
    // The fetched 3 is there but not active yet, so the default still counts.
    EXPECT_EQ(RemoteConfig::value("days").as<long long>(), 1);
    RemoteConfig::activate();
    EXPECT_EQ(RemoteConfig::value("days").as<long long>(), 3);
    EXPECT_EQ(RemoteConfig::value("share").as<double>(), 0.25);
    EXPECT_TRUE(RemoteConfig::value("isOn").as<bool>());
    // A value that is no string is given as compact JSON, without the spaces of the file.
    EXPECT_EQ(RemoteConfig::value("list").as<std::string>(), R"({"a":[1]})");
    EXPECT_EQ(RemoteConfig::value("other").source, RemoteConfig::Source::Default);
    EXPECT_EQ(RemoteConfig::value("nobody").source, RemoteConfig::Source::Static);
    EXPECT_THROW((void)RemoteConfig::value("word").as<double>(), engine::Error);
    // 0.25 is not whole, so it is refused and not cut to 0.
    EXPECT_THROW((void)RemoteConfig::value("share").as<long long>(), engine::Error);
    EXPECT_THROW((void)RemoteConfig::value("word").as<bool>(), engine::Error);

    // A failed fetch still ends, and what was active stays.
    CloudStandIn::instance().remoteFile = folder / "nowhere.json";
    hasEnded = false;
    RemoteConfig::fetch([&] { hasEnded = true; });
    frames(2);
    // Activating after the failed fetch must not clear the values of the first one.
    RemoteConfig::activate();
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(RemoteConfig::value("days").as<long long>(), 3);
}

TEST_F(CloudTest, ALinkWaitsForItsListener)
{
    CloudStandIn::deliver({"https://varnel.example/halvek", DeepLinks::Match::Strong});
    // Nobody listens during these frames, so the link has to be kept until a listener is added.
    frames(3);
    std::string heard;
    DeepLinks::received().add(
        [&](const DeepLinks::Link& link) { heard = link.address + " " + DeepLinks::name(link.strength); });
    frames(2);
    EXPECT_EQ(heard, "https://varnel.example/halvek StrongMatch");
}

TEST_F(CloudTest, TheSocialNetworkStartsInALaterFrame)
{
    bool isUp = false;
    // Asks inside the callback, so the network must count as started before it calls back.
    Social::start("17", [&] { isUp = Social::isStarted(); });
    EXPECT_FALSE(Social::isStarted());
    frames(2);
    EXPECT_TRUE(isUp);
}

} // namespace
