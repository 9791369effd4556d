/*
 * Keeps the place for bonuses at a set distance from the board's lowest row, and shows a gain in
 * score as a bonus picture. The new score is stored at once, while the display catches up later:
 * the callback given to the bonus's animation starts the delta effect and the collecting.
 * arrangeGrid() has to run again when the board moves or changes its scale.
 */
#include "games/tumbro/round/TumbroTimerView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/round/DorvoBonusView.hpp"
#include "presentation/kit/SmartCanvas.hpp"

using namespace engine;

void TumbroTimerView::arrangeGrid(const Ref<GameGrid>& grid)
{
    constexpr float settled = 0.01f; // the layout takes a frame
    // Runs after this method has returned, so it captures the view and the grid by value.
    start(Anims::delay(settled, [self = Ref(this), grid] {
        // The tablet test comes first, so a tablet that also uses the safe area still takes the
        // tablet's offset.
        const float offset = SmartCanvas::isTablet()      ? self->bonusGridOffsetTablet
                             : SmartCanvas::useSafeArea() ? self->bonusGridOffsetX
                                                          : self->bonusGridOffset;
        Vec3 place = self->bonusTransform->position();
        // Only the height changes. The offset is in the board's own units: 50 at a world scale of
        // 2 moves the place by 100.
        place.y = grid->getSlotPos({0, grid->rows - 1}).y + offset * grid->transform().worldScale().y;
        self->bonusTransform->setPosition(place);
    }));
}

float TumbroTimerView::setDorvoScoreWithBonus(float newScore, int bonusIndex, bool isCombo)
{
    const float delta = newScore - currentScore;
    // Scores are floats, so a difference this small counts as none: no effect, and 0 for the
    // caller.
    if (std::abs(delta) < 1e-6f) return 0;
    const float delay = Tools::getDelayTime(lastBonusEffectTime, minBonusEffectTime);
    currentScore = newScore;
    SceneObject* bonus = spawnEffect(bonusAddTemplate);
    // currentScore has already moved on, so the caller gets the difference even if no effect could
    // be made.
    if (!bonus) return delta;
    const auto& sprites = isCombo ? comboSprites : streakSprites;
    auto& view = bonus->need<DorvoBonusView>();
    view.show(delta, Tools::atOrLast(sprites, bonusIndex));
    view.label->color = isCombo ? comboText : streakText;
    if (view.rays) view.rays->color = isCombo ? comboColor : streakColor;
    view.animate(bonusTransform->position(), delay, [self = Ref(this), delta](Vec3 from) {
        self->spawnScoreDeltaEffect(delta, from);
        self->startCollecting(delta);
    });
    return delta;
}
