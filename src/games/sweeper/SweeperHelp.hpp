// How the game is explained, and what game and help pages draw alike.
#pragma once
#include "engine/system/Device.hpp"
#include "frame/help/HowToPlay.hpp"

HelpPages sweeperHelp();
HelpPages sweeperScoreGuide();
inline bool hasMouse() { return engine::Device::platform() == engine::Device::desktop; } // there it flags

using engine::operator""_rgb;
inline constexpr engine::Color boardFloor = 0xD8CDB8_rgb;
inline constexpr engine::Color darkCell = 0xF8F1EC_rgb;              // every second one; the others are white
inline constexpr engine::Color pressedCell = Colors::leafRamp.light; // of a number
inline constexpr engine::Color holdTrack = Colors::skyRamp.ink.withAlpha(0.6f), holdFill = Colors::sunRamp.base;
