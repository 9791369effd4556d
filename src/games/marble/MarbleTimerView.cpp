/*
 * Turns score changes into pop-ups that wait their turn, show the gain and then send it flying to
 * the score. Each SetScore method books the change first, which updates currentScore at once and
 * reserves a time slot, then shows a pop-up and schedules its removal. Combos and chains add to a
 * pop-up of their kind that is still kept, while a gap shot gets a new one. The kept references
 * and nextBonusTime link one bonus to the next.
 */
#include "games/marble/MarbleTimerView.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;

namespace {

constexpr float showTime = 1.5f, leaveTime = 0.4f, labelTime = 0.15f, labelInTime = 0.25f;
// These index comboTextColors directly, without atOrLast, so that list needs at least 25 entries.
constexpr std::size_t chainColor = 8, gapShotColor = 24;

// An index past the end gives the last entry and a negative one the first: in a list of 12, index
// 30 reads entry 11. The list must not be empty.
template <class List> const auto& atOrLast(const List& list, int index)
{
    return list[std::size_t(std::clamp(index, 0, int(list.size()) - 1))];
}

} // namespace

float MarbleTimerView::getBonusDelayTime()
{
    // Each call reserves a slot of minBonusTime. With 1 second, calls at 10, 10.3 and 10.5 get
    // delays of 0, 0.7 and 1.5; a call at 15 finds the queue run out and gets 0 again.
    const float now = Time::scene(), delay = std::max(0.f, nextBonusTime - now);
    nextBonusTime = std::max(now, nextBonusTime) + minBonusTime;
    return delay;
}

std::optional<MarbleTimerView::Booking> MarbleTimerView::book(float newScore)
{
    const float delta = newScore - currentScore;
    // An unchanged score leaves before getBonusDelayTime(), so it reserves no slot and holds up no
    // later bonus.
    if (std::abs(delta) < 1e-6f) return {};
    currentScore = newScore;
    return Booking{getBonusDelayTime(), delta};
}

BackgammonStreakView* MarbleTimerView::newPopup()
{
    SceneObject* object = pool().getInstance(bonusTemplateText);
    auto* view = object ? object->get<BackgammonStreakView>() : nullptr;
    if (view) view->customize(Colors::white(), 1);
    return view;
}

void MarbleTimerView::show(BackgammonStreakView& view, const Words& words, float delta, bool isUpdate) const
{
    DeviceMonitor::highFPS();
    if (!isUpdate) view.stopRoutines();
    view.valueLabel->object().need<Image>().color = words.plate;
    view.show(delta, words.title, words.subtitle, words.color, Colors::lighter(words.color, 2), isUpdate);
}

void MarbleTimerView::scheduleRemove(BackgammonStreakView& view, float delay, float scale, Popup MarbleTimerView::*kept)
{
    // The points start towards the counter only as the pop-up leaves. Clearing the member that
    // kept names makes the next bonus of that kind open a new pop-up.
    view.scheduleRemove(delay, scale * size(), leaveTime, labelTime, [self = Ref(this), kept](Vec3 from, float total) {
        self->spawnScoreDeltaEffect(total, from, ScoreDeltaStyle::FlyToScore);
        self->startCollecting(total);
        (*self).*kept = nullptr;
    });
}

// The gap shot's stands where others come: it leaves as the next one appears.
void MarbleTimerView::makeRoom(float delay)
{
    // Starting half of leaveTime early lets the two overlap: for a delay of 1 it begins to leave
    // at 0.8 and is gone at 1.2.
    if (gapShotView)
        scheduleRemove(*gapShotView, std::max(0.f, delay - leaveTime / 2), gapScaleMax, &MarbleTimerView::gapShotView);
}

