#include "games/oddwick/board/MergeDorvoTileHintView.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/oddwick/board/OddwickTile.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>

using engine::Ref;

void MergeDorvoTileHintView::show(OddwickTile& newTile)
{
    constexpr float readTime = 4, fadeTime = 0.2f, growTime = 0.4f, firstSize = 0.8f;
    tile = newTile;
    timeToShow = readTime;
    keepInSight();
    start(Anims::fadeIn(Ref(object()), fadeTime));
    start(Anims::scale(transform(), firstSize, 1, growTime, 0, Anims::Modes::SpringTight));
}

void MergeDorvoTileHintView::keepInSight()
{
    constexpr float margin = 8, top = 428; // there the key begins, which would cover it
    const engine::Vec2 half = bubble->object().rect().rect().size() / 2.f;
    const engine::Vec3 place = transform().localPosition();
    const float room = engine::RectTransform::parentRect(transform()).width / 2 - half.x - margin;
    const float above = std::abs(bubble->localPosition().y), tailAbove = std::abs(tail->localPosition().y);
    const bool hangs = place.y + above + half.y > top;
    bubble->setLocalPosition({std::clamp(place.x, -room, room) - place.x, hangs ? -above : above, 0});
    tail->setLocalPosition({0, hangs ? -tailAbove : tailAbove, 0});
    tail->setLocalAngles({0, 0, hangs ? 180.f : 0});
}

void MergeDorvoTileHintView::hide(bool animated)
{
    constexpr float fadeTime = 0.1f;
    stopRoutines();
    timeToShow = 0;
    if (!animated) return object().setActive(false);
    start(Anims::fadeOut(Ref(object()), fadeTime, 0, Anims::Modes::EaseInOut, [self = Ref(object())] {
        if (self) self->setActive(false);
    }));
}

void MergeDorvoTileHintView::update()
{
    if (timeToShow <= 0 || (timeToShow -= engine::Time::delta()) > 0) return;
    if (tile) tile->hideHintTip(true);
}
