// What the board makes copies of: checkers and bursts of light.
#pragma once
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"
#include "games/backgammon/board/BackgammonFX.hpp"
#include "presentation/kit/Look.hpp"

void addCheckerTemplates(engine::Scene& scene, BackgammonCheckerSpawner& spawner);
void addEffectTemplates(engine::Scene& scene, BackgammonFX& effects);
