/*
 * Turns events on the board into progress on the subgoals of a round and answers whether the goal
 * is reached. setModel comes first, since it stores the model that the other methods read and
 * calls reset; setupTileCounts follows with the numbers of the start board and settles which
 * subgoals are active and how many each needs. From then on the track methods go through the
 * subgoals in order, and step raises the progress of a matching one and tells the score delegate.
 * The state lies in vectors that share the subgoal's index, so they must keep the same length.
 */
#include "games/match3_engine/MatchGoalInstance.hpp"
#include "core/helpers/Tools.hpp"
#include "games/match3_engine/MatchTile.hpp"
#include "games/match3_engine/MatchTileSpawner.hpp"
#include <algorithm>
#include <numeric>

using GoalType = MatchGoalModel::Type;

namespace {

// These types have no target: they count on until the moves run out, so the code below must keep
// them out of comparisons with a count.
bool isAccumulating(GoalType type)
{
    return type == GoalType::AccumulateRandomTile || type == GoalType::AccumulateSpecificTile;
}

} // namespace

// ---- set-up

void MatchGoalInstance::setModel(IMatchScoringDelegate* newScoreDel, const MatchGoalModel& newModel,
                                 MatchGameGrid& newGameGrid)
{
    scoreDelegate = newScoreDel;
    model = &newModel;
    gameGrid = newGameGrid;
    // The static Track methods reach the round through this, so the latest instance to get a model
    // receives their events.
    current = engine::Ref(this);
    reset();
}

// Needs the model, whose subgoals give the vectors their size. Targets stay 0 until
// setupTileCounts fills them.
void MatchGoalInstance::reset()
{
    const std::size_t size = model->subgoals.size();
    for (auto* numbers : {&subgoalProgress, &subgoalCounts, &subgoalStartCounts, &subgoalNumCollected})
        numbers->assign(size, 0);
    subgoalActive.assign(size, true);
    subgoalTypes.assign(size, nullptr);

    const int colors = std::min(MatchTileSpawner::get().activeShapeCount(), MatchShapeModel::TypeCountSwap);
    // At least one entry, even with no colours in play, because the size is the divisor below.
    std::vector<int> types(std::size_t(std::max(1, colors)));
    std::iota(types.begin(), types.end(), 0);
    Tools::ShuffleList(types);
    randomTypes.resize(size);
    // Subgoals get different colours until the shuffled list is used up, then it starts again:
    // with 4 colours, subgoal 4 gets the colour of subgoal 0.
    for (std::size_t i = 0; i < size; i++) randomTypes[i] = MatchShapeModel::Type(types[i % types.size()]);
}

// The counts and the objective models run in parallel, so there must be a model for each count.
// reset must have drawn randomTypes before.
void MatchGoalInstance::setupTileCounts(const std::vector<int>& newObjs, int newOverlays,
                                        const std::vector<const MatchShapeModel*>& newObjectiveModels,
                                        const MatchShapeModel* newSpawnModel)
{
    objectiveCounts = newObjs;
    objectiveCountTotal = std::accumulate(newObjs.begin(), newObjs.end(), 0);
    std::size_t next = 0;
    for (int which = 0; which < count(); which++) {
        const std::size_t i = std::size_t(which);
        const auto& goal = subgoal(which);
        subgoalTypes[i] = nullptr;
        subgoalActive[i] = true;
        if (goal.type == GoalType::CollectRandomTile || goal.type == GoalType::AccumulateRandomTile)
            subgoalTypes[i] = MatchTileSpawner::get().getModel(randomTypes[i]);
        const bool isObjective =
            goal.type == GoalType::CollectSpecificTile && goal.tileType == MatchShapeModel::Type::ObjectiveBlock;
        if (!isObjective && goal.type != GoalType::BreakAny) continue;
        // Objective blocks and BreakAny take the next entry each, in the goal's order. With two
        // entries and three such subgoals the third becomes inactive, which isSubgoalComplete
        // treats as done, so it can't hold up the round.
        subgoalActive[i] = next < newObjs.size();
        if (isObjective && subgoalActive[i]) subgoalTypes[i] = newObjectiveModels[next];
        next++;
    }
    overlayCount = newOverlays;
    objectiveModels = newObjectiveModels;
    spawnModel = newSpawnModel;
    updateSubgoalCounts();
    // A copy from the start, since trackCreeperSpawn changes subgoalCounts later on.
    subgoalStartCounts = subgoalCounts;
}

