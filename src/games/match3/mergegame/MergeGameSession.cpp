/*
 * Works out the score of a round. InitialzeGoalPoints first shares a base score out among the
 * steps that goal and board ask for; scoreObjective then pays those steps and counts them as a
 * combo until setComboActive(false) ends the turn. The bonuses for stars and time are added at the
 * end, and since the star bonus multiplies the score as it stands, their order changes the result.
 */
#include "games/match3/mergegame/MergeGameSession.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Math.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include <algorithm>

namespace {

constexpr float spreadFirePoints = 5;

// How many rows a tile that has to reach the floor falls: as far as its first column lets it.
int fallOf(const MatchTile& tile, const MatchGameGrid& grid)
{
    // Row 0 is the floor. A solid cell without a tile stops the fall early, while tiles in the way
    // do not count. From row 5 with such a cell at row 2, the fall is 2.
    int fall = tile.gridPos.y;
    for (int col = tile.gridPos.x; col < tile.gridPos.x + tile.model->bigSize.x; col++)
        for (int rows = 0; rows < fall; rows++) {
            const MatchCell below(col, tile.gridPos.y - 1 - rows);
            if (grid.getState(below) == MatchGameGrid::GridState::Solid && !grid.getTile(below)) fall = rows;
        }
    return fall;
}

// Each row that such a tile falls is a step, too; the last one takes it.
int rowsToFall(const MatchShapeModel& digger, const MatchGameGrid& grid)
{
    int rows = 0;
    for (const MatchCell cell : grid.allCells()) {
        const MatchTile* tile = grid.getTile(cell);
        // A big tile fills several cells, so the match on gridPos counts it once. The last row is
        // left out because the subgoal's count already has it: a fall of 4 adds 3.
        if (tile && tile->model == &digger && tile->gridPos == cell) rows += fallOf(*tile, grid) - 1;
    }
    return rows;
}

} // namespace

void MergeGameSession::resetScore()
{
    MatchRoundSession::resetScore();
    scoreFromTime = scoreFromCompletion = 0;
    setComboActive(false);
}

int MergeGameSession::nextStage() { return stage = std::min(stage + 1, stageMax); }

// ---- what a step is worth

void MergeGameSession::InitialzeGoalPoints(const MatchGoalInstance& goal, const MatchGameGrid& grid)
{
    std::array<int, 3> counts{}; // of small, medium and large steps
    objectiveTileTotal = 0;
    for (const auto& subgoal : goal.subgoals) {
        const MatchShapeModel* tile = subgoal.tile;
        // Ten tiles with hitsToBreak 1 make 20 steps, unless bigGoalCount equals the hits plus
        // one; then the count is taken as it is.
        const bool scoresHits = tile && !tile->isBig && tile->canDamage && tile->bigGoalCount != tile->hitsToBreak + 1;
        const int steps = subgoal.count * (scoresHits ? tile->hitsToBreak + 1 : 1);
        const int rows = tile && tile->popAtBottom ? rowsToFall(*tile, grid) : 0;
        const std::size_t type = std::size_t(subgoal.goal->scoreType);
        // Other score types still go into the total below, so they too make pointsFor return 0.
        if (type < counts.size()) counts[type] += steps;
        counts[0] += rows;
        objectiveTileTotal += steps + rows;
    }
    const float scalar = grid.boardLayout ? grid.boardLayout->objectiveScoreScalar : 1;
    scorePtsObjectiveSm = pointsFor(counts[0], scalar);
    scorePtsObjectiveMd = pointsFor(counts[1], scalar);
    scorePtsObjectiveLg = pointsFor(counts[2], scalar);
    engine::Log::info("ScorePtsObjectiveSmall:{0} countSmall:{1} objectiveTileTotal: {2}", scorePtsObjectiveSm,
                      counts[0], objectiveTileTotal);
}

// A goal with steps of several kinds brings none.
float MergeGameSession::pointsFor(int count, float scalar) const
{
    // This also keeps a count of zero out of the division. The total must be complete before the
    // first call.
    if (count <= 0 || count != objectiveTileTotal) return 0;
    // Rounded to a multiple of 5, halves to even: 70 steps give 17.1 and so 15 points, 96 give
    // 12.5 and so 10.
    return 5 * float(engine::roundHalfEven(targetBaseScore / float(count) * scalar / 5));
}

float MergeGameSession::getScoreForObjective(ScoreType type) const
{
    return type == ScoreType::ObjectiveSmall    ? scorePtsObjectiveSm
           : type == ScoreType::ObjectiveMedium ? scorePtsObjectiveMd
           : type == ScoreType::ObjectiveLarge  ? scorePtsObjectiveLg
                                                : 0;
}

// ---- points

float MergeGameSession::scoreObjective(ScoreType type, bool isInitialGoalComplete)
{
    const float points = isInitialGoalComplete ? spreadFirePoints : getScoreForObjective(type);
    comboCount++;
    isComboTime = comboCount > 1;
    // The lengths have to rise, as the loop stops at the first one not reached. The last one
    // reached wins: 12 steps give 25.
    for (std::size_t i = 0; i < comboLengths.size() && comboLengths[i] <= comboCount; i++)
        baseComboScore = comboLengthScores[i];
    // At 30 points a step, three steps add 30, 60 and 60, but the caller gets the plain 30 each
    // time.
    score += isComboTime ? 2 * points : points;
    return points;
}

void MergeGameSession::setComboActive(bool isActive)
{
    isComboTime = isActive;
    if (isActive) return;
    comboCount = 0;
    baseComboScore = 0;
}

float MergeGameSession::scoreObjectiveComplete()
{
    score += scorePtsObjectiveDone;
    scoreFromCompletion += scorePtsObjectiveDone;
    return scorePtsObjectiveDone;
}

// ---- stars and time

float MergeGameSession::calculatePowerupBarProgress(PowerupType type, int maxPowerups) const
{
    // Indexed by the value of PowerupType, so the order has to follow that enum; at() throws for a
    // type beyond the list.
    const std::array points{0.f,
                            scorePtsRocket,
                            scorePtsRocket,
                            scorePtsRocketDouble,
                            scorePtsRocketTriple,
                            scorePtsBomb,
                            scorePtsDoubleBomb,
                            scorePtsSpinner,
                            scorePtsSpinnerBomb,
                            scorePtsSpinnerRocket,
                            scorePtsDoubleSpinner};
    return points.at(std::size_t(type)) / float(maxPowerups);
}

float MergeGameSession::getStarMultiplier(int starCount) const
{
    return starCount < 1 ? 0 : starMultipliers[std::min(std::size_t(starCount), starMultipliers.size()) - 1];
}

float MergeGameSession::scoreStarMultiplier(int starCount)
{
    const float multiplier = getStarMultiplier(starCount);
    if (multiplier <= 0) return 0;
    // The part to add on top: 2,175 points with two stars, times 3, gain 4,350 and end at 6,525.
    const float bonus = multiplier * score - score;
    return add(bonus);
}

float MergeGameSession::scoreBonusTime(float timeRemain)
{
    // Part seconds are dropped: 47.9 left bring 470.
    scoreFromTime = ScorePtsPerSecond() * std::trunc(timeRemain);
    return add(scoreFromTime);
}

void MergeGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("moves", stage);
    values("combo", comboCount);
    values("pointsForStep", scorePtsObjectiveSm);
    values("scoreFromTime", scoreFromTime);
}
