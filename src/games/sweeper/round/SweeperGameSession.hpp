// The score of a round. Its last digit counts the mines that were hit: all else comes in tens, and a hit costs 899.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/sweeper/board/SweeperBoard.hpp"
#include "games/sweeper/board/SweeperSignals.hpp"

class SweeperGameSession : public GameSession {
public:
    SweeperGameSession() : GameSession("SweeperGameSession") {}

    int tilesRevealed = 0; // by whomever, with the mines rewarded at the end
    int tilesRevealedByBombs = 0;
    float timeBonus = 0; // of a complete board; or, below 0, what ending the round early has cost
    float timeUsed = 0;  // seconds
    int revealActions = 0;
    int difficultyBonus = 0;
    int boardRank = 0; // as it was wanted
    int bombsHit = 0, bombsPlaced = 0;
    float scorePtsPerSecondRemaining = 10;

    static constexpr float tilePoints = 100;

    void resetScore() override;
    void ScoreTileRevealed(EnumRevealedBy revealedBy);
    void ScoreBombRevealed();
    void ScoreBombFound();     // at the end: it was flagged, or fenced in by open cells
    void ScoreManualEndGame(); // full thousands stay, and the last digit
    void ScoreTimeBonus(float timeRemaining);
    void ScoreDifficultyBonus(SweeperBoardDifficulty difficulty);
    void RecordMatchEnd(float newTimeUsed, int newBoardRank);
    void describe(engine::Description& values) const override;
};
