#include "games/tumbro/round/TumbroTimerView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/round/DorvoBonusView.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include <algorithm>

using namespace engine;

void TumbroTimerView::arrangeGrid(const Ref<GameGrid>& grid)
{
    constexpr float settled = 0.01f;             // the layout takes a frame
    constexpr float usual = -54, onTablet = -40; // from the board's lowest row
    start(Anims::delay(settled, [self = Ref(this), grid] {
        const float offset = SmartCanvas::isTablet() ? onTablet : usual;
        Vec3 place = self->bonusTransform->position();
        place.y = grid->getSlotPos({0, grid->rows - 1}).y + offset * grid->transform().worldScale().y;
        self->bonusTransform->setPosition(place);
    }));
}

void TumbroTimerView::setDorvoScoreWithBonus(float newScore, int bonusIndex, bool isCombo)
{
    const float delta = newScore - currentScore;
    if (std::abs(delta) < 1e-6f) return;
    const float delay = Tools::getDelayTime(lastBonusEffectTime, minBonusEffectTime);
    currentScore = newScore;
    SceneObject* bonus = spawnEffect(bonusAddTemplate);
    if (!bonus) return;
    const auto& sprites = isCombo ? comboSprites : streakSprites;
    auto& view = bonus->need<DorvoBonusView>();
    view.show(delta, sprites[std::size_t(std::clamp(bonusIndex, 0, int(sprites.size()) - 1))]);
    const Colors::Ramp& ramp = isCombo ? Colors::violetRamp : Colors::coralRamp;
    view.label->color = ramp.ink;
    view.rays->color = ramp.light.withAlpha(.55f);
    view.animate(bonusTransform->position(), delay, [self = Ref(this), delta](Vec3 from) {
        self->spawnScoreDeltaEffect(delta, from);
        self->startCollecting(delta);
    });
}

void TumbroTimerView::hopStage()
{
    constexpr float time = 0.3f, large = 1.4f;
    start(Anims::scale(stageBG->transform(), large, 1, time, 0, Anims::Modes::EaseOut));
}
