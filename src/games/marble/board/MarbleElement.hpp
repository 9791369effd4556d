// A marble: coloured glass with a swirl that rolls and a face that doesn't, so that colours can be told apart by shape.
#pragma once
#include "games/marble/board/PathElement.hpp"

namespace engine {
class Animator;
class CanvasGroup;
class Image;
} // namespace engine
class ShootBehavior;

class MarbleElement : public PathElement {
public:
    engine::Ref<engine::Image> marbleImage, face;
    engine::Ref<engine::Transform> swirl;
    engine::Ref<engine::CanvasGroup> body; // all of it that is seen; the code writes the root's own size
    engine::Ref<ShootBehavior> shootBehavior;
    // Optional: hears "removeTrigger", "inHopperTrigger" and "resetTrigger", and shows how the marble vanishes.
    engine::Ref<engine::Animator> animator;

    void setNamedColor(const NamedColor& color) override;
    bool isMarble() const override { return true; }
    void UpdateTransform() override;
    void trigger(std::string_view name) const; // for the animator
    void PlayRemove();
    void Lean(); // towards the one that pulls it
    void Recycle() override;
    void Sink();          // into the hole
    void roll(float way); // to the right

    void describe(engine::Description& values) const override;

protected:
    void created() override;
};
