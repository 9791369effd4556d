#include "games/sliding/TileFace.hpp"
#include "core/helpers/ColorController.hpp"
#include "games/sliding/SlidingShape.hpp"
#include <algorithm>

using namespace engine;

namespace {

// A colour theme answers only once its scene is awake.
class ColoredTile : public Component {
public:
    TileFace face;
    int step = 0;

protected:
    void created() override
    {
        const TileColors colors = tileColors(step, false);
        face.background->color = colors.face;
        face.label->color = colors.number;
    }
};

} // namespace

TileFace addTileFace(SceneObject& parent, Vec2 center, float size)
{
    SceneObject& face = addBox(parent, "Face", {center.x, center.y, 80, 80});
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
    label.size = sizes[std::min(label.text.size(), std::size(sizes)) - 1];
}

TileColors tileColors(int step, bool isMax)
{
    if (step == -2) return {Colors::lighter(Colors::blue(), 1), Colors::white()};
    if (step == -1) return {Colors::lighter(Colors::orange(), 1), Colors::white()};
    return {ColorController::instance()->hueStep(step, false, true), isMax ? Colors::green() : Colors::gray()};
}

TileFace addBoardTile(SceneObject& parent, int number, bool isTripleStyle, Vec2 center, float size)
{
    TileFace face = addTileFace(parent, center, size);
    writeNumber(*face.label, number);
    auto& tint = face.object->add<ColoredTile>();
    tint.face = face;
    tint.step = SlidingShape::GetStepForValue(number, isTripleStyle);
    return face;
}
