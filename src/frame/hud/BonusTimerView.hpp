// A HUD whose bonuses first stand on a pop-up over the board, then fly to the score. Each has its turn, `minBonusTime`
// after the one before, which is paid and leaves when the next one appears: no two stand over each other.
//
// They belong to the round: they go by its clock, and its end pays and clears them.
#pragma once
#include "frame/hud/GameTimerView.hpp"
#include <algorithm>

class BackgammonStreakView;

class BonusTimerView : public GameTimerView {
public:
    Template bonusTemplateText; // with a BackgammonStreakView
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
        std::uint64_t kind = 0;               // adds to the pop-up that is up if that is of the same; 0: never
    };
    // The true score at once, the counter when the pop-up is paid. Returns the seconds until it appears.
    float showBonus(float newScore, const Bonus& bonus);
    float getBonusDelayTime(); // books the next turn
    void takeBackBonus();      // the latest one, if the counter has not got it yet

    template <class List> static const auto& atOrLast(const List& list, int index)
    {
        return list.at(std::size_t(std::clamp(index, 0, int(list.size()) - 1)));
    }

    engine::Ref<BackgammonStreakView> latest;

private:
    void animateEffect(const Bonus& bonus, bool isViewUpdate, float delay);
    void rise(const Bonus& bonus, bool isViewUpdate, float delay);
    void makeRoom(float delay);
    void scheduleRemove(float delay, float scaleOutTime);

    float nextBonusTime = 0;                               // in the scene's time, like `startTime`
    std::vector<engine::Ref<BackgammonStreakView>> popups; // one for each turn, until it is paid
    // Of the latest:
    std::uint64_t latestKind = 0;
    float latestScale = 1, startTime = 0;
    Vec3 restPlace{0};
    engine::RoutineHandle rising;
};
