// Marble's HUD: combos, chains and gap shots show what they bring before it flies to the score.
#pragma once
#include "frame/BackgammonStreakView.hpp"
#include "frame/GameTimerView.hpp"

class MarbleTimerView : public GameTimerView {
public:
    Template bonusTemplateText, chainBrokenTemplate;
    std::vector<Color> comboTextColors;        // by streak; 8 is the chain's, 24 the gap shot's
    std::vector<std::string> comboTextStrings; // by streak
    float bonusScaleMax = 0.75f, bonusScaleTime = 0.9f, bonusMoveTime = 0.9f, gapScaleMax = 0.75f;
    Anims::Modes bonusScaleMode = Anims::Modes::Spring, bonusMoveMode = Anims::Modes::EaseOut;
    Vec3 bonusMove{30, 100, 0};           // a pop-up rises from x to y above its start
    float minBonusTime = 1;               // between two of them
    engine::Ref<engine::Transform> board; // they stand over it, and shrink with it on low screens

    // The score at once, the counter when the pop-up leaves. They return the seconds until the pop-up comes.
    float SetScoreWithComboBonus(float newScore, int streak, bool moveDown);
    float SetScoreWithStreakBonus(float newScore, Vec3 startPos);
    float SetScoreWithGapShot(float newScore, Vec3 startPos);
    void SpawnStreakBokenEffect(Vec3 startPos);
    bool isBonusShowing() const { return comboBonusView || streakBonusView; }
    void forgetBonuses();

protected:
    void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                        Vec3 fromPos) override;

private:
    using Popup = engine::Ref<BackgammonStreakView>;
    struct Words {
        std::string title, subtitle;
        Color color, plate = Colors::coralRamp.base;
    };
    struct Booking {
        float delay, delta;
    };
    std::optional<Booking> book(float newScore);
    float getBonusDelayTime();
    BackgammonStreakView* newPopup();
    void show(BackgammonStreakView& view, const Words& words, float delta, bool isUpdate) const;
    void SpawnOrUpdate(Popup MarbleTimerView::*kept, const Words& words, const Booking& bonus, Vec3 startPos,
                       bool moveDown);
    void scheduleRemove(BackgammonStreakView& view, float delay, float scale, Popup MarbleTimerView::*kept);

    void makeRoom(float delay);
    float size() const { return board->worldScale().y; }

    Popup comboBonusView, streakBonusView, gapShotView; // while they show
    float nextBonusTime = 0;
};
