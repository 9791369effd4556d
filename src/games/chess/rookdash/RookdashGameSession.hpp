// Score, turn and moves of a duel. Captures in a row pay more and more, and few moves multiply it all.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/chess/board/ChessPiece.hpp"
#include <vector>

namespace Rookdash {

class RookdashGameSession : public GameSession {
public:
    RookdashGameSession() : GameSession("RookdashGameSession")
    {
        roundTimeDefault = roundTime = 240;
        RookdashGameSession::resetScore();
    }

    float timeBonus = 0;
    float movesBonus = 0; // few moves multiply the score instead
    ChessTeamEnum currentTurnTeam = ChessTeamEnum::Player;
    int currentTurnNumActions = 0; // left in this turn
    int numTurnActions = 0;        // of every turn
    int totalMoves = 0;            // the player's
    float baseScore = 0;           // without the bonuses of the end
    float scorePtsPerSecondRemaining = 20;
    std::vector<int> moveThresholds; // how many moves each band lasts
    std::vector<float> moveScoreMultipliers;
    int captureChainLength = 0; // on consecutive actions

    void resetScore() override;
    void ScoreCapture() { score += 25; }
    void ScoreCheck(ChessTeamEnum /*byTeam*/) {} // worth nothing by itself
    void ScorePawn2Queen() { score += 50; }
    void ScoreCheckMate() { score += 2000; }
    void BreakCaptureChain() { captureChainLength = 0; }
    // After each capture. From the second in a row on: which one it is, and what it brings.
    bool TryScoreCaptureChain(int& sequenceNum, float& delta);

    void RecordBaseScore() { baseScore = score; }
    void ScoreTimeBonus(float timeRemaining);
    int GetMoveThresholdIndex() const; // the band of the moves made; the last one never ends
    float GetScoreMultiplier() const { return moveScoreMultipliers[std::size_t(GetMoveThresholdIndex())]; }
    void ScoreMultiplierBonus();

    void describe(engine::Description& values) const override;
};

} // namespace Rookdash
