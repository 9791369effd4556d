/*
 * Builds block cells and bonus faces from pictures, and hands back the part that callers go on to
 * change.
 */
#include "games/tumbro/BlockFace.hpp"

using namespace engine;

Image& addBlockCell(SceneObject& parent, const Place& place, Color color)
{
    Image& cell = addPicture(parent, "block-cell", place, color);
    addPicture(cell.object(), "block-cell-shine", {}).rect().stretch();
    return cell;
}

Label& addBonusFace(SceneObject& parent, std::string_view picture, const std::string& points, const Place& place,
                    Color color)
{
    // A place 51 wide gives a size of 0.5: the points then sit 15.5 below the middle, in a box 37
    // wide, and stay on the plate.
    constexpr float drawn = 102; // units wide, with the plate 31 below the middle
    const float size = place.width / drawn;
    Image& face = addPicture(parent, picture, place);
    return addText(face.object(), points, {0, -31 * size, 74 * size}, {.size = Type::label * size, .color = color});
}
