/*
 * Connects the physics components and casts to the one solver. Bodies and colliders are added to
 * it when enabled and removed when disabled. In between, a body's setters and forces write into
 * its stored motion without calling Box2D here, and its getters read from there, except for
 * rotation, which goes through the transform.
 */
#include "engine/physics/Physics.hpp"
#include "engine/base/Description.hpp"
#include "engine/physics/Solver.hpp"
#include <algorithm>
#include <box2d/b2_body.h>

namespace engine {

void Body::enabled() { Solver::get().add(*this); }
void Body::disabled() { Solver::get().remove(*this); }

Vec2 Body::velocity() const { return motion.value.velocity; }
float Body::angularVelocity() const { return motion.value.spin; }
float Body::rotation() const { return transform().angles().z; }

void Body::setVelocity(Vec2 velocity)
{
    // The flag tells a velocity set from outside from one that was computed.
    motion->velocity = velocity;
    motion->isPushed = true;
}
void Body::setAngularVelocity(float degrees)
{
    motion->spin = degrees;
    motion->isPushed = true;
}
void Body::setRotation(float degrees)
{
    // The other two angles are kept; the body turns around z alone.
    Vec3 angles = transform().angles();
    transform().setAngles({angles.x, angles.y, degrees});
}
// Adds up, so several calls before a step act together.
void Body::addForce(Vec2 force) { motion->force += force; }
void Body::addTorque(float torque) { motion->torque += torque; }
// A body without a Box2D body counts as awake.
bool Body::isAsleep() const { return motion.value.solid && !motion.value.solid->IsAwake(); }

void Body::describe(Description& description) const
{
    description("velocityX", velocity().x);
    description("velocityY", velocity().y);
    description("asleep", isAsleep());
}

void Collider::enabled() { Solver::get().add(*this); }
void Collider::disabled() { Solver::get().remove(*this); }

void CircleCollider::outline(std::vector<Vec2>& points) const { points.assign(1, Vec2(0)); }
void BoxCollider::outline(std::vector<Vec2>& points) const
{
    Vec2 half = size / 2.f;
    // Counterclockwise from the lower left corner, centred on the origin.
    points.assign({{-half.x, -half.y}, {half.x, -half.y}, half, {-half.x, half.y}});
}
void OutlineCollider::setPoints(std::vector<Vec2> closedPath)
{
    path = std::move(closedPath);
    // dimensions() reports this count, so a new path shows up as a changed shape even with equally
    // many points.
    changes++;
}

std::optional<CastHit> Physics::circleCast(Vec2 from, float radius, Vec2 direction, float distance,
                                           std::uint32_t layers)
{
    std::optional<CastHit> nearest;
    Solver::get().cast({from, direction, radius, distance}, layers, [&](const CastHit& hit) {
        // Hits may come in any order; of equally near ones the first stays.
        if (!nearest || hit.distance < nearest->distance) nearest = hit;
    });
    return nearest;
}
std::optional<CastHit> Physics::rayCast(Vec2 from, Vec2 direction, float distance, std::uint32_t layers)
{
    // A ray is a circle of radius 0.
    return circleCast(from, 0, direction, distance, layers);
}
std::vector<CastHit> Physics::circleCastAll(Vec2 from, float radius, Vec2 direction, float distance,
                                            std::uint32_t layers)
{
    std::vector<CastHit> all;
    Solver::get().cast({from, direction, radius, distance}, layers, [&](const CastHit& hit) { all.push_back(hit); });
    // Stable, so hits at equal distance keep the order in which they were reported.
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return all;
}

} // namespace engine
