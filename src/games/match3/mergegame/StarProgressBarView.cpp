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

float approach(float from, float to, float step)
{
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

// Shares of the bar add up with small errors: they must not cost a star.
int starsAt(float fill)
{
    constexpr float tolerance = 0.0001f;
    return int(std::ranges::count_if(StarProgressBarView::StarOffsets,
                                     [fill](float star) { return fill + tolerance >= star; }));
}

} // namespace

void StarProgressBarView::Reset()
{
    stopRoutines();
    for (const auto& star : Stars) star->reset();
    activated = collected = 0;
    TargetFillPercent = TargetFillPercentCurrent = FillPercent = 0;
    SparkleImage->color.a = TargetBarFillImage->color.a = 0;
    SparkleSystem->setEmitting(false);
    isMoving = false;
    placeFill();
}

engine::Vec2 StarProgressBarView::at(float share) const { return rect().rect().size() * engine::Vec2(share, 0.56f); }

int StarProgressBarView::GetActiveStarCount() const { return starsAt(TargetFillPercent); }

void StarProgressBarView::update()
{
    constexpr float speed = 1.5f; // bars a second
    TargetFillPercentCurrent = approach(TargetFillPercentCurrent, TargetFillPercent, Time::delta() * speed);
    TargetBarFill->setWidth(rect().width() * std::min(1.f, TargetFillPercentCurrent));
    lightStars();
    if (FillPercent != TargetFillPercent)
        moveFill();
    else if (isMoving)
        rest();
}

void StarProgressBarView::lightStars()
{
    const Sound sounds[] = {AudioModel->collectStar1, AudioModel->collectStar2, AudioModel->collectStar3};
    for (; activated < starsAt(TargetFillPercentCurrent); activated++)
        Stars[std::size_t(activated)]->trigger("ActivateTrigger");
    for (; collected < starsAt(FillPercent); collected++) {
        Stars[std::size_t(collected)]->trigger("CollectTrigger");
        start(HapticTrigger());
        AudioModel->Play(sounds[collected]);
    }
}

engine::Routine StarProgressBarView::HapticTrigger()
{
    constexpr float delay = 0.5f;
    co_await engine::seconds(delay);
    AudioModel::TriggerImpact(AudioModel::Impact::Medium);
}

// What is earned meanwhile doesn't make it wait again.
void StarProgressBarView::moveFill()
{
    constexpr float speed = 0.5f; // bars a second
    if (!isMoving) beginToMove();
    if (fillDelay > 0) {
        fillDelay -= Time::delta();
        return;
    }
    SparkleSystem->setEmitting(true);
    FillPercent = approach(FillPercent, TargetFillPercent, Time::delta() * speed);
    if (FillPercent == TargetFillPercent) SparkleSystem->setEmitting(false);
    placeFill();
}

void StarProgressBarView::beginToMove()
{
    constexpr float fadeTime = 0.3f, sparkleTime = 0.1f, delay = 1.5f;
    isMoving = true;
    fillDelay = delay;
    start(Anims::fadeIn(Ref<engine::Graphic>(TargetBarFillImage), fadeTime));
    start(Anims::fadeIn(Ref<engine::Graphic>(SparkleImage), sparkleTime, fillDelay));
}

void StarProgressBarView::rest()
{
    constexpr float fadeTime = 0.2f;
    isMoving = false;
    TargetBarFillImage->color.a = 0;
    start(Anims::fadeOut(Ref<engine::Graphic>(SparkleImage), fadeTime, 0, Modes::EaseOut));
}

// What is earned beyond the bar counts, but shows no more.
void StarProgressBarView::placeFill()
{
    constexpr float leastHeight = 25, moreHeight = 25;
    const float shown = std::min(1.f, FillPercent);
    BarFill->setWidth(rect().width() * shown);
    engine::RectTransform& sparkle = SparkleImage->rect();
    sparkle.setAnchoredPosition(at(shown));
    sparkle.setHeight(leastHeight + moreHeight * shown);
}

void StarProgressBarView::describe(engine::Description& values) const
{
    values("stars", GetActiveStarCount());
    values("earned", TargetFillPercent);
    values("shown", FillPercent);
}
