#include "games/backgammon/round/BackgammonTimerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using engine::Ref;
using Modes = Anims::Modes;

void BackgammonTimerView::warmup()
{
    BonusTimerView::warmup();
    pool().prepare(capBreakTemplate, 1);
    pool().prepare(noMoveTemplate, 1);
}

float BackgammonTimerView::setScoreWithStreakBonus(float newScore, Vec3 startPos, Ref<CheckerStack> checkerStack,
                                                   int streak, EffectType effectType, bool moveDown, int)
{
    if (newScore == currentScore) return 0;
    isLatestHit = effectType == EffectType::Streak;
    const bool isBlock = effectType == EffectType::Block;
    const Words& words = isLatestHit ? bonus : isBlock ? block : noCap;
    const int index = isBlock ? streak - 1 : streak;
    const float size = round->localScale().y;
    return showBonus(newScore, {.title = atOrLast(words.texts, index),
                                .subtitle = isLatestHit ? "STREAK"
                                            : isBlock   ? "BLOCK"
                                                        : "BONUS",
                                .color = atOrLast(words.colors, index),
                                .place = startPos,
                                .rise = moveDown ? -size : size,
                                .scale = size,
                                .plate = words.chip,
                                .kind = isBlock ? checkerStack.id() : 0});
}

void BackgammonTimerView::takeBackHit()
{
    if (isLatestHit) takeBackBonus();
}

void BackgammonTimerView::animateBreakEffect(const Template& original, Vec3 startPos, Vec3 dir)
{
    engine::SceneObject* const object = spawnEffect(original);
    if (!object) return;
    Tools::Show(engine::Ref(object));
    const Ref<engine::Transform> place = object->transform();
    const auto leave = [self = engine::Ref(this), object = engine::Ref(object), place] {
        if (!self || !object) return;
        DeviceMonitor::highFPS();
        self->start(Anims::fadeOut(object, 0.5f, 0.15f));
        self->start(Anims::scale(place, self->bonusScaleMax, 0, 0.4f, 0.5f, Modes::EaseIn, turnOff(*object)));
    };
    start(Anims::scale(place, 0, bonusScaleMax, bonusScaleTime, 0, bonusScaleMode));
    start(Anims::move(place, startPos + dir * bonusMove.x, startPos + dir * bonusMove.y, bonusMoveTime, 0,
                      bonusMoveMode, leave));
}
