// Random drags on a sliding board.
#pragma once
#include "games/sliding/SlidingGameController.hpp"
#include "games/sliding/SlidingShapeSpawnerView.hpp"
#include "tests/games/RoundPlayer.hpp"

// Adds drags to the general RoundPlayer and a check of the board's consistency. The base
// constructor has to run first, as the controller and its grid are looked up in the scene
// afterwards.
class SlidingPlayer : public RoundPlayer {
public:
    static constexpr engine::Vec2 sides[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};

    SlidingPlayer(const std::string& scene, std::uint32_t seed) : RoundPlayer(scene, "FTUE_seen_countingdorvo", seed)
    {
        controller = engine::findComponent<SlidingGameController>();
        grid = controller->gameGrid;
    }

    // Anywhere on the board, to one of the four sides, far enough or not.
    void move() override
    {
        const engine::Vec2 side = sides[dice.range(0, 4)];
        drag(side, dice.range(20.f, 120.f));
    }
    void drag(engine::Vec2 side, float length)
    {
        const engine::Vec2 from = engine::Screen::size() / 2.f - engine::Vec2(0, 30);
        engine::InputFeed::press(engine::mousePointer, from);
        // The drag first goes 12 units and then jumps to its full length with the release, so a
        // short drag of 20 is begun as surely as one of 120.
        TitlePlayer::move(from + side * 12.f);
        release(from + side * length);
    }

    void check() override
    {
        int held = 0;
        for (const auto& slot : grid->slots) {
            // A cell must be either open or hold a tile. This comes first because the lines below
            // dereference the tile of each cell that isn't open.
            if (slot->isOpen() == bool(slot->heldShape)) throw std::runtime_error("a cell has lost its tile");
            if (slot->isOpen()) continue;
            held++;
            const int value = slot->heldShape->faceValue;
            // Converting to a step and back must return the same number, which fails for a value
            // that no step has.
            if (SlidingShape::GetValueForStep(SlidingShape::GetStepForValue(value)) != value)
                throw std::runtime_error("no tile is worth " + std::to_string(value));
            if (value > grid->maxValue) throw std::runtime_error("the highest value was missed");
            highest = std::max(highest, value);
        }
        // Tiles in the panel and filled cells must be equal in number, so a tile left behind by a
        // merge is noticed here.
        const auto& tiles = controller->inPlayPanel->object().children();
        if (int(tiles.size()) != held) throw std::runtime_error("a tile lies outside the cells");
    }

    std::string board() const
    {
        std::string all;
        for (const auto& slot : grid->slots)
            all += (slot->heldShape ? std::to_string(slot->heldShape->faceValue) : "-") + " ";
        return all;
    }

    // Kept over all rounds of this player and never reset.
    int highest = 0;
    engine::Ref<SlidingGameController> controller;
    engine::Ref<SlidingGameGrid> grid;
};
