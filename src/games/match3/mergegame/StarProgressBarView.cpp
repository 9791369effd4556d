/*
 * Runs the bar from one number, TargetFillPercent, which others raise as points are earned. In
 * each update() the pale fill moves towards it at once, while the golden one waits for a delay and
 * then follows more slowly. Each star reacts twice: it is activated when the pale fill reaches it
 * and collected when the golden one does. isEqualLastFrame tells a resting bar from a moving one,
 * so that the delay and the fades start once per move.
 */
#include "games/match3/mergegame/StarProgressBarView.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>

using engine::Ref;
using engine::Time;
using Modes = Anims::Modes;

namespace {

// Ends exactly on `to` instead of stepping past it, which the test for equality in update() relies
// on: 0.2 towards 0.25 by 0.1 gives 0.25.
float approach(float from, float to, float step)
{
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

} // namespace

void StarProgressBarView::started()
{
    barWidth = rect().width();
    barHeight = rect().height();
    Reset();
}

void StarProgressBarView::Reset()
{
    // Comes first, or a running fade would write over the alphas set below.
    stopRoutines();
    for (const auto& star : Stars) star->reset();
    // lightStars() indexes both lists by star, so a change to Stars needs a Reset() before the
    // next update.
    isCollected.assign(Stars.size(), false);
    isActivated.assign(Stars.size(), false);
    TargetFillPercent = TargetFillPercentCurrent = FillPercent = 0;
    SparkleImage->color.a = TargetBarFillImage->color.a = 0;
    SparkleSystem->setEmitting(false);
    isEqualLastFrame = true;
    placeFill();
}

engine::Vec2 StarProgressBarView::at(float share) const { return {barWidth * share, barHeight * BarCurve.at(share)}; }

void StarProgressBarView::UpdateStarPositions()
{
    // Needs the size that started() reads, and an offset for each star, as at() throws without
    // one.
    for (std::size_t i = 0; i < Stars.size(); i++) Stars[i]->rect().setAnchoredPosition(at(StarOffsets.at(i)));
}

// Shares of the bar add up with small errors: they must not cost a star.
bool StarProgressBarView::reaches(float fill, std::size_t star) const
{
    constexpr float tolerance = 0.0001f;
    // An empty bar reaches nothing, not even a star at 0. A fill of 0.64995 does reach 0.65.
    return fill > 0 && fill + tolerance >= StarOffsets.at(star);
}

int StarProgressBarView::GetActiveStarCount() const
{
    int count = 0;
    for (std::size_t i = 0; i < Stars.size(); i++) count += reaches(TargetFillPercent, i);
    return count;
}

void StarProgressBarView::update()
{
    TargetFillPercentCurrent =
        approach(TargetFillPercentCurrent, TargetFillPercent, Time::delta() * TargetFillSpeedScale);
    TargetBarFill->setWidth(barWidth * std::min(1.f, TargetFillPercentCurrent));
    lightStars();
    if (FillPercent != TargetFillPercent)
        moveFill();
    else if (!isEqualLastFrame)
        rest();
}

void StarProgressBarView::lightStars()
{
    const Sound sounds[] = {AudioModel->collectStar1, AudioModel->collectStar2, AudioModel->collectStar3};
    for (std::size_t i = 0; i < Stars.size(); i++) {
        if (!isActivated[i] && reaches(TargetFillPercentCurrent, i)) {
            isActivated[i] = true;
            Stars[i]->trigger("ActivateTrigger");
        }
        // The flag keeps a star from being collected again in every later frame.
        if (isCollected[i] || !reaches(FillPercent, i)) continue;
        isCollected[i] = true;
        Stars[i]->trigger("CollectTrigger");
        start(HapticTrigger());
        // A star beyond the third lights without a sound.
        if (i < std::size(sounds)) AudioModel->Play(sounds[i]);
    }
}

engine::Routine StarProgressBarView::HapticTrigger()
{
    co_await engine::seconds(StarHapticDelaySeconds);
    AudioModel::TriggerImpact(AudioModel::Impact::Medium);
}

// What is earned meanwhile doesn't make it wait again.
void StarProgressBarView::moveFill()
{
    if (isEqualLastFrame) beginToMove();
    if (fillDelay > 0) {
        fillDelay -= Time::delta();
        return;
    }
    SparkleSystem->setEmitting(true);
    FillPercent = approach(FillPercent, TargetFillPercent, Time::delta() * FillSpeedScale);
    // Ends the sparks in the step that arrives, since the next update no longer comes here.
    if (FillPercent == TargetFillPercent) SparkleSystem->setEmitting(false);
    placeFill();
}

void StarProgressBarView::beginToMove()
{
    constexpr float fadeTime = 0.3f, sparkleTime = 0.1f;
    isEqualLastFrame = false;
    fillDelay = RefillDelaySeconds;
    start(Anims::fadeIn(Ref<engine::Graphic>(TargetBarFillImage), fadeTime));
    // fillDelay, set above, holds the sparkle back until the golden fill sets off.
    start(Anims::fadeIn(Ref<engine::Graphic>(SparkleImage), sparkleTime, fillDelay));
}

void StarProgressBarView::rest()
{
    constexpr float fadeTime = 0.2f;
    isEqualLastFrame = true;
    TargetBarFillImage->color.a = 0;
    start(Anims::fadeOut(Ref<engine::Graphic>(SparkleImage), fadeTime, 0, Modes::EaseOut));
}

// What is earned beyond the bar counts, but shows no more.
void StarProgressBarView::placeFill()
{
    constexpr float leastHeight = 25, moreHeight = 25;
    const float shown = std::min(1.f, FillPercent);
    BarFill->setWidth(barWidth * shown);
    engine::RectTransform& sparkle = SparkleImage->rect();
    sparkle.setAnchoredPosition(at(shown));
    // 25 high at the start of the bar, 50 at its end.
    sparkle.setHeight(leastHeight + moreHeight * shown);
}

void StarProgressBarView::describe(engine::Description& values) const
{
    values("stars", GetActiveStarCount());
    values("earned", TargetFillPercent);
    values("shown", FillPercent);
}
