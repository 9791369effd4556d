/*
 * Does the common work of a round's session: decoding and naming end reasons, reporting the score
 * and taking in ids.
 */
#include "frame/session/GameSession.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Math.hpp"
#include "frame/session/MultiplayerModel.hpp"

const char* GameSession::nameOf(EndGameReason reason)
{
    // In the order of the enum, since the reason is the index; a new reason needs its name in the
    // same place.
    static constexpr const char* names[] = {"Unknown", "Timeout", "NoMoves", "Manual", "Complete"};
    return names[std::size_t(reason)];
}

GameSession::EndGameReason GameSession::reasonOf(int code)
{
    // The codes have no Unknown, hence the shift by one: 0 gives Timeout, 3 gives Complete, -1 and
    // 4 give Unknown.
    return code >= 0 && code <= 3 ? EndGameReason(code + 1) : EndGameReason::Unknown;
}

int GameSession::roundedScore() const { return engine::roundedInt(score); }

void GameSession::finishGame() const
{
    if (MultiplayerModel::IsMatchInProgress()) MultiplayerModel::ReportScore(score);
}

void GameSession::updateFromJson(const nlohmann::json& data)
{
    // Each current value is its own fallback, so a key missing from the data leaves that id as it
    // was.
    gameId = Tools::parseJson("game", data, gameId);
    playerId = Tools::parseJson("player", data, playerId);
    entryId = Tools::parseJson("entry", data, entryId);
}

void GameSession::addParam(std::string player, std::string entry)
{
    playerId = std::move(player);
    entryId = std::move(entry);
}

void GameSession::describe(engine::Description& values) const
{
    values("score", score);
    values("roundTime", roundTime);
}
