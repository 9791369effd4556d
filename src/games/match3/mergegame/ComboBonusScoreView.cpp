/*
 * Queues the combos of taps as turns and shows them one after another in a single popup.
 * SetScoreWithComboBonus adds steps to the turn at the back and FadeOut closes it, while one
 * routine, showTurns, counts up, pays and drops the turn at the front; often both are the same
 * turn. A queue with something in it also means that this routine runs, so the two must be stopped
 * and emptied together. A payment leaves its turn when it is made, so that payAll can come before
 * the routine does.
 */
#include "games/match3/mergegame/ComboBonusScoreView.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>
#include <fmt/format.h>

using engine::frame;
using engine::Routine;
using engine::Time;
using Modes = Anims::Modes;

namespace {

constexpr float grownWidth = 207; // with the highest bonus
constexpr auto FLAVOR_FORMAT_STRING = "{0}<size=-20>x</size>";

} // namespace

void ComboBonusScoreView::SetScoreWithComboBonus(float bonus, int comboLength, Payment onDone)
{
    const bool isFirst = turns.empty();
    // Only the step that opens a turn hands over its onDone; those of later steps are dropped.
    if (isFirst || turns.back().isOver) turns.push_back({.place = StartPos, .onDone = std::move(onDone)});
    turns.back().steps.push_back({comboLength, bonus});
    // The routine already runs for an earlier turn and will come to this one. A second routine
    // would pop the same queue.
    if (!isFirst) return;
    object().setActive(true);
    start(showTurns());
}

void ComboBonusScoreView::FadeOut()
{
    // Every change of the round's state calls this, so a closed turn must keep its first overTime.
    if (turns.empty() || turns.back().isOver) return;
    turns.back().isOver = true;
    turns.back().overTime = Time::scene();
}

void ComboBonusScoreView::pay(Turn& turn)
{
    // The exchange empties onDone before the call, so a second pay does nothing. Steps carry the
    // whole bonus so far: after 10, 25 and 45 the turn pays 45, not 80.
    if (const Payment payment = std::exchange(turn.onDone, nullptr))
        payment(transform().position(), turn.steps.back().deltaPoints);
}

void ComboBonusScoreView::payAll()
{
    for (Turn& turn : turns) pay(turn);
}

float ComboBonusScoreView::unpaid() const
{
    float sum = 0;
    for (const Turn& turn : turns)
        if (turn.onDone) sum += turn.steps.back().deltaPoints;
    return sum;
}

void ComboBonusScoreView::restart()
{
    // Stop first: the routines hold a reference to the front turn, which clear() destroys. Open
    // bonuses are dropped unpaid.
    stopRoutines();
    turns.clear();
    isBelowBanner = false;
    object().setActive(false);
}

// ---- how it shows

Routine ComboBonusScoreView::showTurns()
{
    constexpr float readTime = 0.8f, paidTime = 0.3f, fadeTime = 0.2f;
    for (; !turns.empty(); turns.pop_front()) {
        // The reference survives the waits below, because a deque's push_back leaves its elements
        // where they are.
        Turn& turn = turns.front();
        appear(turn);
        co_await DoSequential(turn);
        // Counted from the closing, not from the last step shown: closed at 10.0 s, the turn stays
        // until 10.8 s even if its last step came at 10.5 s.
        co_await rest(turn.overTime + readTime);
        pay(turn);
        co_await rest(Time::scene() + paidTime);
        co_await Anims::fadeOut(engine::Ref(object()), fadeTime, 0, Modes::Linear);
    }
    object().setActive(false);
}

// Not at all if the next turn waits.
Routine ComboBonusScoreView::rest(float until)
{
    while (turns.size() == 1 && Time::scene() < until) co_await frame();
}

void ComboBonusScoreView::makeRoomForBanner()
{
    constexpr float time = 0.25f;
    isBelowBanner = true;
    if (turns.empty()) return;
    const Vec3 from = transform().localPosition();
    // From -50 with a limit of -140 it moves down by 90; from -200 it stays. The old motion must
    // stop, as it writes the same position.
    const float down = std::max(rect().anchoredPosition().y - highestAtEnd, 0.f);
    motion.stop();
    motion = start(Anims::localMove(transform(), from, from - Vec3(0, down, 0), time, 0, Modes::EaseOut));
}

// Step by step, a long backlog one a frame.
Routine ComboBonusScoreView::DoSequential(Turn& turn)
{
    constexpr std::size_t longBacklog = 5;
    constexpr float stepTime = 0.1f;
    while (!turn.isOver || turn.shown < turn.steps.size()) {
        co_await frame();
        if (turn.shown == turn.steps.size()) continue;
        // With seven steps waiting, three go by in successive frames, and the last four take a
        // further 0.1 s each.
        if (turn.steps.size() - turn.shown < longBacklog) co_await engine::seconds(stepTime);
        show(turn.steps[turn.shown++]);
    }
}

