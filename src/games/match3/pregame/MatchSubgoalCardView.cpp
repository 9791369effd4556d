/*
 * Flies a card from the world's origin to its parent's place, and later from wherever it stands to
 * a goal's counter. Both flights are routines that wait for their slot's turn and then set
 * position, scale and, when spinning, angles once a frame. They multiply by the scale that fitting
 * to the width has set, so that comes first. Leaving cancels an entry still under way.
 */
#include "games/match3/pregame/MatchSubgoalCardView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include <algorithm>

using engine::blend;
using engine::Ref;
using engine::Routine;
using engine::Vec3;

namespace {

float eased(float time, const MatchSubgoalCardView::Motion& motion)
{
    return Anims::getPct(time, motion.time, motion.mode, motion.curve);
}
// The spin's time counts only in the spinning style, or a card that just scales would wait for a
// turn that it never makes.
float longest(const MatchSubgoalCardView::Way& way, bool isSpinning)
{
    return std::max({way.move.time, way.scale.time, isSpinning ? way.spin.time : 0});
}

} // namespace

void MatchSubgoalCardView::fitToSize(float availableWidth)
{
    const bool isWide = availableWidth > widthLG;
    rect().setWidth(isWide ? widthLG : widthSM);
    // A room of 150 gives the narrow width of 200 and a scale of 0.75. A room of exactly 300 still
    // counts as narrow, at scale 1.
    const float scale = isWide ? 1 : std::min(1.f, availableWidth / widthSM);
    targetScale = std::clamp(scale, scaleRange.x, scaleRange.y);
    transform().setLocalScale(Vec3(targetScale));
}

void MatchSubgoalCardView::setup(MatchShapeModel::Sprite sprite, const std::string& title, const std::string& body,
                                 int count, const std::string& typeName)
{
    image->sprite = sprite;
    image->object().setActive(sprite);
    labelTitle->text = title;
    labelBody->text = body;
    labelCount->text = Formatter::commaSep(count);
    labelType->text = typeName;
    parentBack->setActive(true);
    parentFront->setActive(false);
}

void MatchSubgoalCardView::setVisibleSide()
{
    if (!mCam) mCam = engine::Camera::main();
    if (!mCam) return;
    const engine::Transform& front = parentFront->transform();
    // The front shows while its forward axis points away from the camera; edge-on counts as the
    // back.
    const bool isFront = engine::dot(mCam->transform().position() - front.position(), front.forward()) < 0;
    parentFront->setActive(isFront);
    parentBack->setActive(!isFront);
}

void MatchSubgoalCardView::show(int slot)
{
    const Way& way = isSpinning() ? spinIn : scaleIn;
    // With the default times, slot 2 waits 0.333 + 2 * 0.5 = 1.333 seconds.
    start(enter(way, baseShowDelay + way.slotDelay * float(slot)));
}

Routine MatchSubgoalCardView::enter(Way way, float delay)
{
    // The goal is the parent's position, since the card's own is overwritten right after.
    const Vec3 end = transform().parent()->position();
    transform().setPosition(Vec3(0));
    transform().setAngles(isSpinning() ? spinStart : Vec3(0));
    transform().setLocalScale(Vec3(0));
    setVisibleSide();
    Tools::Hide(Ref(object()));
    if (delay > 0) co_await engine::seconds(delay);

    start(Anims::fadeIn(Ref(object()), way.fadeTime));
    const float length = longest(way, isSpinning());
    for (float time = 0; time <= length; time += engine::Time::delta()) {
        transform().setPosition(end * eased(time, way.move));
        if (isSpinning()) {
            transform().setAngles(blend(spinStart, Vec3(0), eased(time, way.spin)));
            setVisibleSide();
        }
        transform().setLocalScale(Vec3(targetScale * eased(time, way.scale)));
        co_await engine::frame();
    }
    // The last step may stop short of the curves' ends, so the exact values are set here.
    transform().setPosition(end);
    transform().setAngles(Vec3(0));
    transform().setLocalScale(Vec3(targetScale));
}

void MatchSubgoalCardView::hide(const MatchGoalView& goals, int slot)
{
    // An entry still running would go on setting the position against the flight out.
    stopRoutines();
    Vec3 end;
    goals.getGoalPosition(slot, end);
    const Way& way = isSpinning() ? spinOut : scaleOut;
    start(leave(way, way.slotDelay * float(slot), end));
}

Routine MatchSubgoalCardView::leave(Way way, float delay, Vec3 end)
{
    const Vec3 from = transform().position();
    if (delay > 0) co_await engine::seconds(delay);
    start(Anims::fadeOut(Ref(object()), way.fadeTime, way.fadeDelay));
    const float length = longest(way, isSpinning());
    for (float time = 0; time <= length; time += engine::Time::delta()) {
        transform().setPosition(blend(from, end, eased(time, way.move)));
        if (isSpinning()) {
            transform().setAngles(exitSpin * eased(time, way.spin));
            setVisibleSide();
        }
        transform().setLocalScale(Vec3(targetScale * eased(time, way.scale)));
        co_await engine::frame();
    }
    transform().setPosition(end);
    if (isSpinning()) transform().setAngles(exitSpin);
}
