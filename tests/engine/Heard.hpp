// For tests: what begins and ends to sound meanwhile, a line each: "0.100 play tick".
#pragma once
#include "engine/sound/Audio.hpp"
#include "engine/sound/Recorder.hpp"
#include <fstream>
#include <functional>
#include <sstream>
#include <unistd.h>

inline std::string heardDuring(const std::function<void()>& play)
{
    auto file = std::filesystem::temp_directory_path() / ("heard-" + std::to_string(getpid()) + ".wav");
    engine::recordSound(file);
    play();
    engine::closeSound();
    std::filesystem::remove(file);
    std::stringstream heard;
    heard << std::ifstream(file.replace_extension("txt")).rdbuf();
    std::filesystem::remove(file);
    return heard.str();
}
