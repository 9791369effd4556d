// Where the sounds go: to the device, in a thread of its own, or into a file. Without either everything plays silently.
#pragma once
#include "engine/sound/Recorder.hpp"
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {

class SoundDevice {
public:
    static SoundDevice& get();
    ~SoundDevice() { close(); }

    void open();
    void record(const std::filesystem::path& file); // from now on, until it is closed
    void close();

    void send(Mixer::Command command);
    void frame(double seconds); // a frame has been played: a recording follows its clock

private:
    void run();

    std::unique_ptr<Recorder> recorder; // in place of the thread
    std::thread thread;
    std::mutex lock;
    std::condition_variable news;
    std::vector<Mixer::Command> commands;
    bool isWanted = false;
    std::atomic<bool> isDeaf{false}; // no device, or it failed
};

} // namespace engine
