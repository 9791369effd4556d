#include "games/match3/goals/MatchGoalInstance.hpp"
#include "core/helpers/Tools.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>
#include <numeric>

using GoalType = MatchGoalModel::Type;

// A subgoal without a kind of tile counts none.
static bool countsTile(const MatchGoalInstance::Subgoal& subgoal, const MatchShapeModel& tile)
{
    const MatchShapeModel* wanted = subgoal.tile;
    if (wanted && wanted->swapOnDamage) wanted = wanted->swapOnDamage;
    return wanted && (&tile == wanted || tile.modelForGoals == wanted);
}

// ---- set-up

void MatchGoalInstance::setModel(IMatchScoringDelegate* newScoreDel, const MatchGoalModel& newModel,
                                 MatchGameGrid& newGameGrid)
{
    scoreDelegate = newScoreDel;
    model = &newModel;
    gameGrid = newGameGrid;
    current = engine::Ref(this);
    reset();
}

void MatchGoalInstance::reset()
{
    const int colors = std::min(MatchTileSpawner::get().activeShapeCount(), MatchShapeModel::TypeCountSwap);
    std::vector<int> types(std::size_t(std::max(1, colors)));
    std::iota(types.begin(), types.end(), 0);
    Tools::ShuffleList(types);
    subgoals.clear();
    for (const auto& goal : model->subgoals)
        subgoals.push_back({.goal = &goal, .randomType = MatchShapeModel::Type(types[subgoals.size() % types.size()])});
}

void MatchGoalInstance::setupTileCounts()
{
    std::size_t objective = 0;
    for (Subgoal& subgoal : subgoals) {
        const auto& goal = *subgoal.goal;
        int held = 0; // by the board
        if (goal.type == GoalType::CollectRandomTile) {
            subgoal.tile = MatchTileSpawner::get().getModel(subgoal.randomType);
        } else if (goal.type == GoalType::BreakOverlay) {
            held = int(gameGrid->boardLayout->overlayCells.size());
        } else if (goal.type == GoalType::CollectSpecificTile &&
                   goal.tileType == MatchShapeModel::Type::ObjectiveBlock) {
            subgoal.isActive = objective < gameGrid->objectives.size();
            if (!subgoal.isActive) continue;
            subgoal.tile = gameGrid->objectives[objective].model;
            held = gameGrid->objectives[objective++].count;
        }
        subgoal.count = subgoal.startCount = goal.getCount() >= 0 ? goal.getCount() : held;
    }
}

// ---- steps

bool MatchGoalInstance::isOpen(const Subgoal& subgoal) const
{
    const bool isBlocked =
        subgoal.goal->blockedByOtherGoal && !subgoals.at(std::size_t(subgoal.goal->blockingGoal)).isComplete();
    return subgoal.isActive && !isBlocked;
}

void MatchGoalInstance::report(const Subgoal& subgoal, int len, Vec3 pos, const MatchShapeModel* tile)
{
    scoreDelegate->scoreObjective(indexOf(subgoal), len, pos, tile);
}

void MatchGoalInstance::step(Subgoal& subgoal, Vec3 pos, const MatchShapeModel* tile)
{
    subgoal.progress++;
    report(subgoal, 1, pos, tile);
    if (subgoal.left() == 0)
        scoreDelegate->scoreSubgoalComplete(indexOf(subgoal),
                                            int(std::ranges::count(subgoals, true, &Subgoal::isActive)), pos);
}

void MatchGoalInstance::trackCollect(Vec3 pos, const MatchShapeModel& tile)
{
    sounds().PlayButNotTooMuch(sounds().getSampleForTile(tile), true);
    for (Subgoal& subgoal : subgoals) {
        if (!isOpen(subgoal) || !countsTile(subgoal, tile)) continue;
        if (subgoal.left() > 0) {
            subgoal.collected++;
            step(subgoal, pos, &tile);
        } else if (tile.willCreep) {
            report(subgoal, 0, pos, &tile);
        }
    }
}

