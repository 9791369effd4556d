/*
 * Sets a round's time by its rank and adds the points for winning and for what is left over,
 * keeping some of them apart for the summary.
 */
#include "games/oddwick/round/OddwickGameSession.hpp"
#include <cmath>

using Kind = OddwickTileModel::Type;

void OddwickGameSession::setupTimeByRank(int rank)
{
    // Ranks 1, 3 and 4 have a time of their own; 2 and whatever else comes get the medium one. The
    // default changes along with the time itself.
    roundTime = roundTimeDefault = rank == 1   ? timeMaxGameTypeEasy
                                   : rank == 3 ? timeMaxGameTypeHard
                                   : rank == 4 ? timeMaxGameTypeMega
                                               : timeMaxGameTypeMed;
}

void OddwickGameSession::addParams(int paramGameRank)
{
    gameRank = paramGameRank > 0 ? paramGameRank : gameRankDefault;
    setupTimeByRank(gameRank);
}

void OddwickGameSession::resetScore()
{
    // The rank and its time stay, so a new round goes on in the same mode.
    GameSession::resetScore();
    stage = 0;
    victoryType = Kind::Type1;
    scoreFromTime = scoreFromBonusMove = 0;
    movesRemain = 0;
}

float OddwickGameSession::scoreVictory(Kind type)
{
    victoryType = type;
    return add(type > Kind::Type1 ? scorePtsVictory2 : scorePtsVictory1);
}

float OddwickGameSession::scoreTimeRemain(float time)
{
    // A second that has begun counts in full: at 20 points each, 12.3 seconds left give 13 * 20 =
    // 260.
    const float points = add(scorePtsExtraTime * std::ceil(time));
    scoreFromTime += points;
    return points;
}

float OddwickGameSession::scoreMoveBonus(int moves)
{
    movesRemain = moves;
    const float points = add(scorePtsExtraMoves * float(moves));
    scoreFromBonusMove += points;
    return points;
}

void OddwickGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("stage", stage);
    values("gameRank", gameRank);
    values("victoryType", OddwickTileModel::nameOf(victoryType));
}
