// What taps, stars and seconds are worth.
#include "games/match3/mergegame/MergeGameSession.hpp"
#include <gtest/gtest.h>

using ScoreType = MatchGoalModel::ScoreType;

namespace {

// With 40 points a block, 4 blocks make 40 * 7 = 280. The bonus is kept apart in baseComboScore
// and isn't part of the score yet.
TEST(MergeSessionTest, TheFirstBlockOfATapCountsOnceAllOthersTwice)
{
    MergeGameSession game;
    game.scorePtsObjectiveSm = 40;
    struct {
        int blocks;
        float points, bonus;
    } const taps[] = {{1, 40, 0},     {2, 120, 0},    {4, 280, 0},    {5, 360, 10},
                      {14, 1080, 25}, {15, 1160, 50}, {25, 1960, 100}};
    for (const auto& tap : taps) {
        game.resetScore();
        for (int i = 0; i < tap.blocks; i++) game.scoreObjective(ScoreType::ObjectiveSmall, false);
        EXPECT_EQ(game.score, tap.points) << tap.blocks;
        EXPECT_EQ(game.baseComboScore, tap.bonus) << tap.blocks;
        // Closes the combo. Without it the next block would count as a further one of the same
        // tap.
        game.setComboActive(false);
        game.scoreObjective(ScoreType::ObjectiveSmall, true); // a fire that has spread
        EXPECT_EQ(game.score, tap.points + 5) << "the next tap begins anew";
    }
}

TEST(MergeSessionTest, StarsMultiplyFirstThenWholeSecondsAreAdded)
{
    // Two stars triple 2000 to 6000, and 47.9 seconds add 470. In the other order, the 100 points
    // for 10 seconds would be doubled too, giving 4200 instead of 4100. A fourth star adds nothing
    // to the third.
    const struct {
        int stars;
        float seconds, score;
    } ends[] = {{0, 0.9f, 2000}, {1, 10, 4100}, {2, 47.9f, 6470}, {3, 0, 8000}, {4, 0, 8000}};
    for (const auto& end : ends) {
        MergeGameSession game;
        game.score = 2000;
        game.scoreStarMultiplier(end.stars);
        game.scoreBonusTime(end.seconds);
        EXPECT_EQ(game.score, end.score) << end.stars;
    }
}

} // namespace
