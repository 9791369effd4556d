/*
 * Turns pops, drops, streaks, time left and cleared colours into points for one bubble round.
 * Pops, drops and streaks go through award, which pays more once gameCompleted is set; the two
 * bonuses at the end are added directly. scoreBonusTime has to come before scoreGameDone, whose
 * percentage is taken from the whole score so far. setDefaultParams gives the usual values, and
 * addParams lays the match rules over them.
 */
#include "games/bubble/round/BubbleDorvoGameSession.hpp"
#include "engine/base/Math.hpp"

using namespace engine;

void BubbleDorvoGameSession::setDefaultParams()
{
    roundTime = roundTimeDefault = 180;
    points = defaults;
    scoreMultGameDone = 1;
}

void BubbleDorvoGameSession::addParams(float newRoundTime, const Points& rules)
{
    // A negative rule falls back to the usual value while 0 is a valid price; the round time alone
    // must be above 0.
    const auto take = [](float rule, float usual) { return rule >= 0 ? rule : usual; };
    roundTime = newRoundTime > 0 ? newRoundTime : roundTimeDefault;
    points.scorePtsPop = take(rules.scorePtsPop, defaults.scorePtsPop);
    points.scorePtsPopPerDepth = take(rules.scorePtsPopPerDepth, defaults.scorePtsPopPerDepth);
    points.scorePtsDrop = take(rules.scorePtsDrop, defaults.scorePtsDrop);
    points.scorePtsClearStreak = take(rules.scorePtsClearStreak, defaults.scorePtsClearStreak);
    for (std::size_t i = 0; i < colorCount; i++)
        points.scoreMultColor[i] = take(rules.scoreMultColor[i], defaults.scoreMultColor[i]);
    points.scorePtsTimeRemain = take(rules.scorePtsTimeRemain, defaults.scorePtsTimeRemain);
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
        // At a multiplier of 1.2 a late pop worth 10 adds 12 to the bonus share and 22 to the
        // score.
        const float bonus = worth * scoreMultGameDone;
        scoreFromBonus += bonus;
        worth += bonus;
    }
    return add(worth);
}

float BubbleDorvoGameSession::scorePop(int depth, float mult)
{
    // With the usual points depth 0 gives 10 and depth 3 gives 10 + 30 = 40, or 60 at a mult of
    // 1.5.
    return award(mult * (points.scorePtsPop + points.scorePtsPopPerDepth * float(depth)));
}

float BubbleDorvoGameSession::scoreDrop(float mult) { return award(mult * points.scorePtsDrop); }

float BubbleDorvoGameSession::scoreStreak()
{
    if (streak <= 0) return 0;
    const float each = points.scorePtsClearStreak;
    // Each further shot is worth more than the one before: with 10 points a streak of 1 pays 10, 2
    // pays 25 and 3 pays 40.
    return award(each * float(streak) + each * 0.5f * float(streak - 1));
}

float BubbleDorvoGameSession::scoreGameDone(int colorsClear)
{
    if (gameCompleted) return 0;
    gameCompleted = true;
    // Two cleared colours read entry 1, 20 percent, and make the multiplier 1.2. A count outside 1
    // to 6 leaves it at 1, and the bonus is 0.
    const bool isPaid = colorsClear >= 1 && colorsClear <= colorCount;
    scoreMultGameDone = isPaid ? 1 + points.scoreMultColor[colorsClear - 1] / 100 : 1;
    scoreFromBonus = float(roundHalfEven(score * (scoreMultGameDone - 1)));
    // Not through award: gameCompleted is already set, so the bonus would itself be paid with a
    // bonus.
    return add(scoreFromBonus);
}

float BubbleDorvoGameSession::computeTimeBonus(float timeRemain, float /*timeMax*/, int colorsCleared)
{
    // Also keeps the share for the summary. The cast matters, since whole numbers would give 0
    // below six colours; 3 of 6 with 30 s left give 0.5 * 10 * 30 = 150.
    return scoreFromTime = clamp01(float(colorsCleared) / colorCount) * points.scorePtsTimeRemain * timeRemain;
}

float BubbleDorvoGameSession::scoreBonusTime(float timeRemain, float timeMax, int colorsCleared)
{
    return add(computeTimeBonus(timeRemain, timeMax, colorsCleared));
}

void BubbleDorvoGameSession::describe(Description& values) const
{
    GameSession::describe(values);
    values("streak", streak);
    values("stage", stage);
    values("comboMult", comboMult);
}
