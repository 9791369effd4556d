#include "games/golf/round/GolfGameSession.hpp"
#include <algorithm>
#include <cmath>

namespace {

constexpr int difficultyDefaultPlayer = 5, stageMaxDefault = 5, strokeMaxDefault = -1, ballMaxDefault = -1;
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
    points = {};
    stageMax = stageMaxDefault;
    strokeMax = strokeMaxDefault;
    ballMax = ballMaxDefault;
    difficulty = 0.1f * difficultyDefaultPlayer;
    setDifficultyMultiplier();
}

void GolfGameSession::addParams(const Texts& rules)
{
    const Points usual;
    const float time = atLeast(0, "RoundTime", rules, 0);
    roundTime = time > 0 ? time : roundTimeDefault;
    points.time = atLeast(0, "ScoreBonusTime", rules, usual.time);
    points.streak = atLeast(0, "ScoreStreak", rules, usual.streak);
    points.gameDone = atLeast(0, "ScoreGameDone", rules, usual.gameDone);
    points.stageClear = atLeast(0, "ScoreStageClear", rules, usual.stageClear);
    for (std::size_t i = 0; i < points.strokes.size(); i++)
        points.strokes[i] = atLeast(0, "ScoreStroke" + std::to_string(i + 1), rules, usual.strokes[i]);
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
    constexpr float multipliers[] = {1, 1.5f, 2, 3};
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
    if (stageStrokes < 1 || stageStrokes > int(points.strokes.size())) return 0;
    return add(points.strokes[std::size_t(stageStrokes - 1)]);
}

float GolfGameSession::scoreStreak() { return streak >= 2 ? add(points.streak * float(streak)) : 0; }
float GolfGameSession::scoreStageDone() { return add(points.stageClear); }
float GolfGameSession::scoreGameDone() { return add(points.gameDone) * difficultyMultiplier; }
float GolfGameSession::scoreBonusTime(float timeRemain) { return scoreFromTime = add(points.time * timeRemain); }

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
