// The tournament platform: it owns the lobby, the player, the entry fee and the results; the app owns the round.
//
//   Tournament::launch(delegate)   the platform takes over the screen, until it begins a match or closes
//   OnMatchWillBegin               the match is in progress, its random stream is seeded: load the game
//   Tournament::reportScore(s)     the platform shows its results ...
//   OnTourneyWillExit              ... and closes
//
// All of it on the main thread. What stands behind it on this machine: MatchDesk.hpp.
#pragma once
#include <map>
#include <optional>
#include <string>

namespace sdk {

class Tournament {
public:
    // The record of a match. A field may be missing.
    struct Match {
        std::optional<bool> IsCash; // played for cash, not for points
        std::optional<float> EntryCash;
        std::optional<int> EntryPoints;
    };
    struct Player {
        std::string DisplayName;
    };
    class MatchDelegate {
    public:
        virtual ~MatchDelegate() = default;
        virtual void OnMatchWillBegin(const Match& match) = 0;
        virtual void OnTourneyWillExit() = 0;
    };
    using Rules = std::map<std::string, std::string, std::less<>>;

    // The caller keeps the delegate alive; none is allowed.
    static void registerMatchDelegate(MatchDelegate* delegate);
    static void launch(MatchDelegate* delegate); // which becomes the registered one; ends a running match

    static bool isMatchInProgress(); // until the final score is in
    static Rules matchRules();       // of the running match; numbers as their text; empty outside a match
    static std::optional<Player> player();

    static void reportScore(int score); // the final one; nothing outside a match
    static void reportScore(float score);
    static void updateScore(int score); // the running one
    static void updateScore(float score);
    static void abortMatch(); // no score counts; the platform closes

    // Of the platform's own sounds.
    static void setEffectsVolume(float volume);
    static void setMusicVolume(float volume);
    static void setEnvironment(int environment); // 0 sandbox, 1 production
};

} // namespace sdk
