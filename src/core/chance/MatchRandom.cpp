/*
 * Random numbers from two streams: the match stream while AppModel::TourneyEnabled() holds, the
 * local one otherwise. The choice is made anew at each call. The seeded functions, and those that
 * set or read seed and state, use the local stream only, so they leave the match stream as it is.
 */
#include "core/chance/MatchRandom.hpp"
#include "core/titles/AppModel.hpp"

namespace MultiplayerModel::Random {
namespace {

using Generator = engine::Random;
constexpr int largest = 2147483647;

Generator& source() { return AppModel::TourneyEnabled() ? Generator::match() : Generator::local(); }

} // namespace

float Value() { return source().value(); }
int Range(int min, int max) { return source().range(min, max); }
float Range(float min, float max) { return (max - min) * Value() + min; }
bool Bool() { return Value() >= 0.5f; }

int ValueInt() // in double precision with the match stream, so that every value counts
{
    // A value of .5 gives 1073741823. In float, largest would round up to 2147483648, which no int
    // can hold.
    return AppModel::TourneyEnabled() ? int(double(Value()) * largest) : SeededValueInt();
}

engine::Vec3 InsideUnitSphere()
{
    if (AppModel::TourneyEnabled()) return Generator::match().insideUnitSphere();
    const float r = Value(), theta = engine::pi * Value(), phi = 2 * engine::pi * Value();
    return {r * std::cos(phi) * std::sin(theta), r * std::sin(phi) * std::sin(theta), r * std::cos(theta)};
}

engine::Vec2 InsideUnitCircle()
{
    if (AppModel::TourneyEnabled()) return Generator::match().insideUnitCircle();
    const float a = 2 * engine::pi * Value();
    return {std::cos(a), std::sin(a)};
}

engine::Vec3 OnUnitSphere()
{
    if (AppModel::TourneyEnabled()) return Generator::match().onUnitSphere();
    float x, y, s;
    // Draws pairs until one falls inside the unit circle, so the number of values taken from the
    // stream varies. It also keeps 1 - s from going negative under the root.
    do {
        x = 2 * Value() - 1;
        y = 2 * Value() - 1;
        s = x * x + y * y;
    } while (s > 1);
    const float t = 2 * std::sqrt(1 - s);
    return {x * t, y * t, 2 * s - 1};
}

glm::quat RotationUniform()
{
    if (AppModel::TourneyEnabled()) return Generator::match().rotation();
    // The squares of a and b add up to 1, so the result has unit length without normalizing.
    const float u1 = Value(), u2 = 2 * engine::pi * Value(), u3 = 2 * engine::pi * Value();
    const float a = std::sqrt(u1), b = std::sqrt(1 - u1);
    return {a * std::cos(u3), b * std::sin(u2), b * std::cos(u2), a * std::sin(u3)}; // w comes first
}

glm::quat Rotation() { return RotationUniform(); }

void SetSeed(int seed) { Generator::local().setSeed(std::uint32_t(seed)); }
State GetState() { return Generator::local().state(); }
void SetState(const State& state) { Generator::local().setState(state); }
float SeededValue() { return Generator::local().value(); }
int SeededValueInt() { return Generator::local().range(0, largest); }
bool SeededBool() { return SeededValue() >= 0.5f; }
float SeededRange(float min, float max) { return (max - min) * SeededValue() + min; }
int SeededRange(int min, int max) { return Generator::local().range(min, max); }

} // namespace MultiplayerModel::Random
