// The seam to the tournament platform, which owns lobby, player, entry fee and results; the app owns the round.
//
//   const Texts rules = MultiplayerModel::GetMatchRules();
//   const float points = MatchRules::points(rules, "ScoreStreak", 10); // 10: where the rules don't say
//
// In a build without tournament mode all of these but GetPlayer do nothing or answer empty or false.
#pragma once
#include "core/helpers/Tools.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include "sdk/Tournament.hpp"
#include "services/Analytics.hpp"
#include <functional>
#include <memory>
#include <optional>

namespace MultiplayerModel {

void Launch(); // the platform takes over the screen until it begins a match or closes
bool IsMatchInProgress();
Texts GetMatchRules();
void ReportScore(int score); // the final one; the platform then shows its results
void ReportScore(float score);
void UpdatePlayersCurrentScore(int score);
void UpdatePlayersCurrentScore(float score);
void AbortMatch();
std::optional<sdk::Tournament::Player> GetPlayer();

} // namespace MultiplayerModel

// Covers the screen and opens the tournament platform. Where nothing opens, it uncovers again and calls `stays`.
void openTournament(engine::Color cover, std::function<void()> stays = {});

// What the platform calls.
class VarnelMatchDelegate : public sdk::Tournament::MatchDelegate {
public:
    void OnMatchWillBegin(const sdk::Tournament::Match& match) override; // into the title's game scene
    void OnTourneyWillExit() override;                                   // back to its home scene
};

// Registers the delegate with the platform, once, and stays for the life of the program.
class VarnelTourneyDelegateCommon : public engine::Component {
public:
    static VarnelMatchDelegate* instance() { return matchDelegate->get(); }
    static inline engine::Static<std::optional<sdk::Tournament::Match>> lastMatchInfo; // of the running match

    // Adds "isCash" and "entryFee" to the end-of-game event, and counts cash matches.
    static void TrackMatchInfo(Analytics::Properties& props);

protected:
    void created() override;

private:
    static inline engine::Static<std::shared_ptr<VarnelMatchDelegate>> matchDelegate;
};
