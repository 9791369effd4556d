// Colours that a scene sets for itself, beside its theme.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

class ColorPalette : public engine::Component {
public:
    std::vector<engine::Color> keyColors, accents;
};
