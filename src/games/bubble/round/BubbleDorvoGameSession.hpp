// Score, streak and stage of a bubble round, and what pops, drops, streaks and cleared colours are worth.
#pragma once
#include "frame/session/GameSession.hpp"
#include <array>

class BubbleDorvoGameSession : public GameSession {
public:
    static constexpr int colorCount = 6; // the bonuses for cleared colours are told for so many

    // What a round pays.
    struct Points {
        float scorePtsPop = 10, scorePtsPopPerDepth = 10; // a bubble, and for each step from where the group was hit
        float scorePtsDrop = 10;
        float scorePtsClearStreak = 10;
        std::array<float, colorCount> scoreMultColor{10, 20, 30, 40, 50, 100}; // percent, for 1 to 6 cleared colours
        float scorePtsTimeRemain = 10;                                         // a second, with all colours cleared
    };

    BubbleDorvoGameSession() : GameSession("BubbleDorvoGameSession") {}

    Points points, defaults;     // the second where the rules say nothing
    float scoreMultGameDone = 1; // what cleared colours have made of the score
    float scoreFromTime = 0, scoreFromBonus = 0;
    int streak = 0; // shots in a row that made a match
    int stage = 0;
    float comboMult = 1;
    bool gameCompleted = false; // the bonus for cleared colours has been paid

    void setDefaultParams();
    // From the match rules; a missing or senseless value keeps the title's own.
    void addParams(float newRoundTime, const Points& rules);
    void resetScore() override;

    // They add the award to the score and return it. A group keeps its multiplier whatever the next shot does.
    float scorePop(int depth) { return scorePop(depth, comboMult); }
    float scorePop(int depth, float mult);
    float scoreDrop() { return scoreDrop(comboMult); }
    float scoreDrop(float mult);
    float scoreStreak();
    float scoreGameDone(int colorsClear); // once a round
    float computeTimeBonus(float timeRemain, float timeMax, int colorsCleared);
    float scoreBonusTime(float timeRemain, float timeMax, int colorsCleared);

    int nextStage() { return ++stage; }
    void resetStreak() { streak = 0; }
    void setComboMult(float newCombo) { comboMult = newCombo; }
    void describe(engine::Description& values) const override;

private:
    float award(float worth);
};
