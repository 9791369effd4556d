#include "games/golf/round/GolfTimerView.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <limits>

using engine::Ref;
using Modes = Anims::Modes;

void GolfTimerView::warmup()
{
    GameTimerView::warmup();
    pool().warmup(bonusAddTemplate, poolSizeBonusAdd);
}

void GolfTimerView::setScoreWithShotBonus(float newScore, Vec3 startPos, int bonusIndex, bool combo, float extraScale)
{
    const float delta = newScore - currentScore;
    if (std::abs(delta) < std::numeric_limits<float>::denorm_min()) return;
    spawnShotBonusEffect(delta, startPos, bonusIndex, combo, extraScale,
                         [self = Ref(this), delta](Vec3 position) { self->collectScoreDelta(position, delta); });
    currentScore = newScore;
}

void GolfTimerView::spawnShotBonusEffect(float delta, Vec3 startPos, int bonusIndex, bool combo, float extraScale,
                                         AtPosition onDone)
{
    constexpr float labelFadeIn = 0.25f, labelFadeOut = 0.15f, stay = 0.5f, shrinkTime = 0.4f;
    const float delay = shotBonusDelayMin + bookInfoEffect(), scale = bonusAnimScaleMax * extraScale;
    engine::SceneObject* popup = spawnEffect(bonusAddTemplate);
    if (!popup) return;
    const Ref<engine::Graphic> label = setText(*popup, "+" + Formatter::commaSep(engine::roundedInt(delta)));
    label->color = ColorController::textPrimary();
    const auto& sprites = combo ? comboSprites : streakSprites;
    if (!sprites.empty())
        popup->getBelow<engine::Image>(true)->sprite =
            sprites[std::size_t(std::clamp(bonusIndex, 0, int(sprites.size()) - 1))];

    const Vec3 from = seenByUI(startPos) + Vec3(0, showBonusMoveMin * unit(), 0);
    const Vec3 to = from + Vec3(0, shotBonusMoveMax * unit(), 0);
    const Ref<engine::Transform> at = popup->transform();
    start(Anims::fadeIn(label, labelFadeIn, delay));
    start(Anims::scale(at, 0, scale, shotBonusScaleTime, delay, shotBonusScaleMode));
    start(Anims::move(at, from, to, shotBonusMoveTime, delay, shotBonusMoveMode, [=, self = Ref(this)] {
        DeviceMonitor::highFPS();
        self->start(Anims::fadeOut(label, labelFadeOut, stay));
        if (onDone) self->start(Anims::delay(stay, [=] { onDone(at->position()); }));
        self->start(
            Anims::scale(at, scale, 0, shrinkTime, stay, Modes::EaseIn, [at] { at->object().setActive(false); }));
    }));
}
