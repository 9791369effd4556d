/*
 * Paints a piece from the colour block that setColors() keeps, so that call has to come first. The
 * look of the path goes through setColorHighlight(), which mixes colours from a closed mark and a
 * brightness from 0 to 1. setClosed() sets the mark and starts a routine that feeds in a new
 * brightness each frame until highlightActive is cleared. The two channels have their own marks
 * and times but share one tile, whose colour the last call decides.
 */
#include "games/pipe/board/PipeTints.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"

using namespace engine;
using Modes = Anims::Modes;

static void tint(const PipeTints::Channel& run, Color empty, Color water)
{
    for (const auto& image : run.emptyImages) image->color = empty;
    for (const auto& image : run.fillImages) image->color = water;
}

void PipeTints::setColors(const ColorBlock& block)
{
    colorBlock = block;
    imageBG->color = block.shapeBG;
    if (textLabel) textLabel->color = block.goalText;
    if (delayImage) delayImage->color = block.shapeFill;
    for (const Channel* run : {&primary, &secondary}) tint(*run, block.shapeEmpty, block.shapeFill);
}

void PipeTints::setInitialColor()
{
    // A later repaint of the tile overwrites this alpha too, so it has to follow setColors().
    if (isEnd(shapeType)) imageBG->color.a = 0.5f;
}

void PipeTints::setDoneColors()
{
    if (textLabel) textLabel->color = colorBlock->goalText;
    imageBG->color = colorBlock->shapeBGDone;
    for (const Channel* run : {&primary, &secondary}) tint(*run, colorBlock->shapeDoneEmpty, colorBlock->shapeDone);
}

void PipeTints::setColorHighlight(bool closed, float pct, bool setPrimary, bool setSecondary)
{
    if (!colorBlock) return;
    const ColorBlock& block = *colorBlock;
    const bool isFront = primary.highlightFront || secondary.highlightFront;
    // While a light is still coming up, a dry tile starts from its open colour; the closed one is
    // its base only after the peak.
    const Color rest = isFilling() ? block.shapeBGFill : !closed || isFront ? block.shapeBG : block.shapeBGClosed;
    imageBG->color = closed ? lerp(rest, block.shapeBGFill, pct) : rest;
    const Color fill = lerp(block.shapeFill, Colors::lighter(block.shapeFill, 2), pct);
    for (const bool isPrimary : {true, false}) {
        if (!(isPrimary ? setPrimary : setSecondary)) continue;
        const Channel& run = channel(isPrimary);
        const Color empty = closed && !run.highlightFront ? block.shapeEmptyClosed : block.shapeEmpty;
        tint(run, lerp(empty, block.shapeFill, pct), fill);
    }
}

void PipeTints::clearColorHighlight()
{
    for (Channel* run : {&primary, &secondary}) {
        run->highlightActive = false;
        run->highlightStart = 0, run->highlightEnd = 1;
    }
    setColorHighlight(false, 0, true, true);
}

void PipeTints::stopColorAnimation()
{
    // Both channels are cleared before the first repaint, because the tile's colour depends on
    // highlightFront of either.
    for (Channel* run : {&primary, &secondary}) run->highlightActive = run->highlightFront = false;
    setColorHighlight(primary.pathClosed, 0, true, false);
    setColorHighlight(secondary.pathClosed, 0, false, true);
}

void PipeTints::setOpen()
{
    for (Channel* run : {&primary, &secondary}) run->pathClosed = run->highlightFront = false;
    clearColorHighlight();
}

void PipeTints::setClosed(bool isPrimary, float duration, float delay)
{
    Channel& run = channel(isPrimary);
    run.pathClosed = true;
    // At scene time 10, a delay of 0.5 and a duration of 1 let the light run from 10.5 to 11.5. A
    // light already under way just takes the new times; no second routine starts.
    run.highlightStart = Time::scene() + delay;
    run.highlightEnd = run.highlightStart + duration;
    if (!run.highlightActive) start(animateHighlight(isPrimary));
}

Routine PipeTints::animateHighlight(bool isPrimary)
{
    Channel& run = channel(isPrimary);
    for (run.highlightActive = run.highlightFront = true; run.highlightActive; co_await frame()) {
        const float now = Time::scene();
        // Tested before the percentage is worked out, so that a duration of 0 doesn't lead to 0 /
        // 0.
        const bool isOver = now >= run.highlightEnd;
        const float pct = isOver ? 0 : getHighlightPercent(now, run.highlightStart, run.highlightEnd);
        // At full brightness the open and the closed base colour both mix to the same result, so
        // changing from one to the other here doesn't show.
        if (isOver || pct >= 1) run.highlightFront = false;
        if (isOver) run.highlightActive = false;
        setColorHighlight(run.pathClosed, pct, isPrimary, !isPrimary);
    }
}

float PipeTints::getHighlightPercent(float now, float timeStart, float timeEnd)
{
    constexpr float rise = 0.2f, hold = 0.6f;
    // Over two seconds the light is up after 0.4, holds until 1.2 and is gone at 2. At t = 0.8 the
    // fall gives (1 - 0.8) / 0.4 = 0.5 before easing.
    const float t = clamp01((now - timeStart) / (timeEnd - timeStart));
    if (t < rise) return Anims::getPct(t / rise, 1, Modes::EaseOut);
    return t < hold ? 1 : Anims::getPct((1 - t) / (1 - hold), 1, Modes::EaseIn);
}

void PipeTints::exchangeClosed(PipeTints& one, bool onePrimary, PipeTints& other, bool otherPrimary)
{
    bool &mine = one.channel(onePrimary).pathClosed, &its = other.channel(otherPrimary).pathClosed;
    if (mine == its) return;
    std::swap(mine, its);
    one.setColorHighlight(mine, 0, onePrimary, !onePrimary);
    other.setColorHighlight(its, 0, otherPrimary, !otherPrimary);
}

// An upright pipe carries in its only channel what a bridge carries in its second one.
void PipeTints::swapPathStatus(PipeTints& other)
{
    const auto isPair = [](const PipeTints& a, const PipeTints& b) {
        return a.shapeType == ShapeType::Cross && b.shapeType == ShapeType::Vertical;
    };
    const bool isTurned = isPair(*this, other) || isPair(other, *this);
    // For a bridge and a Vertical, the bridge's second channel trades with the pipe's first, and
    // the bridge's first with the pipe's second. Other pairs trade like with like.
    exchangeClosed(*this, true, other, !isTurned);
    exchangeClosed(*this, false, other, isTurned);
}
