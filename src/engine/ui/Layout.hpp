// Components that place UI rectangles.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {

// Places rectangles. Done before a scene's first `created`, then in the frame's layout phase when sizes or members have
// changed, and whenever arrange() is called.
class Layout : public Component {
public:
    virtual void arrange() = 0;

protected:
    Layout() : Component(Role::Layout) {}

private:
    friend class LayoutPhase;
    Fresh<std::uint64_t> arranged; // what it was last arranged for
};

// The children's order is the order in the scene; inactive ones take no room.
class LayoutGroup : public Layout {
public:
    Vec2 spacing{0};
    float left = 0, right = 0, top = 0, bottom = 0; // padding

protected:
    std::vector<RectTransform*> members() const;
    Rect inside() const;
};
class HorizontalLayout : public LayoutGroup {
public:
    float align = 0.5f; // 0 left, 1 right
    void arrange() override;
};
class GridLayout : public LayoutGroup { // from the upper left, row by row
public:
    Vec2 cellSize{100};
    int columns = 1;
    void arrange() override;
};
class LayoutIgnored : public Component {}; // a child that layout groups leave alone while this is enabled

class AspectFitter : public Layout { // keeps width / height; inside the parent or around it
public:
    float aspect = 1;
    bool envelopes = false;
    void arrange() override;
};

} // namespace engine
