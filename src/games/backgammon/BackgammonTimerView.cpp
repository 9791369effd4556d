/*
 * Puts the points of hits, blocks and bonuses on popups and passes them to the score when the
 * popups leave. setScoreWithStreakBonus takes the new total, works out the gain, picks a popup,
 * then writes, moves and schedules it; handOver later lets the points fly. New popups share one
 * booked time, which spaces them out, while blockComboFx lets further blocks by a stack reuse the
 * popup that it still has.
 */
#include "games/backgammon/BackgammonTimerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using engine::Ref;
using Modes = Anims::Modes;

void BackgammonTimerView::warmup()
{
    GameTimerView::warmup();
    pool().prepare(capBreakTemplate, 1);
    pool().prepare(noMoveTemplate, 1);
    pool().prepare(bonusTemplateText, 4);
}

void BackgammonTimerView::forgetPopups()
{
    // A time booked in the last round would delay the first popup of the new one, and an old entry
    // would make a block write on a popup of that round.
    nextBonusTime = 0;
    blockComboFx.clear();
}

float BackgammonTimerView::getBonusDelayTime()
{
    // With a gap of 1, a call at 10 when 10.4 is booked returns 0.4 and books 11.4. With 0 booked,
    // the same call returns 0 and books 11.
    const float now = engine::Time::scene(), booked = nextBonusTime;
    nextBonusTime = std::max(booked, now) + minBonusTime;
    return std::max(booked - now, 0.f);
}

float BackgammonTimerView::setScoreWithStreakBonus(float newScore, Vec3 startPos, Ref<CheckerStack> checkerStack,
                                                   int streak, EffectType effectType, bool moveDown, int)
{
    if (newScore == currentScore) return 0;
    // 0 stands for no stack: hits and bonuses are not entered in the map, so they take a popup of
    // their own each time.
    const std::uint64_t stack = effectType == EffectType::Block ? checkerStack.id() : 0;
    const auto live = stack ? blockComboFx.find(stack) : blockComboFx.end();
    const bool isUpdate = live != blockComboFx.end();
    // The gain has to be read before currentScore is replaced. An update books no time, as its
    // popup has had one.
    const float delay = isUpdate ? 0 : getBonusDelayTime(), delta = newScore - currentScore;
    currentScore = newScore;
    BackgammonStreakView* const popup = isUpdate ? live->second.get() : takePopup();
    if (!popup) return delay;

    if (effectType == EffectType::Streak)
        write(*popup, delta, streak, bonus, "STREAK", false);
    else if (effectType == EffectType::Block)
        write(*popup, delta, streak - 1, block, "BLOCK", isUpdate);
    else
        write(*popup, delta, streak, noCap, "BONUS", false);
    if (stack) blockComboFx[stack] = popup;
    if (effectType == EffectType::Streak) hitPopup = popup;
    animateEffect(*popup, isUpdate, delay, startPos, moveDown);

    constexpr float stay = 1.5f, shrinkTime = 0.4f, fadeTime = 0.15f;
    // The view may be gone when the popup leaves, so the callback holds a Ref and tests it.
    popup->scheduleRemove(delay + stay, bonusScaleMax, shrinkTime, fadeTime,
                          [self = engine::Ref(this), stack](Vec3 place, float points) {
                              if (self) self->handOver(stack, place, points);
                          });
    return delay;
}

BackgammonStreakView* BackgammonTimerView::takePopup()
{
    engine::SceneObject* const object = pool().getInstance(bonusTemplateText);
    if (!object) return nullptr;
    placeEffect(*object);
    auto& popup = object->need<BackgammonStreakView>();
    if (hitPopup == &popup) hitPopup = nullptr; // it serves again
    popup.customize(Colors::white(), 1);
    return &popup;
}

void BackgammonTimerView::write(BackgammonStreakView& popup, float delta, int streak, const Words& words,
                                const char* subtext, bool isUpdate)
{
    const auto pick = [streak](const auto& list) {
        // A row longer than the list takes the last entry: with three texts, 5 picks index 2. Each
        // list needs at least one entry.
        return list.at(std::size_t(std::clamp(streak, 0, int(list.size()) - 1)));
    };
    const Color color = pick(words.colors);
    popup.show(delta, pick(words.texts), subtext, color, Colors::lighter(color, 2), isUpdate);
    constexpr float beside = 40;
    engine::SceneObject& chip = popup.valueLabel->object();
    chip.need<engine::Image>().color = words.chip;
    chip.rect().setWidth(popup.valueLabel->preferredSize().x + beside);
}

void BackgammonTimerView::animateEffect(BackgammonStreakView& popup, bool isUpdate, float delay, Vec3 startPos,
                                        bool moveDown)
{
    DeviceMonitor::highFPS();
    // An update stays in its place. A new popup travels, with the default bonusMove from 30 to 100
    // units off startPos, downwards if moveDown is set.
    if (isUpdate) return popup.reappear(0, 0.5f, bonusScaleMax, bonusScaleTime, bonusScaleMode);
    const Vec3 dir{0, moveDown ? -1 : 1, 0};
    popup.stopRoutines();
    popup.appear(delay, 0.25f, 0, bonusScaleMax, bonusScaleTime, bonusScaleMode);
    popup.start(Anims::move(popup.transform(), startPos + dir * bonusMove.x, startPos + dir * bonusMove.y,
                            bonusMoveTime, delay, bonusMoveMode));
}

void BackgammonTimerView::takeBackHit()
{
    if (!hitPopup || !hitPopup->isWaiting()) return;
    currentScore -= hitPopup->scoreValue;
    Extensions::Deactivate(&hitPopup->object());
}

void BackgammonTimerView::handOver(std::uint64_t stack, Vec3 place, float points)
{
    // Erasing the entry lets the stack's next block open a new popup. For hits and bonuses the key
    // is 0, which the map doesn't hold.
    spawnScoreDeltaEffect(points, place);
    startCollecting(points);
    blockComboFx.erase(stack);
}

void BackgammonTimerView::spawnBreak(const Template& original, Vec3 startPos, Vec3 dir)
{
    engine::SceneObject* const object = pool().getInstance(original);
    if (!object) return;
    placeEffect(*object);
    Tools::Show(engine::Ref(object));
    const Ref<engine::Transform> place = object->transform();
    // Runs when the move ends. View or mark may be gone by then, hence the two Refs.
    const auto leave = [self = engine::Ref(this), object = engine::Ref(object), place] {
        if (!self || !object) return;
        DeviceMonitor::highFPS();
        self->start(Anims::fadeOut(object, 0.5f, 0.15f));
        self->start(Anims::scale(place, self->bonusScaleMax, 0, 0.4f, 0.5f, Modes::EaseIn,
                                 [object] { Extensions::Deactivate(object); }));
    };
    start(Anims::scale(place, 0, bonusScaleMax, bonusScaleTime, 0, bonusScaleMode));
    start(Anims::move(place, startPos + dir * bonusMove.x, startPos + dir * bonusMove.y, bonusMoveTime, 0,
                      bonusMoveMode, leave));
}
