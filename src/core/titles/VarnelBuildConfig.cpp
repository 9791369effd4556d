/*
 * Keeps the build's settings in one object for the whole process. A table ties titles to their
 * names in the JSON file and to a version. The constructor fills the versions from that table,
 * then Instance lays the file's values over the defaults and caches the outcome. The pointer it
 * returns isn't const, so later callers see what one caller changes.
 */
#include "core/titles/VarnelBuildConfig.hpp"
#include "core/titles/Content.hpp"
#include "engine/scene/World.hpp"
#include <memory>

using AppModel::GameConfig;

namespace {

struct Fields {
    GameConfig title;
    // The key in the file, which needn't match the title's member name: Pawnik stands under
    // "versionChess".
    const char* version;
    // Holds unless the file has a version for the title.
    VarnelBuildConfig::Version released;
    const char* splash; // none for some
};

// The names under which the file holds each title's version and splash screen.
constexpr Fields fields[] = {
    {GameConfig::Bubble, "versionBubble", {1, 15, 62}, "splashConfigBubble"},
    {GameConfig::Tumbro, "versionTumbro", {1, 16, 79}, "splashConfigTumbro"},
    {GameConfig::Golf, "versionGolf", {1, 8, 38}, "splashConfigGolf"},
    {GameConfig::Pipe, "versionPipe", {1, 11, 50}, "splashConfigPipe"},
    {GameConfig::Halvek, "versionHalvek", {1, 8, 25}, "splashConfigHalvek"},
    {GameConfig::Backgammon, "versionBackgammon", {1, 0, 1}, "splashConfigBackgammon"},
    {GameConfig::MatchGame, "versionMatchGame", {1, 0, 1}, "splashConfigMatchGame"},
    {GameConfig::Title22, "versionTitle22", {1, 0, 1}, "splashConfigTitle22"},
    {GameConfig::Marble, "versionMarble", {0, 0, 1}, "splashConfigMarble"},
    {GameConfig::Sweeper, "versionSweeper", {0, 0, 1}, "splashConfigSweeper"},
    {GameConfig::Pawnik, "versionChess", {0, 0, 1}, "splashConfigPawnik"},
    {GameConfig::Rookdash, "versionRookdash", {0, 0, 1}, nullptr},
    {GameConfig::MergeGame, "versionMergeGame", {1, 0, 1}, "splashConfigMergeGame"},
    {GameConfig::Oddwick, "versionOddwick", {1, 0, 1}, "splashConfigOddwick"},
    {GameConfig::Title0, "versionTitle0", {1, 0, 1}, "splashConfigTitle0"},
    {GameConfig::Title1, "versionTitle1", {1, 0, 1}, "splashConfigTitle1"},
    {GameConfig::Title2, "versionTitle2", {1, 0, 1}, "splashConfigTitle2"},
    {GameConfig::Title3, "versionTitle3", {1, 0, 1}, "splashConfigTitle3"},
    {GameConfig::Title5, "versionTitle5", {1, 0, 1}, "splashConfigTitle5"},
    {GameConfig::Title6, "versionTitle6", {1, 0, 1}, "splashConfigTitle6"},
    {GameConfig::Title10, "versionTitle10", {1, 0, 1}, "splashConfigTitle10"},
    {GameConfig::Title11, "versionTitle11", {1, 0, 1}, "splashConfigTitle11"},
    {GameConfig::Title14, "versionTitle14", {1, 0, 1}, "splashConfigTitle14"},
    {GameConfig::Title15, "versionTitle15", {1, 0, 1}, "splashConfigTitle15"},
    {GameConfig::Title16, "versionTitle16", {1, 0, 1}, "splashConfigTitle16"},
};

// Compares with the member names that AppModel::name gives, so the file has to spell them exactly,
// capitals included. No return follows the loop because fail doesn't return.
GameConfig readTitle(const Content& value)
{
    for (GameConfig title : AppModel::GameConfigs())
        if (AppModel::name(title) == value.text()) return title;
    value.fail("'" + value.text() + "' is no title");
}

VarnelBuildConfig::Version readVersion(const Content& value)
{
    const std::vector<Content> parts = value.items();
    // Checked before the parts are indexed; a version is a list such as [1, 16, 79].
    if (parts.size() != 3) value.fail("expected three numbers");
    return {parts[0].integer(), parts[1].integer(), parts[2].integer()};
}

SplashScreenConfig readSplash(const Content& value)
{
    SplashScreenConfig splash;
    // The fresh object supplies the default, so a splash screen may leave out its colour.
    splash.color = value.get("color", splash.color);
    splash.nameSplashPhone = value.get("nameSplashPhone", "white");
    splash.nameSplashTablet = value.get("nameSplashTablet", "white");
    return splash;
}

} // namespace

VarnelBuildConfig::VarnelBuildConfig()
{
    // Titles outside the table get no entry. Title20, the default ActiveConfig, is one of them, so
    // its version reads 0, 0, 0.
    for (const Fields& each : fields) versions[each.title] = each.released;
}

VarnelBuildConfig* VarnelBuildConfig::Instance()
{
    static engine::Static<std::shared_ptr<VarnelBuildConfig>> cached;
    if (*cached) return cached->get();
    if (!Content::exists(file)) return nullptr;

    const Content content = Content::load(file);
    // Filled as a local and cached only at the end. If a value is refused on the way, nothing half
    // read is kept and the next call starts anew.
    VarnelBuildConfig read;
    read.TourneyEnabled = content.get("TourneyEnabled", read.TourneyEnabled);
    if (content.has("TourneyEnvironment")) {
        const std::string environment = content["TourneyEnvironment"].text();
        // Production needs no assignment, as it is the default; any other word is refused.
        if (environment == "Sandbox")
            read.TourneyEnvironment = AppModel::Environment::Sandbox;
        else if (environment != "Production")
            content["TourneyEnvironment"].fail("expected Sandbox or Production");
    }
    if (content.has("ActiveConfig")) read.ActiveConfig = readTitle(content["ActiveConfig"]);
    // Keys that the file lacks leave the constructor's versions in place, so the file may list
    // just the titles it changes.
    for (const Fields& each : fields) {
        if (content.has(each.version)) read.versions[each.title] = readVersion(content[each.version]);
        // The pointer is tested first because Rookdash has none, and a string_view can't be made
        // from null.
        if (each.splash && content.has(each.splash)) read.splashScreens[each.title] = readSplash(content[each.splash]);
    }
    cached = std::make_shared<VarnelBuildConfig>(std::move(read));
    return cached->get();
}

VarnelBuildConfig::Version VarnelBuildConfig::getVersion(GameConfig which) const
{
    const auto found = versions.find(which);
    return found == versions.end() ? Version{} : found->second;
}

void VarnelBuildConfig::setVersion(GameConfig which, Version version)
{
    const auto found = versions.find(which);
    // Changes existing entries only: for a title without a version the call does nothing.
    if (found != versions.end()) found->second = version;
}

const SplashScreenConfig* VarnelBuildConfig::getSplashScreenConfig(GameConfig which) const
{
    const auto found = splashScreens.find(which);
    // Points into the map, so it is valid as long as this object keeps the entry.
    return found == splashScreens.end() ? nullptr : &found->second;
}
