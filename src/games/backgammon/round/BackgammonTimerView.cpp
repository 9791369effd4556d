/*
 * Picks words, colours and direction for the pop-ups of the race, and plays the small marks for
 * hits, blocks and dice that cannot be used. setScoreWithStreakBonus packs its choice into a Bonus
 * for showBonus and notes in isLatestHit whether it was a hit, which takeBackHit depends on. Sizes
 * and distances are scaled by the height scale of `round`, which therefore has to be set.
 */
#include "games/backgammon/round/BackgammonTimerView.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Tools.hpp"
#include "services/DeviceMonitor.hpp"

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
    // Returns before isLatestHit is touched, so a call that changes no points leaves the latest
    // hit open to being taken back.
    if (newScore == currentScore) return 0;
    isLatestHit = effectType == EffectType::Streak;
    const float size = round->localScale().y;
    Bonus popup;
    popup.place = startPos;
    popup.rise = moveDown ? -size : size;
    popup.scale = size;
    const auto say = [&popup](const char* subtitle, const auto& texts, const auto& colors, int index, Color chip) {
        popup.subtitle = subtitle;
        popup.title = Tools::atOrLast(texts, index);
        popup.color = Tools::atOrLast(colors, index);
        popup.plate = chip;
    };
    if (isLatestHit)
        say("STREAK", bonusTextStrings, bonusTextColors, streak, bonusChip);
    else if (effectType == EffectType::Block) {
        // A first block reads entry 0, whereas hits and the bonus use the count itself as index.
        say("BLOCK", blockTextStrings, blockTextColors, streak - 1, blockChip);
        // Only a block passes on the stack's id; for the other effects the stack is ignored.
        popup.kind = checkerStack.id();
    } else
        say("BONUS", noCapTextStrings, noCapTextColors, streak, noCapChip);
    return showBonus(newScore, popup);
}

void BackgammonTimerView::fillColors()
{
    // Needs at least one colour. With five entries and a first hue of 0.9, entry 1 has 0.9 again,
    // entry 2 wraps from 1.1 to 0.1, and entry 3 gets 0.3.
    const float count = float(bonusTextColors.size()), hue = Colors::toHsv(bonusTextColors.at(0)).h;
    for (std::size_t i = 1; i < bonusTextColors.size(); i++)
        bonusTextColors[i] = Colors::hue(bonusTextColors[0], std::fmod(hue + float(i - 1) / count, 1.f));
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
    const float size = round->localScale().y, shown = size * bonusScaleMax;
    const auto leave = [self = engine::Ref(this), object = engine::Ref(object), place, shown] {
        // This runs only when the move has ended, and by then the view or the mark may be gone.
        if (!self || !object) return;
        DeviceMonitor::highFPS();
        self->start(Anims::fadeOut(object, 0.5f, 0.15f));
        // The fade is over after 0.65 seconds and the shrinking after 0.9, so turning the mark off
        // hangs on the later one.
        self->start(Anims::scale(place, shown, 0, 0.4f, 0.5f, Modes::EaseIn, turnOff(*object)));
    };
    start(Anims::scale(place, 0, shown, bonusScaleTime, 0, bonusScaleMode));
    start(Anims::move(place, startPos + dir * size * bonusMove.x, startPos + dir * size * bonusMove.y, bonusMoveTime, 0,
                      bonusMoveMode, leave));
}
