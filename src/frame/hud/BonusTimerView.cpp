/*
 * Queues bonuses as pop-ups with booked starts and sends their points to the score as they leave.
 * showBonus() moves the true score at once, then either adds to a waiting pop-up of the same kind
 * or takes a new turn, which cuts the turn before it short. Each pop-up pays through the callback
 * set in scheduleRemove(); playEnds() pays what is left in one go, and takeBackBonus() cancels the
 * latest.
 */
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
    // The popup's own scale is left out, since it is being animated; `scale` brings in the final
    // one.
    const float width = title.preferredSize().x * title.transform().localScale().x * layer.worldScale().x;
    // Half the title with room for the spring: 160 wide at scale 0.75 gives 75. The limit to the
    // screen's width keeps the lower bound of the clamp from passing the upper one; a title that
    // is too wide ends up centred.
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
    // Each call books a turn, so call it once a pop-up. At 10 s with nothing booked it returns 0
    // and books up to 11; a call at 10.2 returns 0.8 and books up to 12.
    const float now = Time::scene(), start = std::max(now, nextBonusTime);
    nextBonusTime = start + minBonusTime;
    return start - now;
}

float BonusTimerView::showBonus(float newScore, const Bonus& bonus)
{
    // The points are the difference to the last true score, which is replaced in the same step:
    // from 100 to 150 gives 50.
    const float points = newScore - std::exchange(currentScore, newScore);
    const Turn& turn = spawnOrUpdateStreakEffect(points, bonus);
    latest = turn.popup;
    return std::max(turn.start - Time::scene(), 0.f);
}

BonusTimerView::Turn& BonusTimerView::spawnOrUpdateStreakEffect(float points, const Bonus& bonus)
{
    // Paid or hidden turns go first, so that no bonus is added to a pop-up that has already handed
    // over its total. It also has to come before a reference into the vector is taken.
    std::erase_if(turns, [](const Turn& turn) { return !turn.popup || !turn.popup->isWaiting(); });
    const auto same = std::ranges::find(turns, bonus.kind, &Turn::kind);
    const bool isViewUpdate = bonus.kind != 0 && same != turns.end();
    Turn& turn = isViewUpdate ? *same : takeTurn(bonus.kind);
    turn.scale = bonus.scale * bonusScaleMax;
    turn.popup->show(points, bonus.title, bonus.subtitle, bonus.color, Colors::lighter(bonus.color, 2), isViewUpdate);
    // The label for the points is optional in the popup itself but required here, as its object
    // carries the plate.
    turn.popup->valueLabel->object().need<engine::Image>().color = bonus.plate;
    animateEffect(turn, bonus, isViewUpdate);
    scheduleRemove(turn);
    return turn;
}

BonusTimerView::Turn& BonusTimerView::takeTurn(std::uint64_t kind)
{
    const float start = Time::scene() + getBonusDelayTime();
    if (!turns.empty()) {
        // The turn before learns when it must be gone and is scheduled again, which replaces its
        // longer stay.
        turns.back().end = start;
        scheduleRemove(turns.back());
    }
    auto& popup = pool().getInstance(bonusTemplateText)->need<BackgammonStreakView>();
    // A reused popup may still have routines from its last turn, which would work against the new
    // ones.
    popup.stopRoutines();
    placeEffect(popup.object());
    return turns.emplace_back(Turn{.popup = popup, .kind = kind, .start = start});
}

void BonusTimerView::animateEffect(Turn& turn, const Bonus& bonus, bool isViewUpdate)
{
    // A pop-up that is updated while it still waits gets no new growth: the one from its first
    // appear() is still to come.
    const float delay = std::max(turn.start - Time::scene(), 0.f);
    DeviceMonitor::highFPS(delay + stayTime);
    if (!isViewUpdate)
        turn.popup->appear(delay, labelInTime, 0, turn.scale, bonusScaleTime, bonusScaleMode);
    else if (delay <= 0)
        turn.popup->reappear(0, 0.5f, turn.scale, bonusScaleTime, bonusScaleMode);
    rise(turn, bonus, isViewUpdate, delay);
}

// One that is up already goes on from its height; only a longer title may need another place.
void BonusTimerView::rise(Turn& turn, const Bonus& bonus, bool isViewUpdate, float delay)
{
    const Vec3 way(0, bonus.rise, 0);
    BackgammonStreakView& popup = *turn.popup;
    if (isViewUpdate)
        turn.rising.stop();
    else
        turn.restPlace = bonus.place + way * bonusMove.y;
    turn.restPlace = keptInSight(turn.restPlace, popup, turn.scale);
    // With the default move and a rise of 1, a bonus at height 200 starts at 230 and comes to rest
    // at 300.
    Vec3 from = turn.restPlace - way * (bonusMove.y - bonusMove.x);
    if (isViewUpdate && delay <= 0) from.y = popup.transform().position().y;
    turn.rising =
        popup.start(Anims::move(popup.transform(), from, turn.restPlace, bonusMoveTime, delay, bonusMoveMode));
}

// It leaves in time for the next one, and is paid then.
void BonusTimerView::scheduleRemove(const Turn& turn)
{
    const float now = Time::scene();
    const bool isFollowed = turn.end > 0;
    // With a start at 10 and the next one at 11, it leaves at 10.85 and shrinks for 0.15 s. The
    // last in line stays until 11.5, and an update while it is up gives it another 1.5 s from now.
    const float end = isFollowed ? turn.end - hurryTime : std::max(turn.start, now) + stayTime;
    turn.popup->scheduleRemove(std::max(end - now, 0.f), turn.scale, isFollowed ? hurryTime : leaveTime, labelOutTime,
                               [self = Ref(this)](Vec3 place, float points) {
                                   // The HUD may be gone by then. Without a gain nothing flies and
                                   // the counter stays.
                                   if (!self || points <= 0) return;
                                   self->spawnScoreDeltaEffect(points, place, ScoreDeltaStyle::FlyToScore);
                                   self->startCollecting(points);
                               });
}

// The one that is up takes the points of all that still wait along.
void BonusTimerView::playEnds()
{
    BackgammonStreakView* first = nullptr;
    // The list is emptied at once. Turns are kept in the order of their starts, so the first one
    // found waiting is the earliest.
    for (const Turn& turn : std::exchange(turns, {})) {
        if (!turn.popup || !turn.popup->isWaiting()) continue;
        if (!first) {
            first = turn.popup.get();
            continue;
        }
        first->scoreValue += turn.popup->scoreValue;
        // Hidden pop-ups no longer wait, so their points are paid only through the first.
        turn.popup->object().setActive(false);
    }
    // Only after the loop, when the sum is complete.
    if (first) first->removeNow();
    // The next bonus then appears without waiting for turns booked before the end.
    nextBonusTime = 0;
}

void BonusTimerView::takeBackBonus()
{
    if (!latest || !latest->isWaiting()) return;
    // Takes back all that the pop-up has gathered, including earlier bonuses of its kind. Once it
    // is paid, nothing is taken back.
    currentScore -= latest->scoreValue;
    latest->object().setActive(false);
}
