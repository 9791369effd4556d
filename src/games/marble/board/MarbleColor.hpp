// The colours of marbles, and how many runs of each lie on the tracks.
#pragma once
#include "engine/base/Math.hpp"
#include <string_view>
#include <vector>

enum class MarbleColor { yellow, red, green, blue, white }; // white: none yet
inline constexpr std::string_view marbleColorNames[] = {"yellow", "red", "green", "blue", "white"};

struct NamedColor {
    engine::Color color;
    MarbleColor name = MarbleColor::white;
};

struct SetInfo {
    MarbleColor color;
    int numSets = 0, maxSetLength = 0; // runs of the colour, and the marbles of the longest
};
using ColorSets = std::vector<SetInfo>; // in the order in which the colours were first met: chance picks by it
