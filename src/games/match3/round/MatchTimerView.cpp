/*
 * Shows score changes, goal bonuses and move warnings as pooled popups. A new total goes through
 * take(), which stores it and returns the difference; a difference of 0 shows nothing, any other
 * starts the count and fills the popup. The score popups share damageAngle, so successive ones fan
 * out instead of covering each other. Move warnings don't depend on the score: warnMoves()
 * compares the moves left with fixed steps and runs showWarning() as a routine. Popups are
 * switched off at the end of their animation, so their scale, position and opacity have to be set
 * anew at each use.
 */
#include "games/match3/round/MatchTimerView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {

// Straight up at 0, to the right for positive angles.
Vec3 upwards(float degrees) { return {std::sin(engine::radians(degrees)), std::cos(engine::radians(degrees)), 0}; }

// Fades in, stays, fades out until the whole time is over, and goes back to its pool.
void fadeThrough(engine::Component& owner, SceneObject& object, Anims::Item faded, float fadeTime, float wholeTime,
                 float delay)
{
    // Runs when the fade-in has ended. Owner or object may be gone by then, so both are held as
    // Ref and checked; the object is checked once more after the fade-out.
    const auto leave = [owner = Ref(owner), object = Ref(object), faded, fadeTime, wholeTime] {
        if (!owner || !object) return;
        owner->start(Anims::fadeOut(faded, fadeTime, wholeTime - fadeTime, Modes::EaseIn, [object] {
            if (object) object->setActive(false);
        }));
    };
    owner.start(Anims::fadeIn(faded, fadeTime, delay, Modes::EaseInOut, leave));
}

} // namespace

void MatchMoveWarningView::show(int num)
{
    parentMoves->setActive(num != 1);
    parentFinal->setActive(num == 1);
    labelCount->text = std::to_string(num);
}

// Halves go to the even neighbour: 12.5 shows 12 and 13.5 shows 14.
void MatchBonusView::show(float value) { valueLabel->text = Formatter::commaSep(int(engine::roundHalfEven(value))); }

// Scale, move and fade get the same delay, so a bonus that has to wait starts all three together.
void MatchBonusView::animate(Vec3 fromPos, Vec3 dir, float delay)
{
    start(Anims::scale(transform(), 0, objectiveScaleMax, objectiveScaleTime, delay, objectiveScaleMode));
    start(Anims::move(transform(), fromPos, fromPos + dir * moveDist, objectiveMoveTime, delay, objectiveMoveMode));
    fadeThrough(*this, object(), object(), objectiveFadeTime, objectiveMoveTime, delay);
}

void MatchTimerView::warmup()
{
    GameTimerView::warmup();
    for (const Template& once : {warnMovesTemplate, bonusTemplateAllGoalsComplete, bonusTemplateSubgoalComplete})
        pool().warmup(once, 1);
    setDelegate(this);
}

// Gives null when the pool has no object. The score methods then skip the popup but still return
// the difference, as the new total has already been taken.
SceneObject* MatchTimerView::spawnInto(const Ref<engine::Transform>& layer, const Template& effect)
{
    SceneObject* object = pool().getInstance(effect);
    if (!object) return nullptr;
    object->transform().setParent(layer.get(), false);
    object->transform().setLastSibling();
    return object;
}

// ---- points

// Returns the difference; 0 if there is nothing to show.
float MatchTimerView::take(float newScore)
{
    // The exchange stores the new total and yields the old one: from 100 to 150 the difference is
    // 50, and a second call with 150 gives 0.
    const float delta = newScore - std::exchange(currentScore, newScore);
    if (delta != 0) startCollecting(delta);
    return delta;
}

float MatchTimerView::setMatchScore(float newScore, Vec3 atPos, bool isCombo)
{
    return showScore(newScore, atPos, isCombo, false);
}
float MatchTimerView::setMatchScoreFizzbang(float newScore, Vec3 atPos, bool isCombo)
{
    return showScore(newScore, atPos, isCombo, true);
}

SceneObject* MatchTimerView::spawnScoreAdd(bool isCombo)
{
    return isCombo ? spawnInto(fxParentCombo, scoreAddComboTemplate) : GameTimerView::spawnScoreAdd();
}

float MatchTimerView::showScore(float newScore, Vec3 atPos, bool isCombo, bool isActuallyStatic)
{
    const float delta = take(newScore);
    if (delta == 0) return 0;
    SceneObject* popup = spawnScoreAdd(isCombo);
    if (!popup) return delta;
    // The sign follows the rounded points, the colour the exact difference: 0.4 shows a plain 0 in
    // colorScoreAdd.
    const int points = int(engine::roundHalfEven(delta));
    engine::Label* label = setText(*popup, (points > 0 ? "+" : "") + Formatter::commaSep(points));
    label->color = delta > 0 ? colorScoreAdd : colorScoreRemove;
    const float delay = Tools::getDelayTime(lastEffectTime, minEffectTime);
    // A static combo keeps the combo's template but moves like an ordinary score.
    if (isCombo && !isActuallyStatic)
        animateDeltaEffectCombo(*popup, label, delay, atPos);
    else
        animateDeltaEffectStaticSpring(*popup, label, delay, atPos, isActuallyStatic);
    return delta;
}

void MatchTimerView::animateDeltaEffectStaticSpring(SceneObject& popup, engine::Graphic* label, float delay,
                                                    Vec3 fromPos, bool isActuallyStatic)
{
    rise(popup, label, delay, fromPos,
         {scoreScaleMin, scoreScaleMax, scoreScaleTime, scoreScaleMode, scoreAnimTime, scoreFadeTime});
    // After rise(), which has already stepped the angle: the next popup goes straight up again.
    if (isActuallyStatic) damageAngle = 0;
}

