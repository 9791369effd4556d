/*
 * Declares a scene builder; Scene needs only a forward declaration, being taken by reference.
 */
#pragma once

namespace engine {
class Scene;
}

void buildGolfGame(engine::Scene& scene);
