// Score, rules and seeds of a golf round: what a hole is worth, how hard the course is, and what it grows from.
#pragma once
#include "core/helpers/Tools.hpp"
#include "frame/session/GameSession.hpp"
#include <array>
#include <vector>

// The integer that a seed from 0 to 1 stands for.
int seedOf(float value);

class GolfGameSession : public GameSession {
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
    int stage = 0, stageMax = 5;          // the hole, from 0 on, and their number
    int streak = 0;                       // aces in a row
    float difficulty = 0.5f;
    float difficultyMultiplier = 1;
    std::vector<int> stageSeeds;
    int stageSeedDefault = 0; // of what lies before the first and behind the last hole
    float timeSeed = 0, cloudSeed = 0, clutterSeed = 0, weatherSeed = 0; // 0 to 1

    void setDefaultParams();
    void addParams(const Texts& rules); // of a match; what is missing or makes no sense takes its default
    void setDifficultyMultiplier();
    void computeStageSeeds(); // a new course, from the match stream
    int getStageSeed(int which) const;
    bool stageSeedsReady() const { return !stageSeeds.empty(); }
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
