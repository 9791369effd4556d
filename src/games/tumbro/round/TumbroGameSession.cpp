#include "games/tumbro/round/TumbroGameSession.hpp"

void TumbroGameSession::setDefaultParams()
{
    roundTimeDefault = 180;
    addParams({});
}

void TumbroGameSession::addParams(const Texts& rules)
{
    const float time = Tools::getFloat("RoundTime", rules, -1);
    roundTime = time > 0 ? time : roundTimeDefault;
    const auto points = [&rules](const char* rule, float usual) {
        const float said = Tools::getFloat(rule, rules, -1);
        return said >= 0 ? said : usual;
    };
    scorePtsPlace = points("ScorePlaceDorvo", scorePtsPlaceDefault);
    scorePtsClear = points("ScoreClearRow", scorePtsClearDefault);
    scorePtsClearCombo = points("ScoreClearRowCombo", scorePtsClearComboDefault);
    scorePtsClearStreak = points("ScoreClearRowStreak", scorePtsClearStreakDefault);
    scorePtsGameDone = points("ScoreGameDone", scorePtsGameDoneDefault);
    scorePtsStageClear = points("ScoreStageClear", scorePtsStageClearDefault);
    const int pauses = Tools::getInt("TimeoutMax", rules, -1);
    timeoutMax = pauses > 0 ? pauses : timeoutMaxDefault;
}

float TumbroGameSession::scoreRowsClear(int lines)
{
    if (lines <= 0) return 0;
    streak++;
    return add((scorePtsClear + scorePtsClearCombo * float(lines - 1)) * float(lines));
}

float TumbroGameSession::scoreStreak()
{
    if (streak <= 0) return 0;
    return add(scorePtsClearStreak * (float(streak) + 0.5f * float(streak - 1)));
}

float TumbroGameSession::scoreStagesClear()
{
    scoreFromStages = scorePtsStageClear * float(stage);
    return add(scoreFromStages);
}

void TumbroGameSession::resetScore()
{
    GameSession::resetScore();
    scoreFromStages = 0;
    streak = stage = 0;
}

void TumbroGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("streak", streak);
}
