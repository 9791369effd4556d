// A piece: up to five rows of cells, shown by images from the tray's pool.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"
#include <array>
#include <vector>

class GameShape : public engine::Component {
public:
    using Masks = std::array<int, 5>; // rows from the top; bit 1 is the left column
    static constexpr int presetCount = 31;
    // The cells of a row, and the rows that most pieces are made of.
    static constexpr int SPOT_L = 1, SPOT_M = 2, SPOT_R = 4, SPOT_R2 = 8, SPOT_R3 = 16;
    static constexpr int MASK_LM = SPOT_L | SPOT_M, MASK_MR = SPOT_M | SPOT_R, MASK_LR = SPOT_L | SPOT_R,
                         MASK_LMR = MASK_LM | SPOT_R;

    int cells = 0, width = 5, height = 5;
    Masks masks{};
    std::vector<engine::Ref<engine::SceneObject>> cellList; // the images, row by row
    engine::Color color;

    static Masks getShapeMasks(int preset); // any number but 0 to 29 is the upright two
    static int randomShapePreset();         // the same for both players of a match
    // Takes its images from the tray. The upper left cell stands at the shape's own place.
    void setShapeMasks(const Masks& newMasks, engine::Vec2 size, engine::Vec2 spacing);
    void setColor(engine::Color newColor);
    bool covers(int col, int row) const { return masks[std::size_t(row)] >> col & 1; }
    void deactivate(); // gives its images back
    void reset();      // on its own again, at full size, with a new name
    void setName();

    void describe(engine::Description& values) const override;

private:
    static inline engine::Static<int> NameIndex{0};
};
