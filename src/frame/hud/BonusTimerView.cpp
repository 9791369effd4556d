#include "frame/hud/BonusTimerView.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Ref;
using engine::Time;

namespace {

constexpr float stayTime = 1.5f, leaveTime = 0.4f, labelInTime = 0.25f, labelOutTime = 0.15f;
constexpr float hurryTime = 0.15f; // in which one leaves when the next one appears

// The place, moved aside as far as the title needs to lie on the screen, also while it springs.
engine::Vec3 keptInSight(engine::Vec3 place, const BackgammonStreakView& popup, float scale)
{
    constexpr float spring = 1.25f;
    const engine::Transform& layer = *popup.transform().parent();
    const engine::Rect screen = layer.object().rect().worldRect();
    const engine::Label& title = *popup.streakLabel;
    const float width = title.preferredSize().x * title.transform().localScale().x * layer.worldScale().x;
    const float reach = std::min(spring * scale * width, screen.width) / 2;
    place.x = std::clamp(place.x, screen.x + reach, screen.xMax() - reach);
    return place;
}

} // namespace

void BonusTimerView::warmup()
{
    GameTimerView::warmup();
    pool().prepare(bonusTemplateText, 4);
}

float BonusTimerView::getBonusDelayTime()
{
    const float now = Time::scene(), start = std::max(now, nextBonusTime);
    nextBonusTime = start + minBonusTime;
    return start - now;
}

float BonusTimerView::showBonus(float newScore, const Bonus& bonus)
{
    const float points = newScore - std::exchange(currentScore, newScore);
    const bool isViewUpdate = latest && latest->isWaiting() && bonus.kind != 0 && bonus.kind == latestKind;
    const float delay = isViewUpdate ? std::max(startTime - Time::scene(), 0.f) : getBonusDelayTime();
    if (!isViewUpdate) {
        makeRoom(delay);
        latest = pool().getInstance(bonusTemplateText)->need<BackgammonStreakView>();
        latest->stopRoutines();
        placeEffect(latest->object());
        std::erase_if(popups, [](const auto& popup) { return !popup || !popup->isWaiting(); });
        popups.push_back(latest);
        startTime = Time::scene() + delay;
    }
    latestKind = bonus.kind;
    latestScale = bonus.scale * bonusScaleMax;
    latest->show(points, bonus.title, bonus.subtitle, bonus.color, Colors::lighter(bonus.color, 2), isViewUpdate);
    latest->valueLabel->object().need<engine::Image>().color = bonus.plate;
    animateEffect(bonus, isViewUpdate, delay);
    scheduleRemove(delay + stayTime, leaveTime);
    return delay;
}

void BonusTimerView::animateEffect(const Bonus& bonus, bool isViewUpdate, float delay)
{
    DeviceMonitor::highFPS(delay + stayTime);
    if (!isViewUpdate)
        latest->appear(delay, labelInTime, 0, latestScale, bonusScaleTime, bonusScaleMode);
    else if (delay <= 0)
        latest->reappear(0, 0.5f, latestScale, bonusScaleTime, bonusScaleMode);
    rise(bonus, isViewUpdate, delay);
}

// One that is up already goes on from its height; only a longer title may need another place.
void BonusTimerView::rise(const Bonus& bonus, bool isViewUpdate, float delay)
{
    const Vec3 way(0, bonus.rise, 0);
    if (isViewUpdate)
        rising.stop();
    else
        restPlace = bonus.place + way * bonusMove.y;
    restPlace = keptInSight(restPlace, *latest, latestScale);
    Vec3 from = restPlace - way * (bonusMove.y - bonusMove.x);
    if (isViewUpdate && delay <= 0) from.y = latest->transform().position().y;
    rising = latest->start(Anims::move(latest->transform(), from, restPlace, bonusMoveTime, delay, bonusMoveMode));
}

void BonusTimerView::makeRoom(float delay)
{
    if (latest && latest->isWaiting()) scheduleRemove(std::max(delay - hurryTime, 0.f), hurryTime);
}

// Of the latest one, which is paid as it leaves.
void BonusTimerView::scheduleRemove(float delay, float scaleOutTime)
{
    latest->scheduleRemove(delay, latestScale, scaleOutTime, labelOutTime,
                           [self = Ref(this)](Vec3 place, float points) {
                               if (!self || points <= 0) return;
                               self->spawnScoreDeltaEffect(points, place, ScoreDeltaStyle::FlyToScore);
                               self->startCollecting(points);
                           });
}

void BonusTimerView::playEnds()
{
    for (const auto& popup : std::exchange(popups, {}))
        if (popup && popup->isWaiting()) popup->removeNow();
    nextBonusTime = 0;
}

void BonusTimerView::takeBackBonus()
{
    if (!latest || !latest->isWaiting()) return;
    currentScore -= latest->scoreValue;
    latest->object().setActive(false);
}
