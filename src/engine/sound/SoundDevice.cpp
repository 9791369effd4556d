/*
 * Passes commands on to a mixer that lives in a thread of its own, or straight to a recorder.
 * `send` appends to a queue under the lock and wakes `run`, which swaps the queue out and works
 * through it unlocked, so that a sender doesn't wait for decoding. `open` does nothing while there
 * is a thread or a recorder, whereas `record` first closes what there is.
 */
#include "engine/sound/SoundDevice.hpp"
#include "engine/base/Log.hpp"
#include <chrono>
#include <cstdlib>
#ifdef __linux__
#include <dlfcn.h>
#endif

namespace engine {

#ifdef __linux__
extern "C" void ignoreMessage(const char*, int, const char*, int, const char*, ...) {}
#endif

// Where there is no sound device, the system's library would write a page about it.
static void quietSystem()
{
#ifdef __linux__
    // Looked up while running, so that the program also starts where this library isn't installed.
    void* const library = ::dlopen("libasound.so.2", RTLD_NOW);
    void* const set = library ? ::dlsym(library, "snd_lib_error_set_handler") : nullptr;
    if (set) reinterpret_cast<int (*)(decltype(&ignoreMessage))>(set)(ignoreMessage);
#endif
}

SoundDevice& SoundDevice::get()
{
    static SoundDevice only;
    return only;
}

void SoundDevice::open()
{
    if (thread.joinable() || recorder) return;
    ::setenv("ALSOFT_LOGLEVEL", "0", 0);
#ifdef __linux__
    ::setenv("ALSOFT_DRIVERS", "pipewire,pulse,alsa", 0); // trying the rarer ones takes megabytes
#endif
    isWanted = true, isDeaf = false;
    thread = std::thread([this] {
        Log::guard([this] { run(); });
        // Reached too when `run` returns early for want of a device. From then on `send` drops
        // commands, which would otherwise pile up in a queue that nobody empties.
        isDeaf = true;
    });
}

void SoundDevice::record(const std::filesystem::path& file)
{
    close();
    recorder = std::make_unique<Recorder>(file);
}

void SoundDevice::close()
{
    recorder.reset();
    if (!thread.joinable()) return;
    {
        const std::lock_guard guard(lock);
        // Changed under the lock, so that it can't fall between the thread's look at the condition
        // and its falling asleep, where the notification would be lost.
        isWanted = false;
    }
    news.notify_one();
    thread.join();
    // The thread has ended, so no lock is needed. Commands left here would otherwise be played
    // after the next `open`.
    commands.clear();
}

void SoundDevice::frame(double seconds)
{
    if (recorder) recorder->listen(seconds);
}

void SoundDevice::send(Mixer::Command command)
{
    if (recorder) return recorder->follow(command);
    if (!thread.joinable() || isDeaf) return;
    {
        const std::lock_guard guard(lock);
        commands.push_back(std::move(command));
    }
    news.notify_one();
}

void SoundDevice::run()
{
    quietSystem();
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device) return void(std::fputs("There is no sound device: everything plays silently\n", stderr));
    Mixer mixer(device);
    std::vector<Mixer::Command> taken;
    std::unique_lock guard(lock);
    while (isWanted) {
        const auto hasNews = [this] { return !commands.empty() || !isWanted; };
        // An idle mixer sleeps until a command comes. Otherwise fades and streams need service, at
        // the latest after 20 ms.
        if (mixer.isIdle())
            news.wait(guard, hasNews);
        else
            news.wait_for(guard, std::chrono::milliseconds(20), hasNews);
        // `taken` is empty here, so the queue starts afresh, and the two vectors keep swapping the
        // memory they have already allocated.
        std::swap(taken, commands);
        guard.unlock();
        const double now = std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
        for (const Mixer::Command& command : taken) mixer.follow(command, now);
        taken.clear();
        mixer.service(now);
        guard.lock();
    }
}

} // namespace engine
