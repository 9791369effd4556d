// One numbered tile of the sliding board.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/kit/SpringBack.hpp"
#include "presentation/motion/Anims.hpp"
#include <functional>

namespace engine {
class Image;
class Label;
} // namespace engine

class SlidingShape : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    int faceValue = 0;
    engine::Ref<engine::Label> faceLabel;
    engine::Ref<engine::Image> background;
    engine::Ref<engine::Image> indicatorL, indicatorR, indicatorU, indicatorD; // merge hints toward the neighbours
    engine::Ref<engine::Transform> face; // all of the above, drawn for a tile of `faceSize`
    Vec3 startPos{0};                    // the place of its cell

    static constexpr float faceSize = 80;

    // Values follow from steps: 1, 2, 3, 6, 12 ... in the triple style (from step -2), 2, 4, 8 ... in the doubling one.
    static int GetValueForStep(int step);
    static int GetStepForValue(int val);
    static int GetStepForValue(int val, bool isTripleStyle);
    // Would the two join? `onNoShape` is the answer where there is no other tile.
    bool canMerge(const SlidingShape* other, bool onNoShape) const;

    // A copy of the next-tile view's template.
    static SlidingShape& spawnShape(Vec2 cellSize, int step);
    void scaleToSize(Vec2 size);
    void mergeShape(const SlidingShape& other);
    void setColorByValue(bool isMax);
    engine::Color sparkColor() const; // of the sparks when it joins another: its own, but stronger
    void setIndicators(bool left, bool right, bool up, bool down);

    // A tile has one way at a time: each of these ends the one before.
    void settle(); // where it is, and in full view
    void glide(Vec3 pos, float time, Anims::Modes mode, float delay = 0, std::function<void()> onDone = {});
    // Onto a cell. Without animation it stays where it is, and only `onDone` is called.
    void place(Vec3 pos, bool animated = true, float delay = 0, std::function<void()> onDone = {});
    void slideIn(Anims::SlideDir from, float delay = 0);
    void drop(bool animated = true, float delay = 0);             // springs back to its cell, or is there at once
    void pickup(const engine::Ref<engine::Transform>& newParent); // stays where it is in the world
    void updateRootPosition(Vec3 pos) { startPos = pos; }

    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    void showValue();
    void setIndicator(const engine::Ref<engine::Image>& indicator, bool isShown);

    engine::RoutineHandle motion;
    bool dropping = false;
    float dropDelay = 0;
    SpringBack spring;
};
