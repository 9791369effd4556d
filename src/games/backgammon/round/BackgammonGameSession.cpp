/*
 * Keeps the score of a race and the counts behind it. Goals, hits and blocks are paid as they
 * happen, while the bonuses for time, moves and few hits are added at the end from what was
 * counted. A hit by the computer ends the player's streak and lowers that last bonus, or costs
 * points once there is none. undoMove() restores only a part; its caller puts back the count of
 * hits and their points.
 */
#include "games/backgammon/round/BackgammonGameSession.hpp"
#include <algorithm>

void BackgammonGameSession::resetScore()
{
    GameSession::resetScore();
    stage = 0;
    scoreFromTime = scoreFromMoves = scoreFromBlocks = scoreFromCaps = 0;
    playerBlocks = playerCaps = playerGoals = cpuCaps = cpuGoals = 0;
    capStreak = blockStreak = totalMoves = totalCheckers = 0;
    scoreCapBonus = capBonusTierScores[0];
    scoreCapPenalty = scoreFromCpuCaps = 0;
}

void BackgammonGameSession::addParams(float paramRoundTime)
{
    roundTime = paramRoundTime > 0 ? paramRoundTime : defaultRoundTime;
}

void BackgammonGameSession::countMoves(const Checker& checker, int num)
{
    if (checker.team == Checker::Team::Player) totalMoves += num;
}

float BackgammonGameSession::scoreGoalForPlayer()
{
    playerGoals++;
    return add(scorePtsGoalPlayer);
}

float BackgammonGameSession::scoreGoalForComputer()
{
    cpuGoals++;
    return add(scorePtsGoalComputer);
}

float BackgammonGameSession::scoreCaptureForPlayer()
{
    playerCaps++;
    capStreak++;
    // Three hits in a row bring 500, 1000 and 1500.
    const float points = float(capStreak) * scorePtsCapture;
    scoreFromCaps += points;
    return add(points);
}

// The first two hits only cost the bonus, each further one a hundred points more than the last.
float BackgammonGameSession::scoreCaptureForComputer()
{
    capStreak = 0;
    cpuCaps++;
    if (cpuCaps < int(capBonusTierScores.size())) {
        scoreCapBonus = capBonusTierScores[std::size_t(cpuCaps)];
    } else {
        scoreCapBonus = 0;
        scoreCapPenalty = float(std::max(cpuCaps - 2, 0)) * penaltyCpuCap;
    }
    // The score stops at zero, so a hit may cost less than its penalty: with 50 points left, a
    // penalty of 100 takes 50, and -50 is returned.
    const float before = score;
    score = std::max(0.f, score + scoreCapPenalty);
    scoreFromCpuCaps += score - before;
    return score - before;
}

float BackgammonGameSession::scoreBlockForPlayer(int numBlocks)
{
    playerBlocks += numBlocks;
    if (numBlocks <= 0) return 0;
    blockStreak += numBlocks;
    const float points = float(numBlocks) * scorePtsBlock;
    scoreFromBlocks += points;
    return add(points);
}

void BackgammonGameSession::undoMove(float prevScore, int prevCaps, int prevPlayerGoals)
{
    capStreak = prevCaps;
    score = prevScore;
    playerGoals = prevPlayerGoals;
    // An undo step stands for one die.
    totalMoves--;
}

int BackgammonGameSession::tierOf(float moves, const Tiers& tiers)
{
    // The first limit that isn't below the moves: 30 gives tier 0, 31 gives 1, and 51 gives 5, for
    // which scoreMoveTiers() pays nothing.
    return int(std::lower_bound(tiers.begin(), tiers.end(), moves) - tiers.begin());
}

float BackgammonGameSession::scoreTimeRemain(float timeRemain)
{
    if (!isComplete()) return 0;
    // Only whole seconds pay: 12.9 left bring 120 points.
    scoreFromTime = std::floor(timeRemain) * scorePtsTimeRemain;
    return add(scoreFromTime);
}

float BackgammonGameSession::scoreMoveTiers()
{
    if (!isComplete()) return 0;
    const std::size_t tier = std::size_t(getMoveTier());
    scoreFromMoves = tier < moveTierScores.size() ? moveTierScores[tier] : 0;
    return add(scoreFromMoves);
}

// Doesn't ask whether the race is complete, so the caller must know that it is.
float BackgammonGameSession::scoreNoCapsBonus() { return add(scoreCapBonus); }

void BackgammonGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("playerCaps", playerCaps);
    values("playerBlocks", playerBlocks);
    values("playerGoals", playerGoals);
    values("cpuCaps", cpuCaps);
    values("cpuGoals", cpuGoals);
    values("capStreak", capStreak);
    values("totalMoves", totalMoves);
    values("totalCheckers", totalCheckers);
}
