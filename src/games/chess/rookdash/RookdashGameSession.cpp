/*
 * Keeps the running score of a duel and turns it into the final one. Captures feed it during play;
 * at the end the multiplier scales whatever score holds then, so the time bonus has to be added
 * before it.
 */
#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "engine/base/Log.hpp"

namespace Rookdash {

void RookdashGameSession::resetScore()
{
    GameSession::resetScore();
    timeBonus = movesBonus = baseScore = 0;
    captureChainLength = totalMoves = 0;
    moveThresholds = {10, 15, 20, 40};
    // GetScoreMultiplier() indexes this with a band of moveThresholds, so it needs an entry for
    // each band.
    moveScoreMultipliers = {4, 2, 1.5f, 1};
}

bool RookdashGameSession::TryScoreCaptureChain(int& sequenceNum, float& delta)
{
    constexpr int pointsPerLink = 100;
    // The first capture only starts the chain: it pays nothing here and leaves both outputs
    // untouched. The second pays 100, the third 200.
    if (++captureChainLength < 2) return false;
    sequenceNum = captureChainLength - 1;
    delta = float(pointsPerLink * sequenceNum);
    score += delta;
    return true;
}

void RookdashGameSession::ScoreTimeBonus(float timeRemaining)
{
    timeBonus = scorePtsPerSecondRemaining * timeRemaining;
    score += timeBonus;
}

int RookdashGameSession::GetMoveThresholdIndex() const
{
    const int last = int(moveThresholds.size()) - 1;
    int band = 0;
    // With 12 moves, 10 fill the first band and the 2 left are fewer than 15: index 1, multiplier
    // 2.
    for (int rest = totalMoves; band < last && rest >= moveThresholds[std::size_t(band)]; band++)
        rest -= moveThresholds[std::size_t(band)];
    return band;
}

void RookdashGameSession::ScoreMultiplierBonus()
{
    const float multiplier = GetScoreMultiplier();
    engine::Log::info("Got multiplier! {:.1f}", multiplier);
    score *= multiplier;
}

void RookdashGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("totalMoves", totalMoves);
    values("captureChainLength", captureChainLength);
    values("turn", currentTurnTeam == ChessTeamEnum::Player ? "Player" : "Computer");
}

} // namespace Rookdash
