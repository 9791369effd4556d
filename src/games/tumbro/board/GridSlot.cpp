#include "games/tumbro/board/GridSlot.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;

namespace {
constexpr float speedColorFlash = 0.1f, speedColorBack = 0.2f, speedColorFade = 0.5f;
constexpr float flashTime = speedColorFlash + speedColorBack + speedColorFade; // longer than the burst itself
} // namespace

void GridSlot::setColor(Color color) { image->color = color; }

void GridSlot::releasePrevOverlay()
{
    if (prevOverlay) ShapeSpawnerView::instance()->releaseImageObject(*prevOverlay);
    prevOverlay = nullptr;
}

// ---- filling

void GridSlot::setFilled(Color color, bool animated, float delay, SceneObject& overlayObj)
{
    if (state == GridState::Filled) return;
    state = GridState::Filled;
    stopRoutines();
    releasePrevOverlay();
    overlay = overlayObj;
    baseSize = overlayObj.transform().localScale().x;
    if (animated)
        start(arrive(color, delay));
    else
        takeIn(color);
}

Routine GridSlot::arrive(Color color, float delay)
{
    constexpr float speedArriveBefore = 0.1f, speedArriveAfter = 0.1f, maxSizeArrive = 0.8f;
    const Ref<Transform> at = overlay->transform();
    const Ref<Image> picture = overlay->get<Image>();
    const Vec3 from = at->position(), to = transform().position();
    const Color before = picture->color;
    const float full = baseSize, small = full * maxSizeArrive;
    Routine fly = Anims::interp(speedArriveBefore, delay, Anims::Modes::EaseIn, [=](float p) {
        at->setLocalScale(blend(full, small, p));
        at->setPosition(blend(from, to, p));
    });
    co_await std::move(fly);
    Routine settle = Anims::interp(speedArriveAfter, 0, Anims::Modes::EaseOut, [=](float p) {
        at->setLocalScale(blend(small, full, p));
        picture->color = blend(before, color, p);
    });
    co_await std::move(settle);
    takeIn(color);
}

void GridSlot::takeIn(Color color)
{
    Transform& at = overlay->transform();
    at.setParent(&transform());
    at.setLocalPosition(Vec3(0));
    at.setLocalScale(baseSize);
    overlay->get<Image>()->color = color;
}

// ---- emptying

void GridSlot::setOpenClear(Color newColor)
{
    stopRoutines();
    releasePrevOverlay();
    state = GridState::Open;
    setColor(newColor);
    if (overlay) ShapeSpawnerView::instance()->releaseImageObject(*overlay);
    overlay = nullptr;
}

void GridSlot::setOpenScaleDown(Color color, float delay, Anims::SlideDir dir)
{
    if (state == GridState::Open) return;
    state = GridState::Open;
    stopRoutines();
    releasePrevOverlay();
    setColor(color);
    takeIn(overlay->get<Image>()->color);
    prevOverlay = overlay;
    overlay = nullptr;
    // Above every cell: it swells over its neighbours.
    prevOverlay->transform().setParent(transform().parent()->parent());
    prevOverlay->transform().setLastSibling();
    start(flash(delay));
    start(burst(delay, dir));
}

// It swells, shrinks back, and is gone.
Routine GridSlot::burst(float delay, Anims::SlideDir dir)
{
    constexpr float speedScaleUp = 0.1f, speedScaleDown = 0.1f, speedScaleOut = 0.3f, delayScaleOut = 0.05f;
    constexpr float scaleMid = 1.5f, turned = 90;
    const Ref<SceneObject> cell = prevOverlay;
    const Color color = cell->get<Image>()->color;
    const float size = baseSize, large = size * scaleMid;
    DeviceMonitor::highFPS(delay + flashTime);
    co_await Anims::scale(cell->transform(), size, large, speedScaleUp, delay, Anims::Modes::EaseOut);
    co_await Anims::scale(cell->transform(), large, size, speedScaleDown, 0, Anims::Modes::EaseIn);
    ShapeSpawnerView::instance()->spawnSplash(cell->transform().position(), color,
                                              dir == Anims::SlideDir::Left ? turned : 0);
    co_await Anims::scale(cell->transform(), size, 0, speedScaleOut, delayScaleOut, Anims::Modes::EaseIn);
    releasePrevOverlay();
    stopRoutines();
}

Routine GridSlot::flash(float delay)
{
    const Anims::Graphic picture = prevOverlay->get<Image>();
    const Color color = picture->color, bright = Colors::lighter(color, 3);
    const float wait = std::max(0.f, delay - cellClearDelay);
    co_await Anims::color(picture, color, bright, speedColorFlash, wait, Anims::Modes::EaseOut);
    co_await Anims::color(picture, bright, color, speedColorBack, 0, Anims::Modes::EaseIn);
    co_await Anims::color(picture, color, color.withAlpha(0), speedColorFade, 0, Anims::Modes::EaseIn);
}
