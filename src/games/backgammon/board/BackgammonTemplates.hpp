// What the board makes copies of: checkers, bursts of light, popups and small marks.
#pragma once
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"
#include "games/backgammon/board/BackgammonFX.hpp"
#include "games/backgammon/round/BackgammonTimerView.hpp"
#include "presentation/kit/Look.hpp"

void addCheckerTemplates(engine::Scene& scene, BackgammonCheckerSpawner& spawner);
void addEffectTemplates(engine::Scene& scene, BackgammonFX& effects);
void addHudTemplates(engine::Scene& scene, BackgammonTimerView& hud, const Look& look);
engine::SceneObject& addCountIcon(engine::Scene& scene); // a hit or a block in the panel
