#include "games/match3/mergegame/MergeGameSession.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Math.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include <algorithm>

namespace {

constexpr float barPoints[] = {0, 2, 2, 5, 6, 2, 6, 6, 5, 4, 16}; // by PowerupType

// How many rows a tile that has to reach the floor falls: as far as its first column lets it.
int fallOf(const MatchTile& tile, const MatchGameGrid& grid)
{
    int fall = tile.gridPos.y;
    for (int col = tile.gridPos.x; col < tile.gridPos.x + tile.model->bigSize.x; col++)
        for (int rows = 0; rows < fall; rows++) {
            const MatchCell below(col, tile.gridPos.y - 1 - rows);
            if (grid.getState(below) == MatchGameGrid::GridState::Solid && !grid.getTile(below)) fall = rows;
        }
    return fall;
}

// Each row that such a tile falls is a step; the last one takes it.
int rowsToFall(const MatchShapeModel& digger, const MatchGameGrid& grid)
{
    int rows = 0;
    for (int col = 0; col < grid.cols; col++)
        for (int row = 0; row < grid.rows; row++) {
            const MatchTile* tile = grid.getTile({col, row});
            if (tile && tile->model == &digger && tile->gridPos == MatchCell(col, row)) rows += fallOf(*tile, grid) - 1;
        }
    return rows;
}

} // namespace

void MergeGameSession::setDefaultParams() { roundTime = roundTimeDefault = 180; }

void MergeGameSession::setGoal(const MatchGoalModel& model)
{
    goalCount = int(model.subgoals.size());
    stageMax = model.getMoveLimit();
}

void MergeGameSession::resetScore()
{
    GameSession::resetScore();
    stage = goalsScored = 0;
    scoreFromTime = 0;
    endTurn();
}

void MergeGameSession::InitialzeGoalPoints(const MatchGoalInstance& goal, const MatchGameGrid& grid)
{
    constexpr float shared = 1200; // among all steps of a goal
    int steps = 0;
    for (const auto& subgoal : goal.subgoals) {
        const MatchShapeModel* tile = subgoal.tile;
        const bool scoresHits = tile && !tile->isBig && tile->canDamage && tile->bigGoalCount != tile->hitsToBreak + 1;
        steps += subgoal.count * (scoresHits ? tile->hitsToBreak + 1 : 1);
        if (tile && tile->popAtBottom) steps += rowsToFall(*tile, grid);
    }
    const float scalar = grid.boardLayout->objectiveScoreScalar;
    pointsForStep = steps > 0 ? 5 * float(engine::roundHalfEven(shared / float(steps) * scalar / 5)) : 0;
    engine::Log::info("ScorePtsObjectiveSmall:{0} countSmall:{1} objectiveTileTotal: {1}", pointsForStep, steps);
}

// ---- points

void MergeGameSession::scoreObjective(bool isSpreadFire)
{
    constexpr float spreadFirePoints = 5;
    constexpr std::pair<int, float> combos[] = {{5, 10}, {10, 25}, {15, 50}, {20, 100}};
    const float points = isSpreadFire ? spreadFirePoints : pointsForStep;
    isComboTime = ++comboCount > 1;
    for (const auto& [length, bonus] : combos)
        if (comboCount >= length) baseComboScore = bonus;
    score += isComboTime ? 2 * points : points;
}

void MergeGameSession::endTurn()
{
    isComboTime = false;
    comboCount = 0;
    baseComboScore = 0;
}

// ---- stars and time

float MergeGameSession::calculatePowerupBarProgress(PowerupType type, int maxPowerups)
{
    return barPoints[std::size_t(type)] / float(maxPowerups);
}

float MergeGameSession::getStarMultiplier(int starCount) { return float(1 + std::min(starCount, 3)); }

void MergeGameSession::scoreBonusTime(float timeRemain)
{
    scoreFromTime = ScorePtsPerSecond * std::trunc(timeRemain);
    score += scoreFromTime;
}

void MergeGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("moves", stage);
    values("combo", comboCount);
    values("pointsForStep", pointsForStep);
    values("scoreFromTime", scoreFromTime);
}
