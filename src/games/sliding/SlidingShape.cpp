#include "games/sliding/SlidingShape.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/sliding/SlidingShapeSpawnerView.hpp"
#include "games/sliding/TileFace.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;

namespace {

constexpr float indicatorScaleSpeed = 1.5f;

bool isTripleStyle()
{
    SlidingShapeSpawnerView* view = SlidingShapeSpawnerView::instance();
    return !view || view->useTripleStyle;
}

int halvings(int value)
{
    int count = 0;
    for (; value > 3; value /= 2) count++;
    return count;
}

} // namespace

int SlidingShape::GetValueForStep(int step)
{
    if (step < 0) return isTripleStyle() && step == -2 ? 1 : 2;
    return isTripleStyle() ? 3 << step : 2 << step;
}

int SlidingShape::GetStepForValue(int val) { return GetStepForValue(val, isTripleStyle()); }
int SlidingShape::GetStepForValue(int val, bool isTripleStyle)
{
    if (!isTripleStyle) return halvings(val);
    if (val == 1) return -2;
    if (val == 2) return -1;
    return val < 6 ? 0 : 1 + halvings(val / 3);
}

bool SlidingShape::canMerge(const SlidingShape* other, bool onNoShape) const
{
    if (!other) return onNoShape;
    if (isTripleStyle() && faceValue <= 2) return faceValue + other->faceValue == 3;
    return faceValue == other->faceValue;
}

SlidingShape& SlidingShape::spawnShape(Vec2 cellSize, int step)
{
    SlidingShape& shape = copy(*SlidingShapeSpawnerView::instance()->tileTemplate);
    shape.scaleToSize(cellSize);
    shape.faceValue = GetValueForStep(step);
    shape.showValue();
    return shape;
}

void SlidingShape::scaleToSize(Vec2 size)
{
    rect().setSize(size - Vec2(2));
    if (face) face->setLocalScale({size.x / faceSize, size.y / faceSize, 1});
}

void SlidingShape::mergeShape(const SlidingShape& other)
{
    faceValue += other.faceValue;
    showValue();
}

void SlidingShape::showValue()
{
    writeNumber(*faceLabel, faceValue);
    setColorByValue(false);
}

void SlidingShape::setColorByValue(bool isMax)
{
    const int step = GetStepForValue(faceValue);
    const TileColors colors = tileColors(step, isMax);
    background->color = colors.face;
    faceLabel->color = colors.number;
    faceLabel->outline = isMax && step >= 0 ? 1.5f : 0;
    for (auto& indicator : {indicatorL, indicatorR, indicatorU, indicatorD})
        indicator->color = colors.number.withAlpha(0.5f);
}

Color SlidingShape::sparkColor() const
{
    const Colors::Hsv own = Colors::toHsv(background->color);
    return Colors::fromHsv(own.h, std::max(own.s, 0.65f), 0.95f);
}

void SlidingShape::setIndicators(bool left, bool right, bool up, bool down)
{
    setIndicator(indicatorL, left);
    setIndicator(indicatorR, right);
    setIndicator(indicatorU, up);
    setIndicator(indicatorD, down);
}

void SlidingShape::setIndicator(const Ref<Image>& indicator, bool isShown)
{
    SceneObject& object = indicator->object();
    if (object.isActive() == isShown) return;
    object.setActive(isShown);
    if (isShown) // on its own object, so that it ends as the hint goes
        indicator->start(Anims::scale(object.transform(), 0.01f, 1, indicatorScaleSpeed, 0, Anims::Modes::SpringLoose));
}

void SlidingShape::settle()
{
    motion.stop();
    dropping = false;
    Tools::setAlpha(object().get<CanvasGroup>(), 1);
}

void SlidingShape::glide(Vec3 pos, float time, Anims::Modes mode, float delay, std::function<void()> onDone)
{
    settle();
    DeviceMonitor::highFPS();
    motion = start(Anims::move(transform(), transform().position(), pos, time, delay, mode, std::move(onDone)));
}

void SlidingShape::place(Vec3 pos, bool animated, float delay, std::function<void()> onDone)
{
    constexpr float time = 0.1f;
    if (animated) return glide(pos, time, Anims::Modes::Linear, delay, std::move(onDone));
    settle();
    if (onDone) onDone();
}

void SlidingShape::slideIn(Anims::SlideDir from, float delay)
{
    settle();
    motion = start(Anims::slideIn(transform(), from, 0.3f, delay));
}

void SlidingShape::drop(bool animated, float delay)
{
    settle();
    if (!animated) return transform().setPosition(startPos);
    dropping = true;
    dropDelay = delay;
    spring.dropVel = Vec3(0);
}

void SlidingShape::pickup(const Ref<Transform>& newParent)
{
    settle();
    DeviceMonitor::highFPS();
    if (newParent && newParent != transform().parent()) transform().setParent(newParent.get());
}

void SlidingShape::update()
{
    if (!dropping) return;
    DeviceMonitor::highFPS();
    if (dropDelay > 0) {
        dropDelay -= Time::delta();
        return;
    }
    if (spring.move(transform(), startPos, Time::delta())) drop(false);
}

void SlidingShape::describe(Description& values) const { values("value", faceValue); }
