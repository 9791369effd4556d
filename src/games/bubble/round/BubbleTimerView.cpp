/*
 * Shows score, multiplier, streaks and the final countdown of a bubble round. Points from a group
 * are split: the plain part goes to the counter at once, the multiplier's part gathers in onBadge
 * until cashInBonus() or playEnds() pays it out through payBadge(). The badge's own animations run
 * on bonusPanel, where setBonus() can stop them, while the payment runs on the view and isn't
 * stopped with them.
 */
#include "games/bubble/round/BubbleTimerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Tools.hpp"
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
    // CountDownView listens to this signal.
    RegisterSignal<TimerCountdownSignal>();
}

void BonusCalloutView::setValueText(const std::string& text)
{
    for (const auto& label : ValueLables) label->text = text;
}

// ---- the last seconds

void CountDownView::created() { Label->text.clear(); }

void CountDownView::OnTimerCountdownSignal(int secondsRemaining)
{
    // Zero is left out too: the 1 simply fades away.
    if (secondsRemaining < 1 || secondsRemaining > 5) return;
    Label->text = std::to_string(secondsRemaining);
    // Ends what is left of the previous number, so that its fade-out can't hide the new one.
    running.stop();
    running = start(countDown());
}

Routine CountDownView::countDown()
{
    audioModel->Play(audioModel->countdownSeconds);
    start(Anims::fadeIn(Label, 0.1f));
    // Scaling takes 0.7 seconds and fading 0.3, so a number fills just the second until the next.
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
    pool().warmup(multiplierAddTemplate, poolSizeMultiplier);
    pool().warmup(bonusTemplateText, 10);
    pool().warmup(streakBrokenTemplate, 1);
}

void BubbleTimerView::reset()
{
    // Points still on the badge are dropped here, not paid out.
    onBadge = 0;
    setBonus(0, false);
    setStage(0, false, {});
}

// ---- the multiplier

void BubbleTimerView::clearBadge()
{
    bonusLabel->object().setActive(false);
    // The animations leave the label faded and the text at a scale of 0.01; both are put back for
    // the next badge.
    bonusLabel->color.a = 1;
    bonusCallout->setValueText("");
    bonusCallout->transform().setLocalScale(1);
}

void BubbleTimerView::setBonus(int bonus, bool animated)
{
    const int before = bonusValue;
    bonusValue = lastMultiplier = bonus;
    // A shrinking or cash-in animation ends in clearBadge(). Left running, it would wipe out the
    // new value.
    bonusPanel->stopRoutines();
    Transform& text = bonusCallout->transform();
    if (bonus > 1) {
        bonusLabel->object().setActive(true);
        bonusLabel->color.a = 1;
        bonusCallout->setValueText(std::to_string(bonus) + "x");
        if (animated) bonusPanel->start(Anims::scale(text, 0.01f, 1, 1, 0, Modes::Spring));
    } else if (animated && before > 1) {
        // The badge goes at once and only the text shrinks; clearBadge() then restores its scale.
        bonusLabel->object().setActive(false);
        bonusPanel->start(
            Anims::scale(text, 1, 0.01f, 0.3f, 0, Modes::EaseIn, [self = Ref(this)] { self->clearBadge(); }));
    } else {
        clearBadge();
    }
}

void BubbleTimerView::setScoreWithBadge(float newScore, float extra, Vec3 atPos)
{
    // currentScore takes the full new score right away, though the counter doesn't get all of it
    // yet. From 100 to 140 with an extra of 30, 10 points are collected now and 30 wait on the
    // badge.
    const float points = newScore - std::exchange(currentScore, newScore);
    onBadge += extra;
    collectScoreDelta(atPos, points - extra);
}

void BubbleTimerView::cashInBonus(float points)
{
    if (points <= 0) return;
    // Three steps follow each other: the text shrinks after bonusCashInDelay, the label fades
    // after scoreAnimFloatDelay, and clearBadge() makes both ready for reuse.
    bonusPanel->start(
        Anims::scale(bonusCallout->transform(), 1, 0.01f, 0.5f, bonusCashInDelay, Modes::EaseIn, [self = Ref(this)] {
            self->bonusCallout->setValueText("");
            self->bonusPanel->start(Anims::fadeOut(self->bonusLabel, 0.3f, self->scoreAnimFloatDelay, Modes::EaseIn,
                                                   [self] { self->clearBadge(); }));
        }));
    // Runs on the view, so a setBonus() in the meantime stops the badge's animation but not the
    // payment.
    start(flyBonusScore(points, 0.5f));
}

