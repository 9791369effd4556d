#include "engine/sound/Audio.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/Recorder.hpp"
#include "engine/system/Files.hpp"
#include <AL/alc.h>
#include <atomic>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <fstream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>
#ifdef __linux__
#include <dlfcn.h>
#endif

namespace engine {

// ---- clips

namespace {

// name, kind ("effect", "series of 5", "loop", "music"), length, role and volume, parted by tabs
std::deque<AudioClip> readClips()
{
    std::deque<AudioClip> clips;
    const auto path = assetPath("sound/index.tsv");
    std::ifstream file(path);
    std::string line;
    std::getline(file, line); // the headings
    while (std::getline(file, line)) {
        std::istringstream cells(line);
        std::string name, kind, length, role, volume;
        for (auto* cell : {&name, &kind, &length, &role, &volume}) std::getline(cells, *cell, '\t');
        const AudioClip clip{name, std::strtof(length.c_str(), nullptr), std::strtof(volume.c_str(), nullptr),
                             kind == "music"};
        int count = 0;
        if (std::sscanf(kind.c_str(), "series of %d", &count) != 1) clips.push_back(clip);
        for (int i = 1; i <= count; i++) {
            clips.push_back(clip);
            clips.back().name += fmt::format("-{:02}", i);
        }
    }
    if (clips.empty()) Log::error("no sounds: {} is missing or empty", path.string());
    return clips;
}
const std::deque<AudioClip>& clips()
{
    static const std::deque<AudioClip> all = readClips();
    return all;
}
std::filesystem::path fileOf(const AudioClip& clip)
{
    return assetPath(std::filesystem::path("sound") / (clip.isMusic ? "music" : "effects") / (clip.name + ".ogg"));
}

} // namespace

const AudioClip* AudioClip::find(std::string_view name)
{
    for (const AudioClip& clip : clips())
        if (clip.name == name) return &clip;
    static std::set<std::string, std::less<>> missed;
    if (missed.emplace(name).second) Log::warning("there is no sound '{}'", name);
    return nullptr;
}

std::vector<const AudioClip*> AudioClip::all()
{
    std::vector<const AudioClip*> every;
    for (const AudioClip& clip : clips()) every.push_back(&clip);
    return every;
}

std::vector<const AudioClip*> AudioClip::series(std::string_view stem)
{
    std::vector<const AudioClip*> found;
    for (const AudioClip& clip : clips())
        if (clip.name == fmt::format("{}-{:02}", stem, found.size() + 1)) found.push_back(&clip);
    if (found.empty()) Log::warning("there is no series of sounds '{}'", stem);
    return found;
}

// ---- the device's thread

namespace {

#ifdef __linux__
extern "C" void ignoreMessage(const char*, int, const char*, int, const char*, ...) {}
#endif

// Where there is no sound device, the system's library would write a page about it.
void quietSystem()
{
#ifdef __linux__
    void* const library = ::dlopen("libasound.so.2", RTLD_NOW);
    void* const set = library ? ::dlsym(library, "snd_lib_error_set_handler") : nullptr;
    if (set) reinterpret_cast<int (*)(decltype(&ignoreMessage))>(set)(ignoreMessage);
#endif
}

class Player {
public:
    static Player& get()
    {
        static Player only;
        return only;
    }
    ~Player() { close(); }

    void open()
    {
        if (thread.joinable() || recorder) return;
        ::setenv("ALSOFT_LOGLEVEL", "0", 0);
#ifdef __linux__
        ::setenv("ALSOFT_DRIVERS", "pipewire,pulse,alsa", 0); // trying the rarer ones takes megabytes
#endif
        isWanted = true, isDeaf = false;
        thread = std::thread([this] {
            Log::guard([this] { run(); });
            isDeaf = true;
        });
    }
    void record(const std::filesystem::path& file)
    {
        close();
        recorder = std::make_unique<Recorder>(file);
    }
    void close()
    {
        recorder.reset();
        if (!thread.joinable()) return;
        {
            const std::lock_guard guard(lock);
            isWanted = false;
        }
        news.notify_one();
        thread.join();
        commands.clear();
    }
    void frame(double seconds)
    {
        if (recorder) recorder->listen(seconds);
    }
    void send(Mixer::Command command)
    {
        if (recorder) return recorder->follow(command);
        if (!thread.joinable() || isDeaf) return;
        {
            const std::lock_guard guard(lock);
            commands.push_back(std::move(command));
        }
        news.notify_one();
    }
    std::atomic<bool> isDeaf{false}; // no device, or it failed

private:
    void run()
    {
        quietSystem();
        ALCdevice* device = alcOpenDevice(nullptr);
        if (!device) return void(std::fputs("There is no sound device: everything plays silently\n", stderr));
        Mixer mixer(device);
        std::vector<Mixer::Command> taken;
        std::unique_lock guard(lock);
        while (isWanted) {
            const auto hasNews = [this] { return !commands.empty() || !isWanted; };
            if (mixer.isIdle())
                news.wait(guard, hasNews);
            else
                news.wait_for(guard, std::chrono::milliseconds(20), hasNews);
            std::swap(taken, commands);
            guard.unlock();
            const double now =
                std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
            for (const Mixer::Command& command : taken) mixer.follow(command, now);
            taken.clear();
            mixer.service(now);
            guard.lock();
        }
    }

