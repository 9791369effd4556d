/*
 * Takes the program from its arguments to its exit code. After parsing, run hands over to play,
 * which settles the data folder, the scenes and the title before it opens window and sound. Then
 * one of two loops steps the engine: runInWindow follows the real clock through Pacing, runScript
 * takes the length of each step from the script. Both look for a game chosen in the store between
 * steps and end once the device has a request to quit. Errors travel up as exceptions and become
 * exit codes in run.
 */
#include "app/App.hpp"
#include "app/Events.hpp"
#include "app/Pacing.hpp"
#include "app/Scenes.hpp"
#include "app/Titles.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/draw/Window.hpp"
#include "engine/play/PlayScript.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/SoundDevice.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Store.hpp"
#include "frame/round/TimedGameController.hpp"
#include "sdk/ScriptCommands.hpp"
#include "sdk/StandIn.hpp"
#include <SDL.h>
#include <cstdio>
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
        // mkdtemp writes the real name over the X letters in place, so the pattern is a usable
        // path only after this call.
        if (!mkdtemp(pattern.data())) throw StartError("there is no room for the script's settings in " + pattern);
        folder = pattern;
        engine::writeAtomically(folder / "device-id", "play-script\n");
        engine::setDataFolder(folder);
    }
    // A copy would delete the folder while the other object still uses it.
    PlayFolder(const PlayFolder&) = delete;
    ~PlayFolder()
    {
        // With an error code remove_all reports a failure here rather than by an exception, which
        // would end the program if it left a destructor.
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
        engine::SoundDevice::get().close();
        Window::close();
    }
};

// Without a display pictures are drawn when a script asks for them. Only what cameras leave in targets for later has to
// be drawn when it happens.
void drawOnlyForTargets()
{
    engine::AtPhase(engine::Phase::Draw, [] {
        // One camera with a target is enough to have the whole frame drawn.
        const auto& cameras = engine::visible().cameras;
        Window::setDrawing(
            std::any_of(cameras.begin(), cameras.end(), [](auto* camera) { return bool(camera->target); }));
    });
}

void playFrames(double seconds)
{
    // 0.5 s is more than the third of a second that is played at most: it becomes 4 steps of about
    // 0.083 s, and 0.167 s are dropped.
    const Steps steps = stepsFor(seconds);
    for (int i = 1; i <= steps.count && !Device::quitRequested(); i++) {
        // Only the last step is seen, so the ones that catch up before it aren't drawn.
        Window::setDrawing(i == steps.count);
        engine::step(steps.seconds);
    }
    // Dropped time is not played, but the engine still hears that it has passed.
    if (steps.dropped > 0) engine::addRealTime(steps.dropped);
    Window::present();
}

int refreshRate()
{
    SDL_DisplayMode mode{};
    // 0 tells Pacing that it has to hold the rate by itself, without help from the display.
    const bool waits = SDL_GL_GetSwapInterval() != 0 && SDL_GetCurrentDisplayMode(0, &mode) == 0;
    return waits ? mode.refresh_rate : 0;
}

PlayScript readScript(const fs::path& file)
{
    try {
        return PlayScript::read(file);
    } catch (const PlayScript::Failure& failure) {
        // As a StartError it ends with code 2. A Failure would give 1, which is kept for scripts
        // that began to run.
        throw StartError(failure.what());
    }
}

int runInWindow(Options& options, Events& events)
{
    Pacing pacing;
    while (!Device::quitRequested()) {
        events.takeAll();
        if (events.isAway()) {
            events.waitAway();
            // Otherwise the whole pause would be measured as one long frame.
            pacing.restart();
            continue;
        }
        // Taken once, so that measuring and sleeping agree within a frame even if a step changes
        // the rate.
        const int rate = engine::Time::targetFrameRate();
        playFrames(pacing.measure(Pacing::Clock::now(), rate));
        // May tear down the world and load another game, so it has to stay outside of a step.
        followStore(options);
        std::this_thread::sleep_until(pacing.nextFrame(rate, refreshRate()));
    }
    return *Device::quitRequested();
}

int runScript(PlayScript& script, Options& options, Events& events)
{
    // Due times add up from the start, so a late frame is caught up with and doesn't delay the
    // rest. Without a window nothing waits.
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
    // A script that ran to its end without a request to quit gives 0.
    return Device::quitRequested().value_or(0);
}

int play(Options options)
{
    std::optional<PlayScript> script;
    std::optional<PlayFolder> folder;
    sdk::addScriptCommands();
    // Read before any folder is made, so a bad script leaves nothing behind. A folder given with
    // --data comes before the temporary one.
    if (!options.play.empty()) script = readScript(options.play);
    if (!options.data.empty())
        engine::setDataFolder(options.data);
    else if (script)
        folder.emplace();

    registerScenes();
    enterTitle(options);

    Events events;
    // Declared after the folder and so destroyed before it: sound and window are closed by the
    // time the folder is removed. Events comes before the window because its hints have to be set
    // first.
    const Closing closing;
    if (options.drawing == Options::Drawing::Offscreen) drawOnlyForTargets();
    if (options.drawing != Options::Drawing::None) {
        const bool isShown = options.drawing == Options::Drawing::Window;
        if (!Window::open(isShown ? Window::Kind::Shown : Window::Kind::Offscreen,
                          options.window.value_or(engine::Vec2(0))))
            return 2; // the reason is in the log
        nameWindow(options);
        if (isShown) engine::SoundDevice::get().open();
    }
    engine::step(0);
    const int code = script ? runScript(*script, options, events) : runInWindow(options, events);
    engine::SoundDevice::get().close();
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
        // Stays ahead of the general handler, which could otherwise take a script's failure and
        // turn its 1 into a 2.
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "varnel: %s\n", error.what());
        return 2;
    }
}

} // namespace app
