/*
 * Turns changes of the round's clock into warnings, and animates the points that appear beside it.
 * updateTimeWarnings decides whether a change deserves a warning and picks its sound; warnTime
 * then drives the animator, the large number, the key and the border, skipping those that are not
 * set. The border's glow is kept in warningCR, so that a new warning replaces the one still
 * running.
 */
#include "games/oddwick/round/OddwickTimerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Screen.hpp"
#include "presentation/sound/SoundSets.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

void OddwickTimerView::warmup()
{
    GameTimerView::warmup();
    if (countdownView) countdownView->setup();
}

void OddwickTimerView::updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax)
{
    if (minsLast >= minsMax) return; // the round has only just begun
    constexpr int warned[] = {30, 10, 5, 4, 3, 2};
    // Comparing with secsLast keeps several calls within one second from warning more than once.
    const bool isLateSecond = mins <= 0 && secs != secsLast && std::ranges::count(warned, secs);
    if (minsLast <= mins && !isLateSecond) return;
    if (audioModel)
        audioModel->Play(minsLast >= 2   ? audioModel->timeWarnMinutes
                         : minsLast == 1 ? audioModel->timeWarnMinute1
                         : secs >= 30    ? audioModel->timeWarn30s
                         : secs >= 10    ? audioModel->timeWarn10s
                                         : audioModel->timeWarnLowSecs);
    // The minute just completed is passed on, not the current one: from 2:00 to 1:59 minsLast is 2
    // and mins is 1, so the warning is for 2.
    warnTime(minsLast, secs);
}

void OddwickTimerView::warnTime(int mins, int secs)
{
    if (animatorTime) animatorTime->trigger(triggerWarnTime);
    if (countdownView) countdownView->show(mins, secs);
    if (countdownView && key && mins > 0) start(clearKey());
    if (!boardBorder) return;
    // Two glows at once would both write the border's colour, so the earlier one is stopped first.
    warningCR.stop();
    warningCR = start(mins < 1 ? pulseBorder(warnSecColor1, warnSecColor2, warnColorSecTime)
                               : pulseBorder(warnMinColor1, warnMinColor2, warnColorMinTime));
}

Routine OddwickTimerView::clearKey()
{
    constexpr float time = 1.1f;
    co_await Anims::fadeOut(key, countdownView->fadeHideParent);
    co_await seconds(time);
    co_await Anims::fadeIn(key);
}

Routine OddwickTimerView::pulseBorder(Color first, Color second, float time)
{
    const Ref<Graphic> border = boardBorder;
    co_await Anims::color(border, warnColorBase, first, warnColorIntroTime);
    const auto glow = [=](float way) { border->color = blend(first, second, way); };
    Routine pulse = Anims::interp(time, 0, Modes::CustomCurve, glow, {}, {}, warnColorCurve);
    co_await std::move(pulse);
    co_await Anims::color(border, first, warnColorBase, warnColorIntroTime);
}

void OddwickTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    const Ref<Graphic> text = got;
    // With a screen 1080 high and a distance of 50, a text at y 480 rises to 530, below the limit
    // of 540; one at 495 would reach 545, so it sinks to 445.
    const bool hasRoom = fromPos.y + animMoveDist < Screen::size().y / 2; // what comes from the clock sinks
    const Vec3 end = fromPos + Vec3(0, hasRoom ? animMoveDist : -animMoveDist, 0);
    start(Anims::scale(go.transform(), scoreScaleMin, scoreScaleMax, scoreScaleTime, delay, scoreScaleMode));
    start(Anims::move(go.transform(), fromPos, end, scoreAnimTime, delay, Modes::EaseOut));
    // The fade-out is chained to the fade-in and waits scoreAnimTime less scoreFadeTime, so it
    // begins about when the move ends. View and text object may be gone by then, hence the check.
    start(Anims::fadeIn(text, scoreFadeTime, delay, Modes::EaseInOut, [self = Ref(this), go = Ref(go), text] {
        if (self && go)
            self->start(Anims::fadeOut(text, self->scoreFadeTime, self->scoreAnimTime - self->scoreFadeTime,
                                       Modes::EaseIn, turnOff(*go)));
    }));
}
