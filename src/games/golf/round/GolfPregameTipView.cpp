#include "games/golf/round/GolfPregameTipView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Ref;
using engine::seconds;
using engine::Vec3;
using Modes = Anims::Modes;

static constexpr float turnTime = 0.5f;
static constexpr Vec3 lifted(0, 0, 20); // the hand's angles before it presses

void GolfPregameTipView::show()
{
    object().setActive(true);
    start(beginAnim());
}

void GolfPregameTipView::hide()
{
    stopRoutines();
    object().setActive(false);
}

engine::Routine GolfPregameTipView::beginAnim()
{
    initStage();
    co_await seconds(animStartDelay);
    for (int i = 0; i < 5; i++) {
        co_await showLesson(dragText, shootText, false);
        co_await showLesson(dragCancelText, cancelText, true);
    }
}

engine::Routine GolfPregameTipView::showLesson(Label dragCaption, Label releaseCaption, bool isCanceled)
{
    initStage();
    start(Anims::fadeIn(dragCaption, 1));
    co_await seconds(0.667f);
    press();
    co_await seconds(2);
    drag(dragCaption, releaseCaption);
    co_await seconds(4);
    if (isCanceled) {
        start(Anims::interp(
            1, 0, Modes::EaseOut, [self = Ref(this)](float p) { self->pull(1 - p); }, {},
            [self = Ref(this)] { self->showAim(false); }));
        co_await seconds(2);
    }
    release();
    co_await seconds(1);
    fadeFigure(releaseCaption);
    co_await seconds(1);
}

void GolfPregameTipView::initStage()
{
    showAim(false);
    pointerMover->setLocalPosition({0, 0, 0});
    pointer->transform().setLocalAngles(lifted);
    for (const Picture& picture : {pointer, aimCursor, pointerPressed}) Tools::Hide(picture);
    for (const Label& caption : {dragText, shootText, dragCancelText, cancelText}) Tools::Hide(caption);
}

void GolfPregameTipView::press()
{
    constexpr float fadeTime = 0.2f;
    start(Anims::fadeIn(pointer, fadeTime));
    turnHand(lifted, Vec3(0));
    for (const Picture& picture : {pointerPressed, aimCursor}) start(Anims::fadeIn(picture, fadeTime, turnTime - 0.1f));
}

void GolfPregameTipView::drag(Label from, Label to)
{
    constexpr float dragTime = 3; // so that one caption has gone when the next one comes
    start(Anims::interp(
        dragTime, 0, Modes::EaseOut, [self = Ref(this)](float p) { self->pull(p); },
        [self = Ref(this)](float) { self->showAim(true); }));
    start(Anims::fadeOut(from, 0.5f, dragTime / 2));
    start(Anims::fadeIn(to, 1, dragTime - 1));
}

void GolfPregameTipView::release()
{
    turnHand(Vec3(0), lifted);
    start(Anims::fadeOut(pointerPressed, 0.2f, 0, Modes::EaseIn, [self = Ref(this)] { self->showAim(false); }));
}

void GolfPregameTipView::fadeFigure(Label caption)
{
    constexpr float fadeTime = 0.3f;
    start(Anims::fadeOut(aimCursor, fadeTime));
    start(Anims::fadeOut(pointer, fadeTime, fadeTime));
    start(Anims::fadeOut(caption, fadeTime, 2 * fadeTime));
}

void GolfPregameTipView::turnHand(Vec3 from, Vec3 to)
{
    start(Anims::rotate(pointer->transform(), from, to, turnTime, 0, Modes::EaseOut));
}

// The hand goes one way, the arrow the other, and the line follows it.
void GolfPregameTipView::pull(float share)
{
    constexpr float farthest = 66; // along both axes
    const Vec3 way = Vec3(farthest, farthest, 0) * share;
    pointerMover->setLocalPosition(-way);
    aimArrow->transform().setLocalPosition(way);
    const Vec3 from = aimCursor->transform().localPosition(), line = way - from;
    aimLine->transform().setLocalPosition(from);
    aimLine->transform().setLocalAngles({0, 0, engine::degrees(std::atan2(line.y, line.x))});
    aimLine->rect().setWidth(length(line) / aimLine->transform().localScale().x);
}

void GolfPregameTipView::showAim(bool isOn)
{
    for (const Picture& part : {aimArrow, aimLine}) part->object().setActive(isOn);
}
