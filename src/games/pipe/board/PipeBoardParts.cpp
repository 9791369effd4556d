/*
 * Builds the board object with its grid component, its marks and the template for its cells, and
 * hands these parts to the grid. The box is sized for 7 by 7 cells, and no cell is made here. The
 * exit mark pulses by itself through a small animation.
 */
#include "games/pipe/board/PipeBoardParts.hpp"
#include "engine/scene/World.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;

namespace {

// Its group fades to half and back.
class Breathes : public Varnel::AnimAutoBase {
protected:
    void init() override { animMode = Anims::Modes::EaseInOut; }
    // Halfway, at 0.5, alpha is 0.75. The group is looked up on the same object, so whatever
    // carries this needs a CanvasGroup too.
    void apply(float time) override { object().get<CanvasGroup>()->alpha = blend(0.5f, 1.f, getPct(time)); }
};

} // namespace

PipeGameGrid& addPipeGrid(Scene& scene, SceneObject& parent, SceneObject& fillSpace)
{
    constexpr float cellUnits = PipeGameGrid::cellUnits;
    SceneObject& board = addBox(parent, "Grid", {0, 0, 7 * cellUnits, 7 * cellUnits});
    auto& grid = board.add<PipeGameGrid>();
    grid.fillSpace = fillSpace.rect();
    addBox(board, "Origin", {cellUnits / 2, -cellUnits / 2, 0, 0, From::TopLeft}); // the middle of the first cell
    grid.cellParent = addLayer(board, "Cells").transform();
    grid.imageHighlight = addPicture(board, "pipe/target", {0, 0, cellUnits, cellUnits});
    Image& exit = addPicture(board, "pipe/exit", {0, 0, cellUnits, cellUnits});
    exit.object().add<CanvasGroup>();
    exit.object().add<Breathes>();
    grid.exitObj = exit.object();
    grid.imageExit = {exit};

    SceneObject& cell = scene.addRectTemplate("Cell");
    Image& picture = cell.add<Image>();
    picture.sprite = Sprite::find("pipe/cell");
    picture.takesHits = false;
    // Scales the corners by cell width over sprite width: a sprite twice as wide as a cell gets
    // 0.5. The sprite must have been found, since its size is read here.
    picture.cornerScale = cellUnits / picture.sprite->size.x;
    grid.cellTemplate = cell;
    return grid;
}
