/*
 * Shows the bubble beside a piece, keeps it inside its parent's width and below a fixed height,
 * and fades it out. show() starts the countdown that update() runs down; at its end the piece is
 * asked to hide the hint.
 */
#include "games/oddwick/board/MergeDorvoTileHintView.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/oddwick/board/OddwickTile.hpp"
#include <algorithm>

using engine::Ref;

void MergeDorvoTileHintView::show(OddwickTile& newTile)
{
    tile = newTile;
    timeToShow = timeToShowMax;
    keepInSight();
    start(Anims::fadeIn(Ref(object()), fadeInTime));
    start(Anims::scale(transform(), scaleRange.x, scaleRange.y, scaleTime, 0, scaleMode));
}

void MergeDorvoTileHintView::keepInSight()
{
    constexpr float margin = 8, top = 428; // there the key begins, which would cover it
    const engine::Vec2 half = bubble->object().rect().rect().size() / 2.f;
    const engine::Vec3 place = transform().localPosition();
    // With a parent 400 wide and half.x 60, room is 132; a piece at x 150 gets its bubble shifted
    // by -18. room must not be negative, as std::clamp needs ordered bounds.
    const float room = engine::RectTransform::parentRect(transform()).width / 2 - half.x - margin;
    // An earlier call may have left these below zero, so only the distance is taken.
    const float above = std::abs(bubble->localPosition().y), tailAbove = std::abs(tail->localPosition().y);
    const bool hangs = place.y + above + half.y > top;
    bubble->setLocalPosition({std::clamp(place.x, -room, room) - place.x, hangs ? -above : above, 0});
    tail->setLocalPosition({0, hangs ? -tailAbove : tailAbove, 0});
    tail->setLocalAngles({0, 0, hangs ? 180.f : 0});
}

void MergeDorvoTileHintView::hide(bool animated)
{
    stopRoutines();
    timeToShow = 0;
    if (!animated) return object().setActive(false);
    start(Anims::fadeOut(Ref(object()), fadeOutTime, 0, Anims::Modes::EaseInOut, [self = Ref(object())] {
        if (self) self->setActive(false);
    }));
}

void MergeDorvoTileHintView::update()
{
    // A time of 0 doesn't count down, and the hint runs out just once.
    if (timeToShow <= 0 || (timeToShow -= engine::Time::delta()) > 0) return;
    if (tile) tile->hideHintTip(true);
}
