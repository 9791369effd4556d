/*
 * Keeps the score and the move counts of a round; what a step pays or costs is looked up in a
 * table by the moves since the king's last step.
 */
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "core/helpers/Tools.hpp"
#include <algorithm>

namespace Pawnik {

void PawnikGameSession::resetScore()
{
    GameSession::resetScore();
    timeBonus = movesBonus = 0;
    totalMoves = movesSinceLastKingMove = 0;
}

// Whatever the game type, the table becomes six positive amounts, so ScorePieceMoved then costs
// nothing.
void PawnikGameSession::InitializeMoveTiers(int) { kingMovesBonus = {800, 500, 300, 200, 100, 50}; }

// With the default table, five moves give -50 and six or more the last entry, -100.
int PawnikGameSession::GetKingMoveBonus() const { return Tools::atOrLast(kingMovesBonus, movesSinceLastKingMove); }

int PawnikGameSession::ScoreKingAdvanced()
{
    // Read before the counter returns to 0, or each step would pay the first entry.
    const int bonus = GetKingMoveBonus();
    score += float(std::max(bonus, 0));
    movesSinceLastKingMove = 0;
    return bonus;
}

int PawnikGameSession::ScorePieceMoved()
{
    const int penalty = std::min(GetKingMoveBonus(), 0);
    score += float(penalty);
    return penalty;
}

void PawnikGameSession::ScoreTimeBonus(float timeRemaining)
{
    timeBonus = timeRemaining * scorePtsPerSecondRemaining;
    score += timeBonus;
}

void PawnikGameSession::ScoreMovesBonus(int movesRemaining)
{
    constexpr int pointsPerMove = 100;
    movesBonus = float(movesRemaining * pointsPerMove);
    score += movesBonus;
}

int PawnikGameSession::getMoveTier() const
{
    // 42 moves give 1, the mark of 45; above 60 the result is 5, the number of marks.
    const auto reached = [this](int mark) { return mark >= totalMoves; };
    return int(std::ranges::find_if(moveTiers, reached) - moveTiers.begin());
}

void PawnikGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("totalMoves", totalMoves);
    values("movesSinceLastKingMove", movesSinceLastKingMove);
}

} // namespace Pawnik
