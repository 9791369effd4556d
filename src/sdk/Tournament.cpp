/*
 * Passes the app's calls on to the one MatchDesk, which holds the delegate, the rules and the flag
 * of the running match. A launch clears away the last match before it opens the lobby scene or,
 * without one, has the match begin. Running scores, volumes and the environment go no further than
 * record.
 */
#include "sdk/Tournament.hpp"
#include "engine/scene/World.hpp"
#include "sdk/MatchDesk.hpp"
#include "sdk/StandIn.hpp"
#include <nlohmann/json.hpp>

namespace sdk {

void Tournament::registerMatchDelegate(MatchDelegate* delegate) { MatchDesk::instance().matchDelegate = delegate; }

void Tournament::launch(MatchDelegate* delegate)
{
    record("tournament", "launch", nlohmann::ordered_json::object());
    MatchDesk& desk = MatchDesk::instance();
    // Comes before the new delegate is set, so the old match is ended while its own delegate is
    // still registered.
    desk.endMatch(); // whoever comes back without a score has left the match
    desk.matchDelegate = delegate;
    // Reads isPlayed before the next line clears it: a second launch without a round in between
    // keeps the code, and so does a prepared desk.
    if (desk.isPlayed && !desk.isPrepared) desk.newCode(); // nobody should know the boards by heart
    desk.isPlayed = false;
    if (engine::hasScene(MatchDesk::lobbyScene))
        engine::loadScene(MatchDesk::lobbyScene);
    else
        later(0, [] { MatchDesk::instance().begin(); });
}

bool Tournament::isMatchInProgress() { return MatchDesk::instance().isMatchRunning; }
// The desk's rules are handed out only while a match runs; otherwise the caller gets a fresh empty
// map.
Tournament::Rules Tournament::matchRules() { return isMatchInProgress() ? MatchDesk::instance().rules : Rules{}; }
std::optional<Tournament::Player> Tournament::player() { return Player{MatchDesk::instance().playerName()}; }

void Tournament::reportScore(int score) { MatchDesk::instance().finish(score); }
void Tournament::reportScore(float score) { MatchDesk::instance().finish(shortest(score)); }
void Tournament::updateScore(int score) { record("tournament", "currentScore", {{"score", score}}); }
void Tournament::updateScore(float score) { record("tournament", "currentScore", {{"score", shortest(score)}}); }
void Tournament::abortMatch()
{
    // Without a running match nothing is recorded and the platform is not asked to leave.
    if (!isMatchInProgress()) return;
    record("tournament", "abort", nlohmann::ordered_json::object());
    MatchDesk::instance().endMatch();
    later(0, [] { MatchDesk::instance().leave(); });
}

void Tournament::setEffectsVolume(float volume)
{
    record("tournament", "effectsVolume", {{"volume", shortest(volume)}});
}
void Tournament::setMusicVolume(float volume) { record("tournament", "musicVolume", {{"volume", shortest(volume)}}); }
void Tournament::setEnvironment(int environment)
{
    record("tournament", "environment", {{"environment", environment}});
}

} // namespace sdk
