// Plays whole rounds of a block-puzzle title through its real scene, as fast as the machine can. Each kind of board
// adds how it is played and what can't be.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/RoundController.hpp"
#include <stdexcept>

class RoundPlayer {
public:
    RoundPlayer(engine::SceneBuilder title, const char* helpSeenKey, std::uint32_t seed) : dice(seed)
    {
        engine::resetWorld();
        engine::registerScene("round", title);
        engine::Store::setInt(helpSeenKey, 1);
        engine::Random::match().setSeed(seed);
        engine::Random::local().setSeed(seed);
        engine::loadScene("round");
        engine::step(0);
        round = engine::findComponent<RoundController>();
    }
    virtual ~RoundPlayer() { engine::resetWorld(); }

    // A practice round, to the moment when its summary stands. Throws if the board can't be right, or never ends.
    void playRound()
    {
        for (; isShowingSummary(); engine::step(frameTime)) round->scoreSummaryView->newGame();
        for (int moves = 0; !isShowingSummary(); moves++) {
            if (moves > 5000) throw std::runtime_error("the round doesn't end");
            move();
        }
        rounds++;
    }
    virtual void move() = 0;

    bool isShowingSummary() const { return round->scoreSummaryView->object().isActive(); }

    engine::Random dice;
    float frameTime = 0.2f;
    int rounds = 0;
    engine::Ref<RoundController> round;
};
