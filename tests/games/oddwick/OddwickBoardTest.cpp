// The rules, on boards written as text: rows from above, 1 to 19 for homes, m1 for a moon, w slug, j sleepwalker, c
// coin, r rubble, W and S for the goals. What isn't written is open.
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "tests/games/oddwick/OddwickPlayer.hpp"
#include <gtest/gtest.h>

namespace {

class OddwickBoardTest : public testing::Test {
protected:
    using Type = OddwickTileModel::Type;

    void SetUp() override { player.waitForInput(); }

    std::string at(GridPosition cell) const
    {
        const OddwickTile* tile = player.grid->getTile(cell);
        return tile ? tile->model->sign() : "-";
    }
    int pieces() const { return 64 - player.grid->countOpenCells(); }

    OddwickPlayer player{1};
};

// What comes of a piece put on the fourth cell of the lowest row, and how many pieces then are left.
TEST_F(OddwickBoardTest, PiecesJoin)
{
    struct Case {
        const char *board, *piece, *joined;
        int left;
    };
    const Case cases[] = {
        {"- - 2 - -", "2", "2", 2},                          // two are too few
        {"- - 2 - 2", "2", "3", 1},                          //
        {"2 2 2 - -", "2", "3", 1},                          // through each other
        {"2 - - 2 - / - - 2 - -", "2", "3", 2},              // but not across a corner
        {"- - 3 3 - / - - 2 - 2", "2", "4", 1},              // the 3s through each other, too
        {"- - - 3 3 / - 2 2 - -", "2", "4", 1},              // the next rank up comes along, if two are there
        {"- - - 3 - / - 2 2 - 4", "2", "3", 3},              // one isn't enough, and ends the chain
        {"- 4 4 4 / - 4 - 3 3 / 1 1 - - 2 2", "1", "1", 11}, // the 1s don't touch
        {"- - m2 - m2 / - - m1 - m1", "m1", "m2", 3},        //
        {"- - - m2 m2 / - - m1 - m1", "m1", "m3", 1},        //
        {"- - - m3 - / - - m3 - -", "m3", "S", 1},           //
        {"- - 5 - 5", "5", "W", 1},                          // the goal of a fast round
        {"- - c - c", "c", "C", 1},                          //
        {"- - C - C", "C", "C", 3},                          //
        {"- - C C - / - - c - c", "c", "C", 1},              // the big ones come along
        {"- - r - r", "r", "r", 3},                          //
    };
    for (const Case& test : cases) {
        player.set(test.board);
        player.grid->addTile({3, 0}, player.spawn(test.piece));
        player.solver.markMergesFromTile({3, 0});
        player.solver.triggerMarkedMerges();
        EXPECT_EQ(at({3, 0}), test.joined) << test.board;
        EXPECT_EQ(pieces(), test.left) << test.board;
    }
}

TEST_F(OddwickBoardTest, OnePieceSweepsUpFourRanks)
{
    player.setGoalRank(10);
    player.set("- - - 2 2 / - 3 3 - 4 4 / - - - 1 1");
    player.grid->addTile({3, 1}, player.spawn("1"));
    EXPECT_EQ(player.solver.markMergesFromTile({3, 1}), 9);
    player.solver.triggerMarkedMerges();
    EXPECT_EQ(at({3, 1}), "5");
    EXPECT_EQ(pieces(), 1);
}

// A star on the second cell of the lowest row, between what lies beside and above it.
TEST_F(OddwickBoardTest, StarsJoinGroups)
{
    struct Case {
        const char *board, *joined; // "-": nothing to join
        int left;
    };
    const Case cases[] = {
        {"- - - / 3 - 3", "4", 1},   {"- - - / 3 - 2", "-", 2},     {"- 5 - / 3 - 3", "4", 2},
        {"- 4 - / 3 - 3", "4", 2},   {"- m1 m1 / 3 - 3", "m2", 3},  {"- 4 4 / 3 - 3", "5", 1},
        {"- 4 4 / 3 - 1 1", "5", 4}, {"4 4 - - / 4 - 3 3", "5", 1}, {"- c c / - - r", "C", 2},
        {"- 3 3 / - - 3", "4", 1},
    };
    for (const Case& test : cases) {
        player.set(test.board);
        const bool joins = player.solver.markMergeAnyTilesNear({1, 0}) > 0;
        player.solver.triggerMarkedMerges();
        EXPECT_EQ(at({1, 0}), test.joined) << test.board;
        EXPECT_EQ(joins, test.joined != std::string("-")) << test.board;
        EXPECT_EQ(pieces(), test.left) << test.board;
    }
}

TEST_F(OddwickBoardTest, FencedInSlugsLeaveCoins)
{
    struct Case {
        const char* board;
        std::size_t coins;
    };
    const Case cases[] = {
        {"1 / w 2", 1}, {"1 / w", 0}, {"1 1 / w w 2", 2}, {"1 1 / w w", 0}, // they breathe through each other
        {"j / w 2", 0},                                                     // and through a sleepwalker
    };
    for (const Case& test : cases) {
        player.set(test.board);
        player.solver.markMergesFromTile({7, 7});
        player.solver.updateActiveTiles();
        EXPECT_EQ(player.grid->tilesOf(Type::Collectible).size(), test.coins) << test.board;
        player.checkBoard();
    }
}

TEST_F(OddwickBoardTest, AFullBoardClearsAllMobs)
{
    std::string board;
    for (int row = 0; row < 8; row++)
        for (int col = 0; col < 8; col++)
            board += (row == 3 && col == 3   ? "w"
                      : row == 5 && col == 1 ? "j"
                      : (row + col) % 2      ? "1"
                                             : "2") +
                     std::string(col == 7 ? " / " : " ");
    player.set(board.substr(0, board.size() - 3));
    ASSERT_TRUE(player.solver.checkBoardLocked());
    player.solver.updateActiveTiles();
    EXPECT_EQ(at({3, 4}), "c");
    EXPECT_EQ(at({1, 2}), "m1");
}

TEST_F(OddwickBoardTest, AllMobsCanBeSentAwayAtOnce)
{
    player.set("w 1 j");
    player.grid->replaceTile({1, 0}, player.spawn("w"));
    EXPECT_EQ(player.grid->getWanderers().size(), 2u);
    player.grid->killAllActiveTiles();
    EXPECT_EQ(at({0, 0}) + at({1, 0}) + at({2, 0}), "ccm1");
    player.checkBoard();
}

TEST_F(OddwickBoardTest, FirstPiecesComeOnlyWhereNothingLies)
{
    player.set("2");
    const OddwickTile* const first = player.grid->getTile({0, 0});
    for (const int col : {0, 1, 8}) player.grid->spawnTile({col, 0}, *first->model, 0);
    EXPECT_EQ(player.grid->getTile({0, 0}), first);
    EXPECT_EQ(pieces(), 2);
}

TEST_F(OddwickBoardTest, SlugsGoEachWayEquallyOften)
{
    OddwickTile& slug = player.spawn("w");
    std::array<int, 4> ways{};
    for (int i = 0; i < slug.getWanderCount(); i++) ways[std::size_t(slug.getWanderDir())]++;
    EXPECT_EQ(ways, (std::array{4, 4, 4, 4}));
    slug.rewindMovement(); // from the first turn to the last
    EXPECT_EQ(slug.movement.wanderOrder.index, 15);
    EXPECT_EQ(slug.movement.jumpOrder.index, 8);
}

TEST_F(OddwickBoardTest, JumpersCountOnFromWhereTheyStand)
{
    player.set("- - - - - - - j / - / - / - / - / - / - / -");
    OddwickTile& jumper = *player.grid->getTile({7, 7});
    jumper.movement.jumpOrder.steps[0] = 3;
    jumper.movement.jumpOrder.index = 0;
    player.solver.updateActiveTiles();
    EXPECT_EQ(at({2, 0}), "j");
}

TEST_F(OddwickBoardTest, SlugsMayStepWithoutHopping)
{
    player.set("w");
    OddwickTile& slug = *player.grid->getTile({0, 0});
    slug.moveBounceSpeed = 0;
    player.solver.updateActiveTiles();
    player.wait(0.1f);
    EXPECT_EQ(slug.getState(), OddwickTile::State::Moving);
    EXPECT_EQ(slug.imageTransform->localPosition(), engine::Vec3(0));
}

// A star put down where it joins shakes the lawn, and the next press already shows what would join.
TEST_F(OddwickBoardTest, WhatLeansOnAShakenLawnComesBackToItsCell)
{
    player.set("1");
    OddwickTile& tile = *player.grid->getTile({0, 0});
    player.wait(1);
    ScreenShakeUI::startShake(true);
    player.wait(0.3f);
    tile.addHint(player.grid->worldPosition({1, 0}), engine::Time::scene());
    player.wait(3);
    EXPECT_LT(length(tile.transform().position() - player.grid->worldPosition({0, 0})), 0.01f);
}

TEST_F(OddwickBoardTest, ASceneMayDoWithoutUndoAndShadows)
{
    player.set("j");
    player.grid->getTile({0, 0})->shadowParent = nullptr;
    player.controller->undoButton = nullptr;
    player.tap({4, 4});
    player.wait(1);
    EXPECT_NE(at({4, 4}), "-");
    EXPECT_EQ(at({0, 0}), "-");
    EXPECT_TRUE(player.controller->canUndo());
}

TEST_F(OddwickBoardTest, APieceMayLeaveInItsOwnWay)
{
    player.set("1");
    OddwickTile& tile = *player.grid->getTile({0, 0});
    auto& animator = tile.object().add<engine::Animator>();
    animator.states = {{.name = "Lies"}, {.name = "Melts", .length = 1}};
    animator.transitions = {{"", "melt", "Melts"}};
    tile.collectAnimTrigger = "melt";
    tile.blockCollectAnim = true;
    player.grid->clearCell({0, 0});
    player.wait(0.5f);
    EXPECT_EQ(animator.state(), "Melts");
    EXPECT_TRUE(tile.object().isActive());
    player.wait(1);
    EXPECT_FALSE(tile.object().isActive());
}

// ---- the cart

TEST_F(OddwickBoardTest, TheCartBringsWhatTheWeightsSay)
{
    const auto deal = [&](std::vector<float> draws) {
        engine::Random::match().script(std::move(draws), false);
        OddwickTile& tile = *player.controller->tileSpawner->spawnRandom();
        tile.object().setActive(false);
        return tile.model->sign();
    };
    EXPECT_EQ(deal({0, 0}), "1");
    EXPECT_EQ(deal({0.795f, 0.97f}), "4");
    EXPECT_EQ(deal({0.805f}), "*");
    EXPECT_EQ(deal({0.88f}), "b");
    EXPECT_EQ(deal({0.97f}), "c");
    // With a tall town low homes stay away, but the cart never brings the goal itself.
    player.controller->tileSpawner->updateRange(2, {6, 9});
    EXPECT_EQ(deal({0, 0}), "5");
    EXPECT_EQ(deal({0, 0.99f}), "5");
    player.controller->tileSpawner->updateRange(0, {1, 1});
    EXPECT_EQ(deal({0, 0}), "5") << "the window only moves from the first cart on";
}

// Home, bomb and star: 0 and its rank, 0.88, 0.82.
TEST_F(OddwickBoardTest, TheFirstCartBeginsWithAHomeIfItCan)
{
    struct Case {
        std::vector<float> draws;
        bool isFirst;
        const char* tiles;
    };
    const Case cases[] = {{{0.88f, 0, 0, 0.82f}, true, "1 b *"},
                          {{0.88f, 0.82f, 0, 0}, true, "1 b *"},
                          {{0, 0, 0.88f, 0.82f}, true, "1 b *"},
                          {{0.88f, 0, 0, 0.82f}, false, "b 1 *"}};
    for (const Case& test : cases) {
        player.hopper->reset();
        engine::Random::match().script(test.draws, false);
        EXPECT_TRUE(player.hopper->loadTiles(test.isFirst));
        std::string tiles;
        for (std::size_t i = 0; i < OddwickHopper::slots; i++)
            tiles += (i ? " " : "") + player.hopper->getTile(i)->model->sign();
        EXPECT_EQ(tiles, test.tiles);
    }
}

} // namespace
