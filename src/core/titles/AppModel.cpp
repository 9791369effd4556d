/*
 * Answers questions about titles, such as names, scenes and icons, from tables read out of
 * titles.json. The first lookup reads the file, checks it against the program's own list of titles
 * and builds one row per title for each of the two stores; later lookups only index into them. The
 * active title lives in the build configuration and can be switched at run time, so functions that
 * rely on it throw when that configuration is missing.
 */
#include "core/titles/AppModel.hpp"
#include "core/titles/Content.hpp"
#include "core/titles/ServicesSettings.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include <filesystem>

namespace AppModel {
namespace {

constexpr int iPhone = 8, android = 11;

// An entry's position is its GameConfig number, so Tumbro is 4 and Golf is 12. The rows of
// titles.json must follow the same order, and inserting an entry renumbers the titles after it.
constexpr const char* names[] = {
    "Title0",   "Title1",    "Title2",  "Title3",     "Tumbro",  "Title5",    "Title6",  "Halvek",  "Morrin",
    "Bubble",   "Title10",   "Title11", "Golf",       "Pipe",    "Title14",   "Title15", "Title16", "Title17",
    "Title18",  "Title19",   "Title20", "Backgammon", "Title22", "MatchGame", "Marble",  "Sweeper", "Pawnik",
    "Rookdash", "MergeGame", "Title29", "Oddwick",    "Title31", "Title32",   "Title33", "Title34", "Title35"};
constexpr int titleCount = int(std::size(names));

using Table = std::vector<GameConfigData>; // by the title's number

// What the file says once for a store holds for all its titles: {title} stands for the title word, {icon} for the
// emblem.
std::string filled(std::string pattern, const std::string& title, const std::string& emblem)
{
    const auto replace = [&](const std::string& mark, const std::string& text) {
        // Searches from the start again after each replacement until the mark is gone, so the text
        // must not contain the mark itself. The pattern x.{title}.{title} with Golf becomes
        // x.Golf.Golf.
        for (std::size_t at; (at = pattern.find(mark)) != std::string::npos;) pattern.replace(at, mark.size(), text);
    };
    replace("{title}", title);
    replace("{icon}", emblem);
    return pattern;
}

GameConfigData readRow(const Content& title, const Content& store)
{
    GameConfigData row;
    row._appTitle = title["appTitle"].text();
    const std::string& word = row._appTitle;
    row._accent = title.get("accent", "");
    row._isLight = title.get("light", false);
    // With no emblem given, a title with an accent uses its title word; one without an accent gets
    // none, and so no app icon either.
    const std::string emblem = title.get("emblem", row._accent.empty() ? "" : word.c_str());
    // A title may differ from its store's pattern.
    const Content own = title.has(store["name"].text()) ? title[store["name"].text()] : title;
    // Looks in the title's part, then in the store's, then settles for empty. If the title has a
    // section named after the store, its top-level keys are passed over here.
    const auto text = [&](const char* key) { return filled(own.get(key, store.get(key, "").c_str()), word, emblem); };

    row._productName = title["productName"].text();
    row._gameId = title["gameId"].integer();
    row._appId = text("appId");
    row._socialAppId = text("socialAppId");
    row._platform = store["platform"].integer();
    row._bundleId = text("bundleId");
    row._entitlementsFile = text("entitlementsFile");
    // The first list found wins whole: a title's own domains replace the store's rather than
    // adding to them.
    for (const Content& from : {own, store}) {
        if (!from.has("assocDomains")) continue;
        for (const std::string& domain : from["assocDomains"].texts())
            row._assocDomains.push_back(filled(domain, word, emblem));
        break;
    }
    row._merchantId = text("merchantId");
    row._isLandscape = title.get("landscape", false);
    row._appIcon = emblem.empty() ? "" : text("appIcon");
    row._themeFile = title.get("themeFile", "");
    row._cloudConfigFile = text("cloudConfigFile");
    row._sceneList = title["scenes"].texts();
    row._analyticsKey = ServicesSettings::instance().analyticsKey(word);
    row._achievementsEnabled = title.get("achievements", false);
    return row;
}

const Table& table(int platform)
{
    struct Tables {
        Table _iosGameConfigData, _androidGameConfigData;
    };
    // Read once, on the first lookup. If reading throws, the static stays uninitialized and the
    // next lookup tries again.
    static const Tables both = [] {
        const Content file = Content::load("titles.json");
        const std::vector<Content> titles = file["titles"].items();
        if (int(titles.size()) != titleCount) file["titles"].fail("expected one row for each title of the program");
        Tables read;
        for (int i = 0; i < titleCount; i++) {
            const Content& title = titles[std::size_t(i)];
            // Rows are found by position alone, so a row out of order would give one title the
            // data of another.
            if (title["title"].text() != names[i]) title["title"].fail("expected " + std::string(names[i]));
            read._iosGameConfigData.push_back(readRow(title, file["ios"]));
            read._androidGameConfigData.push_back(readRow(title, file["android"]));
        }
        return read;
    }();
    // Any platform but iPhone gets the Android rows.
    return platform == iPhone ? both._iosGameConfigData : both._androidGameConfigData;
}

const GameConfigData& row(GameConfig title, int platform = iPhone)
{
    const int number = int(title);
    if (number < 0 || number >= titleCount)
        throw engine::KeyNotFoundError("The title table has no row for " + name(title));
    return table(platform)[std::size_t(number)];
}

// Reads the iPhone rows, so texts that differ by store, such as the merchant id, are the iPhone
// store's.
const GameConfigData& activeRow() { return row(ActiveConfig()); }

VarnelBuildConfig& build()
{
    if (VarnelBuildConfig* config = VarnelBuildConfig::Instance()) return *config;
    throw engine::Error("No title to run: the build configuration content/" + *VarnelBuildConfig::file + " is missing");
}

} // namespace

GameConfig ActiveConfig() { return build().ActiveConfig; }
// Writes to the shared build configuration, so later calls for the active title follow at once.
// The number isn't checked here but by the next row lookup.
void setActiveConfig(GameConfig title) { build().ActiveConfig = title; }
bool TourneyEnabled() { return build().TourneyEnabled; }
Environment TourneyEnvironment() { return build().TourneyEnvironment; }

int GameID() { return activeRow()._gameId; }

std::string SocialAppID()
{
    const std::string& own = activeRow()._socialAppId;
    return own.empty() ? ServicesSettings::instance().defaultSocialAppId : own;
}

// The references handed out here point into the static tables, so they stay valid after the active
// title changes.
const std::string& EntitlementsFile() { return activeRow()._entitlementsFile; }
const std::vector<std::string>& AssociatedDomains() { return activeRow()._assocDomains; }
const std::string& MerchantID() { return activeRow()._merchantId; }
const std::string& AnalyticsKey() { return activeRow()._analyticsKey; }
// The scene list holds the home scene first and the game scene second; at() throws
// std::out_of_range if the list is too short.
const std::string& HomeScene() { return activeRow()._sceneList.at(0); }
const std::string& CloudConfigFile(int platform) { return row(ActiveConfig(), platform)._cloudConfigFile; }

bool AchievementsEnabled()
{
    return TourneyEnvironment() != Environment::Production && activeRow()._achievementsEnabled;
}

const std::string& GameScene(GameConfig title) { return row(title)._sceneList.at(1); }
std::vector<std::string> SceneList(GameConfig title) { return row(title)._sceneList; }
const std::string& AppTitle(GameConfig title) { return row(title)._appTitle; }
const std::string& ProductName(GameConfig title) { return row(title)._productName; }
bool OrientationLandscape(GameConfig title) { return row(title)._isLandscape; }
const std::string& AppIcon(GameConfig title, bool iOS) { return row(title, iOS ? iPhone : android)._appIcon; }
// Taken from the file name of the iOS icon: icons/Golf.png would give Golf, and a title without an
// icon gives an empty string.
std::string Emblem(GameConfig title) { return std::filesystem::path(AppIcon(title, true)).stem().string(); }

const std::string& Accent(GameConfig title) { return row(title)._accent; }
bool IsLight(GameConfig title) { return row(title)._isLight; }

std::string ThemeFile(GameConfig title)
{
    const std::string& file = row(title)._themeFile;
    if (!file.empty()) return file;
    engine::Log::warning("No theme file defined in appmodel for {0}", name(title));
    return "klo-theme.json";
}

std::vector<GameConfig> GameConfigs()
{
    std::vector<GameConfig> all;
    for (int i = 0; i < titleCount; i++) all.push_back(GameConfig(i));
    return all;
}

std::vector<std::string> GetAppTitles()
{
    std::vector<std::string> all;
    // Same order as GameConfigs(), so a title's position in this list is its number.
    for (const GameConfigData& each : table(iPhone)) all.push_back(each._appTitle);
    return all;
}

GameConfig GetGameConfigForAppTitle(const std::string& appTitle)
{
    // Compares exactly, case included, and the first match wins if two titles share a word.
    for (GameConfig title : GameConfigs())
        if (AppTitle(title) == appTitle) return title;
    throw engine::Error(appTitle + " not found in AppModel.GameConfigs. Later Bro");
}

std::string name(GameConfig title)
{
    // Has to cope with numbers outside the table, because row() builds its error message with it:
    // 12 gives Golf, -1 gives None and 40 gives 40.
    const int number = int(title);
    return number >= 0 && number < titleCount ? names[number] : number == -1 ? "None" : std::to_string(number);
}

void reportEnums()
{
    for (int i = 0; i < titleCount; i++) engine::Log::info("App {0} = {1}", names[i], i);
    engine::Log::info("App {0} = {1}", name(GameConfig::None), int(GameConfig::None));
}

} // namespace AppModel
