/*
 * Shows Marble's bonuses as pop-ups near the board and hands the new score on to showBonus with
 * them. The three SetScore methods differ in text, colour, place and movement, and return 0
 * without a pop-up if the score hasn't changed. Sizes and distances are scaled by size(), read
 * from the board at each call, so effects fit a board that has shrunk.
 */
#include "games/marble/round/MarbleTimerView.hpp"
#include "core/helpers/Tools.hpp"

using namespace engine;

float MarbleTimerView::SetScoreWithComboBonus(float newScore, int streak, bool moveDown)
{
    // newScore is the whole score, not the points won, so an equal value means there is nothing to
    // show.
    if (newScore == currentScore) return 0;
    // A streak beyond the end of either table takes its last entry, so long streaks need no
    // entries of their own.
    return showBonus(newScore, {.title = Tools::atOrLast(comboTextStrings, streak),
                                .subtitle = "COMBO",
                                .color = Tools::atOrLast(comboTextColors, streak),
                                .place = board->position(),
                                .rise = moveDown ? -size() : size(),
                                .scale = size(),
                                .kind = 1});
}

float MarbleTimerView::SetScoreWithStreakBonus(float newScore, Vec3 startPos)
{
    // This index is used without a bounds check, so comboTextColors needs at least 9 entries here
    // and 25 for the gap shot.
    constexpr std::size_t chainColor = 8;
    if (newScore == currentScore) return 0;
    return showBonus(newScore, {.title = "CHAIN",
                                .subtitle = "BONUS",
                                .color = comboTextColors[chainColor],
                                .place = startPos,
                                .rise = size(),
                                .scale = size(),
                                .kind = 2});
}

float MarbleTimerView::SetScoreWithGapShot(float newScore, Vec3 startPos)
{
    constexpr std::size_t gapShotColor = 24;
    if (newScore == currentScore) return 0;
    return showBonus(newScore, {.title = "GAP SHOT",
                                .subtitle = "BONUS",
                                .color = comboTextColors[gapShotColor],
                                .place = startPos,
                                .rise = 0,
                                .scale = size(),
                                .plate = Colors::aquaRamp.deep});
}

void MarbleTimerView::SpawnStreakBokenEffect(Vec3 startPos)
{
    constexpr float showTime = 1.5f, leave = 0.2f;
    SceneObject* broken = spawnEffect(chainBrokenTemplate);
    if (!broken) return;
    const float scale = bonusScaleMax * size();
    broken->transform().setLocalScale(scale);
    // Both animations start at once: while the text sinks, the second waits 1.5 seconds, shrinks
    // it to nothing in 0.2 and then turns it off.
    start(Anims::move(broken->transform(), startPos, startPos - Vec3(0, bonusMove.y * size(), 0), bonusMoveTime, 0,
                      bonusMoveMode));
    start(Anims::scale(broken->transform(), scale, 0, leave, showTime, Anims::Modes::EaseIn, turnOff(*broken)));
}

// Time warnings pass between the cannon and a broken chain, and cover no marbles.
void MarbleTimerView::spawnTimeEffect(const std::string& text)
{
    constexpr float belowMiddle = 92;
    clockAnimOffsetY = 0;
    // The board's place is turned into the effect parent's own units first: at y 100 and a size of
    // 0.5 the warning stands at 100 - 46 = 54.
    clockAnimOffsetYPos = effectParent()->toLocal(board->position()).y - belowMiddle * size();
    clockAnimScaleMax = 1.1f * size();
    GameTimerView::spawnTimeEffect(text);
}

// The stars of the path come faster than texts may follow each other.
void MarbleTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float, Vec3 fromPos)
{
    GameTimerView::animateDeltaEffectStaticSpring(go, got, 0, fromPos);
}
