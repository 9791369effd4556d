/*
 * Pays a change of score by way of a popup: it rises, rests, and only then hands its points on to
 * be collected. setScoreWithShotBonus works out the difference and passes the collecting step
 * along as a callback, and spawnShotBonusEffect times it all with delays.
 */
#include "games/golf/round/GolfTimerView.hpp"
#include "engine/draw/Graphics.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Ref;
using Modes = Anims::Modes;

void GolfTimerView::setScoreWithShotBonus(float newScore, Vec3 startPos, int bonusIndex, bool combo, float extraScale)
{
    const float delta = newScore - currentScore;
    if (delta == 0) return;
    spawnShotBonusEffect(delta, startPos, bonusIndex, combo, extraScale,
                         [self = Ref(this), delta](Vec3 position) { self->collectScoreDelta(position, delta); });
    // This moves on at once though the points arrive later: after a change from 1000 to 1500 the
    // next call has to measure from 1500, even while the popup still rises.
    currentScore = newScore;
}

void GolfTimerView::spawnShotBonusEffect(float delta, Vec3 startPos, int bonusIndex, bool combo, float extraScale,
                                         AtPosition onDone)
{
    constexpr float labelFadeIn = 0.25f, labelFadeOut = 0.15f, stay = 0.5f, shrinkTime = 0.4f;
    // Fade, growth and rise share this one delay, so they begin together.
    const float delay = shotBonusDelayMin + bookInfoEffect(), scale = bonusAnimScaleMax * extraScale;
    engine::SceneObject* popup = spawnBonus(delta, bonusIndex, combo);
    if (!popup) return;
    const Ref<engine::Graphic> label = popup->getBelow<engine::Label>(true);
    // Worked out at the call and not after the delay, so the popup keeps to where the point was
    // seen then.
    const Vec3 from = seenByUI(startPos) + Vec3(0, showBonusMoveMin * unit(), 0);
    const Vec3 to = from + Vec3(0, shotBonusMoveMax * unit(), 0);
    const Ref<engine::Transform> at = popup->transform();
    start(Anims::fadeIn(label, labelFadeIn, delay));
    start(Anims::scale(at, 0, scale, shotBonusScaleTime, delay, shotBonusScaleMode));
    // The rest hangs on the end of the rise: 0.5 seconds of stay, then the points are handed over
    // while the label fades in 0.15 and the popup shrinks in 0.4. With 1 second of rise it is
    // switched off 1.9 seconds after the delay.
    start(Anims::move(at, from, to, shotBonusMoveTime, delay, shotBonusMoveMode, [=, self = Ref(this)] {
        DeviceMonitor::highFPS();
        self->start(Anims::fadeOut(label, labelFadeOut, stay));
        if (onDone) self->start(Anims::delay(stay, [=] { onDone(label->transform().position()); }));
        self->start(
            Anims::scale(at, scale, 0, shrinkTime, stay, Modes::EaseIn, [at] { at->object().setActive(false); }));
    }));
}
