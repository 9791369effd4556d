// The score of a race and what it was won with.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/backgammon/board/Checker.hpp"
#include <array>

class BackgammonGameSession : public GameSession {
public:
    BackgammonGameSession() : GameSession("BackgammonGameSession") {}

    using Tiers = std::array<int, 5>;
    static constexpr float scorePtsBase = 0, scorePtsTurn = 0, scorePtsGoalComputer = 0; // no race pays for these
    static constexpr float scorePtsGoalPlayer = 50, scorePtsBlock = 250, scorePtsTimeRemain = 10; // a second
    static constexpr float scorePtsCapture = 500; // as much more for each further one in a row
    static constexpr float penaltyCpuCap = -100; // for the third one by the computer, and as much more for each further

    float defaultRoundTime = 240;
    Tiers moveTiers{30, 35, 40, 45, 50}; // the moves up to which a race earns its bonus
    std::array<float, 5> moveTierScores{10000, 7000, 5000, 2000, 1000};
    std::array<float, 2> capBonusTierScores{2500, 1000}; // by how often the computer has hit

    int stage = 0; // the computer's turns so far
    float scoreFromTime = 0, scoreFromMoves = 0, scoreFromBlocks = 0, scoreFromCaps = 0;
    float scoreCapBonus = 0, scoreCapPenalty = 0;
    float scoreFromCpuCaps = 0;                            // what the computer's hits have cost so far
    int playerBlocks = 0, playerCaps = 0, playerGoals = 0; // blocked dice, hits, checkers that are home
    int cpuCaps = 0, cpuGoals = 0;                         // its hits and its laps
    int capStreak = 0, blockStreak = 0;                    // in a row
    int totalMoves = 0;                                    // dice that the player has used
    int totalCheckers = 0;

    void resetScore() override;
    void addParams(float paramRoundTime); // what is no time leaves the default
    void setDefaultParams() { roundTime = defaultRoundTime; }
    void nextStage() { stage++; }

    void countMoves(const Checker& checker, int num);
    float scoreGoalForPlayer();
    float scoreGoalForComputer();
    float scoreCaptureForPlayer();
    float scoreCaptureForComputer(); // what it costs
    float scoreBlockForPlayer(int numBlocks);
    void resetBlockStreak() { blockStreak = 0; }
    void undoMove(float prevScore, int prevCaps, int prevPlayerGoals);

    static int tierOf(float moves, const Tiers& tiers); // their number when all are passed
    int getMoveTier() const { return tierOf(float(totalMoves), moveTiers); }
    // At the end of a race. Both bonuses are for those who have brought every checker home.
    float scoreTimeRemain(float timeRemain);
    float scoreMoveTiers();
    float scoreNoCapsBonus();

    void describe(engine::Description& values) const override;

private:
    bool isComplete() const { return totalCheckers > 0 && playerGoals >= totalCheckers; } // not before they are dealt
};
