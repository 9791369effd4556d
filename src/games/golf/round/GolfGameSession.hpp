// Score and rules of a golf round: what a hole is worth, and how hard the course is.
#pragma once
#include "core/helpers/Tools.hpp"
#include "frame/session/GameSession.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include <array>

class GolfGameSession : public GameSession, public GolfCourse {
public:
    GolfGameSession() : GameSession("GolfGameSession") {}

    // Points, before the multiplier.
    struct Points {
        float streak = 500; // for each ace in a row, from the second on
        float gameDone = 0, stageClear = 100;
        std::array<float, 7> strokes{1000, 500, 250, 100, 50, 25, 10}; // for a hole in one, in two ...
        float time = 1;                                                // a second left on the clock
    };
    Points points;
    float scoreFromTime = 0;
    int stageStrokes = 0, allStrokes = 0; // on this hole, and in the round
    int strokeMax = -1, ballMax = -1;     // the rules name them, but no rule of the round applies them
    int stage = 0;                        // the hole, from 0 on
    int streak = 0;                       // aces in a row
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