// A bonus that comes while its kind still shows is added to it.
void MarbleTimerView::SpawnOrUpdate(Popup MarbleTimerView::*kept, const Words& words, const Booking& bonus,
                                    Vec3 startPos, bool moveDown)
{
    Popup& popup = this->*kept;
    const bool isUpdate = bool(popup);
    if (!isUpdate) {
        makeRoom(bonus.delay);
        popup = newPopup();
    }
    if (!popup) return;
    show(*popup, words, bonus.delta, isUpdate);
    if (isUpdate) { // it stays as it is until its turn comes
        // The capture copies the Ref, though popup is a reference here, so clearing the member
        // later does not empty the callback's own.
        popup->start(Anims::delay(bonus.delay, [self = Ref(this), popup] {
            popup->reappear(0, 0.5f, self->bonusScaleMax * self->size(), self->bonusScaleTime, self->bonusScaleMode);
        }));
    } else {
        placeEffect(popup->object());
        // Both ends lie on the same side of startPos. At board scale 0.8 the pop-up goes from 24
        // to 80 above it, or below it with moveDown.
        const Vec3 way(0, moveDown ? -size() : size(), 0), from = startPos + way * bonusMove.x,
                                                           to = startPos + way * bonusMove.y;
        popup->transform().setPosition(from);
        popup->appear(bonus.delay, labelInTime, 0, bonusScaleMax * size(), bonusScaleTime, bonusScaleMode);
        start(Anims::move(popup->transform(), from, to, bonusMoveTime, bonus.delay, bonusMoveMode));
    }
    scheduleRemove(*popup, bonus.delay + showTime, bonusScaleMax, kept);
}

float MarbleTimerView::SetScoreWithComboBonus(float newScore, int streak, bool moveDown)
{
    const auto bonus = book(newScore);
    if (!bonus) return 0;
    SpawnOrUpdate(&MarbleTimerView::comboBonusView,
                  {atOrLast(comboTextStrings, streak), "COMBO", atOrLast(comboTextColors, streak)}, *bonus,
                  board->position(), moveDown);
    return bonus->delay;
}

float MarbleTimerView::SetScoreWithStreakBonus(float newScore, Vec3 startPos)
{
    const auto bonus = book(newScore);
    if (!bonus) return 0;
    SpawnOrUpdate(&MarbleTimerView::streakBonusView, {"CHAIN", "BONUS", comboTextColors[chainColor]}, *bonus, startPos,
                  false);
    return bonus->delay;
}

float MarbleTimerView::SetScoreWithGapShot(float newScore, Vec3 startPos)
{
    const auto bonus = book(newScore);
    if (!bonus) return 0;
    // This must come before gapShotView is overwritten, for it sends off the pop-up that the
    // member still names.
    makeRoom(bonus->delay);
    BackgammonStreakView* view = newPopup();
    if (!view) return 0;
    show(*view, {"GAP SHOT", "BONUS", comboTextColors[gapShotColor], Colors::aquaRamp.deep}, bonus->delta, false);
    placeEffect(view->object());
    view->transform().setPosition(startPos);
    view->appear(bonus->delay, labelInTime, 0, gapScaleMax * size(), bonusScaleTime, bonusScaleMode);
    gapShotView = view;
    scheduleRemove(*view, bonus->delay + showTime, gapScaleMax, &MarbleTimerView::gapShotView);
    return bonus->delay;
}

void MarbleTimerView::SpawnStreakBokenEffect(Vec3 startPos)
{
    constexpr float leave = 0.2f;
    SceneObject* broken = pool().getInstance(chainBrokenTemplate);
    if (!broken) return;
    placeEffect(*broken);
    const float scale = bonusScaleMax * size();
    // The shrinking below starts only after showTime, so the full size is set now; an instance
    // used before may still be at scale 0.
    broken->transform().setLocalScale(scale);
    start(Anims::move(broken->transform(), startPos, startPos - Vec3(0, bonusMove.y * size(), 0), bonusMoveTime, 0,
                      bonusMoveMode));
    start(Anims::scale(broken->transform(), scale, 0, leave, showTime, Anims::Modes::EaseIn,
                       [broken = Ref(*broken)] { broken->setActive(false); }));
}

// This lets go of the pop-ups without stopping their routines, and leaves currentScore as it is.
// With nextBonusTime at 0 the next bonus comes without delay.
void MarbleTimerView::forgetBonuses()
{
    comboBonusView = streakBonusView = gapShotView = nullptr;
    nextBonusTime = 0;
}

// The stars of the path come faster than texts may follow each other.
void MarbleTimerView::animateDeltaEffectStaticSpring(SceneObject& go, Graphic* got, float, Vec3 fromPos)
{
    GameTimerView::animateDeltaEffectStaticSpring(go, got, 0, fromPos);
}
