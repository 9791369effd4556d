/*
 * Checks the score keeping, rules and seeds of a golf match on a bare GolfGameSession, without a
 * world or scene. Rules come in as texts through addParams or as defaults, and the calls for
 * strokes, streak and finished holes then add to one running score. Streak, score and stage live
 * in the session, so the order of calls matters and a fresh case needs a fresh session.
 */
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Random.hpp"
#include "games/golf/round/GolfGameSession.hpp"
#include <gtest/gtest.h>

namespace {

struct Hole {
    int strokes;
    float points; // with the multiplier of 1.5
};

// Plays one hole the way a round does and returns what it added to the score. A hole in one
// carries the streak on; any other result must reset it, or the next hole in one would be paid as
// part of the old streak.
float play(GolfGameSession& game, int strokes)
{
    const float before = game.score;
    game.addStroke(strokes);
    game.scoreStageStrokes();
    if (strokes <= 1)
        game.scoreStreak();
    else
        game.resetStreak();
    game.scoreStageDone();
    game.nextStage();
    return game.score - before;
}

TEST(GolfSessionTest, FewStrokesAndStreaksPay)
{
    // Points before the multiplier: a hole in one is 1000 + 100 = 1100, times 1.5 is 1650. The
    // second in a row adds 2 * 500, so 2100 * 1.5 = 3150, and the third 3 * 500. From eight
    // strokes on only the 100 remain.
    const std::vector<Hole> rounds[] = {
        {{1, 1650}, {1, 3150}, {1, 3900}, {1, 4650}, {1, 5400}},
        {{1, 1650}, {2, 900}, {1, 1650}, {1, 3150}}, // the second one ends the streak
        {{3, 525}, {4, 300}, {5, 225}, {6, 187.5f}, {7, 165}, {8, 150}, {30, 150}},
    };
    for (const auto& holes : rounds) {
        GolfGameSession game;
        game.setDefaultParams();
        for (const Hole& hole : holes) EXPECT_FLOAT_EQ(play(game, hole.strokes), hole.points) << hole.strokes;
        EXPECT_EQ(game.stage, int(holes.size()));
    }
}

TEST(GolfSessionTest, TheTimeBonusIsToldBeforeTheMultiplier)
{
    GolfGameSession game;
    game.setDefaultParams();
    EXPECT_FLOAT_EQ(game.scoreBonusTime(25), 25);
    EXPECT_FLOAT_EQ(game.score, 37.5f);
    EXPECT_EQ(game.roundedScore(), 38);
}

TEST(GolfSessionTest, LevelsOfPlayerAndCourseMakeTheDifficulty)
{
    struct {
        Texts rules;
        float difficulty, multiplier;
    } const cases[] = {
        {{}, 0.5f, 1.5f},
        {{{"tourney_difficulty", "3"}}, 0.3f, 1},
        {{{"tourney_difficulty", "3"}, {"CourseDifficulty", "4"}}, 0.35f, 1},
        {{{"tourney_difficulty", "4"}}, 0.4f, 1.5f},
        {{{"CourseDifficulty", "8"}}, 0.65f, 1.5f},
        {{{"tourney_difficulty", "7"}}, 0.7f, 2},
        {{{"tourney_difficulty", "10"}, {"CourseDifficulty", "9"}}, 0.95f, 2},
        {{{"tourney_difficulty", "10"}}, 1, 3},
        {{{"tourney_difficulty", "99"}, {"CourseDifficulty", "-1"}}, 1, 3},
    };
    for (const auto& [rules, difficulty, multiplier] : cases) {
        GolfGameSession game;
        game.addParams(rules);
        EXPECT_FLOAT_EQ(game.difficulty, difficulty);
        EXPECT_EQ(game.difficultyMultiplier, multiplier) << difficulty;
    }
}

TEST(GolfSessionTest, RulesThatMakeNoSenseChangeNothing)
{
    GolfGameSession game;
    // Zero is refused for time and stages but allowed as the price of a stroke. "nan" can be read
    // as a number, so it must be turned down separately from "many".
    game.addParams({{"RoundTime", "0"},
                    {"ScoreStroke1", "-5"},
                    {"ScoreStroke3", "0"},
                    {"StageMax", "0"},
                    {"ScoreStreak", "many"},
                    {"ScoreBonusTime", "nan"}});
    EXPECT_EQ(game.roundTime, 300);
    EXPECT_EQ(game.scorePtsStroke1, 1000);
    EXPECT_EQ(game.scorePtsStroke3, 0); // this one does
    EXPECT_EQ(game.stageMax, 5);
    EXPECT_EQ(game.scorePtsStreak, 500);
    EXPECT_EQ(game.scorePtsTime, 1);
    // Huge but valid numbers: computing the seeds must still come to an end, and the score must
    // not turn negative when rounded.
    game.addParams({{"StageMax", "2000000000"}, {"ScoreStroke1", "1e30"}});
    game.computeStageSeeds();
    play(game, 1);
    EXPECT_GT(game.roundedScore(), 0);
}

// Both players draw the same numbers in the same order, those that nobody uses included.
TEST(GolfSessionTest, ACourseDrawsItsSeedsInOrder)
{
    GolfGameSession game;
    game.stageMax = 2;
    engine::Random::match().script({0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f}, false);
    game.computeStageSeeds();
    const float drawn[] = {game.timeSeed, game.cloudSeed, game.clutterSeed, game.weatherSeed};
    // Three numbers go first, to the default seed and the two holes. Then come time, clouds,
    // clutter and weather with 0.4 to 0.7, which leaves 0.8 for the next draw.
    for (int i = 0; i < 4; i++) EXPECT_FLOAT_EQ(drawn[i], 0.4f + 0.1f * float(i));
    EXPECT_FLOAT_EQ(MultiplayerModel::Random::Value(), 0.8f);
    EXPECT_LT(game.stageSeedDefault, game.getStageSeed(0));
    EXPECT_LT(game.getStageSeed(0), game.getStageSeed(1));
    // Stages outside 0 to stageMax - 1 fall back to the default seed.
    EXPECT_EQ(game.getStageSeed(2), game.stageSeedDefault);
    EXPECT_EQ(game.getStageSeed(-1), game.stageSeedDefault);
}

} // namespace
