#include "games/bubble/board/BubbleFieldView.hpp"
#include "engine/base/Random.hpp"
#include "engine/scene/Time.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "games/bubble/board/BubbleTemplates.hpp"
#include <algorithm>

using namespace engine;

void BubbleFieldView::update()
{
    updateLimit();
    updateAir();
}

// It warns while there are bubbles in the last rows.
void BubbleFieldView::updateLimit() const
{
    constexpr int warningRows = 3;
    constexpr float calm = 0.35f, period = 0.8f;
    bool isClose = false;
    for (int row = grid->rows - warningRows; row < grid->rows; row++) isClose |= grid->checkRow(row);
    const float wave = isClose ? pingPong(Time::scene(), period) / period : 0;
    for (const auto& dash : limit) dash->color.a = blend(calm, 1.f, wave);
}

// Up to the lowest bubbles, where it goes into nothing and begins anew: each ring in its own time, also after a full
// field has stopped them all at once.
void BubbleFieldView::updateAir() const
{
    constexpr float speed = 6, bottom = -232, fade = 20, full = 0.9f, latest = 120;
    const float top = grid->getGridPosition(0, grid->countActiveRows()).y / bubbleUnit;
    for (const auto& ring : air) {
        Vec2 place = ring->rect().anchoredPosition();
        place.y += speed * Time::delta();
        if (place.y > top) place.y = bottom - Random::cosmetic().range(0.f, latest);
        ring->rect().setAnchoredPosition(place);
        ring->color.a = full * clamp01(std::min(top - place.y, place.y - bottom) / fade);
    }
}
