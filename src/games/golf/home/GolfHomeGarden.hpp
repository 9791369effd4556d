// The garden behind golf's home screen: a hole of the course, its sky on a clock of its own, and balls that fly by.
#pragma once

namespace engine {
class Camera;
class Scene;
} // namespace engine
class GradientSky;

GradientSky& addGolfHomeGarden(engine::Scene& scene, engine::Camera& eye);
