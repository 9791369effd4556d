// One cell of the board, and the image of the piece that fills it.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Image;
class SpriteRenderer;
} // namespace engine

enum class GridState { Open, Filled, Blocked };

class GridSlot : public engine::Component {
public:
    GridState state = GridState::Open;
    engine::Ref<engine::Image> image; // of the open cell; either may be missing
    engine::Ref<engine::SpriteRenderer> sprite;
    engine::Ref<engine::SceneObject> overlay;     // from the tray's pool, while the cell is filled
    engine::Ref<engine::SceneObject> prevOverlay; // still bursting
    int row = 0, col = 0;

    // How an image arrives: it shrinks on its way and grows into the cell.
    static constexpr float speedArriveBefore = 0.1f, speedArriveAfter = 0.1f, maxSizeArrive = 0.8f;
    static constexpr Anims::Modes modeArriveIn = Anims::Modes::EaseIn, modeArriveOut = Anims::Modes::EaseOut;

    void setColor(engine::Color color);
    void setHoverColor(engine::Color color);
    void clearHoverColor() { setHoverColor(colorClear); }
    void setFilled(engine::Color color, bool animated, float delay, engine::SceneObject& overlayObj);
    void setOpenClear(engine::Color newColor); // at once, with all that still bursts
    void setOpenScaleDown(engine::Color color, float delay, Anims::SlideDir dir);

private:
    engine::Routine arrive(engine::Color color, float delay);
    engine::Routine burst(float delay, Anims::SlideDir dir);
    engine::Routine flash(float delay);
    void takeIn(engine::Color color);
    void releasePrevOverlay();

    engine::Color colorClear;
    float baseSize = 1; // of the overlay as it arrived
};
