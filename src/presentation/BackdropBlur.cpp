/*
 * Fades in the blur of a camera, the main one unless another is set, while a dialog is open, and
 * clears it at closing unless another dialog still needs it.
 */
#include "presentation/BackdropBlur.hpp"
#include "engine/Camera.hpp"
#include "engine/Time.hpp"
#include "engine/World.hpp"
#include <algorithm>

void BackdropBlur::enabled()
{
    if (!camera) camera = engine::Camera::main();
}

void BackdropBlur::update()
{
    // At a fadeTime of 0.25 a frame of 0.05 s adds 0.2, so the full blur takes five frames. The
    // unscaled clock lets it go on during a pause.
    if (camera) camera->blur = std::min(1.f, camera->blur + engine::Time::unscaledDelta() / fadeTime);
}

void BackdropBlur::disabled()
{
    const bool isCovered = engine::findComponent<BackdropBlur>(); // by another dialog
    if (camera && !isCovered) camera->blur = 0;
}
