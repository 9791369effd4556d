// A star that stands for what it multiplies the score by. Star bar, results and help pages show it.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

struct MultiplierStar {
    engine::SceneObject &object, &lit; // the lit one lies over the dark one
};
MultiplierStar addMultiplierStar(engine::SceneObject& parent, int multiplier, const Place& place, float textSize);
