/*
 * Keeps a camera centred before a canvas, at a distance worked out anew each frame.
 */
#include "shelf/screens/CanvasFramer.hpp"
#include "core/helpers/Extensions.hpp"

void CanvasFramer::started()
{
    if (!cam) cam = object().get<engine::Camera>();
}

void CanvasFramer::update()
{
    if (!canvas || !cam) return;
    const float height = Extensions::worldRect(canvas->transform()).height;
    const engine::Vec3 middle = canvas->transform().position();
    // Half the height over the tangent of half the angle: 600 high at 60 degrees gives 300 /
    // 0.577, about 520.
    transform().setPosition({middle.x, middle.y, -height * 0.5f / std::tan(engine::radians(cam->fieldOfView) * 0.5f)});
}
