/*
 * Finds a house player's score for a match in a table of scores. The code without its last digit
 * gives the level, the level gives a slice of the sorted row, and the whole code picks one score
 * from that slice.
 */
#include "sdk/HousePlayers.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/system/Files.hpp"
#include <sstream>
#include <vector>

namespace sdk {

namespace {

constexpr const char* houseFile = "content/house-scores.tsv";

// "RoundTime=60 Version=1.0", as the table writes them; "-" for none.
std::string wordsOf(const Tournament::Rules& rules)
{
    std::string words;
    for (const auto& [rule, value] : rules) words += (words.empty() ? "" : " ") + rule + "=" + value;
    return words.empty() ? "-" : words;
}

// From the lowest to the highest; empty if there is no such row.
std::vector<double> houseScores(const std::string& row)
{
    std::istringstream file(engine::readFile(engine::assetPath(houseFile)));
    for (std::string line; std::getline(file, line);) {
        // The row ends in a tab, so "RoundTime=6" can't match "RoundTime=60".
        if (!line.starts_with(row)) continue;
        std::istringstream cells(line.substr(row.size()));
        std::vector<double> scores;
        for (double score; cells >> score;) scores.push_back(score);
        // Reading stops at anything that is no number, and then the end isn't reached. At least
        // one score per level keeps the slices in scoreFor() from being empty.
        if (!cells.eof() || scores.size() < HousePlayers::levels)
            throw engine::Error("'" + line + "': scores are missing");
        return scores;
    }
    return {};
}

} // namespace

int HousePlayers::levelOf(std::uint32_t code) { return engine::Random(code / 10).range(1, levels + 1); }

std::optional<double> HousePlayers::scoreFor(const std::string& title, const Tournament::Rules& rules,
                                             std::uint32_t code)
{
    try {
        const std::vector<double> scores = houseScores(title + '\t' + wordsOf(rules) + '\t');
        if (scores.empty()) return {};
        const int level = levelOf(code), count = int(scores.size());
        // With 12 scores, level 3 gets those from 2 * 12 / 5 = 4 up to, but not including, 3 * 12
        // / 5 = 7.
        const int from = (level - 1) * count / levels, to = level * count / levels;
        return scores[std::size_t(engine::Random(code).range(from, to))];
    } catch (const engine::Error& error) {
        engine::Log::error("{}: {}", houseFile, error.what());
        return {};
    }
}

} // namespace sdk
