/*
 * Fades and scales a hint in for a tile, keeps its bubble within the parent's width and counts
 * down the time it stays. When the time is up, update() just tells the tile; the view itself
 * closes in hide().
 */
#include "games/oddwick/MergeDorvoTileHintView.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/oddwick/OddwickTile.hpp"
#include <algorithm>

using engine::Ref;

void MergeDorvoTileHintView::show(OddwickTile& newTile)
{
    tile = newTile;
    timeToShow = timeToShowMax;
    keepOnScreen();
    start(Anims::fadeIn(Ref(object()), fadeInTime));
    start(Anims::scale(transform(), scaleRange.x, scaleRange.y, scaleTime, 0, scaleMode));
}

void MergeDorvoTileHintView::keepOnScreen()
{
    constexpr float margin = 8;
    const float half = bubble->object().rect().width() / 2, x = transform().localPosition().x;
    const float room = engine::RectTransform::parentRect(transform()).width / 2 - half - margin;
    // In a parent 375 wide, a bubble 200 wide has a room of 79.5; with x at 150 it is moved by
    // 79.5 - 150 = -70.5.
    bubble->setLocalPosition({std::clamp(x, -room, room) - x, bubble->localPosition().y, 0});
}

void MergeDorvoTileHintView::hide(bool animated)
{
    stopRoutines();
    timeToShow = 0;
    if (!animated) return object().setActive(false);
    start(Anims::fadeOut(Ref(object()), fadeOutTime, 0, Anims::Modes::EaseInOut, [self = Ref(object())] {
        // The object may be gone before the fade has ended.
        if (self) self->setActive(false);
    }));
}

void MergeDorvoTileHintView::update()
{
    if (timeToShow <= 0 || (timeToShow -= engine::Time::delta()) > 0) return;
    if (tile) tile->hideHintTip(true);
}
