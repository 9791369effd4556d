// The things of the course as the scene needs them: a hole's ground with all that stands on it, ball, club and effects.
#pragma once
#include "engine/scene/World.hpp"

namespace engine {
class Camera;
}
class GolfBallSpawner;
class GolfClub;
class GolfFX;
class GolfTerrainSpawner;

GolfTerrainSpawner& addGolfCourse(engine::Scene& scene, engine::Camera& eye);
GolfBallSpawner& addGolfBalls(engine::Scene& scene);
GolfClub& addGolfClub(engine::Scene& scene, engine::Camera& eye);
GolfFX& addGolfEffects(engine::Scene& scene, engine::Camera& eye);
