// Score, point values and streak of a Tumbro round.
#pragma once
#include "frame/session/GameSession.hpp"

class TumbroGameSession : public GameSession {
public:
    TumbroGameSession() : GameSession("TumbroGameSession") {}

    struct Points {
        float gameDone = 200, stageClear = 30; // carried, but never paid
        float place = 10;                      // a cell
        float clear = 100, clearCombo = 50;    // a line, and more for each one beside it
        float clearStreak = 100;               // for clearing with one piece after the other
    } points;
    int streak = 0; // pieces in a row that have cleared something
    int stage = 0;
    float scoreFromStages = 0;
    int timeoutMax = -1; // pauses a round; below 0 as many as the player likes

    void setDefaultParams();
    // From the match rules; a missing or senseless value keeps the title's own.
    void addParams(float newRoundTime, const Points& rules, int newTimeoutMax);

    // All of these add to the score and return what they added.
    float scorePlace(int cells) { return add(points.place * float(cells)); }
    float scoreRowsClear(int lines); // also counts the streak
    float scoreStreak();
    float scoreGameDone() { return add(points.gameDone); }
    float scoreStagesClear();
    int nextStage() { return ++stage; }
    void resetStreak() { streak = 0; }
    void resetScore() override;

    void describe(engine::Description& values) const override;

private:
    float add(float gain) { return score += gain, gain; }
};
