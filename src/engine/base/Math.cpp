/*
 * Numeric helpers for colours, rays, rounding, angles, wrapping and damped motion. They keep no
 * state of their own: smoothDamp carries its motion in the caller's velocity, which must be handed
 * back at the next step. Zero lengths, flat angles and empty steps are caught before they reach a
 * division.
 */
#include "engine/base/Math.hpp"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <utility>

namespace engine {

std::optional<Color> parseColor(std::string_view text)
{
    static constexpr std::pair<std::string_view, std::uint32_t> names[] = {
        {"black", 0x000000FF},    {"blue", 0x0000FFFF},    {"brown", 0xA52A2AFF},  {"cyan", 0x00FFFFFF},
        {"darkblue", 0x0000A0FF}, {"green", 0x008000FF},   {"grey", 0x808080FF},   {"lightblue", 0xADD8E6FF},
        {"lime", 0x00FF00FF},     {"magenta", 0xFF00FFFF}, {"maroon", 0x800000FF}, {"navy", 0x000080FF},
        {"olive", 0x808000FF},    {"orange", 0xFFA500FF},  {"purple", 0x800080FF}, {"red", 0xFF0000FF},
        {"silver", 0xC0C0C0FF},   {"teal", 0x008080FF},    {"white", 0xFFFFFFFF},  {"yellow", 0xFFFF00FF}};
    std::uint32_t value = 0;
    if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
        auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
        // from_chars stops at the first character that is no hex digit without an error, so
        // "#12345G" is only caught by comparing the end.
        if (error != std::errc() || end != text.data() + text.size()) return {};
        // Six digits carry no alpha and become opaque: FF8000 turns into FF8000FF.
        if (text.size() == 7) value = value << 8 | 255;
    } else {
        auto named = std::find_if(std::begin(names), std::end(names), [&](auto& each) { return each.first == text; });
        if (named == std::end(names)) return {};
        value = named->second;
    }
    return Color{(value >> 24) / 255.f, (value >> 16 & 255) / 255.f, (value >> 8 & 255) / 255.f, (value & 255) / 255.f};
}

std::optional<Vec3> Ray::meetsPlane(Vec3 point, Vec3 normal) const
{
    float toward = dot(direction, normal);
    // Nearly parallel to the plane: the division below would blow up.
    if (std::abs(toward) < 1e-6f) return {};
    float distance = dot(point - origin, normal) / toward;
    if (distance < 0) return {};
    return origin + direction * distance;
}

Vec3 normalized(Vec3 v)
{
    float size = length(v);
    return size > 1e-5f ? v / size : Vec3(0);
}

bool approximately(float a, float b)
{
    // The tolerance is relative: 1000000 and 1000000.5 count as equal. The tiny floor lets 0 equal
    // 0, since the comparison is strict.
    return std::abs(b - a) <
           std::max(1e-6f * std::max(std::abs(a), std::abs(b)), std::numeric_limits<float>::denorm_min() * 8);
}

int roundedInt(double value)
{
    if (std::isnan(value)) return 0;
    // Clamped while still a double, because casting a value outside int's range is undefined.
    return int(std::clamp(roundHalfEven(value), double(std::numeric_limits<int>::min()),
                          double(std::numeric_limits<int>::max())));
}

double roundHalfEven(double value)
{
    double below = std::floor(value), part = value - below;
    if (part != 0.5) return part < 0.5 ? below : below + 1;
    // A tie goes to the even neighbour: 2.5 gives 2, 3.5 gives 4, -2.5 gives -2.
    return std::fmod(below, 2) == 0 ? below : below + 1;
}

float angleBetween(Vec3 from, Vec3 to)
{
    float sizes = std::sqrt(dot(from, from) * dot(to, to));
    if (sizes < 1e-15f) return 0;
    // Rounding can push the cosine just past 1, where acos gives NaN.
    return degrees(std::acos(std::clamp(dot(from, to) / sizes, -1.f, 1.f)));
}
float signedAngle(Vec3 from, Vec3 to, Vec3 axis)
{
    return angleBetween(from, to) * (dot(axis, cross(from, to)) < 0 ? -1.f : 1.f);
}

float repeated(float value, float length)
{
    if (!(length > 0)) return 0;
    // Rounding down wraps negatives upward: -1 with length 3 gives 2.
    return std::clamp(value - std::floor(value / length) * length, 0.f, length);
}
// For 5 with length 3: repeated over 6 stays 5, which is 2 from 3, so the result is 1.
float pingPong(float value, float length) { return length - std::abs(repeated(value, length * 2) - length); }

namespace {
float product(float a, float b) { return a * b; }
template <class V> float product(V a, V b) { return glm::dot(a, b); }

// One step of a critically damped spring; e approximates exp(-x), at x = 1 about 0.368.
template <class V> V approach(V current, V target, V& velocity, float smoothTime, float step)
{
    if (!(step > 0)) return current;
    float w = 2 / std::max(smoothTime, 0.0001f);
    float x = w * step, e = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    V change = current - target;
    V k = (velocity + change * w) * step;
    velocity = (velocity - k * w) * e;
    V result = target + (change + k) * e;
    // A positive product means the result lies beyond the target: from 0 towards 10, reaching 11
    // gives 10 * 1. Then it stops exactly there, at rest.
    if (product(target - current, result - target) <= 0) return result;
    velocity = V(0); // it would pass the target
    return target;
}
} // namespace

float smoothDamp(float current, float target, float& velocity, float smoothTime, float step)
{
    return approach(current, target, velocity, smoothTime, step);
}
Vec2 smoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float step)
{
    return approach(current, target, velocity, smoothTime, step);
}
Vec3 smoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float step)
{
    return approach(current, target, velocity, smoothTime, step);
}

} // namespace engine