// Inactive subgoals are left out of the sum and keep the target they had.
void MatchGoalInstance::updateSubgoalCounts()
{
    subgoalActiveSum = 0;
    std::size_t next = 0;
    for (int which = 0; which < count(); which++) {
        if (!subgoalActive[std::size_t(which)]) continue;
        subgoalActiveSum++;
        int& target = subgoalCounts[std::size_t(which)];
        target = styleCount(which);
        // A count of zero or more in the goal is final; a negative one asks for as many as the
        // board holds.
        if (target >= 0) continue;
        switch (subgoal(which).type) {
        case GoalType::CollectSpecificTile:
            target = next < objectiveCounts.size() ? objectiveCounts[next] : 0;
            next++;
            break;
        case GoalType::BreakOverlay:
            target = overlayCount;
            break;
        case GoalType::BreakAny:
            target = objectiveCountTotal;
            break;
        default:
            target = 0;
        }
    }
}

// ---- steps

bool MatchGoalInstance::isBlocked(int which) const
{
    // An inactive blocking goal counts as complete and holds nothing back, while an active
    // accumulating one never completes and blocks for the whole round.
    return subgoal(which).blockedByOtherGoal && !isSubgoalComplete(subgoal(which).blockingGoal);
}

// A subgoal without a kind of tile counts none.
bool MatchGoalInstance::counts(int which, const MatchShapeModel& tile) const
{
    const MatchShapeModel* wanted = subgoalTypes[std::size_t(which)];
    // If the wanted model turns into another on damage, that other one is what counts. Only one
    // such change is followed.
    if (wanted && wanted->swapOnDamage) wanted = wanted->swapOnDamage;
    return wanted && (&tile == wanted || tile.modelForGoals == wanted);
}

// Tells the delegate without touching the progress. A len of 1 goes with a real step, 0 with an
// event that is only to be shown.
void MatchGoalInstance::report(int which, int len, Vec3 pos, const MatchShapeModel* tile)
{
    if (scoreDelegate) scoreDelegate->scoreObjective(which, len, pos, subgoal(which).scoreType, tile);
}

void MatchGoalInstance::step(int which, Vec3 pos, const MatchShapeModel* tile, int target)
{
    const int progress = ++subgoalProgress[std::size_t(which)];
    report(which, 1, pos, tile);
    // Equality, not "at least", so that the end is told once on the way up: with a target of 3
    // only the third step tells it. Callers stop stepping at the target.
    if (progress == target && scoreDelegate) scoreDelegate->scoreSubgoalComplete(which, subgoalActiveSum, pos);
}

void MatchGoalInstance::play(const Sound& sound) const
{
    if (audioModel) audioModel->PlayButNotTooMuch(sound, true);
}

void MatchGoalInstance::TrackCollect(Vec3 pos, const MatchShapeModel& tile)
{
    if (Instance()) Instance()->trackCollect(pos, tile);
}
// One tile may count for several subgoals. As blocking is checked anew for each, a tile that
// completes subgoal 0 can also count for a later subgoal that was waiting for it.
void MatchGoalInstance::trackCollect(Vec3 pos, const MatchShapeModel& tile)
{
    if (audioModel) play(audioModel->getSampleForTile(tile));
    for (int which = 0; which < count(); which++) {
        const std::size_t i = std::size_t(which);
        if (!subgoalActive[i] || isBlocked(which)) continue;
        const int progress = subgoalProgress[i];
        switch (subgoal(which).type) {
        case GoalType::CollectRandomTile:
            // Compares the colour, not the model, and leaves out tiles that carry a powerup; the
            // accumulating case below lets those count.
            if (tile.type != randomTypes[i] || tile.isPowerup() || progress >= styleCount(which)) break;
            subgoalNumCollected[i]++;
            step(which, pos, &tile, styleCount(which));
            break;
        case GoalType::CollectSpecificTile:
            if (!counts(which, tile)) break;
            if (progress < getSubgoalCount(which)) {
                subgoalNumCollected[i]++;
                step(which, pos, &tile, getSubgoalCount(which));
            } else if (progress == getSubgoalCount(which) && subgoalTypes[i]->willCreep) {
                report(which, 0, pos, &tile);
            }
            break;
        case GoalType::AccumulateRandomTile:
        case GoalType::AccumulateSpecificTile:
            if (subgoal(which).type == GoalType::AccumulateRandomTile ? tile.type != randomTypes[i]
                                                                      : !counts(which, tile))
                break;
            subgoalNumCollected[i]++;
            // Progress is at least 1 after a step, so a target of -1 is never met and no end is
            // told.
            step(which, pos, &tile, -1);
            break;
        default:
            break;
        }
    }
}

