// What stands behind the tournament platform on this machine: who plays, for what, on which boards, and how it ended.
// The platform's two screens show it and change it; a program without them plays every match that is asked for.
//
// A match code names the boards, and with its last digit the rules: two people who type the same one get the same. The
// rival is the best who has played that match under another name, here or on a friend's machine, who sends the score
// along with the code. Where nobody has, it is a house player.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/system/Files.hpp"
#include "sdk/MatchOffer.hpp"
#include <string_view>

namespace sdk {

class MatchDesk {
public:
    static MatchDesk& instance();
    // The scenes that launch and the end of a match load, if the program has them.
    static constexpr const char *lobbyScene = "MatchLobby", *resultScene = "MatchResult";

    using Entry = MatchEntry;
    using Choice = MatchOffer::Choice;
    struct Score {
        std::string name;
        double score = 0;
        int level = 0; // of a house player; 0: a person
    };
    struct Result {
        Score own; // the first one under this name: it counts
        std::optional<Score> rival;
        std::optional<double> again = {}; // what another try at the same match has brought
        Purse change = {};                // what the match has brought, its entry included

        int lead() const; // in whole points, as they are shown
    };

    void open(const std::string& title); // with its defaults, or what was chosen if it is the same title
    const std::vector<Entry>& entries() const { return offer.entries; }
    const std::vector<Choice>& choices() const { return offer.choices; }

    static constexpr const char* nobody = "Player"; // the name of who has none
    static constexpr std::size_t longestName = 16;  // in letters
    const std::string& playerName() const { return player; }
    // Blanks are trimmed, one that can't be seen is ignored; kept for the next start.
    void setPlayerName(std::string_view name);
    // A guest sits down at the same match, which costs and brings nothing. The next one is the owner's again.
    void handOver(std::string_view name);
    std::string freeName() const; // of somebody who hasn't played this match: "Player 2"

    Purse purse() const;

    Entry entry;
    Tournament::Rules rules;
    void choose(const Choice& choice, std::size_t option); // another code, if it stood for other rules
    std::uint32_t code() const { return matchCode; }
    std::string codeText() const; // "482 917"
    std::string sentCode() const; // with the player's own score, for a friend: "482 917 Mira 1284"
    void newCode();               // its house player is as strong as the player's matches ask for
    // Takes what the two above give; false and no change if it is anything else. The rules of the last match with this
    // code are taken over, so that its score can be matched. What is paid remains the player's choice.
    bool typeCode(std::string_view text);
    std::optional<Score> rival() const; // whose score there is to beat
    Score best() const;                 // of all people who have played this match: the next player's to beat
    // Of a player who has played this match already: it counts, another one doesn't.
    std::optional<double> firstTry() const;
    // Sets the next match: "seed=7 cash=0.6 RoundTime=60". Throws engine::ArgumentError with the reason.
    void prepare(std::string_view words);

    void begin(); // the match starts now, with all that is chosen, and its entry is paid
    void leave(); // the platform closes
    const Result& result() const { return lastResult; }
    // Shows how a match that this player has played already compares with the friend's score that came last. False if
    // there is none.
    bool compare();

private:
    friend class Tournament;
    MatchDesk();
    void finish(double score);
    void loadPlayer();

    BookedScore::Match match() const { return {title, matchCode, rules}; }
    const BookedScore* ownIn(const std::vector<BookedScore>& book) const; // the first one: it counts
    std::optional<Score> rivalIn(const std::vector<BookedScore>& book) const;
    std::optional<Score> bestIn(const std::vector<BookedScore>& book, const std::string& without) const;
    void bookFriend(Score score) const;
    void showResult();
    void putDiceBack();
    void payEntry();
    void endMatch();
    Purse prizeFor(const Result& result) const;
    int nextLevel() const;
    void fitCode();
    void fitEntry();
    int variantOfCode() const;

    std::string title, owner = nobody, player = nobody; // the last one may be a guest
    std::uint32_t matchCode = 0;
    MatchOffer offer;
    Purse paid;                                // for the match that runs; who leaves it has lost that
    std::optional<engine::FileLock> paidMatch; // tells other windows that it runs
    bool isPrepared = false, isPlayed = false, isMatchRunning = false;
    std::optional<engine::Random::State> soloDice; // the match stream as it was before the match
    Tournament::MatchDelegate* matchDelegate = nullptr;
    Result lastResult;
};

} // namespace sdk
