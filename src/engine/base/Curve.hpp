// Values over time: curves through keys, and colour gradients.
#pragma once
#include "engine/base/Math.hpp"
#include <vector>

namespace engine {

class Curve {
public:
    struct Key {
        float time, value, in = 0, out = 0; // slopes on the two sides
    };
    Curve() = default;
    Curve(std::initializer_list<Key> keys) : keys(keys) {}
    static Curve smooth(std::initializer_list<Vec2> points); // slopes through the neighbours

    float at(float time) const; // held before the first and after the last key; without keys, the time itself
    float lastTime() const;     // 1 without keys
    bool empty() const { return keys.empty(); }
    std::vector<Key> keys;
};

// Over 0 to 1; colours and alphas have keys of their own.
class Gradient {
public:
    struct ColorKey {
        float time;
        Color color;
    };
    struct AlphaKey {
        float time, alpha;
    };
    Gradient() = default;
    Gradient(std::initializer_list<ColorKey> colors, std::initializer_list<AlphaKey> alphas = {})
        : colors(colors), alphas(alphas)
    {
    }
    Color at(float time) const; // white without keys
    std::vector<ColorKey> colors;
    std::vector<AlphaKey> alphas;
};

} // namespace engine