void MatchTimerView::animateDeltaEffectCombo(SceneObject& popup, engine::Graphic* label, float delay, Vec3 fromPos)
{
    rise(popup, label, delay, fromPos,
         {scoreComboScaleMin, scoreComboScaleMax, scoreComboScaleTime, scoreComboScaleMode, scoreComboAnimTime,
          scoreComboFadeTime});
}

void MatchTimerView::rise(SceneObject& popup, engine::Graphic* label, float delay, Vec3 fromPos, const Rise& how)
{
    const Vec3 target = fromPos + upwards(damageAngle) * damageMoveDist;
    // Steps to the right and, once past the range, starts over at the far left. With a step of 30
    // and a range of 60 the angles run 0, 30, 60, -60, -30, 0.
    damageAngle += damageAngleStep;
    if (damageAngle > damageAngleRange) damageAngle = -damageAngleRange;
    start(Anims::scale(popup.transform(), how.scaleMin, how.scaleMax, how.scaleTime, delay, how.scaleMode));
    start(Anims::move(popup.transform(), fromPos, target, how.moveTime, delay, Modes::EaseOut));
    // With a CanvasGroup the whole popup fades, otherwise only its label.
    const bool hasGroup = popup.get<engine::CanvasGroup>();
    fadeThrough(*this, popup, hasGroup ? Anims::Item(popup) : Anims::Item(label->object()), how.fadeTime, how.moveTime,
                delay);
}

float MatchTimerView::setMatchScoreWithBonus(float newScore, BonusType bonusType, int dirIndex, Vec3 atPos)
{
    const float delta = take(newScore);
    if (delta == 0) return 0;
    const float delay = Tools::getDelayTime(lastObjectiveTime, minObjectiveTime);
    // Indexed by the value of BonusType, so the order must match that enum. A value beyond the
    // array shows no popup, though the score still counts.
    const Template templates[] = {bonusTemplateSubgoalComplete, bonusTemplateAllGoalsComplete, bonusTemplateExtraMoves};
    const std::size_t which = std::size_t(bonusType);
    SceneObject* popup = which < std::size(templates) ? spawnInto(fxParentBonus, templates[which]) : nullptr;
    if (!popup) return delta;
    const float side = dirIndex == 0 ? -objectiveSideAngle : dirIndex == 2 ? objectiveSideAngle : 0;
    auto& bonus = popup->need<MatchBonusView>();
    bonus.show(delta);
    // The flipped y turns the direction downwards: straight up (0, 1) becomes (0, -1), and `side`
    // tilts it left for index 0 and right for 2.
    bonus.animate(atPos, upwards(side) * Vec3(1, -1, 1), delay);
    return delta;
}

// ---- warnings

void MatchTimerView::warnMoves(int moves, int moveLimt, Vec3 startPos)
{
    // Without a limit there is nothing to count down to.
    if (moveLimt <= 0) return;
    const std::pair<int, Sound MatchAudioModel::*> warnings[] = {{10, &MatchAudioModel::warnMoves10},
                                                                 {5, &MatchAudioModel::warnMoves5},
                                                                 {3, &MatchAudioModel::warnMoves3},
                                                                 {2, &MatchAudioModel::warnMoves2},
                                                                 {1, &MatchAudioModel::warnMoves1}};
    for (const auto& [left, sound] : warnings) {
        // Only an exact match warns: with a limit of 50, move 45 leaves 5 and warns, move 46
        // leaves 4 and is silent. A count that jumps over a step gets no warning for it.
        if (left != moveLimt - moves) continue;
        if (matchAudioModel) matchAudioModel->Play((*matchAudioModel).*sound);
        SceneObject* warning = spawnInto(fxParentBonus, warnMovesTemplate);
        if (!warning) return;
        DeviceMonitor::highFPS();
        if (animatorMoves) animatorMoves->trigger(triggerWarnMoves);
        warning->need<MatchMoveWarningView>().show(left);
        start(showWarning(*warning, startPos));
    }
}

engine::Routine MatchTimerView::showWarning(Anims::Item warning, Vec3 startPos)
{
    constexpr float shrinkTime = 0.4f;
    engine::Transform& at = warning->transform();
    // The last use faded this pooled object out, so its opacity is restored before it is shown.
    Tools::setAlpha(warning, 1);
    start(Anims::scale(at, 0, warnScaleMax, warnScaleTime, 0, warnScaleMode));
    co_await Anims::move(at, startPos + warnMoveOffsetStart, startPos + warnMoveOffsetEnd, warnMoveTime, 0,
                         warnMoveMode);
    DeviceMonitor::highFPS();
    // Fade and shrink wait the same delay and run side by side. Only the shrink is awaited, so its
    // end decides when the object is switched off.
    start(Anims::fadeOut(warning, warnMoveFadeOutTime, warnMoveFadeOutDelay));
    co_await Anims::scale(at, warnScaleMax, 0, shrinkTime, warnMoveFadeOutDelay, Modes::EaseIn);
    warning->setActive(false);
}

void MatchTimerView::spawnBoardLocked()
{
    DeviceMonitor::highFPS();
    spawnInto(fxParentBonus, boardLockedTemplate);
}

// Two minutes or more do nothing; at 1 or below, each call fires the trigger again.
void MatchTimerView::warnTime(int mins, int)
{
    if (mins <= 1 && animatorTime) animatorTime->trigger(triggerWarnTime);
}
