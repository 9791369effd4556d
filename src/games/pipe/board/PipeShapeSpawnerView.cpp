/*
 * Deals the pieces of a stage from pooled instances. spawnShapes() empties the rack and fills
 * panel after panel, from the bag by way of randomShape() or from a given order; both paths end in
 * spawnShape(), which takes an instance and dresses it. totalDrawn counts over the whole stage and
 * ends the dealing at maxShapes, while randomSetDrawn is only the place in the present bag. Cell
 * size, colours and maxShapes must be set before the first deal.
 */
#include "games/pipe/board/PipeShapeSpawnerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "games/pipe/PipeAudioModel.hpp"

using namespace engine;

void PipeShapeSpawnerView::created()
{
    instance = Ref(this);
    templatePool = TemplatePool(poolParent);
    warmup();
}

void PipeShapeSpawnerView::warmup()
{
    for (const auto& original : gameShapeTemplates)
        templatePool.warmup(Ref<SceneObject>(original->object()), poolSizeGameShape);
}

// Four elbows, two pipes of each direction and a bridge; now and then a second one in place of a pipe.
void PipeShapeSpawnerView::rebuildRandomSet()
{
    using enum PipeKind::ShapeType;
    randomSet = {CornerTL, CornerTR, CornerBL, CornerBR, Cross, Horizontal, Vertical};
    randomSetDrawn = 0;
    // The bag holds nine pieces either way. With both chances at 2, a value of 1.5 turns the
    // second Vertical into a bridge, 3 the second Horizontal, and 4 or more neither.
    const float chance = MultiplayerModel::Random::SeededValue() * 100;
    const bool replacesVertical = chance < vertCrossChance;
    const bool replacesHorizontal = !replacesVertical && chance < vertCrossChance + horizCrossChance;
    if (replacesVertical) Log::debug("Bonus Cross for Vert {0}", chance);
    if (replacesHorizontal) Log::debug("Bonus Cross for Horiz {0}", chance);
    randomSet.push_back(replacesVertical ? Cross : Vertical);
    randomSet.push_back(replacesHorizontal ? Cross : Horizontal);
    Tools::ShuffleListSeeded(randomSet);
}

void PipeShapeSpawnerView::checkRebuildStatus() const
{
    if (randomSetDrawn < randomSet.size())
        Log::debug("Drawn {0} - NO reset", randomSetDrawn);
    else
        Log::debug("Drawn {0} - NATURAL reset", randomSetDrawn);
}

PipeShape& PipeShapeSpawnerView::randomShape()
{
    // Holds for the very first piece too, as the bag starts empty.
    if (randomSetDrawn >= randomSet.size()) rebuildRandomSet();
    totalDrawn++;
    return spawnShape(randomSet[randomSetDrawn++]);
}

PipeShape& PipeShapeSpawnerView::spawnShape(ShapeType type, PipeKind::ShapePowerup powerup)
{
    const bool isPlain = powerup == PipeKind::ShapePowerup::None;
    PipeShape& shape = *templatePool.getInstance(isPlain ? gameShapeTemplates[std::size_t(type)]
                                                         : bridgeTemplates[std::size_t(powerup)]);
    shape.setup(type);
    shape.scaleToSize(cellSize);
    shape.setColors(colorBlock);
    return shape;
}

int PipeShapeSpawnerView::spawnShapes(const Ref<IPipeDragGameDelegate>& del, const std::vector<ShapeType>& order)
{
    constexpr float step = 0.2f; // seconds between two of them
    clearShapes();
    for (std::size_t i = 0; i < spawnPanels.size() && hasMore(); i++) {
        // The order is read on from call to call: with three panels and seven pieces the rows take
        // entries 0 to 2, 3 to 5 and 6, and a further call answers 0. randomShape() raises
        // totalDrawn itself.
        PipeShape& shape = order.empty() ? randomShape() : spawnShape(order[std::size_t(totalDrawn++)]);
        shape.gameDelegate = del;
        shapes.push_back(shape);
        shape.transform().setParent(spawnPanels[i].get(), false);
        shape.transform().setLocalPosition(Vec3(0));
        shape.setSpawnParent();
        shape.spawn(float(i) * step);
        audioModel->PlayDelayed(audioModel->shapeAppear, int(i), float(i) * step);
    }
    return int(shapes.size());
}

void PipeShapeSpawnerView::placeShape(const PipeShape& shape)
{
    std::erase_if(shapes, [&shape](const Ref<PipeShape>& each) { return each.get() == &shape; });
}

void PipeShapeSpawnerView::clearShapes()
{
    // Pieces that placeShape() took off the list are not touched here and stay where they lie.
    for (const auto& shape : std::exchange(shapes, {})) {
        Extensions::Deactivate(shape);
        shape->transform().setParent(poolParent.get(), false);
    }
}

void PipeShapeSpawnerView::resetShapes()
{
    clearShapes();
    totalDrawn = 0;
    randomSetDrawn = 0;
    // The whole bag is dealt again in a new order; the chance of a second bridge comes up again
    // only when it has run out.
    Tools::ShuffleListSeeded(randomSet);
}

void PipeShapeSpawnerView::describe(Description& values) const
{
    std::string rack;
    for (const auto& shape : shapes)
        rack += (rack.empty() ? "" : " ") + std::string(PipeKind::codeOf(shape->shapeType));
    values("rack", rack);
    values("dealt", totalDrawn);
}
