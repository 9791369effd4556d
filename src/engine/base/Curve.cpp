/*
 * Evaluates keyed curves and colour gradients at a given time. A curve runs a cubic Hermite piece
 * between two neighbouring keys, from their values and facing slopes; a gradient blends colour and
 * alpha from separate key lists. Keys must be in ascending order of time.
 */
#include "engine/base/Curve.hpp"
#include <algorithm>

namespace engine {

Curve Curve::smooth(std::initializer_list<Vec2> points)
{
    Curve curve;
    const Vec2* at = points.begin();
    const std::size_t count = points.size();
    for (std::size_t i = 0; i < count; i++) {
        const Vec2 before = at[i ? i - 1 : i], after = at[i + 1 < count ? i + 1 : i];
        // An end point stands in for its missing neighbour: (0, 0), (1, 2), (2, 2) get the slopes
        // 2, 1 and 0. A single point has no span and gets 0.
        const float span = after.x - before.x, slope = span > 0 ? (after.y - before.y) / span : 0;
        curve.keys.push_back({at[i].x, at[i].y, slope, slope});
    }
    return curve;
}

float Curve::lastTime() const { return keys.empty() ? 1 : keys.back().time; }

float Curve::at(float time) const
{
    if (keys.empty()) return time;
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    // The returns above leave a key on both sides of the time, and a.time <= time < b.time keeps
    // the span above zero.
    const auto after =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    const Key &a = *(after - 1), &b = *after;
    const float span = b.time - a.time, t = (time - a.time) / span;
    // An infinite slope would spoil the cubic.
    if (std::isinf(a.out) || std::isinf(b.in)) return a.value; // a step
    const float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.in;
}

// Between two neighbours of a sorted list, held at both ends.
template <class Key, class Value> static Value between(const std::vector<Key>& keys, Value Key::*value, float time)
{
    if (time <= keys.front().time) return keys.front().*value;
    for (std::size_t i = 1; i < keys.size(); i++) {
        const Key &a = keys[i - 1], &b = keys[i];
        if (time < b.time) return blend(a.*value, b.*value, (time - a.time) / (b.time - a.time));
    }
    return keys.back().*value;
}

Color Gradient::at(float time) const
{
    Color color = colors.empty() ? Color{} : between(colors, &ColorKey::color, time);
    if (!alphas.empty()) color.a = between(alphas, &AlphaKey::alpha, time);
    return color;
}

} // namespace engine
