/*
 * Keeps a progress record for each subgoal of the round's goal and advances it from what happens
 * on the board. setModel comes first, because reset builds the records from the model;
 * setupTileCounts then binds them to the tiles and counts of the filled board. From then on the
 * track methods pick the subgoals that an event concerns, and step raises the progress and tells
 * the score delegate. Completion and blocking are worked out from these records at each query, so
 * a blocked subgoal opens without any notice.
 */
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "core/helpers/Tools.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>
#include <numeric>

using GoalType = MatchGoalModel::Type;

namespace {

using Subgoal = MatchGoalInstance::Subgoal;

bool asksForColor(const Subgoal& subgoal)
{
    return subgoal.goal->type == GoalType::CollectRandomTile || subgoal.goal->type == GoalType::AccumulateRandomTile;
}

// What a subgoal counts; `objective`: the next one of the board's own, if there is another.
const MatchShapeModel* tileFor(const Subgoal& subgoal, const MatchShapeModel* objective)
{
    const MatchTileSpawner& spawner = MatchTileSpawner::get();
    const GoalType type = subgoal.goal->type;
    if (asksForColor(subgoal)) return spawner.getModel(subgoal.randomType);
    if (type != GoalType::CollectSpecificTile && type != GoalType::AccumulateSpecificTile) return nullptr;
    // An objective subgoal that found no partner on the board gets null here, and countsTile then
    // matches nothing for it.
    return subgoal.goal->isObjective() ? objective : spawner.getModel(subgoal.goal->tileType);
}

// A subgoal without a kind of tile counts none.
bool countsTile(const Subgoal& subgoal, const MatchShapeModel& tile)
{
    const MatchShapeModel* wanted = subgoal.tile;
    // A tile that changes when damaged is counted in the form it changes into, one step on. The
    // first form then matches only if its modelForGoals names that later form.
    if (wanted && wanted->swapOnDamage) wanted = wanted->swapOnDamage;
    return wanted && (&tile == wanted || tile.modelForGoals == wanted);
}

} // namespace

// ---- set-up

void MatchGoalInstance::setModel(IMatchScoringDelegate* newScoreDel, const MatchGoalModel& newModel,
                                 MatchGameGrid& newGameGrid)
{
    scoreDelegate = newScoreDel;
    model = &newModel;
    gameGrid = newGameGrid;
    // TrackCollect and TrackDamage are static and reach the round through this reference, so the
    // instance set up last receives their events.
    current = engine::Ref(this);
    reset();
}

void MatchGoalInstance::reset()
{
    const int colors = std::min(MatchTileSpawner::get().activeShapeCount(), MatchShapeModel::TypeCountSwap);
    // At least one entry, since the modulo below would divide by zero on an empty list.
    std::vector<int> types(std::size_t(std::max(1, colors)));
    std::iota(types.begin(), types.end(), 0);
    Tools::ShuffleList(types);
    subgoals.clear();
    // Subgoals get different colours until the list runs out: with 2, 0, 3, 1 the fifth subgoal
    // gets 2 again. The records point into the model's own list, which must stay in place while
    // they are used.
    for (const auto& goal : model->subgoals)
        subgoals.push_back({.goal = &goal, .randomType = MatchShapeModel::Type(types[subgoals.size() % types.size()])});
}

void MatchGoalInstance::setupTileCounts(const std::vector<int>& newObjs, int newOverlays,
                                        const std::vector<const MatchShapeModel*>& newObjectiveModels,
                                        const MatchShapeModel* newSpawnModel)
{
    objectiveCounts = newObjs;
    objectiveCountTotal = std::accumulate(newObjs.begin(), newObjs.end(), 0);
    int next = 0;
    for (Subgoal& subgoal : subgoals) {
        // Board objectives are handed out in the order of the subgoals. With one objective and two
        // such subgoals, the first gets index 0 and the second -1, which makes it inactive unless
        // it is endless. newObjectiveModels needs an entry for each index given out.
        subgoal.objective = subgoal.goal->isObjective() && next < int(newObjs.size()) ? next++ : -1;
        const bool isThere = subgoal.objective >= 0;
        subgoal.tile = tileFor(subgoal, isThere ? newObjectiveModels[std::size_t(subgoal.objective)] : nullptr);
        subgoal.isActive = isThere || !subgoal.goal->isObjective() || subgoal.goal->isEndless();
    }
    overlayCount = newOverlays;
    objectiveModels = newObjectiveModels;
    spawnModel = newSpawnModel;
    // Comes last, because the counts depend on the objective index and on isActive.
    updateSubgoalCounts();
}

void MatchGoalInstance::updateSubgoalCounts()
{
    subgoalActiveSum = 0;
    const auto countOf = [this](const Subgoal& subgoal) {
        const auto& goal = *subgoal.goal;
        // A count fixed in the goal wins, even if it is 0; only a negative one is taken from the
        // board.
        if (goal.getCount() >= 0) return goal.getCount();
        if (goal.type == GoalType::BreakOverlay) return overlayCount;
        if (goal.type == GoalType::BreakAny) return objectiveCountTotal;
        return subgoal.objective >= 0 ? objectiveCounts[std::size_t(subgoal.objective)] : 0;
    };
    for (Subgoal& subgoal : subgoals) {
        if (!subgoal.isActive) continue;
        subgoalActiveSum++;
        subgoal.count = subgoal.startCount = countOf(subgoal);
    }
}

