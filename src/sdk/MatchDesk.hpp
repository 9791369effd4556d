// What stands behind the tournament platform on this machine: who plays, for what, on which boards, and how it ended.
// The platform's two screens show it and change it; a program without them plays every match that is asked for.
//
// A match code names the boards: two people who type the same one get the same. The rival is whoever last played that
// code with the same rules under another name. Scores are kept in the data folder's file scores.jsonl.
#pragma once
#include "engine/base/Random.hpp"
#include "sdk/Tournament.hpp"
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sdk {

class MatchDesk {
public:
    static MatchDesk& instance();
    // The scenes that launch and the end of a match load, if the program has them.
    static constexpr const char *lobbyScene = "MatchLobby", *resultScene = "MatchResult";

    struct Entry { // neither: free
        std::optional<int> points;
        std::optional<float> cash;
        bool operator==(const Entry&) const = default;
    };
    // A rule that the player may choose: a row of the lobby.
    struct Choice {
        std::string rule, label, icon;
        std::vector<std::pair<std::string, std::string>> options; // label and value
    };
    struct Score {
        std::string name;
        double score = 0;
    };
    struct Result {
        Score own;
        std::optional<Score> rival;
    };

    // What the title offers, from content/matches.json, and its defaults; keeps what was chosen if it is the same
    // title.
    void open(const std::string& title);
    const std::vector<Entry>& entries() const { return offeredEntries; }
    const std::vector<Choice>& choices() const { return offeredChoices; }

    static constexpr const char* nobody = "Player"; // the name of who has none
    const std::string& playerName() const { return player; }
    void
    setPlayerName(std::string_view name); // blanks trimmed, one that can't be seen ignored; kept for the next start

    Entry entry;
    Tournament::Rules rules;
    std::uint32_t code() const { return matchCode; }
    std::string codeText() const; // "482 917"
    void newCode();
    // Takes digits, blanks ignored; false and no change if there is anything else or nothing. The entry and rules of
    // the last match with this code are taken over, so that its score can be matched.
    bool typeCode(std::string_view text);
    // Sets the next match: "seed=7 cash=0.6 RoundTime=60". Throws engine::ArgumentError with the reason.
    void prepare(std::string_view words);

    void begin(); // the match starts now, with all that is chosen
    void leave(); // the platform closes
    const Result& result() const { return lastResult; }

private:
    friend class Tournament;
    MatchDesk();
    void finish(double score);
    std::optional<Score> findRival() const;
    void load(const std::string& title);
    void loadPlayer();

    std::string title, player = nobody;
    std::uint32_t matchCode = 0;
    std::vector<Entry> offeredEntries;
    std::vector<Choice> offeredChoices;
    bool isPrepared = false, isPlayed = false, isMatchRunning = false;
    std::optional<engine::Random::State> soloDice; // the match stream as it was before the match
    Tournament::MatchDelegate* matchDelegate = nullptr;
    Result lastResult;
};

} // namespace sdk
