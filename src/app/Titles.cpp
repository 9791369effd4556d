/*
 * Decides which title runs and which scene comes first, and readies what belongs to that title.
 * enterTitle does this at the start and again when followStore finds that another game was chosen.
 * The active configuration has to be settled first, since names, version, store and match desk all
 * follow from it, and the scene is loaded last. nameWindow is separate because at the start the
 * window opens only after the title is entered.
 */
#include "app/Titles.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/ContentCheck.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Window.hpp"
#include "engine/play/PlayScript.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Store.hpp"
#include "sdk/Cloud.hpp"
#include "sdk/GameStore.hpp"
#include "sdk/MatchDesk.hpp"
#include <fmt/format.h>
#include <set>

namespace app {

using engine::Window;

namespace {

// Players hear of what went wrong; crash reports have the rest, too.
class QuietLog : public engine::LogHandler {
    void logFormat(engine::LogType type, const std::string& text) override
    {
        // Plain and debug lines go to message() alone and pass the default handler by.
        if (type == engine::LogType::Log || type == engine::LogType::Debug)
            engine::Log::message()(text, "", type);
        else
            engine::Log::defaultHandler().logFormat(type, text);
    }
    void logException(const std::exception& error) override { engine::Log::defaultHandler().logException(error); }
};

// Without those for developers.
std::set<std::string> playableTitles()
{
    constexpr auto trial = AppModel::GameConfig::Title0;
    // A title counts only if its first scene is registered. The set puts the words in alphabetical
    // order for the error texts.
    std::set<std::string> words;
    for (const auto title : AppModel::GameConfigs())
        if (const auto scenes = AppModel::SceneList(title);
            title != trial && !scenes.empty() && engine::hasScene(scenes.front()))
            words.insert(AppModel::AppTitle(title));
    return words;
}

// A page for developers opens like a title: "gallery".
std::string pageFor(std::string word)
{
    // toupper is undefined for negative values, which a plain char can have; hence the cast.
    if (!word.empty()) word[0] = char(std::toupper(static_cast<unsigned char>(word[0])));
    return engine::hasScene(word) ? word : "";
}

// Makes the title the running one and returns its first scene.
std::string openTitle(const std::string& word)
{
    // Pages come before titles, and opening one leaves the active configuration as it was.
    if (const std::string page = pageFor(word); !page.empty()) return page;
    if (!word.empty()) {
        const auto titles = AppModel::GetAppTitles();
        if (std::find(titles.begin(), titles.end(), word) == titles.end())
            throw StartError(
                fmt::format("there is no title '{}'; there are {}", word, fmt::join(playableTitles(), ", ")));
        AppModel::setActiveConfig(AppModel::GetGameConfigForAppTitle(word));
    }
    const std::string title = AppModel::AppTitle(AppModel::ActiveConfig());
    // A title can be known by its word and still have no home scene registered.
    if (!engine::hasScene(AppModel::HomeScene()))
        throw StartError(
            fmt::format("the title '{}' has no scenes here; there are {}", title, fmt::join(playableTitles(), ", ")));
    return engine::hasScene("Boot") ? "Boot" : AppModel::HomeScene();
}

std::string chooseScene(const Options& options)
{
    if (options.scene.empty()) return openTitle(options.title);
    if (!engine::hasScene(options.scene)) throw StartError(fmt::format("there is no scene '{}'", options.scene));
    // Called only to make the title the active one; the scene that it returns gives way to the one
    // asked for.
    if (!options.title.empty()) openTitle(options.title);
    return options.scene;
}

} // namespace

void enterTitle(const Options& options)
{
    // Static, because the log keeps using the handler after this function has returned.
    static QuietLog quiet;
    if (!options.tellsAll) engine::Log::setHandler(&quiet);
    if (!options.play.empty()) engine::PlayScript::fixChance();
    if (options.screen) engine::Screen::fixSize(*options.screen);
    // May change the active configuration, so the configuration is read only afterwards.
    const std::string scene = chooseScene(options);
    const AppModel::GameConfig config = AppModel::ActiveConfig();
    const std::string title = AppModel::AppTitle(config);
    ContentCheck::run(title);
    const auto version = VarnelBuildConfig::Instance()->getVersion(config);
    // A version of all zeros means that none is configured, and the device keeps its own. 2 and 5
    // become "2.5".
    if (version != VarnelBuildConfig::Version{})
        engine::Device::setAppVersion(fmt::format("{}.{}", version[0], version[1]));
    engine::Store::open(title);
    sdk::MatchDesk::instance().open(title);
    sdk::CloudStandIn::instance().appTitle = title;
    engine::setRefuge(AppModel::HomeScene());
    // Store and match desk are already open for this title when its first scene is asked for.
    engine::loadScene(scene);
}

void nameWindow(const Options& options)
{
    const AppModel::GameConfig config = AppModel::ActiveConfig();
    const std::string page = pageFor(options.title);
    Window::setTitle(page.empty() ? AppModel::ProductName(config) : page);
    Window::setIcon("emblems/" + AppModel::Emblem(config));
}

void followStore(Options& options)
{
    const std::string title = sdk::GameStore::takeChosen();
    // The usual case: nothing was chosen since the last frame.
    if (title.empty()) return;
    if (!playableTitles().contains(title)) return engine::Log::error("the store has no game '{}'", title);
    try {
        // Checked while the old game still stands, so a failure is only logged and that game goes
        // on.
        ContentCheck::run(title);
    } catch (const std::exception& error) {
        return engine::Log::error("{}", error.what());
    }
    // Has to come before enterTitle, which opens the store of the new title.
    engine::Store::save();
    // Drawn before the world is reset. A value of 0.5 gives the seed 8388608; the three generators
    // then get neighbouring seeds, so that they don't run in step.
    const auto seed = std::uint32_t(engine::Random::cosmetic().value() * 0x1p24f);
    engine::resetWorld(); // all boards, too
    engine::Random::match().setSeed(seed);
    engine::Random::local().setSeed(seed + 1);
    engine::Random::cosmetic().setSeed(seed + 2);
    // The choice replaces the start options, so that enterTitle and nameWindow work as at the
    // start. A scene left over from --scene would otherwise be opened again in place of the game's
    // own.
    options.title = title;
    options.scene.clear();
    enterTitle(options);
    nameWindow(options);
    engine::step(0);
}

} // namespace app
