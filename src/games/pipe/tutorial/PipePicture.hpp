// Pieces on a few cells, as help pages and tutorial show them.
#pragma once
#include "games/pipe/board/PipeShape.hpp"

struct PipePicture {
    static constexpr float pitch = 60;

    engine::SceneObject& area;
    int cols = 5, rows = 3;
    float y = 0; // of their middle

    engine::Vec2 placeOf(float col, float row) const
    {
        return {(col - float(cols - 1) / 2) * pitch, y + (float(rows - 1) / 2 - row) * pitch};
    }
    void drawCells() const;
    // In a holder of its own: it moves about the holder's place.
    PipeShape& addPiece(PipeKind::ShapeType type, float col, float row) const;
    // The same, full of water, or a part of it.
    PipeShape& addFull(PipeKind::ShapeType type, float col, float row, PipeShape::Side from = PipeShape::Side::Left,
                       float part = 1) const;
};
