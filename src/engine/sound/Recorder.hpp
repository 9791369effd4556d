// Sound into a file in place of a device, at the frames' pace: a round that nobody has seen can be heard and measured,
// in a fraction of the time it takes.
#pragma once
#include "engine/sound/Mixer.hpp"
#include <fstream>

struct sf_private_tag; // libsndfile's file

namespace engine {

class Recorder {
public:
    explicit Recorder(const std::filesystem::path& file); // NAME.wav; NAME.txt tells what began and ended when
    ~Recorder();
    Recorder(const Recorder&) = delete;

    void follow(const Mixer::Command& command);
    void listen(double seconds);

private:
    static constexpr int rate = 44100;

    ALCdevice* device;
    Mixer mixer;
    sf_private_tag* sound;
    std::ofstream list;
    std::map<int, std::string> names; // of the voices
    double now = 0, heard = 0;        // seconds
};

} // namespace engine