// ---- steps

bool MatchGoalInstance::isBlocked(const Subgoal& subgoal) const
{
    // An inactive blocking subgoal counts as complete and so doesn't block, while an active
    // endless one blocks for good.
    return subgoal.goal->blockedByOtherGoal && !isSubgoalComplete(subgoal.goal->blockingGoal);
}

void MatchGoalInstance::report(const Subgoal& subgoal, int len, Vec3 pos, const MatchShapeModel* tile)
{
    // indexOf subtracts addresses, so the subgoal must be the element in subgoals itself and not a
    // copy.
    if (scoreDelegate) scoreDelegate->scoreObjective(indexOf(subgoal), len, pos, subgoal.goal->scoreType, tile);
}

void MatchGoalInstance::step(Subgoal& subgoal, Vec3 pos, const MatchShapeModel* tile, int target)
{
    subgoal.progress++;
    report(subgoal, 1, pos, tile);
    // Equality lets the completion go out once, on the step that reaches the target. Callers with
    // a real target check left() first; endless ones pass -1, which a progress rising from 0
    // doesn't meet.
    if (subgoal.progress == target && scoreDelegate)
        scoreDelegate->scoreSubgoalComplete(indexOf(subgoal), subgoalActiveSum, pos);
}

void MatchGoalInstance::collect(Subgoal& subgoal, Vec3 pos, const MatchShapeModel& tile, int target)
{
    // Unlike progress, this isn't set back when creepers spread.
    subgoal.collected++;
    step(subgoal, pos, &tile, target);
}

void MatchGoalInstance::play(const Sound& sound) const
{
    if (audioModel) audioModel->PlayButNotTooMuch(sound, true);
}

void MatchGoalInstance::TrackCollect(Vec3 pos, const MatchShapeModel& tile)
{
    if (Instance()) Instance()->trackCollect(pos, tile);
}
void MatchGoalInstance::trackCollect(Vec3 pos, const MatchShapeModel& tile)
{
    if (audioModel) play(audioModel->getSampleForTile(tile));
    // The loop doesn't stop at a match, so one tile can advance several subgoals.
    for (Subgoal& subgoal : subgoals) {
        if (!isOpen(subgoal)) continue;
        const bool isColor = tile.type == subgoal.randomType;
        switch (subgoal.goal->type) {
        case GoalType::CollectRandomTile:
            if (isColor && !tile.isPowerup() && subgoal.left() > 0) collect(subgoal, pos, tile, subgoal.count);
            break;
        case GoalType::CollectSpecificTile:
            if (!countsTile(subgoal, tile)) break;
            // When the count is reached, further creeping tiles are still reported, with length 0
            // and no progress. The tile can't be null here, because countsTile has matched it.
            if (subgoal.left() > 0)
                collect(subgoal, pos, tile, subgoal.count);
            else if (subgoal.left() == 0 && subgoal.tile->willCreep)
                report(subgoal, 0, pos, &tile);
            break;
        case GoalType::AccumulateRandomTile:
        case GoalType::AccumulateSpecificTile:
            if (asksForColor(subgoal) ? isColor : countsTile(subgoal, tile)) collect(subgoal, pos, tile, -1);
            break;
        default:
            break;
        }
    }
}

void MatchGoalInstance::trackBroken(Vec3 pos, const MatchGridOverlay&)
{
    for (Subgoal& subgoal : subgoals) {
        // isBlocked is enough here: overlay subgoals aren't board objectives, so setupTileCounts
        // leaves them active.
        if (subgoal.goal->type != GoalType::BreakOverlay || isBlocked(subgoal) || subgoal.left() <= 0) continue;
        step(subgoal, pos, nullptr, subgoal.count);
        if (audioModel) play(audioModel->objectiveOverlayPop);
    }
}

void MatchGoalInstance::trackBroken(Vec3 pos, const MatchShapeModel& tile)
{
    for (Subgoal& subgoal : subgoals)
        if (subgoal.goal->type == GoalType::BreakAny && isOpen(subgoal) && subgoal.left() > 0)
            step(subgoal, pos, &tile, subgoal.count);
    if (audioModel) audioModel->Play(audioModel->getSampleForTile(tile));
}

void MatchGoalInstance::trackPowerup(PowerupType powerupType, Vec3 pos)
{
    for (Subgoal& subgoal : subgoals) {
        const auto& goal = *subgoal.goal;
        if (!goal.shouldShowPowerup() || isBlocked(subgoal) || subgoal.left() <= 0) continue;
        // A Powerup subgoal wants the very kind, a PowerupClass one takes its relatives too.
        if (matchesPowerupClass(goal.powerupType, powerupType, goal.type == GoalType::Powerup))
            step(subgoal, pos, nullptr, subgoal.count);
    }
}

