// Score and rules of a golf round: what a hole is worth, and how hard the course is.
#pragma once
#include "core/helpers/Tools.hpp"
#include "frame/session/GameSession.hpp"
#include "games/golf/course/GolfCourse.hpp"

class GolfGameSession : public GameSession, public GolfCourse {
public:
    GolfGameSession() : GameSession("GolfGameSession") {}

    // What a match pays if its rules don't say, and what this one pays; all before the multiplier.
    float scorePtsStreakDefault = 500, scorePtsStreak = scorePtsStreakDefault; // an ace in a row, from the second on
    float scorePtsGameDoneDefault = 0, scorePtsGameDone = scorePtsGameDoneDefault;
    float scorePtsStageClearDefault = 100, scorePtsStageClear = scorePtsStageClearDefault;
    float scorePtsStroke1Default = 1000, scorePtsStroke1 = scorePtsStroke1Default; // a hole in one
    float scorePtsStroke2Default = 500, scorePtsStroke2 = scorePtsStroke2Default;  // in two ...
    float scorePtsStroke3Default = 250, scorePtsStroke3 = scorePtsStroke3Default;
    float scorePtsStroke4Default = 100, scorePtsStroke4 = scorePtsStroke4Default;
    float scorePtsStroke5Default = 50, scorePtsStroke5 = scorePtsStroke5Default;
    float scorePtsStroke6Default = 25, scorePtsStroke6 = scorePtsStroke6Default;
    float scorePtsStroke7Default = 10, scorePtsStroke7 = scorePtsStroke7Default;
    float scorePtsTimeDefault = 1, scorePtsTime = scorePtsTimeDefault; // a second left on the clock

    float scoreFromTime = 0;
    int stageStrokes = 0, allStrokes = 0; // on this hole, and in the round
    int stage = 0, stageMaxDefault = 5;   // the hole, from 0 on, and how many a round has
    int streak = 0;                       // aces in a row
    // The rules name them, but no rule of the round applies them.
    int strokeMaxDefault = -1, strokeMax = strokeMaxDefault, ballMaxDefault = -1, ballMax = ballMaxDefault;

    int difficultyDefaultPlayer = 5; // a level from 1 to 10
    // From easy to hard courses, and the one in force.
    float difficultyMult1 = 1, difficultyMult2 = 1.5f, difficultyMult3 = 2, difficultyMult4 = 3;
    float difficultyMultiplier = 1;

    void setDefaultParams();
    void addParams(const Texts& rules); // of a match; what is missing or makes no sense takes its default
    void setDifficultyMultiplier();
    void resetScore() override;

    void addStroke(int strokes);
    // They add to the score and return the points before the multiplier.
    float scoreStageStrokes();
    float scoreStreak();
    float scoreStageDone();
    float scoreBonusTime(float timeRemain);
    float scoreGameDone(); // returns them multiplied
    void resetStreak() { streak = 0; }
    int nextStage();
    void describe(engine::Description& values) const override;

private:
    float add(float points);
};
