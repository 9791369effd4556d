// For tests: what begins and ends to sound meanwhile, a line each: "0.100 play tick".
#pragma once
#include "engine/sound/Audio.hpp"
#include "engine/sound/SoundDevice.hpp"
#include "engine/system/Files.hpp"
#include <functional>
#include <unistd.h>

// Records to a sound file named after the process and returns the text file that is written beside
// it. close() ends the recording, so it must come before the reading.
inline std::string heardDuring(const std::function<void()>& play)
{
    auto file = std::filesystem::temp_directory_path() / ("heard-" + std::to_string(getpid()) + ".wav");
    engine::SoundDevice::get().record(file);
    play();
    engine::SoundDevice::get().close();
    std::filesystem::remove(file);
    // This changes the path itself, so the next line removes the text file.
    const std::string heard = engine::readFile(file.replace_extension("txt"));
    std::filesystem::remove(file);
    return heard;
}

// Matches the beginning of a name: asking for "tick" would count "play ticking" too.
inline int timesPlayed(const std::string& clip, const std::string& heard)
{
    int count = 0;
    for (std::size_t at = 0; (at = heard.find("play " + clip, at)) != heard.npos; at++) count++;
    return count;
}
