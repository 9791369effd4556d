// Numbers, vectors, colours and rectangles, and the few blends that everything uses.
#pragma once
#include <cmath>
#include <cstdint>
#include <glm/common.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <limits>
#include <optional>
#include <string_view>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Mat4 = glm::mat4;

constexpr float pi = 3.14159265358979f;
constexpr float radians(float degrees) { return degrees * (pi / 180); }
constexpr float degrees(float radians) { return radians * (180 / pi); }

// Four channels, 1 is full. Arithmetic goes channel by channel and is not clamped, so that springs may overshoot.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
};

// "#rrggbb", "#rrggbbaa" or a plain colour name ("red"); empty if the text is neither.
std::optional<Color> parseColor(std::string_view text);

// A colour written in code: 0xF04A3E_rgb.
constexpr Color operator""_rgb(unsigned long long hex)
{
    return {((hex >> 16) & 255) / 255.f, ((hex >> 8) & 255) / 255.f, (hex & 255) / 255.f, 1};
}

// Lower left corner and size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float xMax() const { return x + width; }
    constexpr float yMax() const { return y + height; }
    constexpr Vec2 min() const { return {x, y}; }
    constexpr Vec2 max() const { return {x + width, y + height}; }
    constexpr Vec2 size() const { return {width, height}; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < xMax() && p.y < yMax(); }
    constexpr bool operator==(const Rect&) const = default;
};

// The smallest rectangle around some points.
template <class Points> Rect boundsOf(const Points& points)
{
    Vec2 low(*std::begin(points)), high = low;
    for (const auto& point : points) low = glm::min(low, Vec2(point)), high = glm::max(high, Vec2(point));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

struct Ray {
    Vec3 origin{0}, direction{0, 0, 1};
    // Where the ray meets the plane through `point`; empty if it runs along or away from it.
    std::optional<Vec3> meetsPlane(Vec3 point, Vec3 normal = {0, 0, -1}) const;
};

constexpr float clamp01(float t) { return t < 0 ? 0 : t > 1 ? 1 : t; }
template <class T> constexpr T blend(T a, T b, float t) { return a + (b - a) * t; } // unclamped
template <class T> constexpr T lerp(T a, T b, float t) { return blend(a, b, clamp01(t)); }
inline float length(Vec2 v) { return std::sqrt(v.x * v.x + v.y * v.y); }
inline float length(Vec3 v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); }
inline float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
// Length 1, or 0 if the vector is too short to have a direction.
Vec3 normalized(Vec3 v);

// Relative difference of at most 1e-6.
bool approximately(float a, float b);
// The nearest whole number; an exact half goes to the even neighbour.
double roundHalfEven(double value);
int roundedInt(double value); // likewise; what no int can hold becomes the nearest one, and no number 0
// Degrees between two directions, 0 to 180; signed: counterclockwise about the axis is positive.
float angleBetween(Vec3 from, Vec3 to);
float signedAngle(Vec3 from, Vec3 to, Vec3 axis);
// The value wrapped into 0 up to, not including, `length`.
float repeated(float value, float length);
float pingPong(float value, float length);

// Critically damped approach to a target; the velocity is kept by the caller between frames.
float smoothDamp(float current, float target, float& velocity, float smoothTime, float step);
Vec2 smoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float step);
Vec3 smoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float step);

} // namespace engine
