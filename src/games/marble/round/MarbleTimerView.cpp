#include "games/marble/round/MarbleTimerView.hpp"

using namespace engine;

void MarbleTimerView::SetScoreWithComboBonus(float newScore, int streak)
{
    showScaled(newScore, {.title = atOrLast(comboTextStrings, streak),
                          .subtitle = "COMBO",
                          .color = atOrLast(comboTextColors, streak),
                          .place = board->position(),
                          .kind = 1});
}

void MarbleTimerView::SetScoreWithStreakBonus(float newScore, Vec3 startPos)
{
    showScaled(newScore, {.title = "CHAIN", .subtitle = "BONUS", .color = 0xFFB65A_rgb, .place = startPos, .kind = 2});
}

void MarbleTimerView::SetScoreWithGapShot(float newScore, Vec3 startPos)
{
    showScaled(newScore, {.title = "GAP SHOT",
                          .subtitle = "BONUS",
                          .color = 0x7FE3F2_rgb,
                          .place = startPos,
                          .rise = 0,
                          .scale = gapScale,
                          .plate = Colors::aquaRamp.deep});
}

void MarbleTimerView::showScaled(float newScore, Bonus bonus)
{
    if (newScore == currentScore) return;
    bonus.rise *= size();
    bonus.scale *= size();
    showBonus(newScore, bonus);
}

void MarbleTimerView::SpawnStreakBokenEffect(Vec3 startPos)
{
    constexpr float showTime = 1.5f, leave = 0.2f;
    SceneObject* broken = spawnEffect(chainBrokenTemplate);
    if (!broken) return;
    const float scale = bonusScaleMax * size();
    broken->transform().setLocalScale(scale);
    start(Anims::move(broken->transform(), startPos, startPos - Vec3(0, bonusMove.y * size(), 0), bonusMoveTime, 0,
                      bonusMoveMode));
    start(Anims::scale(broken->transform(), scale, 0, leave, showTime, Anims::Modes::EaseIn, turnOff(*broken)));
}

// The stars of the path come faster than texts may follow each other.
void MarbleTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float, Vec3 fromPos)
{
    GameTimerView::animateDeltaEffectStaticSpring(go, got, 0, fromPos);
}
