// The small celebrations and idle motions that all screens share. One thing on a screen calls for attention at a time.
#pragma once
#include "engine/draw/Particles.hpp"
#include "presentation/kit/ScreenKit.hpp"

// Rains once from the upper edge of the screen each time its object is switched on; made switched off.
engine::SceneObject& addConfetti(engine::SceneObject& screen);
// Soft light that bursts from a point at each play().
engine::Particles& addSoftBurst(engine::SceneObject& parent, const Place& place, engine::Color color);
// Glints that twinkle over an area for a moment whenever it is switched on.
engine::Particles& addSparkle(engine::SceneObject& parent, const Place& area, engine::Color color = {});

// A place that breathes gently, for the one button that should be tapped next.
engine::SceneObject& addInvitation(engine::SceneObject& parent, const Place& place);
// Springs to its size whenever it is switched on, as a board does when its scene opens, or comes to its place from
// `height` above it.
void settle(engine::SceneObject& thing, float size = 0.94f, float height = 0);
// Rises and sinks slowly about the place it has.
void sway(engine::SceneObject& thing);
// A ribbon whose colour goes to a lighter tone and back.
void shimmer(const engine::Label& ribbonTitle, const Colors::Ramp& ramp);