void MatchGoalInstance::trackFallingTile(const MatchTile& tile, MatchCell newGridPos)
{
    for (const Subgoal& subgoal : subgoals) {
        if (!isOpen(subgoal) || subgoal.tile != tile.model) continue;
        if (!tile.model->popAtBottom || !gameGrid->onlyScoreDiggersAsTheyFall) return;
        const float height = gameGrid->getCellSize().y * gameGrid->transform().worldScale().y;
        // One report of length 0 for each row passed: a fall from row 5 to row 2 gives three, at
        // 0.25, 1.25 and 2.25 cell heights below the tile's position.
        for (int row = 0; row < tile.gridPos.y - newGridPos.y; row++)
            report(subgoal, 0, tile.getPosition() - Vec3(0, (float(row) + 0.25f) * height, 0), tile.model);
        return;
    }
}

void MatchGoalInstance::TrackDamage(Vec3 pos, const MatchShapeModel& tile)
{
    if (Instance()) Instance()->trackDamage(pos, tile);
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
        if (goal.type != GoalType::SpawnTile || goal.tileType != tile.type || isBlocked(subgoal)) continue;
        // The count is already full, so the caller is told to stop before progress can run past
        // it.
        if (subgoal.left() <= 0) return false;
        step(subgoal, pos, &tile, subgoal.count);
        if (subgoal.left() <= 0) gameGrid->deactivateTileSpawers();
        if (audioModel) play(audioModel->objectiveTileSpawned);
        return true;
    }
    // No unblocked subgoal asks for this tile, so nothing here limits it.
    return true;
}

void MatchGoalInstance::trackCreeperSpawn(const MatchGameGrid& grid)
{
    for (Subgoal& subgoal : subgoals) {
        const GoalType type = subgoal.goal->type;
        if (type != GoalType::CollectSpecificTile && type != GoalType::BreakAny &&
            type != GoalType::AccumulateSpecificTile)
            continue;
        // Spreading starts the count afresh from the creepers now on the board. With 5 of 8
        // collected and 4 on the board, progress becomes 0 and count 4, so left() goes from 3 to
        // 4. A finished subgoal can open again this way.
        if (subgoal.tile && subgoal.tile->willCreep) {
            subgoal.progress = 0;
            subgoal.count = grid.countAllCreepers();
            if (subgoal.objective >= 0) objectiveCounts[std::size_t(subgoal.objective)] = subgoal.count;
        }
        if (audioModel) play(audioModel->objectiveCreeperCreep);
    }
}

// ---- how it stands

int MatchGoalInstance::getSubgoalCount(int which) const
{
    const Subgoal& subgoal = subgoals.at(std::size_t(which));
    // An endless subgoal has no total to count down from, so its progress is given instead.
    return subgoal.goal->isEndless() ? subgoal.progress : subgoal.count;
}

bool MatchGoalInstance::isSubgoalComplete(int which) const
{
    const Subgoal& subgoal = subgoals.at(std::size_t(which));
    // Subgoals that the board can't serve count as done, or the round could not be completed.
    return !subgoal.isActive || (!subgoal.goal->isEndless() && subgoal.left() <= 0);
}

bool MatchGoalInstance::isActiveGoalTile(const MatchShapeModel& tile) const
{
    return std::ranges::any_of(subgoals, [&](const Subgoal& subgoal) {
        const bool isWanted = asksForColor(subgoal) ? tile.type == subgoal.randomType : countsTile(subgoal, tile);
        return isOpen(subgoal) && isWanted && (subgoal.goal->isEndless() || subgoal.left() > 0);
    });
}

bool MatchGoalInstance::isOutOfMoves(int moves) const
{
    const int limit = model->getMoveLimit();
    return limit > 0 && moves >= limit;
}

bool MatchGoalInstance::isComplete(int moves) const
{
    for (const Subgoal& subgoal : subgoals) {
        // Once the moves are used up, an endless subgoal completes the goal without a look at the
        // subgoals after it. An unfinished one before it has already returned false.
        if (subgoal.goal->isEndless() && isOutOfMoves(moves)) return true;
        if (!isSubgoalComplete(indexOf(subgoal))) return false;
    }
    return true;
}

bool MatchGoalInstance::timeElapsed(float elapsedTime) const
{
    return model->timeLimit > 0 && elapsedTime >= model->timeLimit;
}

bool MatchGoalInstance::matchesPowerupClass(PowerupType pupType, PowerupType classType, bool strict)
{
    const auto isBolt = [](PowerupType type) { return type == PowerupType::RocketX || type == PowerupType::RocketY; };
    // Even the strict comparison treats both bolt directions as one kind.
    if (strict) return pupType == classType || (isBolt(pupType) && isBolt(classType));
    const int wanted = MatchShapeModel::PowerupClass(pupType, false);
    // A bolt joined with a bomb is both.
    if (wanted == 2 && classType == PowerupType::RocketTriple) return true;
    // Kinds without a positive class match nothing, not even each other.
    return wanted > 0 && wanted == MatchShapeModel::PowerupClass(classType, false);
}
