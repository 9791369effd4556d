// A checker: it rests on a stack, flies to another one, slides to its new slot there, or hangs on the player's finger.
// Taps are its stack's, below which it lies; and wherever a pile is touched, its top checker moves.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "games/backgammon/board/CheckerFlight.hpp"
#include <functional>

namespace engine {
class Animator;
class Canvas;
class TrailRenderer;
} // namespace engine

class Checker : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    enum class Team : int { Player, Computer };
    enum class State : int {
        Static,
        Moving,   // springs towards its target, above the board
        Shifting, // slides to another slot of its own stack
        MovingAlongPath
    };

    // What the template brings.
    Ref<engine::SceneObject> image, imageGoal; // seen from above, and from its edge in the goal
    Ref<engine::SceneObject> highlight, shadow, interactiveGlow;
    Ref<engine::TrailRenderer> trail;
    Ref<engine::Transform> lift; // holds all pictures: grows when chosen, shrinks under the finger
    Ref<engine::Animator> mAnimator;
    Ref<engine::Canvas> imageCanvas; // optional: of the face, with its order at rest (x) and selected (y)
    glm::ivec2 imageCanvasOrder{0, 1};
    Team team = Team::Player;
    Vec2 size{36}, sizeGoal{40, 11.1f}; // y: from one checker of a pile to the next
    bool draggingEnabled = true;
    float moveSpringStiffness = 10, moveSpringDamping = -0.8f;
    float moveSpringDeltaTimeMax = 0.333f;             // a longer frame counts as so many seconds
    float shiftTime = 0.3f;                            // in which it slides to another slot
    float moveSpringMinDist = 0.01f, shiftDistMin = 1; // from here on it has arrived

    Ref<CheckerStack> parent, parentPrev; // where it belongs, and where it came from
    State state = State::Static;
    bool isSelected = false;
    float targetScale = 1;

    // The layer above the board in which checkers fly.
    static inline engine::Static<Ref<engine::Transform>> AnimationPanel;

    void setSelected(bool value);
    void setInteractive(bool value);
    void setScale(float newScale); // in the units of its parent
    Vec3 getPosition() const { return transform().position(); }
    void addToStack(CheckerStack& stack); // which holds it already
    void shiftOnStack(Vec3 localPos);
    // Flies in a curve to where it is heading. One that came from nowhere keeps springing, and `onDone` isn't called.
    void pathMoveToStack(std::function<void()> onDone);
    void drag(const Ref<engine::Camera>& eventCamera);
    Vec2 getDragScreenPos() const;
    float boardSize() const; // 1 where it has the whole width. A short screen makes it smaller, but no move quicker
    void letGo();            // the finger holds nothing any more
    void reset();            // back to the spawner

    void pointerDown(const engine::PointerEvent&) override;
    void pointerUp(const engine::PointerEvent&) override;
    void dragBegan(const engine::PointerEvent&) override;
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override;

protected:
    void created() override;
    void update() override;

private:
    void setState(State newState);
    void spring();
    void shift();
    void fly();
    void finishDrop(); // on its slot
    void rest();
    void showLift(bool isPressed);

    Vec3 targetPos{0}; // in the world
    Vec3 moveVel{0}, shiftVel{0};
    CheckerFlight flight;
    Vec3 pathEnd{0}; // where it led when the flight began: the pile may have closed up since
    std::function<void()> onPathMoveDone;
    int dragFinger = engine::PointerEvent{}.pointer;
    bool isDragging = false;
    Ref<Checker> touched; // what the finger on this one moves
};