// Overlays beyond the count neither step nor sound.
void MatchGoalInstance::trackBroken(Vec3 pos, const MatchGridOverlay&)
{
    for (int which = 0; which < count(); which++) {
        if (subgoal(which).type != GoalType::BreakOverlay || isBlocked(which)) continue;
        if (subgoalProgress[std::size_t(which)] >= getSubgoalCount(which)) continue;
        step(which, pos, nullptr, getSubgoalCount(which));
        if (audioModel) play(audioModel->objectiveOverlayPop);
    }
}

void MatchGoalInstance::trackBroken(Vec3 pos, const MatchShapeModel& tile)
{
    for (int which = 0; which < count(); which++) {
        if (subgoal(which).type != GoalType::BreakAny || !subgoalActive[std::size_t(which)] || isBlocked(which))
            continue;
        if (subgoalProgress[std::size_t(which)] < getSubgoalCount(which))
            step(which, pos, &tile, getSubgoalCount(which));
    }
    // Sounds even if no subgoal counted the tile, unlike the overlay above.
    if (audioModel) audioModel->Play(audioModel->getSampleForTile(tile));
}

void MatchGoalInstance::trackPowerup(PowerupType powerupType, Vec3 pos)
{
    for (int which = 0; which < count(); which++) {
        const auto& goal = subgoal(which);
        if (!goal.shouldShowPowerup() || isBlocked(which)) continue;
        // Only a goal of type Powerup asks for the very type; the others accept the whole class.
        if (!matchesPowerupClass(goal.powerupType, powerupType, goal.type == GoalType::Powerup)) continue;
        if (subgoalProgress[std::size_t(which)] < styleCount(which)) step(which, pos, nullptr, styleCount(which));
    }
}

// Call it before the tile takes its new cell, since the rows fallen are the old gridPos.y less the
// new one. The first open subgoal for this model decides alone.
void MatchGoalInstance::trackFallingTile(const MatchTile& tile, MatchCell newGridPos)
{
    for (int which = 0; which < count(); which++) {
        const std::size_t i = std::size_t(which);
        if (!subgoalActive[i] || isBlocked(which) || subgoalTypes[i] != tile.model) continue;
        if (!tile.model->popAtBottom || !gameGrid->onlyScoreDiggersAsTheyFall) return;
        const float height = gameGrid->getCellSize().y * gameGrid->transform().worldScale().y;
        // One report for each row, a quarter cell below its start: a fall from row 5 to row 3
        // reports 0.25 and 1.25 cells below the tile. The progress doesn't change.
        for (int row = 0; row < tile.gridPos.y - newGridPos.y; row++)
            report(which, 0, tile.getPosition() - Vec3(0, (float(row) + 0.25f) * height, 0), tile.model);
        return;
    }
}

void MatchGoalInstance::TrackDamage(Vec3 pos, const MatchShapeModel& tile)
{
    if (Instance()) Instance()->trackDamage(pos, tile);
}
void MatchGoalInstance::trackDamage(Vec3 pos, const MatchShapeModel& tile)
{
    // Only the first open subgoal reports, whichever tile was hit, so one hit is never shown
    // twice.
    for (int which = 0; which < count(); which++)
        if (subgoalActive[std::size_t(which)] && !isBlocked(which)) return report(which, 0, pos, &tile);
}

// The first open subgoal for this type decides. With a target of 5, the fifth tile still returns
// true but turns the spawners off, and a sixth returns false. Types that no subgoal asks for
// return true.
bool MatchGoalInstance::trackSpawnedTile(Vec3 pos, const MatchShapeModel& tile)
{
    for (int which = 0; which < count(); which++) {
        const auto& goal = subgoal(which);
        if (goal.type != GoalType::SpawnTile || goal.tileType != tile.type || isBlocked(which)) continue;
        if (subgoalProgress[std::size_t(which)] >= getSubgoalCount(which)) return false;
        step(which, pos, &tile, getSubgoalCount(which));
        if (isSubgoalComplete(which)) gameGrid->deactivateTileSpawers();
        if (audioModel) play(audioModel->objectiveTileSpawned);
        return true;
    }
    return true;
}

