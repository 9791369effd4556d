/*
 * Shows the callout for captures in a row at a given place, shifted sideways to fit its parent and
 * turned below the place if it would rise past the roof.
 */
#include "games/chess/rookdash/IndexedCalloutView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Log.hpp"
#include <algorithm>

void Rookdash::IndexedCalloutView::OnShowIndexedCalloutSignal(int index, float points, engine::Vec3 startPos)
{
    stopRoutines();
    transform().setLocalScale(1);
    transform().setPosition(startPos);
    // Inside its parent, however near to the edge the man stood.
    const float parentWidth = engine::RectTransform::parentRect(transform()).width;
    // A centred box 100 wide in a parent 300 wide has offset 50 and room 100. One wider than its
    // parent gets room 0, which keeps the clamp's bounds in order.
    const float offset = rect().sizeDelta().x * rect().pivot().x, room = std::max(0.f, parentWidth / 2 - offset);
    engine::Log::debug("Anchored X Offset: {0} parentWidth: {1}", offset, parentWidth);
    const engine::Vec2 place = rect().anchoredPosition();
    rect().setAnchoredPosition({std::clamp(place.x, -room, room), place.y});

    engine::Vec3 from = transform().position();
    const engine::Rect box = rect().worldRect();
    const bool isTooHigh = box.yMax() + rise > Extensions::worldRect(*roof).yMax();
    // Mirrors the end of the rise: with from.y 100, the centre at 110 and a rise of 40 it would
    // end at 150. Starting 100 lower, it ends at 50.
    if (isTooHigh) from.y -= 2 * (box.center().y + rise - from.y); // as far below the man instead
    show(index, from);
    FixedLabel->color = lighterColor();
    PointsLabel->text = "+" + std::to_string(int(points));
}
