// 2-D physics: bodies that move, colliders that stop them, zones that notice them. Lengths are world units, angles
// degrees. The world advances in steps of 0.02 s of scaled time; what is seen is blended between two steps.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/SceneObject.hpp"
#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class b2Body;

namespace engine {

// A thing that falls, flies and rolls. The colliders on its object and below give it its shape.
// Moving its transform puts it there at once; a parent that moves takes it along.
class Body : public Component {
public:
    float mass = 1, gravityScale = 1;    // gravity pulls down with 9.81 units per second squared
    float drag = 0, angularDrag = 0.05f; // in each step: velocity / (1 + drag x step)
    Vec2 constantForce{0};               // acts in every step

    Vec2 velocity() const;         // units a second; 0 while it sleeps
    float angularVelocity() const; // degrees a second
    float rotation() const;        // degrees
    void setVelocity(Vec2 velocity);
    void setAngularVelocity(float degrees);
    void setRotation(float degrees);
    void addForce(Vec2 force);    // acts in exactly one step: the next
    void addTorque(float torque); // likewise; a positive one turns counterclockwise
    bool isAsleep() const;        // at rest, until something touches or moves it
    void describe(Description&) const override;

protected:
    void enabled() override;
    void disabled() override;

private:
    friend class Solver;
    struct Pose {
        Vec2 position{0};
        float angle = 0;
        bool operator==(const Pose&) const = default;
    };
    struct Motion {
        b2Body* solid = nullptr;
        Vec2 velocity{0}, force{0};
        float spin = 0, torque = 0, weighed = 0;
        bool isPushed = false;            // the velocity was set from outside
        Pose before, now;                 // after the last two steps
        Pose given, shown, shownInParent; // to the transform, and what it made of it
        unsigned shownRevision = 0;
    };
    Fresh<Motion> motion;
};

// Without a body above it a collider stands still, but it may be moved and then pushes what is in its way.
class Collider : public Component {
public:
    Vec2 offset{0};
    float friction = 0.4f, bounciness = 0;
    bool isTrigger = false; // stops nothing, but notices the colliders of bodies; casts don't see it

protected:
    void enabled() override;
    void disabled() override;

private:
    friend class Solver;
    struct Solid;
    virtual Vec2 dimensions() const = 0;                       // whatever changes the shape changes them
    virtual void outline(std::vector<Vec2>& points) const = 0; // in local units; one point for a circle
    Fresh<std::shared_ptr<Solid>> solid;
};

class CircleCollider : public Collider {
public:
    float radius = 0.5f; // grows with the transform's scale

private:
    Vec2 dimensions() const override { return {radius, 0}; }
    void outline(std::vector<Vec2>& points) const override;
};

class BoxCollider : public Collider {
public:
    Vec2 size{1};

private:
    Vec2 dimensions() const override { return size; }
    void outline(std::vector<Vec2>& points) const override;
};

// Ground of any shape, solid inside; it never moves with a body. It bears doubled points, folds and crossings, and
// nothing catches where outlines and boxes of one layer meet.
class OutlineCollider : public Collider {
public:
    const std::vector<Vec2>& points() const { return path; }
    void setPoints(std::vector<Vec2> closedPath); // in either direction

private:
    Vec2 dimensions() const override { return {float(changes), 0}; }
    void outline(std::vector<Vec2>& points) const override { points = path; }
    std::vector<Vec2> path;
    int changes = 0;
};

// Told to both sides when two colliders first touch, after the step in which they did.
struct Contact {
    Ref<Collider> own, other;
    Vec2 normal{0};   // away from the other collider
    Vec2 velocity{0}; // of the own body relative to the other, before they stopped each other
    std::array<Vec2, 2> spots{};
    std::size_t spotCount = 0;
    std::span<const Vec2> points() const { return {spots.data(), spotCount}; } // in the world
};

// Handlers stand on the collider's object or on its body's. They may destroy, move and create what they like.
struct ContactHandler {
    virtual ~ContactHandler() = default;
    virtual void touched(const Contact&) = 0;
};
struct TriggerHandler { // on the zone's object
    virtual ~TriggerHandler() = default;
    virtual void triggerEntered(Collider& other) = 0;
};

struct CastHit {
    Ref<Collider> collider;
    Vec2 center, point, normal; // of the circle at contact; where it touches; away from the collider
    float distance = 0;
};

struct Physics {
    static constexpr float step = 0.02f, gravity = -9.81f;
    static constexpr std::uint32_t usualLayers = ~(1u << Layer::IgnoreRaycast);

    // What a ray or a circle meets on its way, one hit a collider; `layers` is a mask. A cast that starts in touch with
    // something and moves away from it or along it doesn't meet it. The direction may have any length.
    static std::optional<CastHit> rayCast(Vec2 from, Vec2 direction, float distance,
                                          std::uint32_t layers = usualLayers);
    static std::optional<CastHit> circleCast(Vec2 from, float radius, Vec2 direction, float distance,
                                             std::uint32_t layers = usualLayers);
    static std::vector<CastHit> circleCastAll(Vec2 from, float radius, Vec2 direction, float distance,
                                              std::uint32_t layers = usualLayers); // nearest first
};

} // namespace engine
