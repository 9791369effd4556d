// How news from outside looks on every home screen: the strip with three other games, the question whether to update,
// and the panel with all games and the newsletter.
#pragma once
#include "frame/home/promo/PromoLoader.hpp"
#include "frame/home/promo/PromoPulldownPanel.hpp"
#include "presentation/kit/ScreenKit.hpp"

namespace engine {
class Scene;
}

PromoLoader& addPromoStrip(engine::Scene& scene, engine::SceneObject& canvas, const Look& look);
void addUpdatePrompts(engine::SceneObject& overlay, const Look& look, PromoLoader& loader);
PromoPulldownPanel& addPromoPulldown(engine::SceneObject& overlay, const Look& look);
