// Plays whole rounds of a block-puzzle title. Each kind of board adds how it is played and what can't be.
#pragma once
#include "frame/round/RoundController.hpp"
#include "tests/games/TitlePlayer.hpp"

class RoundPlayer : public TitlePlayer {
public:
    RoundPlayer(const std::string& scene, const char* helpSeenKey, std::uint32_t seed)
        : TitlePlayer(scene, seed, 0.2f, {.settings = {{helpSeenKey, 1}}}),
          round(engine::findComponent<RoundController>())
    {
    }

    // A practice round, to the moment when its summary stands. Throws if the board can't be right, or never ends.
    void playRound()
    {
        if (isShowingSummary()) playAgain();
        for (int moves = 0; !isShowingSummary(); moves++) {
            if (moves > 5000) throw std::runtime_error("the round doesn't end");
            move();
        }
        rounds++;
    }
    virtual void move() = 0;

    int rounds = 0;
    engine::Ref<RoundController> round;
};
