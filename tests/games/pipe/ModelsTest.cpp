/*
 * Pins the numbers the pipe game's models give out: match parameters, scores, stage tables,
 * training levels, stored progress and stage colours. The models are built in place or loaded and
 * then asked directly, without a board. Only the progress test writes to the Store, so it resets
 * the world before and after itself.
 */
#include "core/helpers/Colors.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Store.hpp"
#include "games/pipe/board/PipeColorModel.hpp"
#include "games/pipe/round/PipeGameSession.hpp"
#include "games/pipe/round/PipeTuningModel.hpp"
#include "games/pipe/training/PipeTrainingModel.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include <gtest/gtest.h>

using engine::Store;

namespace {

TEST(PipeGameSessionTest, AMatchSetsWhatItNamesAndTheRestKeepsItsDefault)
{
    PipeGameSession session;
    session.addParams({{"RoundTime", "120"},
                       {"StageMax", "5"},
                       {"ScoreStreak", "0"},
                       {"ScoreDestroy", "-3"},
                       {"TimeoutMax", "0"},
                       {"ScoreStageClear", "abc"}});
    EXPECT_EQ(session.roundTime, 120);
    EXPECT_EQ(session.stageMax, 5);
    // Unusable values end in three ways: a negative score becomes 0, a timeout of 0 becomes -1,
    // and text that is no number leaves the default of 100.
    EXPECT_EQ(session.scorePtsDestroy, 0);
    EXPECT_EQ(session.timeoutMax, -1);
    EXPECT_EQ(session.scorePtsStageClear, 100);
    for (int piece = 1; piece <= 2; piece++) session.advanceStreak(), session.scoreStreak();
    EXPECT_EQ(session.score, -15); // all clients of a match agree on it
    // The number still fits a 32-bit int, so it is the upper limit that is tested here and not a
    // failed conversion.
    session.addParams({{"StageMax", "2000000000"}});
    EXPECT_EQ(session.stageMax, 256); // each has a seed
}

TEST(PipeGameSessionTest, EachPieceOfAStreakPaysMoreAndMoreInLaterStages)
{
    PipeGameSession session;
    for (const float base : {5.f, 10.f, 15.f}) {
        session.resetStreak();
        for (int piece = 1; piece <= 4; piece++) {
            session.advanceStreak();
            // The base grows by 5 a stage and is multiplied by the place in the streak: the fourth
            // piece of the second stage pays 10 * 4 = 40.
            EXPECT_EQ(session.scoreStreak(), base * float(piece));
        }
        EXPECT_EQ(session.scoreStageClear(), 100 * float(session.stage + 1));
        EXPECT_EQ(session.scoreFillBonus(), 50);
        // The flag is raised in each pass, yet the next pass expects 50 again before raising it. A
        // session call in between therefore has to lower it.
        session.perfectBonusActive = true;
        EXPECT_EQ(session.scoreFillBonus(), 100);
        session.stage++;
    }
    EXPECT_EQ(session.scoreBonusShape(), 1000);
    // Only four advances were made since the last reset, so one of the scoring calls counts as a
    // step too.
    EXPECT_EQ(session.streak, 5);
}

TEST(PipeTuningModelTest, TheTableBeginsAnewButItsStagesGoOnCounting)
{
    // The blocks cover 3 + 2 + 5 = 10 stages, after which the table repeats. Stage 13 falls on
    // place 3, the first of the second block, hence 8 columns and a start level of 3.
    const PipeTuningModel model{{{.levels = 3, .cols = 7}, {.levels = 2, .cols = 8}, {.levels = 5, .cols = 9}}};
    const std::pair<int, std::pair<int, int>> cases[] = {{0, {7, 0}}, {2, {7, 0}},  {3, {8, 3}},
                                                         {9, {9, 5}}, {10, {7, 0}}, {13, {8, 3}}};
    for (const auto& [stage, expected] : cases) {
        const auto block = model.getParams(stage);
        EXPECT_EQ(std::pair(block.cols, block.startLevel), expected) << stage;
    }
    // A table without stages has nothing to wrap round, so the default of 7 columns applies, even
    // when a block of zero levels names 99.
    for (const PipeTuningModel& empty : {PipeTuningModel{}, PipeTuningModel{{{.levels = 0, .cols = 99}}}})
        EXPECT_EQ(empty.rulesOf(4).cols, 7);
    const PipeTuningModel practice = PipeTuningModel::load();
    for (int stage = 0; stage < 3; stage++) EXPECT_EQ(practice.rulesOf(stage).speed, 1 + 0.5f * float(stage));
    // The block repeats but the speed keeps counting all stages: 1 + 0.5 * 10 = 6.
    EXPECT_FLOAT_EQ(practice.rulesOf(10).speed, 6); // the first block once more
}

TEST(PipeTrainingModelTest, TheLevelsAreThere)
{
    const PipeTrainingModel model = PipeTrainingModel::load();
    // Asserted, not just expected, because the lines below index into the list.
    ASSERT_EQ(model.settings.size(), std::size_t(PipeTrainingProgressModel::levelMax));
    EXPECT_TRUE(model.settings[2].rulesOf(0).ends);
    EXPECT_EQ(model.settings[2].rulesOf(0).shapeOrder.size(), 5u);
    EXPECT_FALSE(model.settings[4].rulesOf(0).ends);
    EXPECT_EQ(PipeTrainingModel{}.getParams(3).stages, 1);
    EXPECT_EQ((PipeTrainingModel::Settings{.speedBase = 1, .speedStageScale = 0.5f}.rulesOf(2).speed), 2);
}

TEST(PipeTrainingProgressTest, KeepsHowOftenALevelWasDoneAndItsBestScore)
{
    engine::resetWorld();
    // Stored before the model is asked for, so 500 is the best to beat: 300 must not lower it and
    // 700 must raise it.
    Store::setInt("PIPE_TrainingBest_2", 500);
    auto& progress = PipeTrainingProgressModel::instance();
    progress.completeLevel(2, 300);
    progress.completeLevel(2, 700);
    progress.updateLevelScore(3, 40);
    for (const int none : {-1, 5, 7}) {
        progress.completeLevel(none, 10);
        EXPECT_FALSE(progress.isComplete(none));
        EXPECT_EQ(progress.bestScore(none), 0);
    }
    EXPECT_EQ(Store::getInt("PIPE_TrainingDone_2"), 2);
    EXPECT_EQ(Store::getInt("PIPE_TrainingBest_2"), 700);
    // A score alone does not complete a level; only completeLevel() counts it as done.
    EXPECT_FALSE(progress.isComplete(3));
    EXPECT_EQ(progress.bestScore(3), 40);
    progress.resetAll();
    EXPECT_FALSE(progress.isComplete(2));
    EXPECT_EQ(Store::getInt("PIPE_TrainingBest_2"), 0);
    engine::resetWorld();
}

TEST(PipeColorModelTest, EachStageHasAHueOfItsOwn)
{
    // The hue starts at 150 degrees and moves on by 50 a stage, wrapping at 360: stage 5 gives 400
    // - 360 = 40. Stage 36 has moved 1800 degrees, five full turns, and is the first to repeat a
    // hue.
    const std::pair<int, float> hues[] = {{0, 150}, {1, 200}, {4, 350}, {5, 40}, {7, 140}, {36, 150}};
    for (const auto& [stage, hue] : hues)
        EXPECT_NEAR(Colors::toHsv(PipeColorModel::getColorBlockFromBase(stage).shapeFill).h * 360, hue, 0.1f) << stage;
}

} // namespace
