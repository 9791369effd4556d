#include "games/golf/round/GolfTimerView.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/draw/Graphics.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <utility>

using engine::Ref;
using Modes = Anims::Modes;

void GolfTimerView::warmup()
{
    GameTimerView::warmup();
    pool().warmup(bonusAddTemplate, poolSizeBonusAdd);
}

void GolfTimerView::setScoreWithShotBonus(float newScore, Vec3 startPos, std::string_view picture, float extraScale)
{
    constexpr float labelFadeIn = 0.25f, labelFadeOut = 0.15f, growTime = 1, stay = 0.5f, shrinkTime = 0.4f;
    constexpr float above = 70, way = 36; // the cup, where it starts, and how far it then rises
    const float delta = newScore - std::exchange(currentScore, newScore);
    if (delta <= 0) return;
    const float delay = 0.25f + bookInfoEffect(), scale = bonusAnimScaleMax * extraScale;
    engine::SceneObject* popup = spawnEffect(bonusAddTemplate);
    if (!popup) return;
    const Ref<engine::Graphic> label = setText(*popup, "+" + Formatter::commaSep(engine::roundedInt(delta)));
    label->color = ColorController::textPrimary();
    popup->getBelow<engine::Image>(true)->sprite = engine::Sprite::find(picture);

    const Vec3 from = seenByUI(startPos) + Vec3(0, above * unit(), 0), to = from + Vec3(0, way * unit(), 0);
    const Ref<engine::Transform> at = popup->transform();
    start(Anims::fadeIn(label, labelFadeIn, delay));
    start(Anims::scale(at, 0, scale, growTime, delay, Modes::Spring));
    start(Anims::move(at, from, to, growTime, delay, Modes::EaseOut, [=, self = Ref(this)] {
        DeviceMonitor::highFPS();
        self->start(Anims::fadeOut(label, labelFadeOut, stay));
        self->start(Anims::delay(stay, [=] { self->collectScoreDelta(at->position(), delta); }));
        self->start(
            Anims::scale(at, scale, 0, shrinkTime, stay, Modes::EaseIn, [at] { at->object().setActive(false); }));
    }));
}
