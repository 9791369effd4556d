// A piece of the tray. Held, it floats above the finger and moves faster than it, so that the hand hides nothing and
// reaches everywhere; where it doesn't fit it springs home.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "games/tumbro/board/GameShape.hpp"
#include "games/tumbro/board/IDragGameDelegate.hpp"
#include "presentation/kit/Grip.hpp"
#include "presentation/kit/SpringBack.hpp"
#include <functional>

namespace engine {
class Image;
}

class DraggableShape : public GameShape, public engine::PressHandler, public engine::DragHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    engine::Ref<engine::Image> pickupHelper;               // an unseen area around it: small pieces are easy to take
    std::vector<engine::Ref<engine::SceneObject>> shadows; // below its cells while it is held; one a cell at most
    engine::Ref<IDragGameDelegate> gameDelegate;
    float restingScale = 0.5f;  // in the tray
    float dragOffsetYMax = 150; // how far above the finger it floats, in units of its panel

    void setBaseSize(Vec2 size) { baseSize = targetSize = size; }
    void scaleToSize(Vec2 size, bool saveTarget = false); // seen against its base size

    // A random piece in the next colour.
    void randomShape(Vec2 size, Vec2 spacing);
    void SetRootPosition(); // here is its home, at its resting size
    void UpdateRootPosition() { startPos = transform().position(); }
    void slideIn(float delay);

    void pickup(engine::Transform& newParent);
    void drag();
    void drop(bool animated, float delay = 0, engine::Transform* travelTransform = nullptr); // home
    // Onto the board, at once or on its way there.
    void place(Vec3 target, bool animated, float delay, std::function<void()> onDone);
    void letGo(); // it takes part in nothing any more: it has been placed, or goes back to the pool
    bool isFrom(const engine::Transform& panel) const { return startParent == &panel; }

    void pointerDown(const engine::PointerEvent& event) override;
    void pointerUp(const engine::PointerEvent& event) override;
    void dragBegan(const engine::PointerEvent& event) override;
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override;

    // Where a mouse that takes it in the middle of its panel brings its upper left cell to this place in the world.
    Vec2 pointerFor(Vec2 place) const;

    // How long it rises, and how much faster than the finger it is.
    static constexpr float dragVertTime = 0.1f, inputAccelX = 1.2f, inputAccelY = 1.5f;

protected:
    void update() override;

private:
    void grab();
    void release();
    void updateDragOffsets();
    void updateDropTransition();
    void finishDrop();
    void allowRaycasts(bool enabled);
    void showShadows(bool isShown);
    engine::Rect body() const;

    engine::Ref<engine::Transform> startParent;
    engine::RoutineHandle sliding;
    Vec2 baseSize{1}, targetSize{1};
    Vec3 startPos{0};
    Grip grip;
    SpringBack spring;
    float pickupTime = 0, dropTime = 0, dropDelay = 0, dragOffsetY = 0;
    int dragFinger = -1;
    bool dragging = false, dropping = false;
};
