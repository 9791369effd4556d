// A HUD whose bonuses first stand on a pop-up over the board, then fly to the score. Each has its turn, `minBonusTime`
// after the one before, which is paid and leaves when the next one appears: no two stand over each other.
//
// They belong to the round: they go by its clock, and its end pays and clears them.
#pragma once
#include "frame/hud/GameTimerView.hpp"

class BackgammonStreakView;

class BonusTimerView : public GameTimerView {
public:
    Template bonusTemplateText; // with a BackgammonStreakView; wireHud adds the usual one
    float bonusScaleMax = 0.75f, bonusScaleTime = 0.9f, bonusMoveTime = 0.9f;
    Anims::Modes bonusScaleMode = Anims::Modes::Spring, bonusMoveMode = Anims::Modes::EaseOut;
    Vec3 bonusMove{30, 100, 0}; // a pop-up rises from x to y above the place of its bonus
    float minBonusTime = 1;     // from one pop-up to the next, however many are waiting

    void warmup() override;
    void playEnds() override;

protected:
    struct Bonus {
        std::string title, subtitle;
        Color color;
        Vec3 place;
        float rise = 1;                       // in parts of bonusMove; below 0 it sinks
        float scale = 1;                      // in parts of bonusScaleMax
        Color plate = Colors::coralRamp.base; // under the points
        std::uint64_t kind = 0;               // adds to a pop-up of the same that is up or waits; 0: never
    };
    // The true score at once, the counter when the pop-up is paid. Returns the seconds until it appears.
    float showBonus(float newScore, const Bonus& bonus);
    float getBonusDelayTime(); // books the next turn
    void takeBackBonus();      // the latest one, if the counter has not got it yet

    engine::Ref<BackgammonStreakView> latest; // that showBonus has filled in

private:
    struct Turn { // of a pop-up, until it is paid
        engine::Ref<BackgammonStreakView> popup;
        std::uint64_t kind;
        float start;   // in the scene's time
        float end = 0; // when the next one appears; 0: none is waiting
        float scale = 1;
        Vec3 restPlace{0};
        engine::RoutineHandle rising{};
    };
    Turn& spawnOrUpdateStreakEffect(float points, const Bonus& bonus);
    Turn& takeTurn(std::uint64_t kind);
    void animateEffect(Turn& turn, const Bonus& bonus, bool isViewUpdate);
    void rise(Turn& turn, const Bonus& bonus, bool isViewUpdate, float delay);
    void scheduleRemove(const Turn& turn);

    std::vector<Turn> turns;
    float nextBonusTime = 0; // in the scene's time
};
