// What flies up from the tiles: puffs, flags that land, explosions, the mark of a blind guess. Templates for the HUD.
#pragma once

namespace engine {
class Scene;
}
class SweeperTimerView;

void addSweeperEffects(engine::Scene& scene, SweeperTimerView& hud);
