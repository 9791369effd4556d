/*
 * Works out where objects stand from their local position, angles and scale, and caches a
 * local-to-world matrix for each. A setter that changes a value ends in touch, which marks the
 * object and all below it stale; matrix rebuilds on the next read and asks the parent's matrix for
 * its part. A RectTransform differs in place, which adds a point between its anchors to the stored
 * position. World values are turned into local ones with the parent's matrix, angles or scale
 * before they are stored.
 */
#include "engine/scene/Transform.hpp"
#include "engine/scene/WorldState.hpp"
#include <algorithm>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>

namespace engine {

using Mat3 = glm::mat3;

Transform* Transform::parent() const
{
    SceneObject* above = object().parent();
    return above ? &above->transform() : nullptr;
}

namespace {

// z is turned first, then x, then y.
Mat3 rotationOf(Vec3 angles)
{
    if (angles == Vec3(0)) return Mat3(1);
    // Gives what the full product below would give for z alone. The numbers go in column by
    // column: at 90 degrees the first column is (0, 1, 0), so x points up.
    if (angles.x == 0 && angles.y == 0) {
        const float c = std::cos(radians(angles.z)), s = std::sin(radians(angles.z));
        return Mat3(c, s, 0, -s, c, 0, 0, 0, 1);
    }
    float cx = std::cos(radians(angles.x)), sx = std::sin(radians(angles.x));
    float cy = std::cos(radians(angles.y)), sy = std::sin(radians(angles.y));
    float cz = std::cos(radians(angles.z)), sz = std::sin(radians(angles.z));
    Mat3 x(1, 0, 0, 0, cx, sx, 0, -sx, cx), y(cy, 0, -sy, 0, 1, 0, sy, 0, cy), z(cz, sz, 0, -sz, cz, 0, 0, 0, 1);
    return y * x * z;
}

Vec3 anglesOf(const Mat3& m)
{
    // In y * x * z the third column holds -sin(x) as its y, so x is read from there. The clamp
    // keeps a rounded 1.0000001 from turning asin into NaN.
    float sx = std::clamp(-m[2].y, -1.f, 1.f);
    float x = degrees(std::asin(sx));
    // With x at 90 or -90 degrees, y and z turn about the same axis and can't be told apart: y
    // takes the whole turn and z is 0.
    if (std::abs(sx) > 0.99999f) return {x, degrees(std::atan2(-m[0].z, m[0].x)), 0};
    return {x, degrees(std::atan2(m[2].x, m[2].z)), degrees(std::atan2(m[0].y, m[1].y))};
}

Mat3 worldRotation(const Transform* of)
{
    // Outer rotations are multiplied from the left on the way up. Scale stays out, so the
    // transpose of the result is its inverse.
    Mat3 whole(1);
    for (; of; of = of->parent())
        if (of->localAngles() != Vec3(0)) whole = rotationOf(of->localAngles()) * whole;
    return whole;
}

} // namespace

Transform::Transform(const Transform& other) : Component(other), spot(other.spot), turn(other.turn), size(other.size) {}

void Transform::touch()
{
    // Goes down even if this matrix is stale already, because takeChanged and revision of those
    // below must report each change too.
    isFresh = false;
    hasChanged = true;
    changes++;
    for (const auto& child : object().children()) child->transform().touch();
}

// Reading clears the flag, so two readers of one transform would take it from each other; revision
// suits several.
bool Transform::takeChanged() { return std::exchange(hasChanged, false); }

Vec3 Transform::localPosition() const { return place(); }
void Transform::setLocalPosition(Vec3 position) { change(spot, position); }

const Mat4& Transform::matrix() const
{
    if (isFresh) return cached;
    Mat3 turned = rotationOf(turn);
    // The columns are the turned axes times their scale, then the position: a point is scaled
    // first, then turned, then moved.
    cached =
        Mat4(Vec4(turned[0] * size.x, 0), Vec4(turned[1] * size.y, 0), Vec4(turned[2] * size.z, 0), Vec4(place(), 1));
    if (const Transform* above = parent()) cached = above->matrix() * cached;
    isFresh = true;
    return cached;
}

Vec3 Transform::position() const { return matrix()[3]; }
void Transform::setPosition(Vec3 position)
{
    const Transform* above = parent();
    setLocalPosition(above ? above->toLocal(position) : position);
}

// Angles add up as they are set, without wrapping, as long as everything turns about z alone.
Vec3 Transform::angles() const
{
    // A z angle of 200 under a parent at 300 reads 500. As soon as x or y comes into play on
    // either side, the sum would be wrong, and the angles are taken from the combined rotation
    // instead.
    Vec3 sum = turn;
    for (const Transform* at = parent(); at; at = at->parent()) {
        if (at->turn == Vec3(0)) continue;
        if (sum.x != 0 || sum.y != 0 || at->turn.x != 0 || at->turn.y != 0) return anglesOf(worldRotation(this));
        sum.z += at->turn.z;
    }
    return sum;
}
void Transform::setAngles(Vec3 angles)
{
    const Transform* above = parent();
    Vec3 outer = above ? above->angles() : Vec3(0);
    if (outer == Vec3(0)) return setLocalAngles(angles);
    // With z alone a difference is enough and keeps the angles unwrapped: 90 asked for under a
    // parent at 30 stores 60. Otherwise the parent's rotation is undone by its transpose.
    if (outer.x == 0 && outer.y == 0 && angles.x == 0 && angles.y == 0) return setLocalAngles(angles - outer);
    setLocalAngles(anglesOf(glm::transpose(worldRotation(above)) * rotationOf(angles)));
}

Vec3 Transform::worldScale() const
{
    Vec3 scale = size;
    for (const Transform* at = parent(); at; at = at->parent()) scale *= at->size;
    return scale;
}

void Transform::lookAlong(Vec3 forward, Vec3 up)
{
    Vec3 ahead = normalized(forward);
    if (ahead == Vec3(0)) return;
    Vec3 side = normalized(cross(up, ahead));
    // If `up` is parallel to the view, its cross product is zero and gives no side. The y axis
    // then stands in, or z if the view itself runs nearly along y.
    if (side == Vec3(0)) side = normalized(cross(std::abs(ahead.y) < .9f ? Vec3(0, 1, 0) : Vec3(0, 0, 1), ahead));
    setAngles(anglesOf(Mat3(side, cross(ahead, side), ahead)));
}

Vec3 Transform::toWorld(Vec3 local) const { return matrix() * Vec4(local, 1); }
Vec3 Transform::toLocal(Vec3 world) const
{
    // A copy, since columns may be replaced below while the cached matrix has to stay as it is.
    Mat4 m = matrix();
    for (int i = 0; i < 3; i++) // a flattened thing has no inverse: treat the lost direction as full size
        if (length(Vec3(m[i])) < 1e-12f) m[i] = Vec4(worldRotation(this)[i], 0);
    return glm::inverse(m) * Vec4(world, 1);
}
Vec3 Transform::direction(Vec3 local) const { return worldRotation(this) * local; }
Vec3 Transform::localDirection(Vec3 world) const { return glm::transpose(worldRotation(this)) * world; }
Vec3 Transform::vector(Vec3 local) const { return matrix() * Vec4(local, 0); }

// ---- RectTransform

static Vec2 within(Rect rect, Vec2 fraction) { return rect.min() + rect.size() * fraction; }

Rect RectTransform::parentRect(const Transform& of)
{
    const SceneObject* const above = of.object().parent();
    const RectTransform* const rect = above ? above->asRect() : nullptr;
    return rect ? rect->rect() : Rect{};
}

Vec3 RectTransform::place() const
{
    // The pivot also picks the point between the anchors: with anchors 0 and 1, pivot .25 and a
    // parent 400 wide it lies 100 from the left edge.
    Vec2 anchor = within(parentRect(*this), low + (high - low) * center);
    return {anchor + Vec2(spot), spot.z};
}
void RectTransform::setLocalPosition(Vec3 position)
{
    // Takes off the same point that place adds, so localPosition reads back what was set.
    Vec2 anchor = within(parentRect(*this), low + (high - low) * center);
    Transform::setLocalPosition({Vec2(position) - anchor, position.z});
}

Rect RectTransform::rect() const
{
    Vec2 size = extra;
    // Anchors 0 and 1 in a parent 400 wide with an extra of -20 give 380. If both anchors are one
    // point, the extra is the whole size and the parent isn't asked.
    if (low != high) size += parentRect(*this).size() * (high - low);
    return {-center.x * size.x, -center.y * size.y, size.x, size.y};
}

Vec2 RectTransform::offsetMin() const { return anchoredPosition() - extra * center; }
Vec2 RectTransform::offsetMax() const { return anchoredPosition() + extra * (Vec2(1) - center); }

void RectTransform::setAnchors(Vec2 min, Vec2 max)
{
    if (low == min && high == max) return;
    low = min, high = max;
    touch();
}
void RectTransform::setOffsets(Vec2 min, Vec2 max)
{
    // The size goes first, because the next line needs the new extra: offsets 10 and -10 give an
    // extra of -20 and, with pivot .5, a position of 0.
    setSizeDelta(max - min);
    setAnchoredPosition(min + extra * center);
}
// rect().width - extra.x is the span of the anchors. With a span of 400 and an extra of -20,
// asking for 300 stores -20 + 300 - 380 = -100.
void RectTransform::setWidth(float width) { setSizeDelta({extra.x + width - rect().width, extra.y}); }
void RectTransform::setHeight(float height) { setSizeDelta({extra.x, extra.y + height - rect().height}); }
void RectTransform::setSize(Vec2 size) { setSizeDelta(extra + size - rect().size()); }
void RectTransform::stretch(float left, float bottom, float right, float top)
{
    setAnchors({0, 0}, {1, 1});
    setOffsets({left, bottom}, {-right, -top});
}

std::array<Vec3, 4> RectTransform::worldCorners() const
{
    Rect r = rect();
    return {toWorld({r.x, r.y, 0}), toWorld({r.x, r.yMax(), 0}), toWorld({r.xMax(), r.yMax(), 0}),
            toWorld({r.xMax(), r.y, 0})};
}
Rect RectTransform::worldRect() const { return boundsOf(worldCorners()); }

// ---- its family

std::size_t Transform::childCount() const { return object().children().size(); }
Transform& Transform::child(std::size_t index) const
{
    if (index >= childCount()) throw IndexError("'" + name() + "' has no such child");
    return object().children()[index]->transform();
}
void Transform::setParent(Transform* parent, bool keepWorld)
{
    // Checked before anything moves: a ring of parents would make each walk upwards endless.
    for (Transform* at = parent; at; at = at->parent())
        if (at == this) throw InvalidOperationError("'" + name() + "' can't be its own ancestor");
    if (parent && parent == this->parent()) return; // it keeps its place among its siblings
    // World values depend on the old parents, so they must be read before the move.
    Vec3 position = this->position(), angles = this->angles(), scale = worldScale();
    World::get().move(object(), parent ? &parent->object() : nullptr);
    // The local values are still the same, and a setter that finds no difference would leave the
    // old matrix in the cache.
    touch();
    if (!keepWorld) return;
    Vec3 outer = parent ? parent->worldScale() : Vec3(1);
    // A world scale of 2 under a parent of .5 stores 4. A parent scale of 0 can't be divided by,
    // so the world value is stored as it is.
    setLocalScale({outer.x ? scale.x / outer.x : scale.x, outer.y ? scale.y / outer.y : scale.y,
                   outer.z ? scale.z / outer.z : scale.z});
    setAngles(angles);
    setPosition(position);
}
std::size_t Transform::siblingIndex() const { return World::get().indexOf(object()); }
void Transform::setSiblingIndex(std::size_t index) { World::get().place(object(), index); }
void Transform::setAfter(const Transform& sibling)
{
    std::size_t mine = siblingIndex(), other = sibling.siblingIndex();
    // The object is taken out before it is put in, which moves later siblings down by one: of A,
    // B, C, putting A behind C needs index 2, putting C behind A index 1.
    setSiblingIndex(mine < other ? other : other + 1);
}

} // namespace engine
