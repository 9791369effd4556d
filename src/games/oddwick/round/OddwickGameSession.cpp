#include "games/oddwick/round/OddwickGameSession.hpp"
#include <cmath>

using Kind = OddwickTileModel::Type;

const OddwickRules& OddwickGameSession::rulesOf(int gameRank)
{
    static constexpr OddwickRules rules[] = {{"NORMAL", 180, 8, 3, 2}, // of a rank that doesn't exist
                                             {"FAST", 180, 6, 3, 1},
                                             {"NORMAL", 180, 8, 2, 2},
                                             {"HARD", 240, 10, 1, 3},
                                             {"ZEN", 600, 20, 2, 3}};
    return rules[gameRank > 0 && gameRank < int(std::size(rules)) ? gameRank : 0];
}

void OddwickGameSession::addParams(int paramGameRank)
{
    gameRank = paramGameRank > 0 ? paramGameRank : 2;
    roundTime = roundTimeDefault = rulesOf(gameRank).time;
}

void OddwickGameSession::resetScore()
{
    GameSession::resetScore();
    stage = 0;
    victoryType = Kind::Type1;
    scoreFromTime = 0;
}

void OddwickGameSession::scoreVictory(Kind type)
{
    victoryType = type;
    score += type > Kind::Type1 ? scorePtsVictory2 : scorePtsVictory1;
}

void OddwickGameSession::scoreTimeRemain(float time)
{
    scoreFromTime = scorePtsExtraTime * std::ceil(time);
    score += scoreFromTime;
}

void OddwickGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("stage", stage);
    values("gameRank", gameRank);
    values("victoryType", OddwickTileModel::nameOf(victoryType));
}
