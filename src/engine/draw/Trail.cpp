#include "engine/draw/Graphics.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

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

void TrailRenderer::paint(Painter& painter)
{
    const float now = Time::scene();
    line.clear();
    for (const Mark& mark : marks) {
        const float age = fadeTime > 0 ? clamp01((now - mark.time) / fadeTime) : 1;
        const Vec3 place = ground ? ground->toWorld(mark.position) : mark.position;
        line.push_back({place, blend(startWidth, endWidth, age), gradient.at(age) * color});
    }
    painter.line(line);
}

} // namespace engine
