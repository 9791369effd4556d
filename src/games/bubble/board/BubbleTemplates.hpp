// The things that a bubble round makes many of: bubbles with what lies over them, and the effects.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"
#include <array>

class BubbleSpawnerView;
class FX;

// The screens are drawn for a width of 375; a bubble's cell of 50 world units is 32.5 there.
constexpr float bubbleUnit = 1 / 0.65f;

struct BubbleColor {
    std::string_view sprite;
    const Colors::Ramp& ramp;
};
extern const std::array<BubbleColor, 6> bubbleColors; // by colour index

// A picture in the world, so many units of the drawn screen wide.
engine::SpriteRenderer& addWorldPicture(engine::SceneObject& parent, std::string_view sprite, float width,
                                        engine::Color tint = {}, int order = 0);

void addBubbleTemplates(engine::Scene& scene, BubbleSpawnerView& spawner);
engine::SceneObject& addGlowTemplate(engine::Scene& scene);
void addEffectTemplates(engine::Scene& scene, BubbleSpawnerView& spawner, FX& fx);
