/*
 * Fills a tray with random shapes, one to a panel, and lends out the pooled objects that shapes
 * and splashes are made of. A deal first clears what is left of the one before, then sets up and
 * slides in the new shapes. The list of shapes holds those still in the tray: placing one takes it
 * off the list, and scripts find a shape through the same list. The pool is created first and
 * prepared in warmup() before a deal.
 */
#include "games/blockpuzzles/tumbro/ShapeSpawnerView.hpp"
#include "core/helpers/Tools.hpp"
#include "games/blockpuzzles/tumbro/DorvoSplashView.hpp"
#include "games/blockpuzzles/tumbro/GameGrid.hpp"
#include "games/blockpuzzles/tumbro/TumbroAudioModel.hpp"
#include <algorithm>
#include <charconv>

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
    fade(1);
    const Vec2 pitch = cellSize + cellSpacing;
    // Panels start 0.2 seconds apart, so the third shape and its sound come 0.4 seconds after the
    // first.
    for (std::size_t i = 0; i < spawnPanels.size(); i++) {
        DraggableShape& shape = *templatePool.getInstance(gameShapeTemplate);
        shape.letGo();
        shape.randomShape(cellSize, cellSpacing);
        shape.gameDelegate = del;
        shapes.emplace_back(shape);
        shape.transform().setParent(spawnPanels[i].get(), false);
        shape.SetRootPosition();
        // Half the extent between the first and last cell, at resting scale, centres the shape on
        // its panel. With a scale of 0.5, a pitch of 40 and 3 columns, x becomes -0.25 * 40 * 2 =
        // -20.
        const float size = shape.restingScale / 2;
        shape.transform().setLocalPosition(
            {-size * pitch.x * float(shape.width - 1), size * pitch.y * float(shape.height - 1), 0});
        // Repeated because the shape has just been moved off the panel's centre; the slide starts
        // after that.
        shape.UpdateRootPosition();
        shape.slideIn(between * float(i));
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

// Only takes the shape off the list, compared by identity. It stays active, so the next
// clearShapes() leaves it alone.
void ShapeSpawnerView::placeShape(const DraggableShape& shape)
{
    std::erase_if(shapes, [&](const auto& each) { return each == &shape; });
}

void ShapeSpawnerView::fade(float alpha)
{
    for (const auto& panel : spawnPanels) Tools::setAlpha(panel->object().get<CanvasGroup>(), alpha);
}

SceneObject& ShapeSpawnerView::getImageObject(int pattern)
{
    const int last = int(imageCellTemplates.size()) - 1;
    // A pattern below zero gets the first template, and one past the end gets the last.
    return *templatePool.getInstance(imageCellTemplates[std::size_t(std::clamp(pattern, 0, last))]);
}

void ShapeSpawnerView::releaseImageObject(SceneObject& image)
{
    // The parent changes without keeping the world placement, so the local values are reset by
    // hand for the next user.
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

// Turns a name into a screen position: "1" is the centre of panel 1, while "1:3,2" is where the
// pointer must be for that panel's shape to reach column 3, row 2. On failure x and y stay
// untouched.
bool ShapeSpawnerView::point(std::string_view name, float& x, float& y) const
{
    // Reads a number off the front of the name and drops it together with the one character after
    // it, so the next call starts at the next number.
    const auto number = [&](int& value) {
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), value);
        if (error != std::errc()) return false;
        name.remove_prefix(std::size_t(end - name.data()));
        if (!name.empty()) name.remove_prefix(1); // the ":" or ","
        return true;
    };
    int place = 0, col = 0, row = 0;
    if (!number(place) || place < 0 || place >= int(spawnPanels.size())) return false;
    Vec2 at(spawnPanels[std::size_t(place)]->position());
    if (!name.empty()) {
        if (!number(col) || !number(row)) return false;
        const auto shape = std::ranges::find_if(
            shapes, [&](const auto& each) { return each->isFrom(*spawnPanels[std::size_t(place)]); });
        if (shape == shapes.end()) return false;
        at = (*shape)->pointerFor(Vec2(GameGrid::Instance()->getWorldPos({col, row})));
    }
    x = at.x, y = at.y;
    return true;
}

void ShapeSpawnerView::describe(Description& values) const { values("shapes", int(shapes.size())); }
