#include "engine/base/Random.hpp"
#include "engine/base/Static.hpp"
#include <chrono>

namespace engine {

namespace {
Random& shared(int which)
{
    static std::array<Random, 3> all = [] {
        auto now = std::uint32_t(std::chrono::system_clock::now().time_since_epoch().count() / 1000);
        return std::array{Random(now ^ 0x85EBCA6Bu), Random(now), Random(now ^ 0x9E3779B9u)};
    }();
    return all[std::size_t(which)];
}
constexpr std::uint32_t rotl(std::uint32_t x, int k) { return x << k | x >> (32 - k); }
} // namespace

Random& Random::match() { return shared(0); }
Random& Random::local() { return shared(1); }
Random& Random::cosmetic() { return shared(2); }

void Random::setSeed(std::uint32_t seed)
{
    // splitmix: neighbouring seeds give unrelated states, and never all zeros
    std::uint64_t x = seed;
    for (auto& word : words) {
        x += 0x9E3779B97F4A7C15u;
        std::uint64_t z = (x ^ x >> 30) * 0xBF58476D1CE4E5B9u;
        z = (z ^ z >> 27) * 0x94D049BB133111EBu;
        word = std::uint32_t((z ^ z >> 31) >> 32);
    }
}

std::uint32_t Random::next() // xoshiro128**
{
    std::uint32_t result = rotl(words[1] * 5, 7) * 9, t = words[1] << 9;
    words[2] ^= words[0], words[3] ^= words[1], words[1] ^= words[2], words[0] ^= words[3];
    words[2] ^= t;
    words[3] = rotl(words[3], 11);
    return result;
}

float Random::value()
{
    float drawn = float(next() >> 8) * 0x1p-24f; // the stream moves on below a script too
    if (scripted.empty()) return drawn;
    drawn = scripted.back();
    if (!repeatsLast || scripted.size() > 1) scripted.pop_back();
    return drawn;
}

int Random::range(int min, int max) { return min + int(value() * float(max - min)); }
float Random::range(float min, float max) { return min + value() * (max - min); }

void Random::script(std::vector<float> values, bool repeat)
{
    scripted.assign(values.rbegin(), values.rend());
    repeatsLast = repeat;
}

namespace {
// A value of ours seeds a small sequence of its own: one draw from the stream whatever the shape needs.
struct Cube {
    Random random;
    explicit Cube(float value) : random(std::uint32_t(value * 0x1p24f)) {}
    float side() { return random.value() * 2 - 1; }
};
} // namespace

Vec2 Random::insideUnitCircle()
{
    Cube cube(value());
    while (true) {
        Vec2 point{0};
        point.x = cube.side(), point.y = cube.side();
        if (point.x * point.x + point.y * point.y <= 1) return point;
    }
}
Vec3 Random::insideUnitSphere()
{
    Cube cube(value());
    while (true) {
        Vec3 point{0};
        point.x = cube.side(), point.y = cube.side(), point.z = cube.side();
        if (dot(point, point) <= 1) return point;
    }
}
Vec3 Random::onUnitSphere()
{
    Cube cube(value());
    while (true) {
        Vec3 point{0};
        point.x = cube.side(), point.y = cube.side(), point.z = cube.side();
        float square = dot(point, point);
        if (square <= 1 && square > 0.01f) return point / std::sqrt(square);
    }
}
glm::quat Random::rotation()
{
    Cube cube(value());
    while (true) {
        glm::quat turn;
        turn.w = cube.side(), turn.x = cube.side(), turn.y = cube.side(), turn.z = cube.side();
        const float square = turn.w * turn.w + turn.x * turn.x + turn.y * turn.y + turn.z * turn.z;
        if (square <= 1 && square > 0.01f) return turn / std::sqrt(square);
    }
}

static const bool startsAfresh = (atReset([] {
                                      Random::match() = Random(1);
                                      Random::local() = Random(1);
                                      Random::cosmetic() = Random(2);
                                  }),
                                  true);

} // namespace engine
