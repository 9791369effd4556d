// The garden behind golf's home screen: a hole of the course, its sky on a clock of its own, and balls that fly by.
#pragma once
#include "games/golf/landscape/GradientSky.hpp"

namespace engine {
class Camera;
}
class GolfHomeShooter;

struct GolfHomeGarden {
    engine::Ref<GradientSky> sky;
    engine::Ref<GolfHomeShooter> shooter;
};
GolfHomeGarden addGolfHomeGarden(engine::Scene& scene, engine::Camera& eye);
