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

// Somewhere in the ball around 0; for a direction not too near its middle, and then moved out to its surface. The value
// seeds a small sequence of its own: one draw from the stream whatever the shape needs.
template <int size> static glm::vec<size, float> inBall(float value, bool isDirection)
{
    Random sides(std::uint32_t(value * 0x1p24f));
    while (true) {
        glm::vec<size, float> point(0);
        float square = 0;
        for (int i = 0; i < size; i++) {
            point[i] = sides.value() * 2 - 1;
            square += point[i] * point[i];
        }
        if (square > 1 || (isDirection && square <= 0.01f)) continue;
        return isDirection ? point / std::sqrt(square) : point;
    }
}
Vec2 Random::insideUnitCircle() { return inBall<2>(value(), false); }
Vec3 Random::insideUnitSphere() { return inBall<3>(value(), false); }
Vec3 Random::onUnitSphere() { return inBall<3>(value(), true); }
glm::quat Random::rotation()
{
    const Vec4 turn = inBall<4>(value(), true);
    return {turn[0], turn[1], turn[2], turn[3]};
}

static const AtReset startsAfresh([] {
    Random::match() = Random(1);
    Random::local() = Random(1);
    Random::cosmetic() = Random(2);
});

} // namespace engine
