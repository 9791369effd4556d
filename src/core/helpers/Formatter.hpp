// Numbers and durations as display text. Never follows the machine's locale: 1,234.5 everywhere.
// Clock texts are short enough to live inside the std::string, so a label refreshed every frame allocates nothing.
#pragma once
#include "engine/base/Math.hpp"
#include <string>

namespace Formatter {

std::string commaSep(int value);                      // 1,234,567
std::string commaSep(float value, int places);        // 7 significant digits, halves away from zero
std::string commaSep(engine::Vec2 value, int places); // [1.50,2.00]
std::string commaSep(engine::Vec3 value, int places);
std::string padLeft(int value, int zeros); // 0001,234 for (1234, 8)

// Short forms: 1.5 k, 12 M, 2.1 B; the float form has no blank before the letter. `zero` stands for 0.
std::string brief(int value, const std::string& zero = "0");
std::string brief(float value, const std::string& zero = "0");

// 1:02:05, or "1 hour, 2 minutes, 5 seconds" if `verbose`. Under a minute "05", with `forceMins` "0:05".
std::string asTime(float seconds, bool forceMins = false, bool verbose = false, int secondsPlaces = 0);

// The round clock, m:ss. The numbered names are the same clock.
std::string asGameTime(int seconds);
inline std::string asGameTime2(int seconds) { return asGameTime(seconds); }
inline std::string asGameTime3(int seconds) { return asGameTime(seconds); }
inline std::string asGameTime4(int seconds) { return asGameTime(seconds); }
inline std::string asGameTime5(int seconds) { return asGameTime(seconds); }

// A text to build others in, kept for reuse. getStringBuilder() empties it first.
std::string& stringBuilder();
std::string& getStringBuilder();

} // namespace Formatter
