// Plays whole rounds of a sliding title through its real scene, with random drags, as fast as the machine can.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/ScoreSummaryView.hpp"
#include "games/blockpuzzles/sliding/SlidingGameController.hpp"
#include "games/blockpuzzles/sliding/SlidingShapeSpawnerView.hpp"
#include <stdexcept>

class RoundPlayer {
public:
    static constexpr engine::Vec2 sides[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};

    RoundPlayer(engine::SceneBuilder title, std::uint32_t seed) : dice(seed)
    {
        engine::resetWorld();
        engine::registerScene("round", title);
        engine::Store::setInt("FTUE_seen_countingdorvo", 1);
        engine::Random::match().setSeed(seed);
        engine::Random::local().setSeed(seed);
        engine::loadScene("round");
        engine::step(0);
        controller = engine::findComponent<SlidingGameController>();
        grid = controller->gameGrid;
    }
    ~RoundPlayer() { engine::resetWorld(); }

    // A practice round, to the moment when its summary stands. Throws if the board can't be right, or never ends.
    void playRound()
    {
        for (; isShowingSummary(); engine::step(frameTime)) controller->scoreSummaryView->newGame();
        int drags = 0;
        for (; !isShowingSummary(); drags++) {
            if (drags > 5000) throw std::runtime_error("the round doesn't end");
            drag();
        }
        rounds++;
    }

    // Anywhere on the board, to one of the four sides, far enough or not.
    void drag()
    {
        const engine::Vec2 side = sides[dice.range(0, 4)];
        drag(side, dice.range(20.f, 120.f));
    }
    void drag(engine::Vec2 side, float length)
    {
        const engine::Vec2 from = engine::Screen::size() / 2.f - engine::Vec2(0, 30);
        engine::InputFeed::press(engine::mousePointer, from);
        engine::InputFeed::move(engine::mousePointer, from + side * 12.f);
        engine::step(frameTime);
        engine::InputFeed::release(engine::mousePointer, from + side * length);
        engine::step(frameTime);
        checkBoard();
    }

    // Throws if it is one that the rules can't lead to.
    void checkBoard()
    {
        int held = 0;
        for (const auto& slot : grid->slots) {
            if (slot->isOpen() == bool(slot->heldShape)) throw std::runtime_error("a cell has lost its tile");
            if (slot->isOpen()) continue;
            held++;
            const int value = slot->heldShape->faceValue;
            if (SlidingShape::GetValueForStep(SlidingShape::GetStepForValue(value)) != value)
                throw std::runtime_error("no tile is worth " + std::to_string(value));
            if (value > grid->maxValue) throw std::runtime_error("the highest value was missed");
            highest = std::max(highest, value);
        }
        const auto& tiles = controller->inPlayPanel->object().children();
        if (int(tiles.size()) != held) throw std::runtime_error("a tile lies outside the cells");
    }

    bool isShowingSummary() const { return controller->scoreSummaryView->object().isActive(); }
    std::string board() const
    {
        std::string all;
        for (const auto& slot : grid->slots)
            all += (slot->heldShape ? std::to_string(slot->heldShape->faceValue) : "-") + " ";
        return all;
    }

    engine::Random dice;
    float frameTime = 0.2f;
    int rounds = 0, highest = 0;
    engine::Ref<SlidingGameController> controller;
    engine::Ref<SlidingGameGrid> grid;
};
