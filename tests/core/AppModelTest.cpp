/*
 * Tests the table of titles and the build configuration, without which there is no active title.
 * The table's rules are checked for each title in its list, the rest by example: what an active
 * title answers, which errors and warnings come for a missing entry, and what is known of versions
 * and splash screens. The configuration's file name is static and shared, so the test that changes
 * it puts it back.
 */
#include "core/titles/AppModel.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "tests/FreshWorld.hpp"
#include <set>

using AppModel::GameConfig;

using AppModelTest = FreshWorld;

// Returns the error's text for comparison. If nothing is thrown, the fixed sentence makes the
// comparison fail and shows why. Exceptions other than engine::Error pass through.
template <class Work> static std::string messageOf(const Work& work)
{
    try {
        work();
    } catch (const engine::Error& error) {
        return error.what();
    }
    return "nothing was thrown";
}

TEST_F(AppModelTest, TheTableKeepsTheFamilysRules)
{
    std::set<std::string> words;
    for (GameConfig title : AppModel::GameConfigs()) {
        const std::string& word = AppModel::AppTitle(title);
        // The insertion fails on a duplicate word. The way back from word to title, checked below,
        // needs the words to be unique.
        EXPECT_TRUE(words.insert(word).second) << word;
        EXPECT_EQ(word.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789"), word.npos) << word;
        // Compared with a condition, this checks both directions: Golf must be landscape, and the
        // others must not.
        EXPECT_EQ(AppModel::OrientationLandscape(title), title == GameConfig::Golf);
        EXPECT_EQ(AppModel::GetGameConfigForAppTitle(word), title);
        EXPECT_GE(AppModel::SceneList(title).size(), 2u);
    }
    EXPECT_EQ(words.size(), 36u);
    // Numbers are pinned as well as names: a title put in ahead of these would shift them and fail
    // here.
    EXPECT_EQ(int(GameConfig::Oddwick), 30);
    EXPECT_EQ(int(GameConfig::Title35), 35);
    EXPECT_THAT(AppModel::SceneList(GameConfig::Pipe),
                testing::ElementsAre("PipeHome", "PipeGame", "PipeIntro", "PipeTrainingHome", "PipeTrainingGame"));
}

TEST_F(AppModelTest, TheActiveTitleAnswers)
{
    AppModel::setActiveConfig(GameConfig::Bubble);
    EXPECT_EQ(AppModel::HomeScene(), "BubbleHome");
    EXPECT_EQ(AppModel::AnalyticsKey().size(), 32u);
    EXPECT_EQ(AppModel::CloudConfigFile(8), "bubble-cloud.plist");
    EXPECT_EQ(AppModel::CloudConfigFile(11), "bubble-cloud.json");
    EXPECT_FALSE(AppModel::SocialAppID().empty()); // the family's
    EXPECT_EQ(AppModel::Emblem(GameConfig::Halvek), "halvek");

    // None has no entry in the table, so asking for its scenes throws instead of giving an empty
    // name.
    AppModel::setActiveConfig(GameConfig::None);
    EXPECT_THROW(AppModel::HomeScene(), engine::KeyNotFoundError);
    EXPECT_THROW(AppModel::GameScene(GameConfig::None), engine::KeyNotFoundError);
}

TEST_F(AppModelTest, SaysWhatItDoesNotKnow)
{
    // The words are in small letters and the search minds the case, so "Golf" isn't found.
    EXPECT_EQ(messageOf([] { AppModel::GetGameConfigForAppTitle("Golf"); }),
              "Golf not found in AppModel.GameConfigs. Later Bro");

    std::string warning;
    // The listener writes to a local variable and must be removed before that goes out of scope.
    const int listener = engine::Log::message().add(
        [&](const std::string& text, const std::string&, engine::LogType) { warning = text; });
    // A title without a theme file still gets one to use, and the log tells of it.
    EXPECT_EQ(AppModel::ThemeFile(GameConfig::Title20), "klo-theme.json");
    engine::Log::message().remove(listener);
    EXPECT_EQ(warning, "No theme file defined in appmodel for Title20");
}

TEST_F(AppModelTest, TheBuildConfigurationKnowsVersionsAndSplashScreens)
{
    using Version = VarnelBuildConfig::Version;
    VarnelBuildConfig& build = *VarnelBuildConfig::Instance();
    EXPECT_EQ(build.getVersion(GameConfig::Tumbro), (Version{1, 16, 79}));
    build.setVersion(GameConfig::Pawnik, {1, 2, 3});
    EXPECT_EQ(build.getVersion(GameConfig::Pawnik), (Version{1, 2, 3}));
    build.setVersion(GameConfig::Morrin, {1, 2, 3}); // has none
    // Setting a version doesn't create an entry, so the answer stays the default one.
    EXPECT_EQ(build.getVersion(GameConfig::Morrin), Version{});
    // Null stands for a title without a splash screen; test for it before following the pointer.
    EXPECT_EQ(build.getSplashScreenConfig(GameConfig::Rookdash), nullptr);
    EXPECT_EQ(build.getSplashScreenConfig(GameConfig::Golf)->nameSplashPhone, "emblems/golf");
}

TEST_F(AppModelTest, WithoutABuildConfigurationThereIsNoTitle)
{
    VarnelBuildConfig::file = "none.json";
    EXPECT_EQ(VarnelBuildConfig::Instance(), nullptr);
    // The message must name the file, or nobody could tell which one was looked for.
    EXPECT_THAT(messageOf([] { AppModel::ActiveConfig(); }), testing::HasSubstr("none.json"));
    VarnelBuildConfig::file = "build-config.json";
    EXPECT_NE(VarnelBuildConfig::Instance(), nullptr); // it looks again each time
}
