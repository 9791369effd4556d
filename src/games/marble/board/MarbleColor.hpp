// The colours of marbles, and how many runs of each lie on the tracks.
#pragma once
#include "engine/base/Math.hpp"
#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

enum class MarbleColor { yellow, red, green, blue, white }; // white: none yet
inline constexpr std::string_view marbleColorNames[] = {"yellow", "red", "green", "blue", "white"};

struct NamedColor {
    engine::Color color;
    MarbleColor name = MarbleColor::white;
};

struct SetInfo {
    int numSets = 0, maxSetLength = 0; // runs of the colour, and the marbles of the longest
};

// In the order in which the colours were first met: chance picks by it.
class ColorSets {
public:
    std::vector<std::pair<MarbleColor, SetInfo>> sets;

    SetInfo& operator[](MarbleColor color)
    {
        const auto found = std::ranges::find(sets, color, [](const auto& each) { return each.first; });
        return found != sets.end() ? found->second : sets.emplace_back(color, SetInfo{}).second;
    }
    void clear() { sets.clear(); }
};
