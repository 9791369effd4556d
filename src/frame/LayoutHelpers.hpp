// Small helpers that place and order the pictures of a scene.
#pragma once
#include "engine/scene/Component.hpp"
#include <cstdint>

namespace engine {
class Image;
}

// Keeps the images below it in drawing order by their depth: farther ones behind.
class ImageSorter : public engine::Component {
public:
    bool autoUpdate = false; // every frame from the start on
    bool isAlive = true;
    float updateDelay = 0.05f;

    void sortChildren();
    // Below 0: `lhs` is drawn first. Depths within 0.1 leave the order as it is, so this is no strict order for
    // std::sort.
    static int CompareChildren(const engine::Image& lhs, const engine::Image& rhs);

protected:
    void started() override;

private:
    engine::Routine keepSorted();
};

// Places its children on a circle: the last one at the top, the others after it counterclockwise, feet to the middle.
class LayoutHelperCircle : public engine::Component {
public:
    float radius = 20;
    void arrangeChildren();
};

// Widens an image to its parent's width if that is wider than the picture at its height; what is too much hangs below.
class AspectFill : public engine::Component {
public:
    engine::Ref<engine::Image> img; // none: the one beside it
    void SetScaleToFill();
};

class BounceBall : public engine::Component {};
