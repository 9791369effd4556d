/*
 * Keeps what both solving styles work on, the grid and the score delegate, and turns a fired
 * special into a powerup that acts on them. setupGrid has to run before firePowerup, which
 * dereferences the grid.
 */
#include "games/match3/board/MatchGameSolver.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <fmt/format.h>

void MatchGameSolver::setupGrid(IMatchScoringDelegate* newDel, MatchGameGrid& newGrid)
{
    scoreDelegate = newDel;
    grid = newGrid;
}

std::string MatchGameSolver::reportCheckCounts() const
{
    return fmt::format("{0}- Checked {1} tiles, {2} others", engine::Time::frame(), checkTileCount, checkOtherCount);
}

engine::Routine MatchGameSolver::triggerMarkedClears() { co_return; }

void MatchGameSolver::firePowerup(MatchCell cell, engine::Vec3 pos, Type tileType, PowerupType powerupType,
                                  MatchTile& tileA, MatchTile* tileB) const
{
    // If the spawner returns no powerup, nothing fires.
    if (MatchPowerup* powerup = MatchTileSpawner::get().spawnPowerup(powerupType))
        powerup->spawn(*grid, scoreDelegate.get(), pos, cell, tileType, powerupType, tileA, tileB);
}