void MatchGoalInstance::trackBroken(Vec3 pos)
{
    for (Subgoal& subgoal : subgoals) {
        if (subgoal.goal->type != GoalType::BreakOverlay || !isOpen(subgoal) || subgoal.left() <= 0) continue;
        step(subgoal, pos);
        sounds().PlayButNotTooMuch(sounds().objectiveOverlayPop, true);
    }
}

void MatchGoalInstance::trackPowerup(PowerupType powerupType, Vec3 pos)
{
    for (Subgoal& subgoal : subgoals) {
        const auto& goal = *subgoal.goal;
        if (!goal.shouldShowPowerup() || !isOpen(subgoal) || subgoal.left() <= 0) continue;
        if (matchesPowerupClass(goal.powerupType, powerupType, goal.type == GoalType::Powerup)) step(subgoal, pos);
    }
}

// Each row that a digger falls is a step.
void MatchGoalInstance::trackFallingTile(const MatchTile& tile, MatchCell newGridPos)
{
    if (!tile.model->popAtBottom || !gameGrid->onlyScoreDiggersAsTheyFall) return;
    const auto subgoal =
        std::ranges::find_if(subgoals, [&](const Subgoal& each) { return isOpen(each) && each.tile == tile.model; });
    if (subgoal == subgoals.end()) return;
    const float height = gameGrid->getCellSize().y * gameGrid->transform().worldScale().y;
    for (int row = 0; row < tile.gridPos.y - newGridPos.y; row++)
        report(*subgoal, 0, tile.getPosition() - Vec3(0, (float(row) + 0.25f) * height, 0), tile.model);
}

void MatchGoalInstance::trackDamage(Vec3 pos, const MatchShapeModel& tile)
{
    for (const Subgoal& subgoal : subgoals)
        if (isOpen(subgoal)) return report(subgoal, 0, pos, &tile);
}

bool MatchGoalInstance::trackSpawnedTile(Vec3 pos, const MatchShapeModel& tile)
{
    for (Subgoal& subgoal : subgoals) {
        const auto& goal = *subgoal.goal;
        if (goal.type != GoalType::SpawnTile || goal.tileType != tile.type || !isOpen(subgoal)) continue;
        if (subgoal.left() <= 0) return false;
        step(subgoal, pos, &tile);
        sounds().PlayButNotTooMuch(sounds().objectiveTileSpawned, true);
        return true;
    }
    return true;
}

void MatchGoalInstance::trackCreeperSpawn(const MatchGameGrid& grid)
{
    for (Subgoal& subgoal : subgoals) {
        if (subgoal.goal->type != GoalType::CollectSpecificTile) continue;
        sounds().PlayButNotTooMuch(sounds().objectiveCreeperCreep, true);
        if (!subgoal.tile || !subgoal.tile->willCreep) continue;
        subgoal.progress = 0;
        subgoal.count = grid.countAllCreepers();
    }
}

// ---- how it stands

bool MatchGoalInstance::isActiveGoalTile(const MatchShapeModel& tile) const
{
    return std::ranges::any_of(subgoals, [&](const Subgoal& subgoal) {
        return isOpen(subgoal) && countsTile(subgoal, tile) && subgoal.left() > 0;
    });
}

bool MatchGoalInstance::isOutOfMoves(int moves) const
{
    const int limit = model->getMoveLimit();
    return limit > 0 && moves >= limit;
}

bool MatchGoalInstance::isComplete() const { return std::ranges::all_of(subgoals, &Subgoal::isComplete); }

bool MatchGoalInstance::matchesPowerupClass(PowerupType pupType, PowerupType classType, bool strict)
{
    const auto isBolt = [](PowerupType type) { return type == PowerupType::RocketX || type == PowerupType::RocketY; };
    if (strict) return pupType == classType || (isBolt(pupType) && isBolt(classType));
    const int wanted = MatchShapeModel::PowerupClass(pupType, false);
    // A bolt joined with a bomb is both.
    if (wanted == 2 && classType == PowerupType::RocketTriple) return true;
    return wanted > 0 && wanted == MatchShapeModel::PowerupClass(classType, false);
}
