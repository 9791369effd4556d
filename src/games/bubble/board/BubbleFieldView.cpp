#include "games/bubble/board/BubbleFieldView.hpp"
#include "engine/scene/Time.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "games/bubble/board/BubbleTemplates.hpp"
#include <algorithm>

using namespace engine;

const BubbleTheme bubbleThemes[3] = {
    {0xFFF6EC_rgb, 0xF2DFD0_rgb, Colors::orangeRamp, 0xFBEFE4_rgb, 0xF8E4D4_rgb, 0x7F4A2C_rgb, 0xDDBFA8_rgb,
     0xFFFBF7_rgb},
    {0xFBF3FC_rgb, 0xEBDBEA_rgb, Colors::plumRamp, 0xF7ECF7_rgb, 0xF0DFEF_rgb, 0x6E3A70_rgb, 0xD3B3D1_rgb,
     0xFEFAFE_rgb},
    {0xF1FEFF_rgb, 0xDBECE7_rgb, Colors::aquaRamp, 0xE3F5F8_rgb, 0xD3EBF0_rgb, 0x3D6674_rgb, 0xA9CDD7_rgb,
     0xF7FDFE_rgb},
};

void BubbleFieldView::setTheme(int index)
{
    shownTheme = index;
    const BubbleTheme& colors = theme();
    ground->mesh.colors = {colors.groundBottom, colors.groundTop, colors.groundTop, colors.groundBottom};
    const auto tint = [](const Graphics& parts, Color color) {
        for (const auto& part : parts) part->color = color.withAlpha(part->color.a);
    };
    tint(frames, colors.frame.base);
    tint(fields, colors.field);
    tint(wells, colors.well);
    tint(captions, colors.caption);
    tint(empties, colors.empty);
    tint(counters, colors.counter);
}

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

// Up to the lowest bubbles, where it goes into nothing and begins anew.
void BubbleFieldView::updateAir() const
{
    constexpr float speed = 6, bottom = -232, fade = 20, full = 0.9f;
    const float top = grid->getGridPosition(0, grid->countActiveRows()).y / bubbleUnit;
    for (const auto& ring : air) {
        Vec2 place = ring->rect().anchoredPosition();
        place.y += speed * Time::delta();
        if (place.y > top) place.y = bottom;
        ring->rect().setAnchoredPosition(place);
        ring->color.a = full * clamp01(std::min(top - place.y, place.y - bottom) / fade);
    }
}
