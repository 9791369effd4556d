#include "games/bubble/round/BubbleDorvoGameSession.hpp"
#include "engine/base/Math.hpp"

using namespace engine;

void BubbleDorvoGameSession::setDefaultParams()
{
    roundTime = roundTimeDefault = 180;
    points = {};
    scoreMultGameDone = 1;
}

void BubbleDorvoGameSession::addParams(const Texts& rules)
{
    const auto take = [&](const std::string& key, float& value) {
        const float rule = Tools::getFloat(key, rules, -1);
        if (rule >= 0) value = rule;
    };
    points = {};
    take("ScorePop", points.scorePtsPop);
    take("ScorePopPerDepth", points.scorePtsPopPerDepth);
    take("ScoreDrop", points.scorePtsDrop);
    take("ScoreClearRowStreak", points.scorePtsClearStreak);
    take("ScoreTimeRemain", points.scorePtsTimeRemain);
    for (int i = 0; i < colorCount; i++) take("ScoreMultColor" + std::to_string(i + 1), points.scoreMultColor[i]);
    const float time = Tools::getFloat("RoundTime", rules, 0);
    roundTime = time > 0 ? time : roundTimeDefault;
}

void BubbleDorvoGameSession::resetScore()
{
    GameSession::resetScore();
    scoreFromTime = scoreFromBonus = 0;
    streak = stage = 0;
    scoreMultGameDone = comboMult = 1;
    gameCompleted = false;
}

// What comes after the bonus for cleared colours is paid a second time, with the bonus on it.
float BubbleDorvoGameSession::award(float worth)
{
    if (gameCompleted) {
        const float bonus = worth * scoreMultGameDone;
        scoreFromBonus += bonus;
        worth += bonus;
    }
    score += worth;
    return worth;
}

float BubbleDorvoGameSession::scorePop(int depth, float mult)
{
    return award(mult * (points.scorePtsPop + points.scorePtsPopPerDepth * float(depth)));
}

float BubbleDorvoGameSession::scoreDrop(float mult) { return award(mult * points.scorePtsDrop); }

float BubbleDorvoGameSession::scoreStreak()
{
    if (streak <= 0) return 0;
    const float each = points.scorePtsClearStreak;
    return award(each * float(streak) + each * 0.5f * float(streak - 1));
}

float BubbleDorvoGameSession::scoreGameDone(int colorsClear)
{
    if (gameCompleted) return 0;
    gameCompleted = true;
    const bool isPaid = colorsClear >= 1 && colorsClear <= colorCount;
    scoreMultGameDone = isPaid ? 1 + points.scoreMultColor[colorsClear - 1] / 100 : 1;
    scoreFromBonus = float(roundHalfEven(score * (scoreMultGameDone - 1)));
    score += scoreFromBonus;
    return scoreFromBonus;
}

float BubbleDorvoGameSession::computeTimeBonus(float timeRemain, int colorsCleared)
{
    return scoreFromTime = clamp01(float(colorsCleared) / colorCount) * points.scorePtsTimeRemain * timeRemain;
}

float BubbleDorvoGameSession::scoreBonusTime(float timeRemain, int colorsCleared)
{
    const float bonus = computeTimeBonus(timeRemain, colorsCleared);
    score += bonus;
    return bonus;
}

void BubbleDorvoGameSession::describe(Description& values) const
{
    GameSession::describe(values);
    values("streak", streak);
    values("stage", stage);
    values("comboMult", comboMult);
}
