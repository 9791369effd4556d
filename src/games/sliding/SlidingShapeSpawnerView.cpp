#include "games/sliding/SlidingShapeSpawnerView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"

using namespace engine;

void SlidingShapeSpawnerView::spawnNextShape(int maxVal, bool animated)
{
    clearShapes();
    nextShape = SlidingShape::spawnShape(cellSize, getShapeStep(maxVal));
    nextShape->transform().setParent(spawnPanel.get(), false);
    if (animated) nextShape->slideIn(Anims::SlideDir::Down);
}

SlidingShape* SlidingShapeSpawnerView::getNextShape(bool detach)
{
    SlidingShape* shape = nextShape.get();
    if (detach) nextShape = nullptr;
    return shape;
}

void SlidingShapeSpawnerView::clearShapes()
{
    if (nextShape) destroy(nextShape->object());
    nextShape = nullptr;
}

int SlidingShapeSpawnerView::getShapeStep(int currentMax)
{
    if (randomStack.empty()) refillStack();
    if (MultiplayerModel::Random::Value() <= bonusStepChance) {
        float steps = bonusStepRatio * float(SlidingShape::GetStepForValue(currentMax));
        if (steps >= 1) return MultiplayerModel::Random::Range(1, int(steps));
    }
    int step = randomStack.back();
    randomStack.pop_back();
    return step;
}

void SlidingShapeSpawnerView::refillStack()
{
    for (int i = 0; i < randomStackRefillSize; i++)
        for (int step : useTripleStyle ? std::vector{-2, -1, 0} : std::vector{0, 0, 0, 0, 1})
            randomStack.push_back(step);
    Tools::ShuffleList(randomStack);
}

void SlidingShapeSpawnerView::describe(Description& values) const
{
    values("next", nextShape ? nextShape->faceValue : 0);
}
