// The rack: it deals pieces from a bag, whole rows at a time, and keeps all pieces of the scene for reuse.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/pipe/board/PipeShape.hpp"

class PipeAudioModel;

class PipeShapeSpawnerView : public engine::Component {
public:
    using ShapeType = PipeKind::ShapeType;
    template <class T> using Ref = engine::Ref<T>;

    Ref<PipeAudioModel> audioModel;
    std::vector<Ref<PipeShape>> gameShapeTemplates;  // by type
    std::vector<Ref<PipeShape>> bridgeTemplates;     // by what they bring
    std::vector<Ref<engine::Transform>> spawnPanels; // from the left
    Ref<engine::Transform> poolParent;
    int poolSizeGameShape = 4; // made ahead of each

    PipeShape::ColorBlock colorBlock;
    engine::Vec2 cellSize{0};             // of the board
    int maxShapes = 0;                    // that a stage deals
    std::vector<Ref<PipeShape>> shapes{}; // in the rack

    void rebuildRandomSet();
    // All panels at once: from the bag, or in a fixed order of `maxShapes` pieces.
    void spawnShapes(const Ref<IPipeDragGameDelegate>& del, const std::vector<ShapeType>& order = {});
    PipeShape& spawnShape(ShapeType type, PipeKind::ShapePowerup powerup = {}); // only bridges bring something
    bool hasMore() const { return totalDrawn < maxShapes; }
    void placeShape(const PipeShape& shape); // it has left the rack
    void resetShapes();                      // empty, for a new stage

    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    ShapeType drawType();

    TemplatePool templatePool;
    std::vector<ShapeType> randomSet;
    std::size_t randomSetDrawn = 0;
    int totalDrawn = 0;
};
