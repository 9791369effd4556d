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
    Template streakBrokenTemplate, multiplierAddTemplate;
    std::vector<Color> bonusTextColors; // by streak; longer ones take the last
    std::vector<std::string> bonusTextStrings;
    engine::Ref<engine::Image> clockPanelImage, scorePanelImage; // optional: take the round's panel
    engine::Ref<engine::Image> bonusLabel;                       // the badge
    engine::Ref<BonusCalloutView> bonusCallout;                  // and its text
    engine::Ref<engine::Component> bonusPanel;         // runs their animations, so that a new value can end them
    engine::Ref<engine::Transform> streakRefTransform; // where streaks start
    float bonusCashInDelay = 0.5f;
    float multAnimTime = 0.5f, multAnimScaleMin = 0.1f, multAnimScaleMax = 1;
    int poolSizeMultiplier = 8;
    Color streakRim;      // of the texts of a streak
    float comboDelay = 0; // what the round waits before it scores a group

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
