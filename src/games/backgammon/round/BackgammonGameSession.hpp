// The score of a race and what it was won with.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/backgammon/board/Checker.hpp"
#include <array>

class BackgammonGameSession : public GameSession {
public:
    BackgammonGameSession() : GameSession("BackgammonGameSession") {}

    float defaultRoundTime = 240;
    static constexpr std::array moveTiers{30, 35, 40, 45, 50}; // the moves up to which a race earns its bonus
    std::array<float, 5> moveTierScores{10000, 7000, 5000, 2000, 1000};
    std::array<float, 2> capBonusTierScores{2500, 1000}; // by how often the computer has hit

    int stage = 0; // the computer's turns so far
    float scoreFromTime = 0, scoreFromMoves = 0, scoreCapBonus = 0;
    int playerBlocks = 0, playerCaps = 0, playerGoals = 0; // blocked dice, hits, checkers that are home
    int cpuCaps = 0, cpuGoals = 0;                         // its hits and its laps
    int capStreak = 0, blockStreak = 0;                    // in a row
    int totalMoves = 0;                                    // dice that the player has used
    int totalCheckers = 0;

    void resetScore() override;
    void addParams(float paramRoundTime); // what is no time leaves the default
    void nextStage() { stage++; }

    float scoreGoalForPlayer();
    void scoreGoalForComputer() { cpuGoals++; }
    float scoreCaptureForPlayer();
    float scoreCaptureForComputer(); // what it costs
    float scoreBlockForPlayer();
    void resetBlockStreak() { blockStreak = 0; }
    void undoMove(float prevScore, int prevCaps, int prevPlayerGoals);

    static int moveTier(float moves); // the number of tiers when all are passed
    int getMoveTier() const { return moveTier(float(totalMoves)); }
    // At the end of a race. Both bonuses are for those who have brought every checker home.
    float scoreTimeRemain(float timeRemain);
    float scoreMoveTiers();
    float scoreNoCapsBonus();

    void describe(engine::Description& values) const override;

private:
    bool isComplete() const { return playerGoals >= totalCheckers; }
};
