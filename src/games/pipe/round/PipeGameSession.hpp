// Score, streak and stages of a round, what each event earns, and the seeds that both players' stages grow from.
#pragma once
#include "core/helpers/Tools.hpp"
#include "frame/session/GameSession.hpp"
#include <vector>

// What each event earns. A match may set all but the last.
struct PipePoints {
    float scorePtsGameDone = 200;        // accepted, never awarded
    float scorePtsStageClear = 100;      // times the stage's number
    float scorePtsDestroy = 0;           // for each piece of the player that is replaced or left over
    float scorePtsStreak = 10;           // a piece that the water enters, times their number so far
    float scorePtsStreakPerStage = 5;    // more of it in each stage; the first has less
    float scorePtsFillBonus = 50;        // each piece of the path, when the stage is cleared
    float scorePtsFillBonusPerStage = 0; // more of it in each stage
    float scorePtsBonusShape = 1000;
    int scoreStepBonusShape = 1;        // that a bonus piece adds to the streak
    float scorePtsPerfectFillBonus = 2; // as many times the fill bonus, when no piece is left over
};

class PipeGameSession : public GameSession, public PipePoints {
public:
    PipeGameSession() : GameSession("PipeGameSession") {}

    PipePoints defaults; // where no match says otherwise
    int stage = 0;
    int stageMax = 3, stageMaxDefault = 3;
    int timeoutMax = -1, timeoutMaxDefault = -1; // shown where a match sets it
    int streak = 0;                              // pieces that the water has entered in this stage
    bool perfectBonusActive = false;

    std::vector<int> stageSeeds;
    // Drawn with them, for the order's sake: other programs of the same match make these draws, too.
    int stageSeedDefault = 0;
    float timeSeed = 0;

    void setDefaultParams();
    void addParams(const Texts& rules); // what is missing or unreadable keeps its default
    void setStageMax(int newMax) { stageMax = newMax; }
    void computeStageSeeds(); // for both players alike
    int getStageSeed(int which) const;
    bool stageSeedsReady() const { return !stageSeeds.empty(); }

    // Each adds to the score and answers what it added.
    float scoreStreak();
    float scoreBonusShape();
    float scoreStageClear() { return add(scorePtsStageClear * float(stage + 1)); }
    float scoreDestroy() { return add(scorePtsDestroy); }
    float scoreFillBonus();
    float scoreGameDone() { return add(scorePtsGameDone); }

    float getStreakBaseScore() const { return scorePtsStreak + scorePtsStreakPerStage * float(stage - 1); }
    void advanceStreak() { streak++; }
    void resetStreak() { streak = 0, perfectBonusActive = false; }
    void enablePerfectFillBonus(bool enabled) { perfectBonusActive = enabled; }
    int nextStage() { return ++stage; }
    void resetScore() override;
    void describe(engine::Description& values) const override;
};
