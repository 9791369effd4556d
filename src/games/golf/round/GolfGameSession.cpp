#include "games/golf/round/GolfGameSession.hpp"
#include <algorithm>
#include <cmath>

namespace {

// Far beyond any real match, and still safe to calculate with.
constexpr int mostStages = 100;
constexpr float mostPoints = 1e6f;

void readPoints(float& points, std::string_view label, const Texts& rules)
{
    const float value = Tools::getFloat(label, rules, -1);
    if (value >= 0) points = std::min(value, mostPoints);
}
int positive(std::string_view label, const Texts& rules, int otherwise)
{
    const int value = Tools::getInt(label, rules, -1);
    return value > 0 ? value : otherwise;
}

} // namespace

void GolfGameSession::addParams(const Texts& rules)
{
    float time = 0;
    readPoints(time, "RoundTime", rules);
    roundTime = time > 0 ? time : roundTimeDefault;
    points = {};
    readPoints(points.time, "ScoreBonusTime", rules);
    readPoints(points.streak, "ScoreStreak", rules);
    readPoints(points.gameDone, "ScoreGameDone", rules);
    readPoints(points.stageClear, "ScoreStageClear", rules);
    for (std::size_t i = 0; i < points.strokes.size(); i++)
        readPoints(points.strokes[i], "ScoreStroke" + std::to_string(i + 1), rules);
    stageMax = std::min(positive("StageMax", rules, 5), mostStages);

    const int player = positive("tourney_difficulty", rules, 5);
    const int course = positive("CourseDifficulty", rules, player);
    difficulty = (engine::clamp01(0.1f * float(player)) + engine::clamp01(0.1f * float(course))) / 2;
    // In whole twentieths: the bands begin exactly at a level, where fractions would miss it by a hair.
    constexpr float multipliers[] = {1, 1.5f, 2, 3};
    const int levels = int(std::lround(difficulty * 20)); // of player and course together
    difficultyMultiplier = multipliers[std::clamp((levels - 2) / 6, 0, 3)];
}

void GolfGameSession::resetScore()
{
    GameSession::resetScore();
    stage = streak = allStrokes = stageStrokes = 0;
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
    if (stageStrokes < 1 || stageStrokes > int(points.strokes.size())) return 0;
    return add(points.strokes[std::size_t(stageStrokes - 1)]);
}

float GolfGameSession::scoreStreak() { return streak >= 2 ? add(points.streak * float(streak)) : 0; }
float GolfGameSession::scoreStageDone() { return add(points.stageClear); }
float GolfGameSession::scoreGameDone() { return add(points.gameDone); }
float GolfGameSession::scoreBonusTime(float timeRemain) { return add(points.time * timeRemain); }

void GolfGameSession::nextStage()
{
    stageStrokes = 0;
    stage++;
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
