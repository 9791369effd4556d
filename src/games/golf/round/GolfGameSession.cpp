/*
 * Keeps the score of a golf round: the rules fix points and multiplier first, then strokes are
 * counted and paid hole by hole. setDefaultParams and addParams fill the same fields and both end
 * by choosing the multiplier from the difficulty. Each gain goes through add, so the multiplier
 * reaches the score once. For a finished hole scoreStageStrokes has to come before scoreStreak,
 * which reads the streak it raises, and before nextStage, which clears the strokes it reads.
 */
#include "games/golf/round/GolfGameSession.hpp"
#include "frame/session/MatchRules.hpp"
#include <algorithm>
#include <cmath>

namespace {

using Game = GolfGameSession;
// Each row ties a rule's name to the field in force and to its default. Both setters walk this one
// table, so they can't differ in the points they cover.
struct {
    const char* label;
    float Game::*points;
    float Game::*usual;
} constexpr pointRules[] = {{"ScoreBonusTime", &Game::scorePtsTime, &Game::scorePtsTimeDefault},
                            {"ScoreStreak", &Game::scorePtsStreak, &Game::scorePtsStreakDefault},
                            {"ScoreGameDone", &Game::scorePtsGameDone, &Game::scorePtsGameDoneDefault},
                            {"ScoreStageClear", &Game::scorePtsStageClear, &Game::scorePtsStageClearDefault},
                            {"ScoreStroke1", &Game::scorePtsStroke1, &Game::scorePtsStroke1Default},
                            {"ScoreStroke2", &Game::scorePtsStroke2, &Game::scorePtsStroke2Default},
                            {"ScoreStroke3", &Game::scorePtsStroke3, &Game::scorePtsStroke3Default},
                            {"ScoreStroke4", &Game::scorePtsStroke4, &Game::scorePtsStroke4Default},
                            {"ScoreStroke5", &Game::scorePtsStroke5, &Game::scorePtsStroke5Default},
                            {"ScoreStroke6", &Game::scorePtsStroke6, &Game::scorePtsStroke6Default},
                            {"ScoreStroke7", &Game::scorePtsStroke7, &Game::scorePtsStroke7Default}};

constexpr int mostStages = 100; // far beyond any real match

} // namespace

void GolfGameSession::setDefaultParams()
{
    roundTime = roundTimeDefault;
    for (const auto& rule : pointRules) this->*rule.points = this->*rule.usual;
    stageMax = stageMaxDefault;
    strokeMax = strokeMaxDefault;
    ballMax = ballMaxDefault;
    difficulty = 0.1f * float(difficultyDefaultPlayer);
    setDifficultyMultiplier();
}

void GolfGameSession::addParams(const Texts& rules)
{
    roundTime = MatchRules::roundTime(rules, roundTimeDefault);
    for (const auto& rule : pointRules) this->*rule.points = MatchRules::points(rules, rule.label, this->*rule.usual);
    stageMax = std::min(MatchRules::count(rules, "StageMax", stageMaxDefault), mostStages);
    strokeMax = MatchRules::count(rules, "StrokeMax", strokeMaxDefault);
    ballMax = MatchRules::count(rules, "BallMax", ballMaxDefault);

    const int player = MatchRules::count(rules, "tourney_difficulty", difficultyDefaultPlayer);
    // The player's level stands in for a missing course level and then decides alone: 7 gives 0.7.
    // With a course of 10 the mean is 0.85. Each level is clamped before the mean, so 14 counts as
    // 10.
    const int course = MatchRules::count(rules, "CourseDifficulty", player);
    difficulty = (engine::clamp01(0.1f * float(player)) + engine::clamp01(0.1f * float(course))) / 2;
    setDifficultyMultiplier();
}

void GolfGameSession::setDifficultyMultiplier()
{
    constexpr float hair = 1e-4f; // bands begin exactly at a level, which fractions may miss
    const float multipliers[] = {difficultyMult1, difficultyMult2, difficultyMult3, difficultyMult4};
    // Levels 1 to 3 fall into band 0, 4 to 6 into 1, 7 to 9 into 2, and 10 into 3. Level 4 gives
    // (4 - 1) / 3 = 1, which rounding could leave just below 1. Under level 1 the floor is -1,
    // hence the clamp.
    const int band = int(std::floor((10 * difficulty - 1) / 3 + hair));
    difficultyMultiplier = multipliers[std::clamp(band, 0, 3)];
}

void GolfGameSession::resetScore()
{
    GameSession::resetScore();
    stage = streak = allStrokes = stageStrokes = 0;
    scoreFromTime = 0;
}

// ---- points

float GolfGameSession::add(float gain)
{
    score += gain * difficultyMultiplier;
    return gain;
}

void GolfGameSession::addStroke(int strokes)
{
    stageStrokes += strokes;
    allStrokes += strokes;
}

float GolfGameSession::scoreStageStrokes()
{
    // Only an ace changes the streak here; ending it is left to resetStreak. A second call for the
    // same hole would count its ace again.
    if (stageStrokes == 1) streak++;
    const float points[] = {scorePtsStroke1, scorePtsStroke2, scorePtsStroke3, scorePtsStroke4,
                            scorePtsStroke5, scorePtsStroke6, scorePtsStroke7};
    // No strokes, or more than seven, pay nothing.
    return stageStrokes >= 1 && stageStrokes <= int(std::size(points)) ? add(points[stageStrokes - 1]) : 0;
}

// By default two aces in a row pay 2 * 500 = 1000 and three pay 1500, before the multiplier.
float GolfGameSession::scoreStreak() { return streak >= 2 ? add(scorePtsStreak * float(streak)) : 0; }
float GolfGameSession::scoreStageDone() { return add(scorePtsStageClear); }
// The score already has the multiplied points from add; the factor here changes only what the
// caller gets.
float GolfGameSession::scoreGameDone() { return add(scorePtsGameDone) * difficultyMultiplier; }
float GolfGameSession::scoreBonusTime(float timeRemain) { return scoreFromTime = add(scorePtsTime * timeRemain); }

int GolfGameSession::nextStage()
{
    stageStrokes = 0;
    return ++stage;
}

void GolfGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("stage", stage);
    values("strokes", allStrokes);
    values("stageStrokes", stageStrokes);
    values("streak", streak);
    values("difficulty", difficulty);
    values("multiplier", difficultyMultiplier);
}
