/*
 * Recolours the board from one of three fixed palettes. `setTheme` stores the index first, because
 * `wear` reads it to pick the sprites; it then unpacks the palette and tints each group of
 * graphics with its own colour from it.
 */
#include "games/bubble/board/BubbleColorTheme.hpp"
#include "core/helpers/ColorController.hpp"

using namespace engine;

const BubbleTheme bubbleThemes[3] = {
    {0xFFF6EC_rgb, 0xF2DFD0_rgb, Colors::orangeRamp, 0xFBEFE4_rgb, 0xF8E4D4_rgb, 0x7F4A2C_rgb, 0xDDBFA8_rgb,
     0xFFFBF7_rgb},
    {0xFBF3FC_rgb, 0xEBDBEA_rgb, Colors::plumRamp, 0xF7ECF7_rgb, 0xF0DFEF_rgb, 0x6E3A70_rgb, 0xD3B3D1_rgb,
     0xFEFAFE_rgb},
    {0xF1FEFF_rgb, 0xDBECE7_rgb, Colors::aquaRamp, 0xE3F5F8_rgb, 0xD3EBF0_rgb, 0x3D6674_rgb, 0xA9CDD7_rgb,
     0xF7FDFE_rgb},
};

void BubbleColorTheme::setTheme(int index)
{
    shownTheme = index;
    const auto [groundTop, groundBottom, frame, field, well, caption, empty, counter] = colors();
    ground->mesh.colors = {groundBottom, groundTop, groundTop, groundBottom};
    // Takes over the colour but keeps each part's own transparency.
    const auto tint = [](const Graphics& parts, Color color) {
        for (const auto& part : parts) part->color = color.withAlpha(part->color.a);
    };
    tint(frames, frame.base);
    tint(fields, field);
    tint(wells, well);
    tint(captions, caption);
    tint(empties, empty);
    tint(counters, counter);
    wear(backgroundImage, backgroundSprites);
    wear(gridBackgroundImage, gridBackgroundSprites);
    wear(colorsBackgroundImage, colorsBackgroundSprites);
    wear(hopperBarImage, hopperSprites);
    if (!colorThemes.empty()) ColorController::instance()->setThemeColors(*colorThemes.at(std::size_t(index)));
}

// A missing image or an empty list changes nothing; otherwise the list needs an entry for the
// shown theme, or `at` throws.
void BubbleColorTheme::wear(const Image& image, const Sprites& sprites) const
{
    if (image && !sprites.empty()) image->sprite = sprites.at(std::size_t(shownTheme));
}