void MatchGoalInstance::trackCreeperSpawn(const MatchGameGrid& grid)
{
    std::size_t next = 0;
    for (int which = 0; which < count(); which++) {
        const GoalType type = subgoal(which).type;
        if (type != GoalType::CollectSpecificTile && type != GoalType::BreakAny &&
            type != GoalType::AccumulateSpecificTile)
            continue;
        const std::size_t i = std::size_t(which);
        if (subgoalTypes[i] && subgoalTypes[i]->willCreep) {
            // The count starts over against the creepers there are now: 3 of 5 becomes 0 of 3 if
            // the grid then counts three.
            subgoalProgress[i] = 0;
            subgoalCounts[i] = grid.countAllCreepers();
            if (next < objectiveCounts.size()) objectiveCounts[next] = subgoalCounts[i];
        }
        if (audioModel) play(audioModel->objectiveCreeperCreep);
        next++;
    }
}

// ---- how it stands

int MatchGoalInstance::getSubgoalCount(int which) const
{
    const std::size_t i = std::size_t(which);
    // An accumulating subgoal has its own progress as its count, so the two are always equal.
    return isAccumulating(subgoal(which).type) ? subgoalProgress[i] : subgoalCounts[i];
}

bool MatchGoalInstance::isSubgoalComplete(int which) const
{
    const std::size_t i = std::size_t(which);
    if (!subgoalActive[i]) return true;
    // Without the first test an accumulating subgoal would pass at once, as its progress equals
    // its count. A target of 0 is complete from the start.
    return !isAccumulating(subgoal(which).type) && subgoalProgress[i] >= getSubgoalCount(which);
}

bool MatchGoalInstance::isActiveGoalTile(const MatchShapeModel& tile) const
{
    for (int which = 0; which < count(); which++) {
        const std::size_t i = std::size_t(which);
        if (!subgoalActive[i] || isBlocked(which)) continue;
        const GoalType type = subgoal(which).type;
        const bool isRandom = type == GoalType::CollectRandomTile || type == GoalType::AccumulateRandomTile;
        const bool isSpecific = type == GoalType::CollectSpecificTile || type == GoalType::AccumulateSpecificTile;
        // Random kinds go by colour, specific ones by model; other types of subgoal never mark a
        // tile.
        if (isRandom ? tile.type != randomTypes[i] : !isSpecific || !counts(which, tile)) continue;
        if (isAccumulating(type) || !isSubgoalComplete(which)) return true;
    }
    return false;
}

// A limit of 0 or less means none. With a limit of 20, move 20 is the last.
bool MatchGoalInstance::isOutOfMoves(int moves) const
{
    const int limit = model->getMoveLimit();
    return limit > 0 && moves >= limit;
}

bool MatchGoalInstance::isComplete(int moves) const
{
    for (int which = 0; which < count(); which++) {
        // Ends the walk at once, so subgoals after an accumulating one no longer matter when the
        // moves are gone; an unfinished one before it has already returned false.
        if (isAccumulating(subgoal(which).type) && isOutOfMoves(moves)) return true;
        if (!isSubgoalComplete(which)) return false;
    }
    return true;
}

bool MatchGoalInstance::timeElapsed(float elapsedTime) const
{
    return model->timeLimit > 0 && elapsedTime >= model->timeLimit;
}

// The goal's type comes first and the one that went off second; the order matters, because only
// the second is tested for the triple rocket.
bool MatchGoalInstance::matchesPowerupClass(PowerupType pupType, PowerupType classType, bool strict)
{
    const auto isBolt = [](PowerupType type) { return type == PowerupType::RocketX || type == PowerupType::RocketY; };
    // Both directions of a rocket count as the same, even here.
    if (strict) return pupType == classType || (isBolt(pupType) && isBolt(classType));
    const int wanted = MatchShapeModel::PowerupClass(pupType, false);
    // A bolt joined with a bomb is both.
    if (wanted == 2 && classType == PowerupType::RocketTriple) return true;
    // Class 0 or below matches nothing, not even itself.
    return wanted > 0 && wanted == MatchShapeModel::PowerupClass(classType, false);
}
