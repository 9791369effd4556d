// Whoever has nobody to play against meets a house player: a program of known strength. Its scores were truly reached,
// by a simple player with the same rules; content/house-scores.tsv keeps them, and tools/house-scores writes it.
//
// The match code decides on strength and score, so that everybody who plays it has the same to beat.
#pragma once
#include "sdk/Tournament.hpp"
#include <cstdint>
#include <optional>
#include <string>

namespace sdk {

struct HousePlayers {
    static constexpr const char* name = "Computer";
    static constexpr int levels = 5; // a newcomer beats the first, and every second one of the middle

    static int levelOf(std::uint32_t code); // 1 to `levels`; codes that differ in the last digit have the same
    // Nothing if the title isn't played by the house, or not with these rules.
    static std::optional<double> scoreFor(const std::string& title, const Tournament::Rules& rules, std::uint32_t code);
};

} // namespace sdk
