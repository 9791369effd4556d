#include "tests/games/match3/MatchPlayer.hpp"
#include <cstdlib>
#include <gtest/gtest.h>

namespace {

// What must hold whenever the player may move.
void checkBoard(MatchPlayer& player)
{
    MatchGameGrid& grid = *player.grid;
    const auto fail = [&](const std::string& what, MatchCell cell) {
        throw std::runtime_error(what + " at " + std::to_string(cell.x) + "," + std::to_string(cell.y) + " of " +
                                 player.name() + ": " + player.board());
    };
    for (int col = 0; col < grid.cols; col++) {
        bool isCovered = false; // nothing refills below what never moves
        for (int row = grid.rows - 1; row >= 0; row--) {
            const MatchCell cell(col, row);
            const MatchTile* tile = grid.getTile(cell);
            const auto state = grid.getState(cell);
            if (state == MatchGameGrid::GridState::OpenCanFill && !isCovered) fail("a cell is empty", cell);
            if (!tile) continue;
            if (!tile->object().isActiveInScene()) fail("a tile has left", cell);
            const bool isRefusing = tile->getState() == MatchTile::State::Shaking;
            if (!tile->isReady() && !isRefusing) fail("a tile is busy", cell);
            if (!tile->model->canMove || tile->model->isBig) isCovered = true;
            const auto place = tile->model->isBig ? grid.localPositionBig(tile->gridPos, tile->model->bigSize)
                                                  : grid.localPosition(cell);
            if (engine::length(tile->boardPosition() - place) > 0.5f) fail("a tile isn't in its place", cell);
        }
    }
}

void checkScore(const MatchGameSession& game)
{
    const float parts = game.scoreFromClear + game.scoreFromPups + game.scoreFromComboPups + game.scoreFromGoal +
                        game.scoreFromBonusMove + game.scoreFromBonusBoost;
    EXPECT_EQ(parts, game.score);
}

// Half of the moves are good ones.
void playRound(MatchPlayer& player, bool isTapStyle)
{
    for (int moves = 0;; moves++) {
        player.awaitTurn();
        if (player.isShowingSummary()) break;
        ASSERT_LT(moves, 3000) << "the round doesn't end";
        checkBoard(player);
        MatchGameGrid& grid = *player.grid;
        MatchCell from(0), to(0);
        from.x = player.dice.range(0, grid.cols);
        from.y = player.dice.range(0, grid.rows);
        to = from;
        if (const MatchTile* special = player.dice.value() < 0.3f ? grid.findPowerupTile(true) : nullptr) {
            player.doubleTap(special->gridPos);
        } else if (isTapStyle) {
            player.slide(from, from);
        } else {
            if (player.dice.value() < 0.5f) {
                MatchGameRunSolver solver;
                solver.setupGrid(nullptr, grid);
                solver.getHintCells(from, to);
            } else {
                to[player.dice.range(0, 2)] += player.dice.value() < 0.5f ? 1 : -1;
            }
            if (grid.indexInRange(from) && grid.indexInRange(to)) player.slide(from, to);
        }
    }
    checkScore(*GameSession::ActiveGame<MatchGameSession>());
}

// VARNEL_ROUNDS=5000 plays more of them.
TEST(MatchRoundsTest, EveryLayoutCanBePlayedToItsEnd)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 32;
    for (int round = 0; round < count; round++) {
        const bool isTapStyle = round % 2;
        MatchPlayer player(std::uint32_t(round + 1), isTapStyle, round / 2 % 16);
        playRound(player, isTapStyle);
        if (HasFatalFailure()) return;
    }
}

} // namespace
