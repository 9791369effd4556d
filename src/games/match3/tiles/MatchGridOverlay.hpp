// What lies over a cell and bursts when the tile in it is cleared: a soap bubble.
#pragma once
#include "games/match3/tiles/MatchShapeModel.hpp"

class MatchGridOverlay : public engine::Component {
public:
    engine::Vec2 baseSize{88}; // of the art at scale 1
    MatchShapeModel::Template breakFX;

    void addToGrid(engine::Transform& parent, engine::Vec3 pos, engine::Vec2 cellSize);
    void collect() { start(collecting()); }

private:
    engine::Routine collecting();
    engine::Vec2 targetScale{1};
};
