#include "app/App.hpp"
#include "app/Events.hpp"
#include "app/Pacing.hpp"
#include "app/Scenes.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/ContentCheck.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/draw/Window.hpp"
#include "engine/play/PlayScript.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Store.hpp"
#include "frame/round/TimedGameController.hpp"
#include "sdk/GameStore.hpp"
#include "sdk/MatchDesk.hpp"
#include "sdk/ScriptCommands.hpp"
#include "sdk/StandIn.hpp"
#include <SDL.h>
#include <cstdio>
#include <fmt/format.h>
#include <thread>

namespace app {

namespace fs = std::filesystem;
using engine::Device;
using engine::PlayScript;
using engine::Window;

namespace {

// Settings and scores of a scripted run must neither come from earlier runs nor outlast it.
class PlayFolder {
public:
    PlayFolder()
    {
        std::string pattern = (fs::temp_directory_path() / "varnel-play-XXXXXX").string();
        if (!mkdtemp(pattern.data())) throw StartError("there is no room for the script's settings in " + pattern);
        folder = pattern;
        engine::writeAtomically(folder / "device-id", "play-script\n");
        engine::setDataFolder(folder);
    }
    PlayFolder(const PlayFolder&) = delete;
    ~PlayFolder()
    {
        std::error_code ignored;
        fs::remove_all(folder, ignored);
    }

private:
    fs::path folder;
};

// However the run ends, an error included: what has threads or drivers of its own is closed before statics go.
struct Closing {
    ~Closing()
    {
        engine::closeSound();
        Window::close();
    }
};

// Players hear of what went wrong; crash reports have the rest, too.
class QuietLog : public engine::LogHandler {
    void logFormat(engine::LogType type, const std::string& text) override
    {
        if (type == engine::LogType::Log || type == engine::LogType::Debug)
            engine::Log::message()(text, "", type);
        else
            engine::Log::defaultHandler().logFormat(type, text);
    }
    void logException(const std::exception& error) override { engine::Log::defaultHandler().logException(error); }
};

std::string joined(const std::vector<std::string>& words)
{
    std::string list;
    for (const std::string& word : words) list += (list.empty() ? "" : ", ") + word;
    return list;
}

// Without those for developers.
std::vector<std::string> playableTitles()
{
    constexpr auto trial = AppModel::GameConfig::Title0;
    std::vector<std::string> words;
    for (const auto title : AppModel::GameConfigs())
        if (const auto scenes = AppModel::SceneList(title);
            title != trial && !scenes.empty() && engine::hasScene(scenes.front()))
            words.push_back(AppModel::AppTitle(title));
    std::sort(words.begin(), words.end());
    words.erase(std::unique(words.begin(), words.end()), words.end());
    return words;
}

// A page for developers opens like a title: "gallery".
std::string pageFor(std::string word)
{
    if (!word.empty()) word[0] = char(std::toupper(static_cast<unsigned char>(word[0])));
    return engine::hasScene(word) ? word : "";
}

// Makes the title the running one and returns its first scene.
std::string openTitle(const std::string& word)
{
    if (const std::string page = pageFor(word); !page.empty()) return page;
    if (!word.empty()) {
        const auto titles = AppModel::GetAppTitles();
        if (std::find(titles.begin(), titles.end(), word) == titles.end())
            throw StartError(fmt::format("there is no title '{}'; there are {}", word, joined(playableTitles())));
        AppModel::setActiveConfig(AppModel::GetGameConfigForAppTitle(word));
    }
    const std::string title = AppModel::AppTitle(AppModel::ActiveConfig());
    if (!engine::hasScene(AppModel::HomeScene()))
        throw StartError(
            fmt::format("the title '{}' has no scenes here; there are {}", title, joined(playableTitles())));
    return engine::hasScene("Boot") ? "Boot" : AppModel::HomeScene();
}

std::string chooseScene(const Options& options)
{
    if (options.scene.empty()) return openTitle(options.title);
    if (!engine::hasScene(options.scene)) throw StartError(fmt::format("there is no scene '{}'", options.scene));
    if (!options.title.empty()) openTitle(options.title);
    return options.scene;
}

// Without a display pictures are drawn when a script asks for them. Only what cameras leave in targets for later has to
// be drawn when it happens.
void drawOnlyForTargets()
{
    engine::atPhase(engine::Phase::Draw, [] {
        const auto& cameras = engine::visible().cameras;
        Window::setDrawing(
            std::any_of(cameras.begin(), cameras.end(), [](auto* camera) { return bool(camera->target); }));
    });
}

void playFrames(double seconds)
{
    const Steps steps = stepsFor(seconds);
    for (int i = 1; i <= steps.count && !Device::quitRequested(); i++) {
        Window::setDrawing(i == steps.count);
        engine::step(steps.seconds);
    }
    if (steps.dropped > 0) engine::addRealTime(steps.dropped);
    Window::present();
}

int refreshRate()
{
    SDL_DisplayMode mode{};
    const bool waits = SDL_GL_GetSwapInterval() != 0 && SDL_GetCurrentDisplayMode(0, &mode) == 0;
    return waits ? mode.refresh_rate : 0;
}

PlayScript readScript(const fs::path& file)
{
    try {
        return PlayScript::read(file);
    } catch (const PlayScript::Failure& failure) {
        throw StartError(failure.what());
    }
}

// From its options to its first scene, in a world that has just begun.
void enterTitle(const Options& options)
{
    static QuietLog quiet;
    if (!options.tellsAll) engine::Log::setHandler(&quiet);
    if (!options.play.empty()) PlayScript::fixChance();
    if (options.screen) engine::Screen::fixSize(*options.screen);
    const std::string scene = chooseScene(options);
    const AppModel::GameConfig config = AppModel::ActiveConfig();
    const std::string title = AppModel::AppTitle(config);
    ContentCheck::run(title);
    const auto version = VarnelBuildConfig::Instance()->getVersion(config);
    if (version != VarnelBuildConfig::Version{}) Device::setAppVersion(fmt::format("{}.{}", version[0], version[1]));
    engine::Store::open(title);
    sdk::MatchDesk::instance().open(title);
    engine::setRefuge(AppModel::HomeScene());
    engine::loadScene(scene);
}

void nameWindow(const Options& options)
{
    const AppModel::GameConfig config = AppModel::ActiveConfig();
    const std::string page = pageFor(options.title);
    Window::setTitle(page.empty() ? AppModel::ProductName(config) : page);
    Window::setIcon(AppModel::Emblem(config));
}

// A game chosen in the store begins as if the program had been started with it, in the same window.
void followStore(Options& options)
{
    const std::string title = sdk::GameStore::takeChosen();
    if (title.empty()) return;
    const std::vector<std::string> known = playableTitles();
    if (std::find(known.begin(), known.end(), title) == known.end())
        return engine::Log::error("the store has no game '{}'", title);
    try {
        ContentCheck::run(title);
    } catch (const std::exception& error) {
        return engine::Log::error("{}", error.what());
    }
    engine::Store::save();
    const auto seed = std::uint32_t(engine::Random::cosmetic().value() * 0x1p24f);
    engine::resetWorld(); // all boards, too
    engine::Random::match().setSeed(seed);
    engine::Random::local().setSeed(seed + 1);
    engine::Random::cosmetic().setSeed(seed + 2);
    options.title = title;
    options.scene.clear();
    enterTitle(options);
    nameWindow(options);
    engine::step(0);
}

int runInWindow(Options& options, Events& events)
{
    Pacing pacing;
    while (!Device::quitRequested()) {
        events.takeAll();
        if (events.isAway()) {
            events.waitAway();
            pacing.restart();
            continue;
        }
        const int rate = engine::Time::targetFrameRate();
        playFrames(pacing.measure(Pacing::Clock::now(), rate));
        followStore(options);
        std::this_thread::sleep_until(pacing.nextFrame(rate, refreshRate()));
    }
    return *Device::quitRequested();
}

int runScript(PlayScript& script, Options& options, Events& events)
{
    auto due = Pacing::Clock::now();
    script.run([&](float seconds) {
        if (options.drawing == Options::Drawing::Window) {
            events.takeAll();
            due += std::chrono::duration_cast<Pacing::Clock::duration>(std::chrono::duration<float>(seconds));
            std::this_thread::sleep_until(due);
        }
        engine::step(seconds);
        followStore(options);
        Window::present();
        return !Device::quitRequested();
    });
    return Device::quitRequested().value_or(0);
}

int play(Options options)
{
    std::optional<PlayScript> script;
    std::optional<PlayFolder> folder;
    sdk::addScriptCommands();
    if (!options.play.empty()) script = readScript(options.play);
    if (!options.data.empty())
        engine::setDataFolder(options.data);
    else if (script)
        folder.emplace();

    registerScenes();
    enterTitle(options);

    Events events;
    const Closing closing;
    if (options.drawing == Options::Drawing::Offscreen) drawOnlyForTargets();
    if (options.drawing != Options::Drawing::None) {
        const bool isShown = options.drawing == Options::Drawing::Window;
        if (!Window::open(isShown ? Window::Kind::Shown : Window::Kind::Offscreen,
                          options.window.value_or(engine::Vec2(0))))
            return 2; // the reason is in the log
        nameWindow(options);
        if (isShown) engine::openSound();
    }
    engine::step(0);
    const int code = script ? runScript(*script, options, events) : runInWindow(options, events);
    engine::closeSound();
    Window::setDrawing(false);
    TimedGameController::programEnds();
    engine::Store::save();
    sdk::recordRest();
    return code;
}

} // namespace

int run(std::span<const char* const> arguments)
{
    try {
        const Options options = Options::parse(arguments);
        if (!options.wantsHelp) return play(options);
        std::fputs(Options::help(), stdout);
        return 0;
    } catch (const PlayScript::Failure& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "varnel: %s\n", error.what());
        return 2;
    }
}

} // namespace app
