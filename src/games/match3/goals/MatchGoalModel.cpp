/*
 * Answers what a goal asks for and picks one for a round. Counts and move limits exist once for
 * swapping and once for tapping, and the running title's style is looked up at each call, so a
 * change of style takes effect at once. The subgoal predicates decide by type how the round counts
 * a subgoal and what its counter shows.
 */
#include "games/match3/goals/MatchGoalModel.hpp"
#include "core/chance/MatchRandom.hpp"
#include "games/match3/board/MatchGameSolver.hpp"
#include <algorithm>
#include <iterator>

int MatchGoalModel::SubGoal::getCount() const { return MatchGameSolver::UseTileSwapInput() ? countSwap : countTap; }

bool MatchGoalModel::SubGoal::shouldShowTile() const
{
    return type == Type::CollectSpecificTile || type == Type::AccumulateSpecificTile || type == Type::SpawnTile;
}
bool MatchGoalModel::SubGoal::shouldShowPowerup() const { return type == Type::PowerupClass || type == Type::Powerup; }
bool MatchGoalModel::SubGoal::isEndless() const
{
    return type == Type::AccumulateRandomTile || type == Type::AccumulateSpecificTile;
}
bool MatchGoalModel::SubGoal::isObjective() const
{
    const bool isSpecific = type == Type::CollectSpecificTile || type == Type::AccumulateSpecificTile;
    // BreakAny counts as an objective whatever its tileType is.
    return type == Type::BreakAny || (isSpecific && tileType == MatchShapeModel::Type::ObjectiveBlock);
}
bool MatchGoalModel::SubGoal::isCombination() const
{
    return type == Type::Powerup && MatchShapeModel::isCombination(powerupType);
}

int MatchGoalModel::getMoveLimit() const { return MatchGameSolver::UseTileSwapInput() ? moveLimitSwap : moveLimitTap; }

bool MatchGoalModelSet::isValidBoard(const MatchGoalModel& goal, bool isMultiEntry, bool isEasyMode)
{
    // Multi-entry goes first: with both flags set, allowEasyMode isn't looked at.
    return isMultiEntry ? goal.allowMultiEntry : !isEasyMode || goal.allowEasyMode;
}

const MatchGoalModel* MatchGoalModelSet::randomGoal(bool isMultiEntry, bool isEasyMode) const
{
    std::vector<const MatchGoalModel*> valid;
    if (isMultiEntry || isEasyMode)
        std::ranges::copy_if(goals, std::back_inserter(valid),
                             [&](const MatchGoalModel* goal) { return isValidBoard(*goal, isMultiEntry, isEasyMode); });
    // With neither flag set, valid stays empty and the draw is from all goals, so goals must not
    // be empty.
    const auto& choice = valid.empty() ? goals : valid;
    return choice.at(std::size_t(MultiplayerModel::Random::Range(0, int(choice.size()))));
}