    std::unique_ptr<Recorder> recorder; // in place of the thread
    std::thread thread;
    std::mutex lock;
    std::condition_variable news;
    std::vector<Mixer::Command> commands;
    bool isWanted = false;
};

using Kind = Mixer::Command::Kind;

} // namespace

float loudnessOf(float control) { return 1 - std::sqrt(1 - clamp01(control * control)); }

void openSound() { Player::get().open(); }
void recordSound(const std::filesystem::path& file) { Player::get().record(file); }
void closeSound() { Player::get().close(); }

// ---- sources

// Sound goes on while the game's time stands still, and rests while no frames run.
struct DelayedSounds {
    static inline double clock = 0;
    static inline std::vector<Ref<AudioSource>> waiting;
    static inline bool isAway = false;

    static void advance()
    {
        if (std::exchange(isAway, false)) Player::get().send({.kind = Kind::Wake}); // frames run again
        clock += Time::unscaledDelta();
        Player::get().frame(Time::unscaledDelta());
        std::erase_if(waiting, [](const Ref<AudioSource>& source) {
            if (!source || source->playback->state != AudioSource::State::Waiting) return true;
            if (source->playback->since > clock) return false;
            source->begin();
            return true;
        });
    }
    static void reset() { clock = 0, waiting.clear(); }
};

namespace {
const AtPhase advances(Phase::Physics, DelayedSounds::advance);
const AtReset forgets(DelayedSounds::reset);
int lastVoice = 0;
} // namespace

double AudioSource::position() const
{
    const Playback& now = playback;
    if (now.state != State::Playing) return now.position;
    return now.position + (DelayedSounds::clock - now.since) * std::max(speed, 0.f);
}

bool AudioSource::isPlaying() const
{
    const Playback& now = playback;
    if (now.state == State::Waiting) return true;
    return now.state == State::Playing && clip && (isLooping || position() < clip->length);
}

void AudioSource::begin()
{
    if (!clip) return void(playback = Playback{}); // taken away since it was asked for
    double start = 0;
    int along = 0;
    if (continues && continues->isPlaying() && continues->playback->state == State::Playing) {
        start = std::fmod(continues->position(), continues->clip->length);
        along = continues->playback->voice;
    }
    playback = Playback{State::Playing, start, DelayedSounds::clock, ++lastVoice};
    Player::get().send({.kind = Kind::Play,
                        .voice = lastVoice,
                        .gain = loudness * authoredVolume,
                        .pitch = speed,
                        .file = fileOf(*clip),
                        .isLooping = isLooping,
                        .isStreamed = clip->isMusic,
                        .start = start,
                        .along = along});
}

void AudioSource::play()
{
    if (playback->state == State::Paused) return unpause();
    const bool hasJustBegun = playback->state == State::Playing && position() <= 0;
    if (hasJustBegun) return; // a dozen calls in a frame are one sound, not one that is a dozen times as loud
    stop();
    if (clip && isActiveAndEnabled()) begin();
}

void AudioSource::playDelayed(float seconds)
{
    stop();
    if (!clip || !isActiveAndEnabled()) return;
    playback = Playback{State::Waiting, 0, DelayedSounds::clock + seconds};
    DelayedSounds::waiting.emplace_back(*this);
}

void AudioSource::stop()
{
    if (playback->voice) Player::get().send({.kind = Kind::Stop, .voice = playback->voice});
    playback = Playback{};
}

// What is over in a moment may ring out, or nobody would hear the button that leaves a scene.
void AudioSource::disabled()
{
    constexpr double moment = 0.6;
    const bool isNearlyOver =
        playback->state == State::Playing && clip && !isLooping && clip->length - position() < moment;
    if (!isNearlyOver) return stop();
    playback = Playback{};
}

void AudioSource::pause()
{
    if (!isPlaying()) return;
    if (playback->voice) Player::get().send({.kind = Kind::Pause, .voice = playback->voice});
    playback = Playback{State::Paused, position(), 0, playback->voice};
}

void AudioSource::unpause()
{
    if (playback->state != State::Paused) return;
    if (!playback->voice) return begin(); // it was paused before its delayed start
    playback->state = State::Playing;
    playback->since = DelayedSounds::clock;
    Player::get().send({.kind = Kind::Resume, .voice = playback->voice});
}

void AudioSource::adjust()
{
    if (playback->voice && clip)
        Player::get().send(
            {.kind = Kind::Adjust, .voice = playback->voice, .gain = loudness * authoredVolume, .pitch = speed});
}

void AudioSource::setVolume(float volume)
{
    if (volume == loudness) return;
    loudness = volume;
    adjust();
}

void AudioSource::setPitch(float pitch)
{
    if (pitch == speed) return;
    if (playback->state == State::Playing) {
        playback->position = position();
        playback->since = DelayedSounds::clock;
    }
    speed = pitch;
    adjust();
}

void AudioSource::appPaused(bool isPaused)
{
    if (isPaused && !std::exchange(DelayedSounds::isAway, true)) Player::get().send({.kind = Kind::Suspend});
}

void AudioSource::describe(Description& description) const
{
    description("clip", clip ? clip->name : "");
    description("isPlaying", isPlaying());
    description("volume", loudness);
}

} // namespace engine
