// A star that stands for what it multiplies the score by. Star bar, results and help pages show it.
#pragma once
#include "presentation/kit/ScreenKit.hpp"
#include <array>

// Along the star bar, as shares of it. Whoever meets the goal has the first star, and who goes straight for it mostly
// the second: being quick must pay. The third is for large groups and joined specials: the boards' own bars are as long
// as what careful play earns.
inline constexpr std::array multiplierStarPlaces{0.07f, 0.65f, 1.f};

struct MultiplierStar {
    engine::SceneObject &object, &lit; // the lit one lies over the dark one
};
MultiplierStar addMultiplierStar(engine::SceneObject& parent, int multiplier, const Place& place, float textSize);