Routine BubbleTimerView::flyBonusScore(float points, float delay)
{
    co_await seconds(delay);
    // If playEnds() has already paid all 30 of 30 points, this is min(30, 0) = 0 and payBadge()
    // does nothing.
    payBadge(std::min(points, onBadge)); // the end of play may have been quicker
}

void BubbleTimerView::payBadge(float points)
{
    if (points <= 0) return;
    // Taken off before the points set out, so that no later call can pay them again.
    onBadge -= points;
    if (audioModel) audioModel->Play(audioModel->scoreBonusToScore, lastMultiplier / 2 - 1);
    spawnScoreDeltaEffect(points, bonusLabel->transform().position(), ScoreDeltaStyle::FloatThenFly);
    startCollecting(points);
}

void BubbleTimerView::playEnds()
{
    BonusTimerView::playEnds();
    // Pays the whole rest without the delay of flyBonusScore().
    payBadge(onBadge);
}

void BubbleTimerView::spawnMultiplierEffect(int bonus, float delay, Vec3 fromPos)
{
    SceneObject* go = spawnEffect(multiplierAddTemplate);
    if (!go) return;
    go->need<BonusCalloutView>().setValueText(std::to_string(bonus) + "x");
    Transform& at = go->transform();
    // The tag grows during the first half of its flight and shrinks during the second: 0.25
    // seconds each at a multAnimTime of 0.5. The end of the move switches it off.
    const float half = multAnimTime / 2;
    start(Anims::scale(at, multAnimScaleMin, multAnimScaleMax, half, delay, Modes::EaseOut,
                       [self = Ref(this), at = Ref(at), half] {
                           self->start(Anims::scale(at, self->multAnimScaleMax, 0.01f, half, 0, Modes::EaseIn));
                       }));
    start(Anims::move(at, fromPos, bonusLabel->transform().position(), multAnimTime, delay, Modes::EaseInOut,
                      turnOff(*go)));
}

// ---- streaks

float BubbleTimerView::setScoreWithStreakBonus(float newScore, Vec3 startPos, int streak)
{
    // An unchanged score shows no popup and gives the caller nothing to wait for.
    if (newScore == currentScore) return 0;
    // The streak itself is the index: 2, the first that countMatch() sends, asks for entry 2.
    showBonus(newScore, {.title = Tools::atOrLast(bonusTextStrings, streak),
                         .subtitle = "STREAK",
                         .color = Tools::atOrLast(bonusTextColors, streak),
                         .place = startPos});
    for (const auto& label : {latest->streakLabel, latest->subtextLabel}) label->outlineColor = streakRim;
    return comboDelay;
}

void BubbleTimerView::showStreakBrokenFx(Vec3 startPos, float delay)
{
    SceneObject* go = spawnEffect(streakBrokenTemplate);
    if (!go) return;
    auto& popup = go->need<BackgammonStreakView>();
    // The popup is spawned from a template and may still have routines from an earlier use.
    popup.stopRoutines();
    go->transform().setPosition(startPos);
    popup.appear(delay, 0.25f, 0, bonusScaleMax, bonusScaleTime, bonusScaleMode);
    // Moves downwards, unlike a gain: with a bonusMove of (20, 100) it goes from 20 to 50 below
    // the start.
    popup.start(Anims::move(go->transform(), startPos - up * bonusMove.x, startPos - up * (bonusMove.y / 2),
                            bonusMoveTime, delay, bonusMoveMode));
    popup.scheduleRemove(delay + 1.5f, bonusScaleMax, 0.4f, 0.15f, {});
}

// ---- texts

// The pops of a group come faster than the base lets texts follow each other: they don't wait for one another here, and
// what falls or flies from the badge doesn't wait for them.
void BubbleTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float, Vec3 fromPos)
{
    constexpr float rise = 10;
    lastEffectTime -= minEffectTime;
    Transform& at = go.transform();
    const Ref<Graphic> label = got;
    start(Anims::scale(at, scoreScaleMin, scoreScaleMax, scoreScaleTime, 0, scoreScaleMode));
    start(Anims::move(at, fromPos, fromPos + up * rise * unit(), scoreAnimTime, 0, Modes::EaseOut));
    // The fade-out is chained to the fade-in. With a scoreAnimTime of 1 and a scoreFadeTime of 0.2
    // it starts at 0.2 + 0.8 = 1 second and ends at 1.2. The object may be gone by then, hence the
    // check.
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
