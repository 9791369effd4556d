/*
 * Adds up the points of a Marble round. Combos, chains, gap shots and the path add both to the
 * score and to a part of their own, which the summary lists later; the time bonus is kept in
 * scoreFromTime. Combo and chain counters carry over from call to call, so a streak lasts until
 * its reset is called.
 */
#include "games/marble/round/MarbleGameSession.hpp"
#include "engine/base/Math.hpp"
#include "games/marble/board/MarbleSpawner.hpp"
#include <algorithm>

void MarbleGameSession::resetScore()
{
    GameSession::resetScore();
    comboStreak = 0;
    resetChainStreak();
    pathBonus = playerComboBonus = playerChainBonus = playerGapShotBonus = 0;
}

// The streak is raised before it is used, so three combos without a reset bring 100, 200 and 300.
void MarbleGameSession::ScoreCombo() { add(100.f * float(++comboStreak), playerComboBonus); }

bool MarbleGameSession::TryScoreChainStreak()
{
    constexpr int paidFrom = 5;
    if (++chainCount < paidFrom) return false;
    // The fifth landing brings 100 and the sixth 110, since chainStreak is raised after its use.
    add(100 + 10 * float(chainStreak++), playerChainBonus);
    return true;
}

// The narrower the gap, the more: full points up to two marbles' room beside the shot, a tenth of the rest from ten on.
bool MarbleGameSession::TryScoreGapBonus(int numGaps, float shortestGapLength)
{
    constexpr float most = 500, least = 10;
    if (numGaps <= 0) return false;
    const MarbleSpawner* const spawner = MarbleSpawner::instance(); // the score guide asks where there is none
    const float marble = float(spawner ? spawner->marbleSize : MarbleSpawner::marbleSizeDefault);
    const float room = shortestGapLength - 2 * marble;
    // With marbles of 50 and a gap of 400, room is 300 and narrow 0.5, so a gap brings 250.
    const float narrow = 1 - (room - 2 * marble) / (8 * marble);
    const float each = room < 0 ? most : room < 10 * marble ? std::clamp(narrow * most, least, most) : least;
    add(float(numGaps) * each, playerGapShotBonus);
    return true;
}

void MarbleGameSession::ScorePathBonus() { add(100, pathBonus); }

int MarbleGameSession::scoreBonusTime(float timeRemaining, float timeMax)
{
    // With 30 of 120 seconds left and a maximum of 1000 this is 250; timeMax must not be zero.
    scoreFromTime = engine::roundedInt(timeRemaining / timeMax * maxTimeBonus);
    score += float(scoreFromTime);
    return scoreFromTime;
}

void MarbleGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("combo", playerComboBonus);
    values("chain", playerChainBonus);
    values("gapShot", playerGapShotBonus);
    values("path", pathBonus);
}
