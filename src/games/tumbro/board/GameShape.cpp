/*
 * Turns row bit masks into a visible piece: the masks give its cell count and extent, and each set
 * bit gets an image borrowed from the tray, kept in cellList. A ShapeSpawnerView must therefore
 * exist before setShapeMasks or deactivate is called. setShapeMasks only forgets the images it had
 * before; handing them back is the work of deactivate.
 */
#include "games/tumbro/board/GameShape.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include <algorithm>
#include <bit>

using namespace engine;

GameShape::Masks GameShape::getShapeMasks(int preset)
{
    // Rows left out at the end are zero. {MASK_LM, SPOT_L} is stored as 3, 1, 0, 0, 0: two cells
    // above one at the left.
    static constexpr Masks presets[presetCount] = {
        // Lying lines.
        {SPOT_L},
        {MASK_LM},
        {MASK_LMR},
        {MASK_LMR | SPOT_R2},
        {MASK_LMR | SPOT_R2 | SPOT_R3},
        // Corners of three, and the square.
        {MASK_LM, SPOT_L},
        {MASK_LM, SPOT_M},
        {SPOT_L, MASK_LM},
        {SPOT_M, MASK_LM},
        {MASK_LM, MASK_LM},
        // Three with one more.
        {MASK_LMR, SPOT_L},
        {MASK_LMR, SPOT_M},
        {MASK_LMR, SPOT_R},
        {SPOT_L, MASK_LMR},
        {SPOT_M, MASK_LMR},
        {SPOT_R, MASK_LMR},
        // Steps.
        {MASK_LM, MASK_MR},
        {MASK_MR, MASK_LM},
        // Standing lines.
        {SPOT_L, SPOT_L, SPOT_L, SPOT_L},
        {SPOT_L, SPOT_L, SPOT_L, SPOT_L, SPOT_L},
        // Standing threes and steps.
        {SPOT_L, MASK_LM, SPOT_L},
        {SPOT_M, MASK_LM, SPOT_L},
        {SPOT_L, MASK_LM, SPOT_M},
        {SPOT_M, MASK_LM, SPOT_M},
        // Large corners.
        {MASK_LMR, SPOT_L, SPOT_L},
        {MASK_LMR, SPOT_R, SPOT_R},
        {SPOT_L, SPOT_L, MASK_LMR},
        {SPOT_R, SPOT_R, MASK_LMR},
        // Ring and block.
        {MASK_LMR, MASK_LR, MASK_LMR},
        {MASK_LMR, MASK_LMR, MASK_LMR},
        // The upright two; there is no upright three.
        {SPOT_L, SPOT_L},
    };
    return preset >= 0 && preset < presetCount ? presets[preset] : presets[presetCount - 1];
}

int GameShape::randomShapePreset() { return MultiplayerModel::Random::Range(0, presetCount); }

void GameShape::setShapeMasks(const Masks& newMasks, Vec2 size, Vec2 spacing)
{
    masks = newMasks;
    int all = 0;
    cells = height = 0;
    for (int row = 0; row < int(masks.size()); row++) {
        const int mask = masks[std::size_t(row)];
        // Height reaches to the last row with a cell, so an empty row between two filled ones
        // would still count.
        if (mask) height = row + 1;
        all |= mask;
        cells += std::popcount(unsigned(mask));
    }
    // The highest column used by any row sets the width: rows 2, 3 and 1 join to 3, which is two
    // bits wide. Empty masks give width 1 but height 0, so no image is taken below.
    width = std::max(1, int(std::bit_width(unsigned(all))));

    cellList.clear();
    ShapeSpawnerView& tray = *ShapeSpawnerView::instance();
    const Vec2 pitch = size + spacing;
    for (int row = 0; row < height; row++)
        for (int col = 0; col < width; col++) {
            if (!covers(col, row)) continue;
            // The whole piece uses one template, chosen by its size: with four cells, each image
            // comes from index 3.
            SceneObject& image = tray.getImageObject(cells - 1);
            image.transform().setParent(&transform(), false);
            // Rows count downwards while y grows upwards, hence the minus: with a pitch of 10,
            // column 1 of row 2 stands at (10, -20).
            image.transform().setLocalPosition({float(col) * pitch.x, -float(row) * pitch.y, 0});
            image.transform().setLocalAngles(Vec3(0));
            image.transform().setLocalScale(size.x / image.rect().width());
            cellList.emplace_back(image);
        }
}

void GameShape::setColor(Color newColor)
{
    color = newColor;
    for (const auto& child : object().children())
        if (auto* image = child->get<Image>()) image->color = color;
}

void GameShape::deactivate()
{
    // Walks cellList and not the children, because each release moves an image to another parent.
    for (const auto& image : cellList) ShapeSpawnerView::instance()->releaseImageObject(*image);
    cellList.clear();
    object().setActive(false);
}

void GameShape::reset()
{
    transform().setParent(nullptr);
    transform().setLocalScale(1);
    transform().setLocalAngles(Vec3(0));
    setName();
}

void GameShape::setName() { object().name = "shape " + std::to_string((*NameIndex)++); }

void GameShape::describe(Description& values) const
{
    std::string rows;
    for (int row = 0; row < height; row++) {
        if (row) rows += "/";
        for (int col = 0; col < width; col++) rows += covers(col, row) ? '#' : '.';
    }
    values("shape", rows);
}
