/*
 * Runs a timed routine that plays two lessons in turn, both put together from the same steps. Of
 * these drag, release and fadeFigure only start animations and return at once, so the waits in
 * animateShoot and animateCancel have to be long enough for what they started. Hand, arrow and
 * line move together through pull, and initStage puts the figure back before each lesson.
 */
#include "games/golf/round/GolfPregameTipView.hpp"
#include "core/helpers/Tools.hpp"

using engine::Ref;
using engine::seconds;
using engine::Vec3;
using Modes = Anims::Modes;

void GolfPregameTipView::created()
{
    instance = Ref(this);
    object().setActive(false);
}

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

void GolfPregameTipView::initStage()
{
    aimCursor->object().setActive(true);
    showAim(false);
    pointer->object().setActive(true);
    pointerMover->setLocalPosition({0, 0, 0});
    pointer->transform().setLocalAngles(handRotateStart);
    for (const Picture& picture : {pointer, aimCursor, pointerPressed}) Tools::Hide(picture);
    for (const Label& caption : {dragText, shootText, dragCancelText, cancelText}) Tools::Hide(caption);
}

engine::Routine GolfPregameTipView::beginAnim()
{
    // Reset before the delay too, or a run that hide cut short could leave its figure on view
    // while this one waits.
    initStage();
    co_await seconds(animStartDelay);
    for (int i = 0; i < tipRepeats; i++) {
        initStage();
        co_await animateShoot();
        initStage();
        co_await animateCancel();
    }
}

engine::Routine GolfPregameTipView::animateShoot()
{
    co_await press(dragText);
    drag(dragText, shootText);
    // The pull takes 2 of these 4 seconds, so the hand holds still for the other 2.
    co_await seconds(dragHoldDelay);
    release();
    co_await seconds(postReleaseFade);
    fadeFigure(shootText);
    // fadeFigure needs 0.9 seconds in all, so a wait of 1 lets it end before initStage resets the
    // figure.
    co_await seconds(postDragDelay);
}

engine::Routine GolfPregameTipView::animateCancel()
{
    co_await press(dragCancelText);
    drag(dragCancelText, cancelText);
    co_await seconds(dragHoldDelay);
    // Going back from share 1 to 0 takes 1 of the 2 seconds waited below, so the aim is gone a
    // second before the hand lets go.
    start(Anims::interp(
        handCancelTime, 0, handCancelMode, [self = Ref(this)](float p) { self->pull(1 - p); }, {},
        [self = Ref(this)] { self->showAim(false); }));
    co_await seconds(dragCancelDelay);
    release();
    co_await seconds(postReleaseFade);
    fadeFigure(cancelText);
    co_await seconds(postDragDelay);
}

// ---- the parts of both lessons

engine::Routine GolfPregameTipView::press(Label caption)
{
    constexpr float fadeTime = 0.2f;
    start(Anims::fadeIn(caption, 1));
    co_await seconds(dragStartDelay);
    start(Anims::fadeIn(pointer, fadeTime));
    turnHand(handRotateStart, Vec3(0));
    // Both begin to fade in 0.4 seconds after the turn starts, just before the finger is down at
    // 0.5.
    for (const Picture& picture : {pointerPressed, aimCursor})
        start(Anims::fadeIn(picture, fadeTime, handRotateTime - 0.1f));
    co_await seconds(handRotateDelay);
}

void GolfPregameTipView::drag(Label from, Label to)
{
    start(Anims::interp(
        handDragTime, 0, handDragMode, [self = Ref(this)](float p) { self->pull(p); },
        [self = Ref(this)](float) { self->showAim(true); }));
    // The captions change places in the second half of the pull: with 2 seconds for it, the old
    // one fades from 1 to 1.5 and the new one from 1 to 2. A handDragTime under 1 would make the
    // delay of the new one negative.
    start(Anims::fadeOut(from, 0.5f, handDragTime / 2));
    start(Anims::fadeIn(to, 1, handDragTime - 1));
}

void GolfPregameTipView::release()
{
    turnHand(Vec3(0), handRotateStart);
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
    start(Anims::rotate(pointer->transform(), from, to, handRotateTime, 0, handRotateMode));
}

void GolfPregameTipView::pull(float share)
{
    // Hand and arrow go opposite ways along the diagonal: at half of a distance of 66 the hand is
    // at (-33, -33) and the arrow at (33, 33).
    const Vec3 way = Vec3(handDragDist, handDragDist, 0) * share;
    pointerMover->setLocalPosition(-way);
    aimArrow->transform().setLocalPosition(way);
    updateAimLine();
}

void GolfPregameTipView::showAim(bool isOn)
{
    for (const Picture& part : {aimArrow, aimLine}) part->object().setActive(isOn);
}

void GolfPregameTipView::updateAimLine()
{
    const Vec3 from = aimCursor->transform().localPosition(), way = aimArrow->transform().localPosition() - from;
    aimLine->transform().setLocalPosition(from);
    aimLine->transform().setLocalAngles({0, 0, engine::degrees(std::atan2(way.y, way.x))});
    // The width counts in the line's own units, so its scale is divided out: an arrow at (66, 66)
    // is 93.3 away, which at a scale of 0.375 takes a width of 248.9.
    aimLine->rect().setWidth(length(way) / aimLine->transform().localScale().x);
}
