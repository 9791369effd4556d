#include "games/golf/round/GolfGameSession.hpp"
#include <algorithm>
#include <cmath>

namespace {

using Game = GolfGameSession;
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

// Far beyond any real match, and still safe to calculate with.
constexpr int mostStages = 100;
constexpr float mostPoints = 1e6f;

float atLeast(float low, std::string_view label, const Texts& rules, float otherwise)
{
    const float value = Tools::getFloat(label, rules, -1);
    return value >= low ? std::min(value, mostPoints) : otherwise;
}
int positive(std::string_view label, const Texts& rules, int otherwise)
{
    const int value = Tools::getInt(label, rules, -1);
    return value > 0 ? value : otherwise;
}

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
    const float time = atLeast(0, "RoundTime", rules, 0);
    roundTime = time > 0 ? time : roundTimeDefault;
    for (const auto& rule : pointRules) this->*rule.points = atLeast(0, rule.label, rules, this->*rule.usual);
    stageMax = std::min(positive("StageMax", rules, stageMaxDefault), mostStages);
    strokeMax = positive("StrokeMax", rules, strokeMaxDefault);
    ballMax = positive("BallMax", rules, ballMaxDefault);

    const int player = positive("tourney_difficulty", rules, difficultyDefaultPlayer);
    const int course = positive("CourseDifficulty", rules, player);
    difficulty = (engine::clamp01(0.1f * float(player)) + engine::clamp01(0.1f * float(course))) / 2;
    setDifficultyMultiplier();
}

// In whole twentieths: the bands begin exactly at a level, where fractions would miss it by a hair.
void GolfGameSession::setDifficultyMultiplier()
{
    const float multipliers[] = {difficultyMult1, difficultyMult2, difficultyMult3, difficultyMult4};
    const int levels = int(std::lround(difficulty * 20)); // of player and course together
    difficultyMultiplier = multipliers[std::clamp((levels - 2) / 6, 0, 3)];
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
    if (stageStrokes == 1) streak++;
    const float points[] = {scorePtsStroke1, scorePtsStroke2, scorePtsStroke3, scorePtsStroke4,
                            scorePtsStroke5, scorePtsStroke6, scorePtsStroke7};
    return stageStrokes >= 1 && stageStrokes <= int(std::size(points)) ? add(points[stageStrokes - 1]) : 0;
}

float GolfGameSession::scoreStreak() { return streak >= 2 ? add(scorePtsStreak * float(streak)) : 0; }
float GolfGameSession::scoreStageDone() { return add(scorePtsStageClear); }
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
