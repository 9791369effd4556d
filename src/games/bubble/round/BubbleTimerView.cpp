#include "games/bubble/round/BubbleTimerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "games/bubble/board/BubbleAudioModel.hpp"
#include "presentation/sound/SoundSets.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {

constexpr Vec3 up{0, 1, 0};

} // namespace

void BubbleSignalContext::OnRegister()
{
    SignalContextCommon::OnRegister();
    RegisterSignal<TimerCountdownSignal>();
}

// ---- the last seconds

void CountDownView::created() { Label->text.clear(); }

void CountDownView::OnTimerCountdownSignal(int secondsRemaining)
{
    if (secondsRemaining < 1 || secondsRemaining > 5) return;
    Label->text = std::to_string(secondsRemaining);
    running.stop();
    running = start(countDown());
}

Routine CountDownView::countDown()
{
    audioModel->Play(audioModel->countdownSeconds);
    start(Anims::fadeIn(Label, 0.1f));
    co_await Anims::scale(Label->transform(), 0.2f, 1, 0.7f, 0, Modes::SpringTight);
    co_await Anims::fadeOut(Label, 0.3f);
}

// ---- the HUD

void BubbleTimerView::started()
{
    GameTimerView::started();
    bonusValue = 0;
    clearBadge();
}

void BubbleTimerView::warmup()
{
    BonusTimerView::warmup();
    pool().warmup(multiplierAddTemplate, 8);
    pool().warmup(streakBrokenTemplate, 1);
}

void BubbleTimerView::reset()
{
    onBadge = 0;
    setBonus(0, false);
    setStage(0, false, {});
}

// ---- the multiplier

void BubbleTimerView::clearBadge()
{
    bonusLabel->object().setActive(false);
    bonusLabel->color.a = 1;
    bonusCallout->text = "";
    bonusCallout->transform().setLocalScale(1);
}

// The badge's animations run on its text, so that a new value ends them.
void BubbleTimerView::setBonus(int bonus, bool animated)
{
    const int before = bonusValue;
    bonusValue = bonus;
    bonusCallout->stopRoutines();
    Transform& text = bonusCallout->transform();
    if (bonus > 1) {
        bonusLabel->object().setActive(true);
        bonusLabel->color.a = 1;
        bonusCallout->text = std::to_string(bonus) + "x";
        if (animated) bonusCallout->start(Anims::scale(text, 0.01f, 1, 1, 0, Modes::Spring));
    } else if (animated && before > 1) {
        bonusLabel->object().setActive(false);
        bonusCallout->start(
            Anims::scale(text, 1, 0.01f, 0.3f, 0, Modes::EaseIn, [self = Ref(this)] { self->clearBadge(); }));
    } else {
        clearBadge();
    }
}

void BubbleTimerView::setScoreWithBadge(float newScore, float extra, Vec3 atPos)
{
    const float points = newScore - std::exchange(currentScore, newScore);
    onBadge += extra;
    collectScoreDelta(atPos, points - extra);
}

void BubbleTimerView::cashInBonus(float points)
{
    if (points <= 0) return;
    bonusCallout->start(
        Anims::scale(bonusCallout->transform(), 1, 0.01f, 0.5f, 0.5f, Modes::EaseIn, [self = Ref(this)] {
            self->bonusCallout->text = "";
            self->bonusCallout->start(Anims::fadeOut(self->bonusLabel, 0.3f, self->scoreAnimFloatDelay, Modes::EaseIn,
                                                     [self] { self->clearBadge(); }));
        }));
    start(flyBonusScore(points, 0.5f));
}

Routine BubbleTimerView::flyBonusScore(float points, float delay)
{
    co_await seconds(delay);
    payBadge(std::min(points, onBadge)); // the end of play may have been quicker
}

void BubbleTimerView::payBadge(float points)
{
    if (points <= 0) return;
    onBadge -= points;
    if (audioModel) audioModel->Play(audioModel->scoreBonusToScore, bonusValue / 2 - 1);
    spawnScoreDeltaEffect(points, bonusLabel->transform().position(), ScoreDeltaStyle::FloatThenFly);
    startCollecting(points);
}

void BubbleTimerView::playEnds()
{
    BonusTimerView::playEnds();
    payBadge(onBadge);
}

void BubbleTimerView::spawnMultiplierEffect(Vec3 fromPos)
{
    constexpr float half = 0.25f;
    SceneObject& go = *spawnEffect(multiplierAddTemplate);
    Transform& at = go.transform();
    start(Anims::scale(at, 0.1f, 1, half, 0, Modes::EaseOut, [self = Ref(this), at = Ref(at)] {
        self->start(Anims::scale(at, 1, 0.01f, half, 0, Modes::EaseIn));
    }));
    start(Anims::move(at, fromPos, bonusLabel->transform().position(), 2 * half, 0, Modes::EaseInOut, turnOff(go)));
}

// ---- streaks

void BubbleTimerView::setScoreWithStreakBonus(float newScore, int streak)
{
    if (newScore == currentScore) return;
    showBonus(newScore, {.title = atOrLast(bonusTextStrings, streak),
                         .subtitle = "STREAK",
                         .color = atOrLast(bonusTextColors, streak),
                         .place = streakRefTransform->position(),
                         .rise = unit()});
    for (const auto& label : {latest->streakLabel, latest->subtextLabel}) label->outlineColor = streakRim;
}

void BubbleTimerView::showStreakBrokenFx()
{
    auto& popup = spawnEffect(streakBrokenTemplate)->need<BackgammonStreakView>();
    const Vec3 place = streakRefTransform->position();
    popup.stopRoutines();
    popup.transform().setPosition(place);
    popup.appear(0, 0.25f, 0, bonusScaleMax, bonusScaleTime, bonusScaleMode);
    popup.start(Anims::move(popup.transform(), place - up * bonusMove.x * unit(),
                            place - up * (bonusMove.y / 2) * unit(), bonusMoveTime, 0, bonusMoveMode));
    popup.scheduleRemove(1.5f, bonusScaleMax, 0.4f, 0.15f, {});
}

// ---- texts

// The pops of a group come faster than the base lets texts follow each other: they don't wait for one another here.
void BubbleTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float, Vec3 fromPos)
{
    constexpr float rise = 10;
    Transform& at = go.transform();
    const Ref<Graphic> label = got;
    start(Anims::scale(at, scoreScaleMin, scoreScaleMax, scoreScaleTime, 0, scoreScaleMode));
    start(Anims::move(at, fromPos, fromPos + up * rise * unit(), scoreAnimTime, 0, Modes::EaseOut));
    start(Anims::fadeIn(label, scoreFadeTime, 0, Modes::EaseInOut, [self = Ref(this), label, go = Ref(go)] {
        if (!go) return;
        self->start(Anims::fadeOut(label, self->scoreFadeTime, self->scoreAnimTime - self->scoreFadeTime, Modes::EaseIn,
                                   turnOff(*go)));
    }));
}

void BubbleTimerView::describe(Description& values) const
{
    GameTimerView::describe(values);
    values("bonus", bonusValue);
}
