#include "games/match3/pregame/MatchSubgoalCardView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Time.hpp"

using engine::Ref;
using engine::Routine;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {
constexpr float fadeTime = 0.2f;
}

Routine MatchSubgoalCardView::enter(int slot)
{
    constexpr float firstDelay = 0.333f, slotDelay = 0.15f, time = 0.5f;
    const Vec3 end = transform().parent()->position();
    transform().setLocalScale(0);
    Tools::Hide(Ref(object()));
    co_await engine::seconds(firstDelay + slotDelay * float(slot));

    start(Anims::fadeIn(Ref(object()), fadeTime));
    for (float at = 0; at <= time; at += engine::Time::delta()) {
        transform().setPosition(end * Anims::getPct(at, time, Modes::EaseOut));
        transform().setLocalScale(Anims::getPct(at, time, Modes::Spring));
        co_await engine::frame();
    }
    transform().setPosition(end);
    transform().setLocalScale(1);
}

void MatchSubgoalCardView::hide(Vec3 counter, int slot)
{
    stopRoutines();
    start(leave(counter, slot));
}

Routine MatchSubgoalCardView::leave(Vec3 counter, int slot)
{
    constexpr float slotDelay = 0.1f, fadeDelay = 0.35f, time = 0.45f;
    static const engine::Curve shrinking = engine::Curve::smooth({{0, 1}, {1, 0.3f}});
    const Vec3 from = transform().parent()->position(); // also when skipped on the way there
    if (slot > 0) co_await engine::seconds(slotDelay * float(slot));
    start(Anims::fadeOut(Ref(object()), fadeTime, fadeDelay));
    for (float at = 0; at <= time; at += engine::Time::delta()) {
        transform().setPosition(engine::blend(from, counter, Anims::getPct(at, time, Modes::EaseIn)));
        transform().setLocalScale(Anims::getPct(at, time, Modes::CustomCurve, shrinking));
        co_await engine::frame();
    }
    transform().setPosition(counter);
}
