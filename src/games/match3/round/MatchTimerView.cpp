#include "games/match3/round/MatchTimerView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using Modes = Anims::Modes;

// Straight up at 0, to the right for positive angles.
static Vec3 upwards(float degrees)
{
    return {std::sin(engine::radians(degrees)), std::cos(engine::radians(degrees)), 0};
}

void MatchMoveWarningView::show(int num)
{
    parentMoves->setActive(num != 1);
    parentFinal->setActive(num == 1);
    labelCount->text = std::to_string(num);
}

void MatchTimerView::warmup()
{
    GameTimerView::warmup();
    for (const Template& once : {warnMovesTemplate, bonusTemplates[1], bonusTemplates[0]}) pool().warmup(once, 1);
}

// ---- points

// None if there is nothing to show.
float MatchTimerView::take(float newScore)
{
    const float delta = newScore - std::exchange(currentScore, newScore);
    if (delta != 0) startCollecting(delta);
    return delta;
}

MatchTimerView::Rise MatchTimerView::plainRise() const
{
    return {scoreScaleMin, scoreScaleMax, scoreScaleTime, scoreScaleMode, scoreAnimTime, scoreFadeTime};
}

// Each text leaves at another angle.
void MatchTimerView::setMatchScore(float newScore, Vec3 atPos, bool isCombo, float delay)
{
    constexpr float range = 30, step = 50;
    constexpr Rise comboRise{0.4f, 1, 1, Modes::Spring, 1, 0.3f};
    if (newScore == currentScore) return;
    showScore(newScore, atPos, isCombo, damageAngle, isCombo ? comboRise : plainRise(), delay);
    damageAngle += step;
    if (damageAngle > range) damageAngle = -range;
}
void MatchTimerView::setMatchScoreFizzbang(float newScore, Vec3 atPos, bool isCombo)
{
    showScore(newScore, atPos, isCombo, 0, plainRise(), 0);
}

void MatchTimerView::showScore(float newScore, Vec3 atPos, bool isCombo, float angle, const Rise& how, float delay)
{
    constexpr float distance = 50;
    const float delta = take(newScore);
    if (delta == 0) return;
    SceneObject& popup = *(isCombo ? spawnInto(fxParentCombo, scoreAddComboTemplate) : spawnScoreAdd());
    const int points = int(engine::roundHalfEven(delta));
    engine::Label* label = setText(popup, (points > 0 ? "+" : "") + Formatter::commaSep(points));
    if (!isCombo) {
        label->color = delta > 0 ? colorScoreAdd : colorScoreRemove;
        label->size = points >= 50 ? Type::score : points >= 20 ? Type::heading : Type::primary;
    }
    const bool hasGroup = popup.get<engine::CanvasGroup>();
    rise(popup, hasGroup ? Anims::Item(popup) : Anims::Item(label->object()), atPos, upwards(angle) * distance, how,
         Tools::getDelayTime(lastEffectTime, minEffectTime) + delay);
}

// Fades in, stays, fades out until all is over, and goes back to its pool.
void MatchTimerView::rise(SceneObject& popup, Anims::Item faded, Vec3 from, Vec3 way, const Rise& how, float delay)
{
    start(Anims::scale(popup.transform(), how.scaleMin, how.scaleMax, how.scaleTime, delay, how.scaleMode));
    start(Anims::move(popup.transform(), from, from + way, how.moveTime, delay, Modes::EaseOut));
    const auto leave = [self = Ref(this), object = Ref(popup), faded, how] {
        if (!self || !object) return;
        self->start(Anims::fadeOut(faded, how.fadeTime, how.moveTime - how.fadeTime, Modes::EaseIn, [object] {
            if (object) object->setActive(false);
        }));
    };
    start(Anims::fadeIn(faded, how.fadeTime, delay, Modes::EaseInOut, leave));
}

SceneObject* MatchTimerView::spawnInto(const Ref<engine::Transform>& layer, const Template& effect)
{
    SceneObject* object = pool().getInstance(effect);
    object->transform().setParent(layer.get(), false);
    object->transform().setLastSibling();
    return object;
}

void MatchTimerView::setMatchScoreWithBonus(float newScore, BonusType bonusType, int dirIndex, Vec3 atPos)
{
    constexpr float sideAngle = 30, distance = 100, minTime = 0.0333f;
    const float delta = take(newScore);
    if (delta == 0) return;
    const float delay = Tools::getDelayTime(lastObjectiveTime, minTime);
    SceneObject& popup = *spawnInto(fxParentBonus, bonusTemplates.at(std::size_t(bonusType)));
    setText(popup, Formatter::commaSep(int(engine::roundHalfEven(delta))));
    const float side = dirIndex == 0 ? -sideAngle : dirIndex == 2 ? sideAngle : 0;
    rise(popup, popup, atPos, upwards(side) * Vec3(1, -1, 1) * distance, {0, 1, 0.6f, Modes::Spring, 0.8f, 0.2f},
         delay);
}

// ---- warnings

void MatchTimerView::warnMoves(int moves, int moveLimt, Vec3 startPos)
{
    if (moveLimt <= 0) return;
    const std::pair<int, Sound> warnings[] = {{10, matchAudioModel->warnMoves10},
                                              {5, matchAudioModel->warnMoves5},
                                              {3, matchAudioModel->warnMoves3},
                                              {2, matchAudioModel->warnMoves2},
                                              {1, matchAudioModel->warnMoves1}};
    for (const auto& [left, sound] : warnings) {
        if (left != moveLimt - moves) continue;
        matchAudioModel->Play(sound);
        DeviceMonitor::highFPS();
        SceneObject& warning = *spawnInto(fxParentBonus, warnMovesTemplate);
        warning.need<MatchMoveWarningView>().show(left);
        start(showWarning(warning, startPos));
    }
}

engine::Routine MatchTimerView::showWarning(Anims::Item warning, Vec3 startPos)
{
    constexpr float growTime = 0.9f, fadeDelay = 0.666f, fadeTime = 0.15f, shrinkTime = 0.4f;
    constexpr Vec3 from{-70, -30, 0}, to{-130, -150, 0}; // it springs up beside the screen's edge
    engine::Transform& at = warning->transform();
    Tools::setAlpha(warning, 1);
    start(Anims::scale(at, 0, 1, growTime, 0, Modes::Spring));
    co_await Anims::move(at, startPos + from, startPos + to, growTime, 0, Modes::EaseOut);
    DeviceMonitor::highFPS();
    start(Anims::fadeOut(warning, fadeTime, fadeDelay));
    co_await Anims::scale(at, 1, 0, shrinkTime, fadeDelay, Modes::EaseIn);
    warning->setActive(false);
}

void MatchTimerView::spawnBoardLocked()
{
    DeviceMonitor::highFPS();
    spawnInto(fxParentBonus, boardLockedTemplate);
}
