// Pages of the kit's gallery: everything that moves, shines or is chosen by itself once a scene has placed it.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

namespace DecorationPages {
constexpr int count = 4;
constexpr float width = 375, height = 100;

void add(engine::SceneObject& strip, const Look& look); // side by side, the first in the strip's middle
} // namespace DecorationPages
