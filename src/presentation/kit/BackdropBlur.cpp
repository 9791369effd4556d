/*
 * Blurs the camera behind open dialogs and lets the dims of stacked dialogs share one darkness.
 * enabled() and disabled() keep the common list `open` in order; from it update() learns how much
 * light the older dims let through, and darkens only by what is lacking. The blur is cleared when
 * no other entry uses the same camera.
 */
#include "presentation/kit/BackdropBlur.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

void BackdropBlur::created()
{
    dim = object().get<engine::Image>();
    // Read before update() begins to overwrite the image's alpha: this is the darkness that the
    // whole stack should reach.
    if (dim) fullAlpha = dim->color.a;
}

void BackdropBlur::enabled()
{
    if (!camera) camera = engine::Camera::main();
    open->push_back(this);
}

void BackdropBlur::update()
{
    if (camera) {
        float& blend = camera->blur.finalBlend;
        const float next = blend + engine::Time::unscaledDelta() / fadeTime;
        blend = std::min(1.f, std::max(next, visibility())); // what is there at once hides it at once
    }
    if (!dim) return;
    float light = 1; // that the dims of older dialogs let through
    for (const auto& older : *open) {
        // Entries behind this one opened later and make allowance for it themselves.
        if (older == this) break;
        if (older) light *= 1 - older->shownAlpha();
    }
    // With a fullAlpha of 0.6 and an older dim at 0.3, light is 0.7 and this one takes 1 - 0.4 /
    // 0.7, about 0.43; together they let 0.4 through. If the older ones are dark enough already it
    // takes 0, which also keeps a light of 0 out of the division.
    dim->color.a = light > 1 - fullAlpha ? 1 - (1 - fullAlpha) / light : 0;
}

void BackdropBlur::disabled()
{
    // Drops dead entries as well, because the next line reads the camera of each one left.
    std::erase_if(*open, [this](const auto& each) { return !each || each == this; });
    const bool isCovered = std::ranges::any_of(*open, [this](const auto& each) { return each->camera == camera; });
    if (camera && !isCovered) camera->blur.finalBlend = 0;
}

float BackdropBlur::shownAlpha() const { return dim ? dim->color.a * visibility() : 0; }

float BackdropBlur::visibility() const
{
    float alpha = 1;
    // A fade may sit on any object above, so the alphas multiply: two groups at 0.5 give 0.25.
    for (const engine::SceneObject* at = &object(); at; at = at->parent())
        if (const auto* group = at->get<engine::CanvasGroup>()) alpha *= group->alpha;
    return alpha;
}
