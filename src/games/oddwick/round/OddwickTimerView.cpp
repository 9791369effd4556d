#include "games/oddwick/round/OddwickTimerView.hpp"
#include "engine/draw/Graphics.hpp"
#include "presentation/kit/Look.hpp"
#include "presentation/sound/SoundSets.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

void OddwickTimerView::warmup()
{
    GameTimerView::warmup();
    countdownView->setup();
}

void OddwickTimerView::updateTimeWarnings(int mins, int secs, int minsLast, int secsLast, int minsMax)
{
    if (minsLast >= minsMax) return; // the round has only just begun
    constexpr int warned[] = {30, 10, 5, 4, 3, 2};
    const bool isLateSecond = mins <= 0 && secs != secsLast && std::ranges::count(warned, secs);
    if (minsLast <= mins && !isLateSecond) return;
    if (audioModel)
        audioModel->Play(minsLast >= 2   ? audioModel->timeWarnMinutes
                         : minsLast == 1 ? audioModel->timeWarnMinute1
                         : secs >= 30    ? audioModel->timeWarn30s
                         : secs >= 10    ? audioModel->timeWarn10s
                                         : audioModel->timeWarnLowSecs);
    countdownView->show(minsLast, secs);
    if (minsLast > 0) start(clearKey());
    warningCR.stop();
    warningCR = start(pulseBorder(minsLast < 1));
}

Routine OddwickTimerView::clearKey()
{
    constexpr float time = 1.1f;
    co_await Anims::fadeOut(key, countdownView->fadeHideParent);
    co_await seconds(time);
    co_await Anims::fadeIn(key);
}

Routine OddwickTimerView::pulseBorder(bool isLast)
{
    constexpr float inTime = 0.1f;
    const float time = isLast ? 0.25f : 0.5f;
    const Color rest = Look::of("oddwick").accent.base,
                first = isLast ? Colors::coralRamp.light : Colors::sunRamp.light,
                second = isLast ? Colors::coralRamp.base : Colors::orangeRamp.light;
    const Ref<Graphic> border = boardBorder;
    co_await Anims::color(border, rest, first, inTime);
    co_await Anims::color(border, first, second, time);
    co_await Anims::color(border, second, first, time);
    co_await Anims::color(border, first, rest, inTime);
}

void OddwickTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float delay, Vec3 fromPos)
{
    constexpr float rise = 180;
    const Ref<Graphic> text = got;
    start(Anims::scale(go.transform(), scoreScaleMin, scoreScaleMax, scoreScaleTime, delay, scoreScaleMode));
    start(Anims::move(go.transform(), fromPos, fromPos + Vec3(0, rise, 0), scoreAnimTime, delay, Modes::EaseOut));
    start(Anims::fadeIn(text, scoreFadeTime, delay, Modes::EaseInOut, [self = Ref(this), go = Ref(go), text] {
        if (self && go)
            self->start(Anims::fadeOut(text, self->scoreFadeTime, self->scoreAnimTime - self->scoreFadeTime,
                                       Modes::EaseIn, turnOff(*go)));
    }));
}
