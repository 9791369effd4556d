// The garden around the course: sky, clouds, one of three far landscapes, meadow, lawns, fence and flowers.
#pragma once
#include "engine/scene/World.hpp"

namespace engine {
class Camera;
}

// Holds all of it. It keeps to the height of the eye, and to its place at the beginning of a round: so the near things
// pass by faster than the far ones.
class GolfScenery : public engine::Component {
public:
    engine::Ref<engine::Transform> eye;
    void settle(); // below the eye as it stands now

    int rank() const override { return 150; } // when the round has placed the eye, before what grows on the ground

protected:
    void started() override { settle(); }
    void late() override;
};

// For five holes, as seen by a camera with a field of view of 60. Light and hours: see GradientSky.
GolfScenery& addGolfLandscape(engine::Scene& scene, engine::Camera& eye);
