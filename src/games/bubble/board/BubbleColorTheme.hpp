// What tells which power-up the round has. Most of it changes its colour; where a scene has pictures of its own for
// each power-up, these change, too.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

class ColorTheme;

struct BubbleTheme {
    engine::Color groundTop, groundBottom;
    const Colors::Ramp& frame;
    engine::Color field, well, caption, empty, counter;
};
extern const BubbleTheme bubbleThemes[3]; // by the round's power-up: bombs, rainbows, ice

class BubbleColorTheme : public engine::Component {
public:
    using Graphics = std::vector<engine::Ref<engine::Graphic>>;
    using Sprites = std::vector<const engine::Sprite*>;
    using Image = engine::Ref<engine::Image>;

    // By the colour that they take.
    engine::Ref<engine::MeshGraphic> ground;
    Graphics frames, fields, wells, captions, empties, counters;
    std::vector<engine::Color> separatorColors; // of dialogs and summary, by theme

    // Pictures by theme, and what wears them. Where a list is empty, things stay as the scene has them.
    Sprites backgroundSprites, gridBackgroundSprites, colorsBackgroundSprites, hopperSprites;
    Image backgroundImage, gridBackgroundImage, colorsBackgroundImage, hopperBarImage;
    Sprites cannonSprites, panelSprites, windowPanelSprites; // of the cannon, of the HUD, of dialogs and summary
    std::vector<engine::Ref<ColorTheme>> colorThemes;        // of texts and sliders

    void setTheme(int index);
    void wear(const Image& image, const Sprites& sprites) const; // the picture of the theme that is set
    const BubbleTheme& colors() const { return bubbleThemes[shownTheme]; }

private:
    int shownTheme = 2;
};
