/*
 * Keeps the score of a round as a total and as parts by source. The scoring methods pick a rate,
 * multiply it where it is paid per tile, step or move, and pass the result to add(), which raises
 * the total and one part together. Points therefore have to go through add(), or the parts no
 * longer match the total. resetScore() has to run before a new round, as the parts, the booster
 * counts and the combo flag carry over until then.
 */
#include "games/match3/matchgame/MatchGameSession.hpp"
#include <array>

void MatchGameSession::resetScore()
{
    MatchRoundSession::resetScore();
    scoreFromClear = scoreFromPups = scoreFromComboPups = scoreFromGoal = scoreFromBonusMove = scoreFromBonusBoost = 0;
    boostScored1 = boostScored2 = boostScored3 = false;
    // The counts are filled from boostMax here, so a changed maximum takes effect at the next
    // reset.
    boostRemainRow = boostRemainCol = boostRemainCell = boostMax;
    isComboTime = false;
}

float MatchGameSession::add(float points, float& part)
{
    score += points;
    part += points;
    return points;
}

float MatchGameSession::getScoreForObjective(ScoreType type) const
{
    // The type's number is the index, so this order has to follow the order of ScoreType.
    const std::array points{scorePtsObjectiveSm, scorePtsObjectiveMd, scorePtsObjectiveLg,
                            scorePtsLadder1,     scorePtsLadder2,     scorePtsLadder3,
                            scorePtsLadder4,     scorePtsLadder5,     scorePtsLadder6};
    // A type beyond the table pays 0; the cast turns a negative one into a huge index, which ends
    // up here too.
    return std::size_t(type) < points.size() ? points[std::size_t(type)] : 0;
}
float MatchGameSession::scoreObjective(int len, ScoreType type)
{
    return add(getScoreForObjective(type) * float(len), scoreFromGoal);
}

float MatchGameSession::scoreSubgoalComplete(int activeSubgoals)
{
    countSubgoal();
    // One subgoal pays 3000, two pay 1500 each and three pay 1000 each, so a full set is worth
    // 3000 either way. Any other count gets the rate for three.
    return add(activeSubgoals == 1   ? scorePtsSubgoal1
               : activeSubgoals == 2 ? scorePtsSubgoal2
                                     : scorePtsSubgoal3,
               scoreFromGoal);
}

float MatchGameSession::scoreObjectiveComplete() { return add(scorePtsObjectiveDone, scoreFromGoal); }

float MatchGameSession::scoreMoveBonus(int len)
{
    // The count is kept for the summary, which draws its pips from it. Five moves left add 5 * 100
    // = 500.
    movesRemain = len;
    return add(scorePtsExtraMoves * float(len), scoreFromBonusMove);
}

float MatchGameSession::scoreFill(int len)
{
    // The rate reached applies to the whole group, not just to the tiles above the limit: 4 tiles
    // pay 4 * 10 = 40, 5 pay 5 * 15 = 75.
    const float each = len < fillLen1   ? scorePtsFill1
                       : len < fillLen2 ? scorePtsFill2
                       : len < fillLen3 ? scorePtsFill3
                                        : scorePtsFill4;
    return add(each * float(len), scoreFromClear);
}
float MatchGameSession::scoreRun(int len)
{
    // A line pays one sum for its length, not per tile: three pay 10 in all. Lengths other than 3
    // and 4 get the rate for five.
    return add(len == 3 ? scorePtsRun3 : len == 4 ? scorePtsRun4 : scorePtsRun5, scoreFromClear);
}
float MatchGameSession::scoreCross(int len)
{
    const float each = len >= 5 ? scorePtsCross5 : len == 4 ? scorePtsCross4 : scorePtsCross3;
    return add(each * float(len), scoreFromClear);
}

float MatchGameSession::scorePowerup(PowerupType powerupType)
{
    // Indexed by PowerupType, so the order has to follow that enum; the first entry stands for
    // None.
    const std::array points{0.f,
                            scorePtsRocketX,
                            scorePtsRocketY,
                            scorePtsRocketDouble,
                            scorePtsRocketTriple,
                            scorePtsBomb,
                            scorePtsDoubleBomb,
                            scorePtsSpinner,
                            scorePtsSpinnerBomb,
                            scorePtsSpinnerRocket,
                            scorePtsDoubleSpinner};
    if (powerupType == PowerupType::None || std::size_t(powerupType) >= points.size()) return 0;
    // The flag is raised before the points are added, so the combination itself already counts as
    // a combo. It stays up for later specials until setComboActive(false) or a reset.
    isComboTime = isComboTime || MatchShapeModel::isCombination(powerupType);
    return add(points[std::size_t(powerupType)], isComboTime ? scoreFromComboPups : scoreFromPups);
}

float MatchGameSession::scoreBooster(MatchBoosterView::Type which)
{
    using enum MatchBoosterView::Type;
    (which == Col ? boostScored1 : which == Cell ? boostScored2 : boostScored3) = true;
    return add(which == Col    ? scorePtsBoosterCol
               : which == Cell ? scorePtsBoosterCell
                               : scorePtsBoosterRow,
               scoreFromBonusBoost);
}
// Only lowers the count; the points come from scoreBooster(), and neither calls the other.
void MatchGameSession::useBooster(MatchBoosterView::Type which)
{
    using enum MatchBoosterView::Type;
    --(which == Col ? boostRemainCol : which == Cell ? boostRemainCell : boostRemainRow);
}

void MatchGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("moves", stage);
    values("movesRemain", movesRemain);
    values("scoreFromGoal", scoreFromGoal);
    values("scoreFromBonusMove", scoreFromBonusMove);
    values("parts", scoreFromClear + scoreFromPups + scoreFromComboPups + scoreFromGoal + scoreFromBonusMove +
                        scoreFromBonusBoost);
}
