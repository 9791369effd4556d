/*
 * Deals a piece into each place of the tray and lends out pooled pieces, cell images and splashes.
 * GameShape and GridSlot reach it through instance(), which created() sets along with the pool, so
 * that must run first. The cell size has to be set before spawnShapes, which builds the pieces
 * with it. The list shapes holds what is still in the tray: placeShape strikes a played piece off,
 * and clearShapes deactivates the rest.
 */
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Numbers.hpp"
#include "games/tumbro/board/DorvoSplashView.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/TumbroAudioModel.hpp"
#include <algorithm>

using namespace engine;

void ShapeSpawnerView::created()
{
    latest = Ref(this);
    templatePool = TemplatePool(poolParent);
    templatePool.warmup(Ref(dorvoSplashTemplate->object()), poolSizeSplash);
}

void ShapeSpawnerView::warmup()
{
    templatePool.prepare(Ref(gameShapeTemplate->object()), poolSizeGameShape);
    for (const auto& cell : imageCellTemplates) templatePool.prepare(cell, poolSizeImageCell);
}

void ShapeSpawnerView::spawnShapes(const Ref<IDragGameDelegate>& del)
{
    constexpr float between = 0.2f; // seconds
    clearShapes();
    // Undoes the dimming that the end of an earlier round may have left on the panels.
    fade(1);
    const Vec2 pitch = cellSize + cellSpacing;
    for (std::size_t i = 0; i < spawnPanels.size(); i++) {
        DraggableShape& shape = *templatePool.getInstance(gameShapeTemplate);
        shape.letGo();
        shape.randomShape(cellSize, cellSpacing);
        shape.gameDelegate = del;
        shapes.emplace_back(shape);
        shape.transform().setParent(spawnPanels[i].get(), false);
        shape.SetRootPosition();
        // Half the resting scale centres the piece on its panel, since its origin is the upper
        // left cell. Three columns at a pitch of 40 and a resting scale of 0.5 start at -0.25 * 40
        // * 2 = -20 and end at 20.
        const float size = shape.restingScale / 2;
        shape.transform().setLocalPosition(
            {-size * pitch.x * float(shape.width - 1), size * pitch.y * float(shape.height - 1), 0});
        shape.UpdateRootPosition();
        shape.slideIn(between * float(i));
        // Sound and slide share the same delay: the pieces follow at 0, 0.2 and 0.4 seconds and so
        // on.
        audioModel->PlayDelayed(audioModel->shapeAppear, int(i), between * float(i));
    }
}

void ShapeSpawnerView::clearShapes()
{
    for (const auto& shape : shapes) {
        shape->letGo();
        shape->deactivate();
    }
    shapes.clear();
}

void ShapeSpawnerView::placeShape(const DraggableShape& shape)
{
    // Compares addresses, so a piece that is not in the list changes nothing.
    std::erase_if(shapes, [&](const auto& each) { return each == &shape; });
}

void ShapeSpawnerView::fade(float alpha)
{
    for (const auto& panel : spawnPanels) Tools::setAlpha(panel->object().get<CanvasGroup>(), alpha);
}

SceneObject& ShapeSpawnerView::getImageObject(int pattern)
{
    return *templatePool.getInstance(Tools::atOrLast(imageCellTemplates, pattern));
}

void ShapeSpawnerView::releaseImageObject(SceneObject& image)
{
    // Parent, place, turn and scale are put back, but not the colour: an image that faded out in a
    // burst is released with the alpha it had reached.
    image.transform().setParent(poolParent.get(), false);
    image.transform().setLocalPosition(Vec3(0));
    image.transform().setLocalAngles(Vec3(0));
    image.transform().setLocalScale(1);
    image.setActive(false);
}

void ShapeSpawnerView::spawnSplash(Vec3 pos, Color color, float ang)
{
    if (DorvoSplashView* splash = templatePool.getInstance(dorvoSplashTemplate))
        splash->show(pos, cellSize, color, ang);
}
void ShapeSpawnerView::clearSplashes() { templatePool.deactivateAll(Ref(dorvoSplashTemplate->object())); }

std::optional<Vec3> ShapeSpawnerView::point(std::string_view name) const
{
    const std::size_t colon = name.find(':');
    // Without a colon the whole name is parsed as the place, as substr then runs to the end.
    const auto place = engine::parseNumber<int>(name.substr(0, colon));
    if (!place || !Extensions::isValidIndex(spawnPanels, *place)) return {};
    const engine::Transform& panel = *spawnPanels[std::size_t(*place)];
    if (colon == name.npos) return panel.position();

    const auto cell = engine::parsePair(name.substr(colon + 1));
    // Found by its panel and not by index, because shapes gets shorter with each piece played. If
    // the piece of this place is gone, there is no point to give.
    const auto shape = std::ranges::find_if(shapes, [&](const auto& each) { return each->isFrom(panel); });
    if (!cell || shape == shapes.end()) return {};
    return Vec3((*shape)->pointerFor(Vec2(GameGrid::Instance()->getWorldPos({cell->x, cell->y}))), 0);
}

void ShapeSpawnerView::describe(Description& values) const { values("shapes", int(shapes.size())); }
