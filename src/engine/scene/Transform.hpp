// Where an object is. x grows to the right, y up, z away from the viewer; angles are in degrees, positive z angles turn
// counterclockwise, and they read back as they were set.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <array>
#include <cstddef>

namespace engine {

class RectTransform;

class Transform : public Component {
public:
    Transform() = default;
    Transform(const Transform& other);
    virtual RectTransform* asRect() { return nullptr; } // asked so often that a cast would be felt

    Vec3 localPosition() const;
    virtual void setLocalPosition(Vec3 position);
    Vec3 localAngles() const { return turn; }
    void setLocalAngles(Vec3 angles) { change(turn, angles); }
    Vec3 localScale() const { return size; }
    void setLocalScale(Vec3 scale) { change(size, scale); }
    void setLocalScale(float scale) { setLocalScale({scale, scale, 1}); }

    Vec3 position() const;
    void setPosition(Vec3 position);
    Vec3 angles() const;
    void setAngles(Vec3 angles);
    Vec3 worldScale() const; // accumulated
    void lookAlong(Vec3 forward, Vec3 up = {0, 1, 0});

    Vec3 right() const { return direction({1, 0, 0}); }
    Vec3 up() const { return direction({0, 1, 0}); }
    Vec3 forward() const { return direction({0, 0, 1}); }

    Vec3 toWorld(Vec3 local) const; // a point
    Vec3 toLocal(Vec3 world) const;
    Vec3 direction(Vec3 local) const; // rotation only
    Vec3 localDirection(Vec3 world) const;
    Vec3 vector(Vec3 local) const; // rotation and scale
    const Mat4& matrix() const;    // local to world

    // Family. "None" as a parent is the scene's root. Later siblings are drawn on top.
    Transform* parent() const;
    std::size_t childCount() const;
    Transform& child(std::size_t index) const; // throws IndexError
    void setParent(Transform* parent, bool keepWorld = true);
    std::size_t siblingIndex() const;
    void setSiblingIndex(std::size_t index); // clamped
    void setFirstSibling() { setSiblingIndex(0); }
    void setLastSibling() { setSiblingIndex(SIZE_MAX); }
    void setAfter(const Transform& sibling);

    // True once after the transform, or one above it, has moved, turned or changed its size.
    bool takeChanged();
    // Counts up whenever the matrix or the rectangle may have changed; for caches.
    unsigned revision() const { return changes; }

protected:
    void touch(); // the matrix of this one and of all below must be made anew
    template <class Value> void change(Value& value, Value next)
    {
        if (value == next) return;
        value = next;
        touch();
    }
    virtual Vec3 place() const { return spot; }
    Vec3 spot{0};

private:
    friend class World;
    Vec3 turn{0}, size{1};
    mutable Mat4 cached{1};
    mutable bool isFresh = false;
    bool hasChanged = true;
    unsigned changes = 1;
};

// A UI rectangle: it stands between two anchors (fractions of the parent's rectangle) and is sized and placed from
// them.
class RectTransform : public Transform {
public:
    RectTransform* asRect() override { return this; }
    Vec2 anchorMin() const { return low; }
    Vec2 anchorMax() const { return high; }
    Vec2 pivot() const { return center; }
    Vec2 anchoredPosition() const { return {spot.x, spot.y}; } // of the pivot, from the anchors' point for it
    Vec2 sizeDelta() const { return extra; }                   // size beyond the anchors' span
    Vec2 offsetMin() const;                                    // lower left corner from the lower anchor
    Vec2 offsetMax() const;
    void setAnchors(Vec2 min, Vec2 max); // keeps anchored position and size difference
    void setAnchor(Vec2 both) { setAnchors(both, both); }
    void setPivot(Vec2 pivot) { change(center, pivot); }
    void setAnchoredPosition(Vec2 position) { change(spot, {position, spot.z}); }
    void setSizeDelta(Vec2 size) { change(extra, size); }
    void setOffsets(Vec2 min, Vec2 max);
    void setWidth(float width);
    void setHeight(float height);
    void setSize(Vec2 size);
    void stretch(float left = 0, float bottom = 0, float right = 0, float top = 0); // fills the parent but for margins

    Rect rect() const; // own rectangle, around the pivot
    float width() const { return rect().width; }
    float height() const { return rect().height; }
    std::array<Vec3, 4> worldCorners() const; // bottom left, top left, top right, bottom right
    Rect worldRect() const;                   // bounds of the four corners

    void setLocalPosition(Vec3 position) override;

    // The rectangle of what holds it; a point at the origin if that has none.
    static Rect parentRect(const Transform& of);

protected:
    Vec3 place() const override;

private:
    Vec2 low{.5f}, high{.5f}, center{.5f}, extra{100};
};

} // namespace engine
