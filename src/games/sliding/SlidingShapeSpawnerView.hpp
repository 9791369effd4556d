// Shows the tile that enters next, and draws the tiles' values: the same for both players of a match.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include "games/sliding/SlidingShape.hpp"
#include <vector>

class SlidingShapeSpawnerView : public engine::Component {
public:
    engine::Ref<SlidingShape> tileTemplate;
    engine::Ref<engine::Transform> spawnPanel; // holds the waiting tile
    bool useTripleStyle = true;
    int randomStackRefillSize = 4;
    float bonusStepChance = 0.05f; // of a tile out of turn, from the lower part of what the board has reached
    float bonusStepRatio = 0.25f;

    static SlidingShapeSpawnerView* instance() { return latest->get(); }

    void setCellSize(engine::Vec2 size) { cellSize = size; }
    void spawnNextShape(int maxVal, bool animated); // in place of the waiting tile
    SlidingShape* getNextShape(bool detach);        // none if none waits
    void clearShapes();
    int getShapeStep(int currentMax);

    void describe(engine::Description& values) const override;

protected:
    void created() override { latest = engine::Ref(*this); }

private:
    void refillStack();

    static inline engine::Static<engine::Ref<SlidingShapeSpawnerView>> latest;
    engine::Ref<SlidingShape> nextShape;
    engine::Vec2 cellSize{SlidingShape::faceSize};
    std::vector<int> randomStack; // the next one is the last; it goes on through new games
};
