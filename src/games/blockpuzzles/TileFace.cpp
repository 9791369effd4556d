/*
 * Builds the layered picture of a number tile, then sizes the digits and picks the colours, so
 * addTileFace() comes first and the number is written into the label it returns.
 */
#include "games/blockpuzzles/TileFace.hpp"
#include <algorithm>

using namespace engine;

TileFace addTileFace(SceneObject& parent, Vec2 center, float size)
{
    SceneObject& face = addBox(parent, "Face", {center.x, center.y, 80, 80});
    // The parts are laid out for 80 units, so a size of 40 gives a scale of 0.5.
    face.transform().setLocalScale(size / 80);
    Image& background = addPicture(face, "number-tile", {0, -2, 80, 84});
    addPicture(face, "number-tile-shine", {0, -2, 80, 84});
    Label& label = addText(face, "", {0, 3, 70}, {.size = 40, .figures = Label::Figures::Compact});
    return {face, background, label};
}

void writeNumber(Label& label, int number)
{
    static constexpr float sizes[] = {40, 36, 29, 23};
    label.text = std::to_string(number);
    // Longer numbers get smaller digits: 24 has two characters and gets 36, while four or more
    // share 23.
    label.size = sizes[std::min(label.text.size(), std::size(sizes)) - 1];
}

TileFace addPlainTile(SceneObject& parent, int number, Vec2 center, float size)
{
    TileFace face = addTileFace(parent, center, size);
    writeNumber(*face.label, number);
    face.background->color = number == 1   ? Colors::lighter(Colors::blue(), 1)
                             : number == 2 ? Colors::lighter(Colors::orange(), 1)
                                           : Colors::white();
    face.label->color = number <= 2 ? Colors::white() : Colors::gray();
    return face;
}
