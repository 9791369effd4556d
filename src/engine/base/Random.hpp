// Chance. Three generators, never mixed: the match stream (the same for both players of a match), the local seedable
// one (reproducible sequences), and the cosmetic one (sounds, particles, decoration), which nothing that shapes play
// may touch. Values follow from whole-number code of our own, so they are equal on every platform.
#pragma once
#include "engine/base/Math.hpp"
#include <array>
#include <cstdint>
#include <glm/ext/quaternion_float.hpp>
#include <vector>

namespace engine {

class Random {
public:
    static Random& match();
    static Random& local();
    static Random& cosmetic();

    using State = std::array<std::uint32_t, 4>;
    explicit Random(std::uint32_t seed = 1) { setSeed(seed); }
    void setSeed(std::uint32_t seed);
    State state() const { return words; }
    void setState(const State& state) { words = state; }

    // Each call draws exactly one value, also range(5, 5).
    float value();               // 0 up to, not including, 1
    int range(int min, int max); // max is excluded: min + trunc(value x (max - min)), in single precision
    float range(float min, float max);
    Vec2 insideUnitCircle();
    Vec3 insideUnitSphere();
    Vec3 onUnitSphere();
    glm::quat rotation(); // all are equally likely

    // What value() answers next, whatever seeds it meanwhile; the last one for ever if `repeat`. For play scripts,
    // tests.
    void script(std::vector<float> values, bool repeat);

private:
    std::uint32_t next();
    State words{};
    std::vector<float> scripted; // the next one last
    bool repeatsLast = false;
};

} // namespace engine
