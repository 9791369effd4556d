// Score and moves of a walk to the star. The king's steps pay the more, the fewer other moves come between them.
#pragma once
#include "frame/session/GameSession.hpp"
#include <vector>

namespace Pawnik {

enum class GameTypeEnum : int { Default, NoMoveBonus };

class PawnikGameSession : public GameSession {
public:
    PawnikGameSession() : GameSession("PawnikGameSession") { roundTimeDefault = roundTime = 180; }

    float timeBonus = 0, movesBonus = 0; // 0 unless the star was reached
    int totalMoves = 0;                  // steps that count, taken back or not
    int movesSinceLastKingMove = 0;
    float scorePtsPerSecondRemaining = 15;
    std::vector<int> kingMovesBonus{800, 500, 300, 200, 100, -50, -100}; // by the moves since the king's last step
    std::vector<int> moveTiers{40, 45, 50, 55, 60};                      // marks of the moves bar
    int gameType = 0;

    void resetScore() override;
    void InitializeMoveTiers(int gameType); // what the king's steps pay in a match: never less than something
    int GetKingMoveBonus() const;           // if he took his next step now
    int ScoreKingAdvanced();                // what he got
    int ScorePieceMoved();                  // 0, or what a late move costs
    void countMoves(int num) { totalMoves += num, movesSinceLastKingMove += num; }
    void ScoreTimeBonus(float timeRemaining);
    void ScoreMovesBonus(int movesRemaining); // may cost something
    int getMoveTier() const;

    void describe(engine::Description& values) const override;
};

} // namespace Pawnik
