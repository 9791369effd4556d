/*
 * Takes one cell between open and filled and animates the image that fills it. A filled cell keeps
 * its pooled image in overlay; when the cell bursts, the image moves on to prevOverlay, so that
 * the cell can be filled again while the old image still plays. Each change of state stops the
 * running routines and then returns prevOverlay to the tray, since a stopped burst no longer
 * reaches its own release.
 */
#include "games/tumbro/board/GridSlot.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;

void GridSlot::setColor(Color color)
{
    // Kept so that clearHoverColor can return to it; setHoverColor alone paints without
    // remembering.
    colorClear = color;
    setHoverColor(color);
}
void GridSlot::setHoverColor(Color color)
{
    if (image) image->color = color;
    if (sprite) sprite->color = color;
}

void GridSlot::releasePrevOverlay()
{
    if (prevOverlay) ShapeSpawnerView::instance()->releaseImageObject(*prevOverlay);
    // Forgetting the image keeps a second call from releasing it again after the pool may have
    // lent it to someone else.
    prevOverlay = nullptr;
}

// ---- filling

void GridSlot::setFilled(Color color, bool animated, float delay, SceneObject& overlayObj)
{
    // A cell that is already filled does not take overlayObj, which then stays as the caller left
    // it.
    if (state == GridState::Filled) return;
    state = GridState::Filled;
    stopRoutines();
    releasePrevOverlay();
    overlay = overlayObj;
    // Read before any animation touches the scale, as arrive, takeIn and burst all measure from
    // it.
    baseSize = overlayObj.transform().localScale().x;
    if (animated)
        start(arrive(color, delay));
    else
        takeIn(color);
}

Routine GridSlot::arrive(Color color, float delay)
{
    const Ref<Transform> at = overlay->transform();
    const Ref<Image> picture = overlay->get<Image>();
    const Vec3 from = at->position(), to = transform().position();
    const Color before = picture->color;
    // An image of scale 0.5 shrinks to 0.4 while it flies and grows back to 0.5 in the cell,
    // changing colour only in that second part.
    const float full = baseSize, small = full * maxSizeArrive;
    Routine fly = Anims::interp(speedArriveBefore, delay, modeArriveIn, [=](float p) {
        at->setLocalScale(blend(full, small, p));
        at->setPosition(blend(from, to, p));
    });
    co_await std::move(fly);
    Routine settle = Anims::interp(speedArriveAfter, 0, modeArriveOut, [=](float p) {
        at->setLocalScale(blend(small, full, p));
        picture->color = blend(before, color, p);
    });
    co_await std::move(settle);
    takeIn(color);
}

void GridSlot::takeIn(Color color)
{
    Transform& at = overlay->transform();
    // The parent is set first, so that the local zero and scale that follow are meant relative to
    // this cell.
    at.setParent(&transform());
    at.setLocalPosition(Vec3(0));
    at.setLocalScale(baseSize);
    overlay->get<Image>()->color = color;
}

// ---- emptying

void GridSlot::setOpenClear(Color newColor)
{
    // An open cell is not turned away here, because it may still hold a bursting image or need the
    // new colour.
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
    if (!overlay) return; // it was blocked: nothing bursts
    // The stopped routine may have been an arrival still on its way. This puts the image into the
    // cell at full size in whatever colour it had reached, so the burst starts from baseSize.
    takeIn(overlay->get<Image>()->color);
    prevOverlay = overlay;
    overlay = nullptr;
    // Above every cell: it swells over its neighbours.
    prevOverlay->transform().setParent(transform().parent()->parent());
    prevOverlay->transform().setLastSibling();
    start(flash(delay));
    start(burst(delay, dir));
}

Routine GridSlot::burst(float delay, Anims::SlideDir dir)
{
    const GameGrid::Burst& how = GameGrid::Instance()->burst;
    const Ref<SceneObject> cell = prevOverlay;
    const Color color = cell->get<Image>()->color;
    const float size = baseSize, large = size * how.scaleMid;
    DeviceMonitor::highFPS(delay + std::max(how.speedScaleUp + how.speedScaleDown + how.speedScaleOut,
                                            how.speedColorFlash + how.speedColorBack + how.speedColorFade));
    co_await Anims::scale(cell->transform(), size, large, how.speedScaleUp, delay, how.modeScaleUp);
    co_await Anims::scale(cell->transform(), large, size, how.speedScaleDown, 0, how.modeScaleDown);
    const float turn = dir == Anims::SlideDir::Left ? 90 : 0;
    ShapeSpawnerView::instance()->spawnSplash(cell->transform().position(), color, turn);
    co_await Anims::scale(cell->transform(), size, 0, how.speedScaleOut, how.delayScaleOut, how.modeScaleOut);
    releasePrevOverlay();
    // Ends a flash that may still be running, so that it does not go on tinting an image already
    // back in the pool. It comes after the release because this routine is itself among those
    // stopped.
    stopRoutines();
}

Routine GridSlot::flash(float delay)
{
    const GameGrid::Burst& how = GameGrid::Instance()->burst;
    const Anims::Graphic picture = prevOverlay->get<Image>();
    const Color color = picture->color, bright = Colors::lighter(color, 3);
    // The flash leads the swelling by cellClearDelay, but cannot start before now: a delay of 0.3
    // with a lead of 0.1 waits 0.2, and a delay of 0.05 waits 0.
    const float wait = std::max(0.f, delay - GameGrid::Instance()->cellClearDelay);
    co_await Anims::color(picture, color, bright, how.speedColorFlash, wait, how.modeColorFlash);
    co_await Anims::color(picture, bright, color, how.speedColorBack, 0, how.modeColorBack);
    co_await Anims::color(picture, color, color.withAlpha(0), how.speedColorFade, 0, how.modeColorFade);
}
