// The rack: it deals pieces from a bag, whole rows at a time, and keeps all pieces of the scene for reuse.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Static.hpp"
#include "games/pipe/board/PipeShape.hpp"

class PipeAudioModel;

class PipeShapeSpawnerView : public engine::Component {
public:
    using ShapeType = PipeKind::ShapeType;
    template <class T> using Ref = engine::Ref<T>;

    static inline engine::Static<Ref<PipeShapeSpawnerView>> instance; // the scene's

    Ref<PipeAudioModel> audioModel;
    std::vector<Ref<PipeShape>> gameShapeTemplates;  // by type
    std::vector<Ref<PipeShape>> bridgeTemplates;     // by what they bring
    std::vector<Ref<engine::Transform>> spawnPanels; // from the left
    Ref<engine::Transform> poolParent;
    int poolSizeGameShape = 4;                       // made ahead of each
    float vertCrossChance = 2, horizCrossChance = 2; // in a hundred: a second bridge in place of a pipe

    PipeShape::ColorBlock colorBlock;
    engine::Vec2 cellSize{0}, cellSpacing{0}, paddedCellSize{0}; // of the board
    int maxShapes = 0;                                           // that a stage deals
    std::vector<Ref<PipeShape>> shapes{};                        // in the rack

    void warmup();
    void setMaxShapes(int count) { maxShapes = count; }
    void setCellSize(engine::Vec2 size, engine::Vec2 spacing)
    {
        cellSize = size, cellSpacing = paddedCellSize = spacing;
    }
    void setColors(const PipeShape::ColorBlock& block) { colorBlock = block; }

    void rebuildRandomSet();
    void checkRebuildStatus() const;                                            // tells the log how far the bag is
    PipeShape& randomShape();                                                   // the next one of the bag
    PipeShape& spawnShape(ShapeType type, PipeKind::ShapePowerup powerup = {}); // only bridges bring something
    // All panels at once: from the bag, or in a fixed order of `maxShapes` pieces. Answers how many there were to deal.
    int spawnShapes(const Ref<IPipeDragGameDelegate>& del, const std::vector<ShapeType>& order = {});
    bool hasMore() const { return totalDrawn < maxShapes; }
    void placeShape(const PipeShape& shape); // it has left the rack
    void clearShapes();
    void resetShapes(); // empty, for a new stage

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    TemplatePool templatePool;
    std::vector<ShapeType> randomSet;
    std::size_t randomSetDrawn = 0;
    int totalDrawn = 0;
};
