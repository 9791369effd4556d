// Sounds on the device. All of it happens in the thread that calls `service`, so that decoding never holds up a frame.
// Games use Audio.hpp.
#pragma once
#include <AL/alc.h>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Mixer {
public:
    struct Command {
        enum class Kind { Play, Adjust, Stop, Pause, Resume, Suspend, Wake } kind;
        int voice = 0; // a number that the caller has chosen
        float gain = 1, pitch = 1;
        std::filesystem::path file = {};
        bool isLooping = false, isStreamed = false;
        double start = 0; // seconds into the sound
        int along = 0;    // or exactly where this voice is, if it sounds: the device has a clock of its own
    };

    // The sliders come set far below full, and this makes up for it. Full ones then ask for more than a device can
    // play, so a limiter stands behind it.
    static constexpr float masterGain = 4.3f;

    explicit Mixer(ALCdevice* device, std::vector<int> attributes = {}); // takes the device over
    ~Mixer();
    Mixer(const Mixer&) = delete;

    void follow(const Command& command, double now); // `now` in seconds, on any steady clock
    void service(double now);                        // fades, feeds the streams, frees what has ended
    bool isIdle() const { return suspendAt < 0 && (voices.empty() || isSuspended); } // no service needed for now

private:
    struct Stream;
    struct Voice {
        int number;
        unsigned source;
        float gain;
        enum { Sounding, Rising, Pausing, Paused, Stopping } state = Sounding;
        double until = 0; // end of the fade
        std::unique_ptr<Stream> stream;
    };
    void play(const Command& command, double now);
    double startOf(const Command& command) const;
    void fade(Voice& voice, decltype(Voice::state) state, double now);
    bool serve(Voice& voice, double now); // false: it has ended
    void release(Voice& voice);
    unsigned bufferOf(const std::filesystem::path& file);

    ALCdevice* device;
    ALCcontext* context;
    std::vector<unsigned> freeSources;
    std::vector<Voice> voices;
    std::map<std::filesystem::path, unsigned> buffers; // 0: can't be read
    double suspendAt = -1;
    bool isSuspended = false;
};

} // namespace engine
