#include "engine/draw/Graphics.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>
#include <cmath>

namespace engine {

void TrailRenderer::enabled() { clear(); }
void TrailRenderer::clear() { marks.clear(); }

// The last mark follows the object; a new one is left behind every few units.
void TrailRenderer::late()
{
    const float now = Time::scene();
    std::erase_if(marks, [&](const Mark& mark) { return mark.time > now || now - mark.time >= fadeTime; });
    if (!isEmitting) return;
    const Vec3 at = ground ? ground->toLocal(transform().position()) : transform().position();
    const std::size_t count = marks.size();
    if (count < 2 || length(marks[count - 2].position - at) >= minStep)
        marks.push_back({at, now});
    else
        marks.back() = {at, now};
}

// What flies fast leaves its marks far apart: a curve through them hides that.
void TrailRenderer::paint(Painter& painter)
{
    const float now = Time::scene();
    corners.clear();
    for (const Mark& mark : marks) {
        const float age = fadeTime > 0 ? clamp01((now - mark.time) / fadeTime) : 1;
        const Vec3 place = ground ? ground->toWorld(mark.position) : mark.position;
        corners.push_back({place, blend(startWidth, endWidth, age), gradient.at(age) * color});
    }
    line.clear();
    for (std::size_t i = 0; i + 1 < corners.size(); i++) addBend(i, painter.grid.scale);
    if (!corners.empty()) line.push_back(corners.back());
    painter.line(line);
}

// From one corner up to the next, in as many pieces as it takes to look round.
void TrailRenderer::addBend(std::size_t from, float pixelsPerUnit)
{
    constexpr float finest = .25f; // pixels beside the curve
    constexpr int most = 12;
    const LineMark &a = corners[from], &b = corners[from + 1];
    const Vec3 way = b.position - a.position;
    const Vec3 before = from ? a.position - corners[from - 1].position : way;
    const Vec3 after = from + 2 < corners.size() ? corners[from + 2].position - b.position : way;

    // The direction at each corner, so weighted that the curve neither swings out nor makes loops where corners lie
    // close together.
    const auto span = [](Vec3 part) { return std::sqrt(std::max(length(part), 1e-4f)); };
    const float own = span(way);
    const auto leaving = [&](Vec3 in, float inSpan, Vec3 out, float outSpan) {
        return (in / inSpan - (in + out) / (inSpan + outSpan) + out / outSpan) * own;
    };
    const Vec3 start = leaving(before, span(before), way, own), end = leaving(way, own, after, span(after));

    const float bend =
        std::max(length(way * 6.f - start * 4.f - end * 2.f), length(way * 6.f - start * 2.f - end * 4.f));
    const int parts = std::clamp(int(std::ceil(std::sqrt(bend * pixelsPerUnit / (8 * finest)))), 1, most);
    line.push_back(a);
    for (int i = 1; i < parts; i++) {
        const float t = float(i) / float(parts), rest = 1 - t;
        const Vec3 place = a.position + way * (t * t * (3 - 2 * t)) + start * (t * rest * rest) - end * (t * t * rest);
        line.push_back({place, blend(a.width, b.width, t), blend(a.color, b.color, t)});
    }
}

} // namespace engine
