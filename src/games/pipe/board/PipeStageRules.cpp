/*
 * Lists the pieces that a stage lays out before play, at fixed places round the middle.
 */
#include "games/pipe/board/PipeStageRules.hpp"
#include <algorithm>

std::vector<PipeStageRules::FixedPiece> PipeStageRules::fixedPieces(const PipeStagePlan& plan) const
{
    constexpr GridPosition places[] = {{1, 1}, {-1, -1}, {1, -1}}; // of the bridges, from the middle
    std::vector<FixedPiece> pieces;
    const auto lay = [&](GridPosition way, PipeKind::ShapeType type, PipeKind::ShapePowerup powerup) {
        // On seven by seven the middle is {3, 3}, and the bridges go to {4, 4}, {2, 2} and {4, 2}.
        // A piece whose place is needed by an end is left out, not moved.
        const GridPosition cell{cols / 2 + way.col, rows / 2 + way.row};
        for (const auto& end : {plan.start, plan.end})
            if (cell == end.cell || cell == end.getExitCell()) return;
        pieces.push_back({cell, type, powerup});
    };
    if (blocks) lay({0, 0}, PipeKind::ShapeType::Block, {});
    for (std::size_t i = 0; i < std::min(powerups.size(), std::size(places)); i++)
        lay(places[i], PipeKind::ShapeType::Cross, powerups[i]);
    return pieces;
}
