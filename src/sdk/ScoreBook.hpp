// All scores of matches on this machine, those that friends have sent, and the entries that were paid: the data
// folder's file scores.jsonl, a line each. Nothing else is kept: what the matches have cost and brought makes the
// purse.
#pragma once
#include "sdk/Tournament.hpp"
#include <cstdint>
#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <vector>

namespace sdk {

struct MatchEntry { // neither: free
    std::optional<int> points;
    std::optional<float> cash;
    bool operator==(const MatchEntry&) const = default;
};

struct Purse {
    std::int64_t points = 0, cents = 0; // of play money
    static Purse of(const MatchEntry& entry);
    bool canPay(const MatchEntry& entry) const;
    Purse operator+(const Purse& other) const { return {points + other.points, cents + other.cents}; }
    Purse operator-() const { return {-points, -cents}; }
    bool operator==(const Purse&) const = default;
};

struct BookedScore {
    // Two scores can be compared if these are equal.
    struct Match {
        std::string title;
        std::uint32_t code = 0;
        Tournament::Rules rules;
        bool operator==(const Match&) const = default;
    };
    struct House { // the house player of the match, where nobody else had played it
        int level = 0;
        double score = 0;
    };
    Match match;
    std::string name;
    double score = 0;
    MatchEntry entry = {};
    std::optional<House> house = {};
    Purse prize = {}; // with the entry, if it comes back

    bool isSent = false; // by a friend
};

struct ScoreBook {
    static std::filesystem::path file();    // locked as long as anyone plays a match that was paid
    static std::vector<BookedScore> read(); // the oldest first; damaged lines are skipped
    static void add(const BookedScore& score);
    static void pay(const BookedScore::Match& match, const std::string& name, const Purse& price);
    static Purse change(); // of the purse: all prizes, without what was paid
    // The entry of the last match, if it was left without a score; told only once. Nothing while one is still being
    // played, perhaps in another window.
    static Purse takeLost();
};

nlohmann::ordered_json toJson(const MatchEntry& entry);

// Of a file of the assets or of the data folder; they throw if something is damaged.
MatchEntry entryFrom(const nlohmann::ordered_json& object);
Tournament::Rules rulesFrom(const nlohmann::ordered_json& object);
Purse purseFrom(const nlohmann::ordered_json& object);
std::string textOf(const nlohmann::ordered_json& value); // without the marks around texts

} // namespace sdk
