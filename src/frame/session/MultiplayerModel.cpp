/*
 * Passes calls on to the tournament SDK, all but GetPlayer only with tournament mode on, and turns
 * the SDK's callbacks into scene changes. The component registers one delegate when it is created.
 * When a match begins, that delegate stores its details in lastMatchInfo and loads the game scene;
 * on exit it clears them and loads the home scene. TrackMatchInfo reads the same details, so it
 * has to run before that exit.
 */
#include "frame/session/MultiplayerModel.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/system/Store.hpp"
#include "frame/covers/TransitionView.hpp"
#include "sdk/Cloud.hpp"
#include "services/CloudServicesInit.hpp"
#include "services/CrashHandler.hpp"

using sdk::Tournament;

void MultiplayerModel::Launch()
{
    if (AppModel::TourneyEnabled()) Tournament::launch(VarnelTourneyDelegateCommon::instance());
}

bool MultiplayerModel::IsMatchInProgress() { return AppModel::TourneyEnabled() && Tournament::isMatchInProgress(); }

Texts MultiplayerModel::GetMatchRules() { return AppModel::TourneyEnabled() ? Tournament::matchRules() : Texts{}; }

void MultiplayerModel::ReportScore(int score)
{
    if (AppModel::TourneyEnabled()) Tournament::reportScore(score);
}

void MultiplayerModel::ReportScore(float score)
{
    if (AppModel::TourneyEnabled()) Tournament::reportScore(score);
}

void MultiplayerModel::UpdatePlayersCurrentScore(int score)
{
    if (AppModel::TourneyEnabled()) Tournament::updateScore(score);
}

void MultiplayerModel::UpdatePlayersCurrentScore(float score)
{
    if (AppModel::TourneyEnabled()) Tournament::updateScore(score);
}

void MultiplayerModel::AbortMatch()
{
    if (AppModel::TourneyEnabled()) Tournament::abortMatch();
}

std::optional<Tournament::Player> MultiplayerModel::GetPlayer() { return Tournament::player(); }

void openTournament(engine::Color cover, std::function<void()> stays)
{
    // `stays` is moved into the callback, which may run after this function has returned.
    TransitionView::ShowBlocker(cover, [stays = std::move(stays)] {
        MultiplayerModel::Launch();
        // With tournament mode on, the cover is left up. Without it Launch did nothing, so the
        // cover comes down first and `stays` runs after that.
        if (AppModel::TourneyEnabled()) return;
        TransitionView::HideBlocker(); // nothing opened that would lead away from here
        if (stays) stays();
    });
}

void VarnelMatchDelegate::OnMatchWillBegin(const Tournament::Match& match)
{
    // Stored before the scene is loaded, so that the round can rely on it from its start.
    VarnelTourneyDelegateCommon::lastMatchInfo = match;
    CrashHandler::GameInProgress = true;
    if (CloudServicesInit::initialized && sdk::CrashReporter::isCollecting()) {
        if (const auto player = Tournament::player()) sdk::CrashReporter::setUser(player->DisplayName);
        // Details that the platform leaves out are reported as "False" and 0.
        sdk::CrashReporter::setKey("Cash", match.IsCash.value_or(false) ? "True" : "False");
        sdk::CrashReporter::setKey("EntryCash", fmt::format("{}", match.EntryCash.value_or(0)));
        sdk::CrashReporter::setKey("EntryZ", fmt::format("{}", match.EntryPoints.value_or(0)));
    }
    engine::loadScene(AppModel::GameScene(AppModel::ActiveConfig()));
}

void VarnelMatchDelegate::OnTourneyWillExit()
{
    VarnelTourneyDelegateCommon::lastMatchInfo = std::nullopt;
    engine::loadScene(AppModel::HomeScene());
}

void VarnelTourneyDelegateCommon::created()
{
    // The delegate is static, so a second component finds it set and removes its own object; the
    // first one keeps its registration.
    if (instance()) return engine::destroy(object()); // its scene was loaded again
    engine::keepAlive(object());
    matchDelegate = std::make_shared<VarnelMatchDelegate>();
    Tournament::registerMatchDelegate(instance());
}

void VarnelTourneyDelegateCommon::TrackMatchInfo(Analytics::Properties& props)
{
    // With no match stored, the default one leads to the values a match without details would
    // give.
    const Tournament::Match match = lastMatchInfo->value_or(Tournament::Match{});
    const bool isCash = match.IsCash.value_or(false);
    // In single precision: 0.29 must give 29.
    const float fee = isCash ? match.EntryCash.value_or(0) * 100.f : match.EntryPoints.value_or(0) * 100.f;
    // The fee goes out in hundredths: an entry of 5 becomes "500". The conversion to int cuts off
    // what is left of a fraction.
    const std::string entryFee = std::to_string(int(fee));
    props.add("isCash", isCash);
    props.add("entryFee", entryFee);
    if (!isCash) return;

    using engine::Store;
    // Each call counts the match again, under its fee, such as "played500", and in the total
    // "played". So this must run once per cash match.
    Store::setInt("played" + entryFee, Store::getInt("played" + entryFee) + 1);
    const int played = Store::getInt("played") + 1;
    Store::setInt("played", played);
    Analytics::setUserProperty("playedCash", played);
}
