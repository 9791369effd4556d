// A piece as it looks everywhere: on the lawn, in the cart, in the key, on the pages and on the home screen.
#pragma once
#include "games/oddwick/board/OddwickTileModel.hpp"
#include "presentation/kit/ScreenKit.hpp"

struct PieceFace {
    engine::Ref<engine::SceneObject> object;
    engine::Ref<engine::Image> image;
    engine::Ref<engine::Image> seal; // behind the number of a goal; homes and moons have theirs in the picture
    engine::Ref<engine::Label> rank;

    void show(const OddwickTileModel& model) const;
    void show(const OddwickTileModel& model, int shownRank) const; // a goal and the rank that wins it
};

// Drawn 48 units wide; the width of the place scales all of it.
PieceFace addPieceFace(engine::SceneObject& parent, const Place& place);
PieceFace addPiece(engine::SceneObject& parent, const OddwickTileModel& model, const Place& place);
