// What lies on and in the ground of a hole: turf on its steep sides, flowers where it is flat, flecks and old bones in
// the soil, which darkens with its depth. Never in the way.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <span>
#include <vector>

namespace engine {
class MeshRenderer;
class Random;
} // namespace engine

class GolfCourseDecor : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    engine::Ref<engine::MeshRenderer> sides, shade, props, flecks;
    std::vector<engine::Ref<engine::MeshRenderer>> finds;

    // `ground`: its edge from the left, in the units of this object. The same seed grows the same things.
    void grow(std::vector<Vec2> ground, Vec2 tee, Vec2 cup, int seed);

private:
    void coverSides(Vec2 cup);
    void coverSide(std::span<const Vec2> side, bool rises); // a spot follows on either end
    Vec2 innerSpot(const Vec2* spot) const;
    float roomAround(Vec2 place) const;
    void darken();
    float heightAt(float x) const;
    float lowestAround(float x, float reach) const;
    void growProps(engine::Random& chance, Vec2 tee, Vec2 cup);
    void growFlecks(engine::Random& chance);
    void growFinds(engine::Random& chance);

    std::vector<Vec2> edge;
};
