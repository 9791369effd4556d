// The first scene: starts the services, which outlive it, shows the title's splash and opens its home scene.
#pragma once
#include "engine/scene/World.hpp"

void buildBoot(engine::Scene& scene);
