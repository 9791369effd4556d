// The tray: it deals a random piece into each of its places, and owns the pool of pieces, cell images and splashes.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "games/tumbro/board/DraggableShape.hpp"

class DorvoSplashView;
class GameGrid;
class TumbroAudioModel;

class ShapeSpawnerView : public engine::Component, public engine::NamesPoints {
public:
    using Vec2 = engine::Vec2;

    engine::Ref<TumbroAudioModel> audioModel;
    std::vector<engine::Ref<engine::SceneObject>> imageCellTemplates; // by the piece's size; the last for all above
    engine::Ref<DraggableShape> gameShapeTemplate;
    std::vector<engine::Ref<engine::Transform>> spawnPanels; // a piece each; with groups that fade()
    engine::Ref<engine::Transform> poolParent;               // where pooled objects rest
    engine::Ref<DorvoSplashView> dorvoSplashTemplate;
    int poolSizeGameShape = 4, poolSizeImageCell = 32, poolSizeSplash = 10;

    std::vector<engine::Ref<DraggableShape>> shapes; // still in the tray

    static ShapeSpawnerView* instance() { return latest->get(); }

    void warmup();
    void setCellSize(Vec2 size, Vec2 spacing) { cellSize = size, cellSpacing = spacing; }
    void spawnShapes(const engine::Ref<IDragGameDelegate>& del);
    void clearShapes();
    void placeShape(const DraggableShape& shape); // it has left the tray
    void fade(float alpha); // the whole tray, also pieces that still slide in: there is no place for any of them

    engine::SceneObject& getImageObject(int pattern);
    void releaseImageObject(engine::SceneObject& image);
    void spawnSplash(engine::Vec3 pos, engine::Color color, float ang);
    void clearSplashes();

    // "1": the second place. "1:3,4": where to let go of its piece, taken there, so that it lands on that cell.
    std::optional<engine::Vec3> point(std::string_view name) const override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    static inline engine::Static<engine::Ref<ShapeSpawnerView>> latest;
    Vec2 cellSize{1}, cellSpacing{0};
    TemplatePool templatePool;
};
