/*
 * Ties each colour to its tint and its face picture, and builds a marble from ball, swirl and face
 * laid over one another. Only the ball is tinted.
 */
#include "games/marble/board/MarbleFace.hpp"

using namespace engine;

const GrooveRibbon grooveRibbons[5] = {{64, 0xB070B4_rgb, -1.5f}, // the lower lip catches the light
                                       {64, 0x1B0826_rgb, 1},     // the upper edge lies in shadow
                                       {59, 0x260D33_rgb, 0},
                                       {50, 0x32143F_rgb, -1.4f},
                                       {35, 0x43205A_rgb, -1.4f}}; // the polish

std::vector<NamedColor> marbleColors()
{
    return {{Colors::sunRamp.base, MarbleColor::yellow},
            {Colors::coralRamp.base, MarbleColor::red},
            {Colors::leafRamp.base, MarbleColor::green},
            {Colors::skyRamp.base, MarbleColor::blue}};
}
// The enum's number serves as the index, so the list must keep the enum's order. White has no
// entry there and must not be passed, whereas marbleFace has a name for it.
NamedColor marbleColor(MarbleColor color) { return marbleColors()[std::size_t(color)]; }

const Sprite* marbleFace(MarbleColor color)
{
    return Sprite::find("marble/face-" + std::string(marbleColorNames[std::size_t(color)]));
}

MarbleParts addMarbleFace(SceneObject& parent, Vec2 place, float size, MarbleColor color)
{
    // The picture is larger than the glass it shows: a size of 40 is drawn 46 wide.
    const float drawn = size * 46 / 40;
    SceneObject& object = addBox(parent, "Marble", {place.x, place.y, drawn, drawn});
    const Place whole{0, 0, drawn, drawn};
    // Braces evaluate from left to right, which fixes the order in which the layers are added.
    MarbleParts parts{object, addPicture(object, "marble/ball", whole, marbleColor(color).color),
                      addPicture(object, "marble/swirl", whole), addPicture(object, "white", whole)};
    parts.face->sprite = marbleFace(color);
    return parts;
}
