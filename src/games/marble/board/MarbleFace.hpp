// How marbles, groove and cannon are drawn, in the game and on the help pages.
#pragma once
#include "games/marble/board/MarbleColor.hpp"
#include "presentation/kit/ScreenKit.hpp"

// In the order in which the rules list them.
std::vector<NamedColor> marbleColors();
NamedColor marbleColor(MarbleColor color);
const engine::Sprite* marbleFace(MarbleColor color);

struct MarbleParts {
    engine::Ref<engine::SceneObject> object;
    engine::Ref<engine::Image> ball, swirl, face;
};
// `size`: of the glass alone.
MarbleParts addMarbleFace(engine::SceneObject& parent, engine::Vec2 place, float size, MarbleColor color);

// The ribbons that make a groove of a track, from the back to the front. Widths in marbles of 50, heights in canvas
// units.
struct GrooveRibbon {
    float width;
    engine::Color color;
    float y;
};
extern const GrooveRibbon grooveRibbons[5];