void ComboBonusScoreView::appear(Turn& turn)
{
    constexpr float fadeTime = 0.2f, growTime = 0.6f, riseTime = 1.2f, rise = 30;
    for (engine::RoutineHandle* last : {&growth, &motion}) last->stop();
    deltaPoints = 0;
    targetScale = 1;
    pointsPlate->setActive(false);
    // A turn has its first step from the moment it is queued, so there is one to show. This comes
    // before the scaling starts because show() may stop the growth.
    show(turn.steps[turn.shown++]);

    engine::RectTransform& own = rect();
    own.setPosition(turn.place);
    const engine::Vec2 tap = own.anchoredPosition();
    const float most = (own.parent()->object().rect().width() - grownWidth) / 2;
    // In a parent 747 wide, most is 270: a tap at 200 gives 95, one at 300 gives 160 instead of
    // 195. The parent must be at least grownWidth + room wide, or the bounds of the clamp cross.
    const float x = std::clamp(std::abs(tap.x) - beside, -most, most - room); // as if the tap were on the right
    own.setAnchoredPosition({tap.x > 0 ? x : -x, std::min(tap.y, (isBelowBanner ? highestAtEnd : highest) - rise)});
    const Vec3 from = own.localPosition();
    motion = start(Anims::localMove(own, from, from + Vec3(0, rise, 0), riseTime, 0, Modes::EaseOut));
    growth = start(Anims::scale(own, 0.2f, 1, growTime, 0, Modes::Spring));
    start(Anims::fadeIn(engine::Ref(object()), fadeTime, 0, Modes::Linear));
}

engine::Vec3 ComboBonusScoreView::freePlace(Vec3 place) const
{
    constexpr int lines = 4; // the first text is gone when the fifth comes
    constexpr float lineHeight = 44, top = 30;
    if (turns.empty()) return place;
    const float unit = transform().parent()->worldScale().x, side = turns.front().place.x > 0 ? 1 : -1;
    Vec3 line = transform().position() + unit * Vec3(side * (grownWidth + room) / 2, top, 0);
    // The lines lie 30 above the popup's middle, then at -14, -58 and -102. The last is used
    // without a check, so a text always gets a place.
    for (int i = 1; i < lines && isTaken(line, unit * lineHeight); i++) line.y -= unit * lineHeight;
    return line;
}

// Also by what the last taps have brought: it still rises beside a combo that stood elsewhere.
bool ComboBonusScoreView::isTaken(Vec3 line, float height) const
{
    return std::ranges::any_of(points->object().children(), [&](const auto& text) {
        return text->isActive() && std::abs(text->transform().position().y - line.y) < height;
    });
}

void ComboBonusScoreView::show(const ComboScore& step)
{
    FlavorLabel->text = fmt::format(FLAVOR_FORMAT_STRING, step.index);
    UpdateGradents(step.index);
    if (step.deltaPoints == deltaPoints) return;
    deltaPoints = step.deltaPoints;
    pointsPlate->setActive(true);
    PointsLabel->text = fmt::format("+{0}", int(deltaPoints));
    if (PointsLabelShadow) PointsLabelShadow->text = PointsLabel->text;
    growth.stop();
    // Each new bonus makes the popup a tenth larger: 1.1, 1.2 and so on. An equal bonus has
    // returned above and changes only length and colours.
    targetScale += 0.1f;
    transform().setLocalScale(targetScale);
}

void ComboBonusScoreView::UpdateGradents(int comboLength)
{
    // The tiers must be sorted by ComboLength, as the loop stops at the first longer one. With
    // tiers at 3 and 6, length 3 plays the first sound, 4 takes the first colours, 6 plays the
    // second sound, and 7 takes the second colours over the first.
    for (const Tier& tier : tiers) {
        if (tier.ComboLength > comboLength) break;
        if (tier.ComboLength == comboLength) {
            engine::Log::info("Playing sound {0}", &tier - tiers.data());
            audioModel->Play(tier.sound);
            break;
        }
        ComboBannerImage->color = tier.MainColor;
        FlavorLabel->corners = {tier.MainColor, tier.SecondaryColor, tier.SecondaryColor, tier.MainColor};
        PointsLabel->corners = {tier.SecondaryColor, PointsLabelTopColor, PointsLabelTopColor, tier.SecondaryColor};
    }
}

void ComboBonusScoreView::describe(engine::Description& values) const
{
    values("isVisible", isVisible());
    values("waiting", int(turns.size()));
}
