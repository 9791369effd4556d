#include "frame/hud/BonusTimerView.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Ref;
using engine::Time;

namespace {

constexpr float stayTime = 1.5f, leaveTime = 0.4f, labelInTime = 0.25f, labelOutTime = 0.15f;
constexpr float hurryTime = 0.15f; // in which one leaves that another one waits for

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
    pool().prepare(bonusTemplateText, 2);
}

float BonusTimerView::showBonus(float newScore, const Bonus& bonus)
{
    const float points = newScore - std::exchange(currentScore, newScore);
    const bool isUpdate = unpaid > 0 && bonus.kind != 0 && bonus.kind == latestKind;
    const float delay = isUpdate ? std::max(startTime - Time::scene(), 0.f) : makeRoom();
    if (!isUpdate) {
        latest = pool().getInstance(bonusTemplateText)->need<BackgammonStreakView>();
        latest->stopRoutines();
        placeEffect(latest->object());
    }
    unpaid += points;
    latestKind = bonus.kind;
    goneTime = Time::scene() + delay + stayTime + leaveTime;

    latest->show(points, bonus.title, bonus.subtitle, bonus.color, Colors::lighter(bonus.color, 2), isUpdate);
    latest->valueLabel->object().need<engine::Image>().color = bonus.plate;
    DeviceMonitor::highFPS(delay + stayTime);
    latestScale = bonus.scale * bonusScaleMax;
    if (!isUpdate)
        latest->appear(delay, labelInTime, 0, latestScale, bonusScaleTime, bonusScaleMode);
    else if (delay <= 0)
        latest->reappear(0, 0.5f, latestScale, bonusScaleTime, bonusScaleMode);
    rise(bonus, delay, isUpdate);
    latest->scheduleRemove(delay + stayTime, latestScale, leaveTime, labelOutTime, [self = Ref(this)](Vec3, float) {
        if (self) self->pay();
    });
    return delay;
}

// One that is up already goes on from its height; only a longer title may need another place.
void BonusTimerView::rise(const Bonus& bonus, float delay, bool isUpdate)
{
    const Vec3 way(0, bonus.rise, 0);
    if (isUpdate)
        rising.stop();
    else
        restPlace = bonus.place + way * bonusMove.y;
    restPlace = keptInSight(restPlace, *latest, latestScale);
    Vec3 from = restPlace - way * (bonusMove.y - bonusMove.x);
    if (isUpdate && delay <= 0) from.y = latest->transform().position().y;
    rising = latest->start(Anims::move(latest->transform(), from, restPlace, bonusMoveTime, delay, bonusMoveMode));
}

// The seconds until the next one may appear. One that nobody has seen yet leaves it its turn.
float BonusTimerView::makeRoom()
{
    const float now = Time::scene();
    if (now >= startTime)
        startTime = latest && latest->isWaiting() ? std::max(startTime + minBonusTime, now + hurryTime)
                                                  : std::max(now, goneTime);
    clearBy(startTime);
    return startTime - now;
}

// The latest one is paid at once, and has gone by then.
void BonusTimerView::clearBy(float time)
{
    pay();
    if (!latest || !latest->isWaiting()) return;
    latest->valueLabel->object().setActive(false); // it has taken off
    latest->scheduleRemove(time - hurryTime - Time::scene(), latestScale, hurryTime, hurryTime, {});
}

void BonusTimerView::playEnds() { clearBy(0); }

void BonusTimerView::pay()
{
    const float points = std::exchange(unpaid, 0.f);
    if (points <= 0) return;
    spawnScoreDeltaEffect(points, latest->getLabelPosition(), ScoreDeltaStyle::FlyToScore);
    startCollecting(points);
}

void BonusTimerView::takeBackBonus()
{
    if (unpaid <= 0) return;
    currentScore -= std::exchange(unpaid, 0.f);
    latest->object().setActive(false);
}
