// Small components that place the pictures of a scene.
#pragma once
#include "engine/scene/Component.hpp"

namespace engine {
class Image;
}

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
