// The title's HUD: beside clock and score it has the multiplier's badge, streaks and the last five seconds.
#pragma once
#include "core/signals/SignalContextCommon.hpp"
#include "core/signals/SignalListenerComponent.hpp"
#include "frame/hud/BonusTimerView.hpp"

class BubbleAudioModel;

struct TimerCountdownSignal : Signal<int> {}; // the whole seconds left, each once

class BubbleSignalContext : public SignalContextCommon {
protected:
    void OnRegister() override;
};

// Texts that lie on each other, such as a filling and its shadow.
class BonusCalloutView : public engine::Component {
public:
    std::vector<engine::Ref<engine::Label>> ValueLables;
    void setValueText(const std::string& text);
};

// The large 5, 4, 3, 2, 1.
class CountDownView : public SignalListenerComponent {
public:
    engine::Ref<engine::Label> Label;
    engine::Ref<BubbleAudioModel> audioModel;

    void OnTimerCountdownSignal(int secondsRemaining);
    ListenTo<TimerCountdownSignal, &CountDownView::OnTimerCountdownSignal> countdown{this};

protected:
    void created() override;

private:
    engine::Routine countDown();
    engine::RoutineHandle running;
};

class BubbleTimerView : public BonusTimerView {
public:
    // Streaks: texts and colours by length, longer ones take the last.
    std::vector<std::string> bonusTextStrings;
    std::vector<Color> bonusTextColors;
    Color streakRim;                                   // of their texts
    engine::Ref<engine::Transform> streakRefTransform; // where they start
    Template streakBrokenTemplate;
    float comboDelay = 0; // what the round waits before it scores a group

    // The multiplier: a badge with its text, and the tags that fly there.
    engine::Ref<engine::Image> bonusLabel;
    engine::Ref<BonusCalloutView> bonusCallout;
    engine::Ref<engine::Component> bonusPanel; // runs their animations, so that a new value can end them
    float bonusCashInDelay = 0.5f;
    Template multiplierAddTemplate;
    int poolSizeMultiplier = 8;
    float multAnimTime = 0.5f, multAnimScaleMin = 0.1f, multAnimScaleMax = 1;

    engine::Ref<engine::Image> clockPanelImage, scorePanelImage; // optional: take the round's panel

    void warmup() override;
    void playEnds() override;
    void reset();
    void setBonus(int bonus, bool animated); // the multiplier; below 2 there is no badge
    // The part of the new points that is the multiplier's stands on the badge, until it is cashed in.
    void setScoreWithBadge(float newScore, float extra, Vec3 atPos);
    void cashInBonus(float points);
    void spawnMultiplierEffect(int bonus, float delay, Vec3 fromPos);
    float setScoreWithStreakBonus(float newScore, Vec3 startPos, int streak);
    void showStreakBrokenFx(Vec3 startPos, float delay);
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void animateDeltaEffectStaticSpring(engine::SceneObject& go, engine::Graphic* got, float delay,
                                        Vec3 fromPos) override;

private:
    void clearBadge();
    engine::Routine flyBonusScore(float points, float delay);
    void payBadge(float points);

    int bonusValue = 0, lastMultiplier = 0;
    float onBadge = 0; // points that the counter has still to get
};
