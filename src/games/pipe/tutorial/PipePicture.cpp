/*
 * Draws cells and pipe pieces at places that placeOf() derives from column and row, where a full
 * piece is a plain one with its background recoloured and its fill set.
 */
#include "games/pipe/tutorial/PipePicture.hpp"
#include "games/pipe/board/PipePiece.hpp"
#include "presentation/kit/ScreenKit.hpp"

using engine::SceneObject;

void PipePicture::drawCells() const
{
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            // In the usual 5 x 3 picture the first cell lies at (-120, 60), and rows go down from
            // there.
            const engine::Vec2 at = placeOf(float(col), float(row));
            addPicture(area, "pipe/cell", {at.x, at.y, pitch - 4, pitch - 4}, {}, pitch / 48);
        }
}

PipeShape& PipePicture::addPiece(PipeKind::ShapeType type, float col, float row) const
{
    const engine::Vec2 at = placeOf(col, row);
    SceneObject& holder = addBox(area, "Holder", {at.x, at.y, pitch, pitch});
    PipeShape& shape = addPipe(addBox(holder, "Piece", {}), type, pitch);
    shape.setColors(PipeColorModel::getColorBlockFromBase(0));
    return shape;
}

PipeShape& PipePicture::addFull(PipeKind::ShapeType type, float col, float row, PipeShape::Side from, float part) const
{
    PipeShape& shape = addPiece(type, col, row);
    shape.imageBG->color = PipeColorModel::getColorBlockFromBase(0).shapeBGFill;
    // The side decides which fill is meant, so turning and filling have to name the same one.
    shape.orientFillsToDir(from, shape.isPrimaryAxis(from));
    shape.setFill(part, from, shape.isPrimaryAxis(from));
    return shape;
}
