#include "games/pipe/board/PipeTints.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"

using namespace engine;
using Modes = Anims::Modes;

static void tint(const std::vector<PipeTints::Image>& images, Color color)
{
    for (const auto& image : images) image->color = color;
}

void PipeTints::setColors(const ColorBlock& block)
{
    colorBlock = block;
    imageBG->color = block.shapeBG;
    if (textLabel) textLabel->color = block.goalText;
    if (delayImage) delayImage->color = block.shapeFill;
    for (const Channel& run : channels) {
        tint(run.emptyImages, block.shapeEmpty);
        tint(run.fillImages, block.shapeFill);
    }
}

void PipeTints::setInitialColor()
{
    if (isEnd(shapeType)) imageBG->color.a = 0.5f;
}

void PipeTints::setDoneColors()
{
    imageBG->color = colorBlock->shapeBGDone;
    for (const Channel& run : channels) {
        tint(run.emptyImages, colorBlock->shapeDoneEmpty);
        tint(run.fillImages, colorBlock->shapeDone);
    }
}

void PipeTints::setColorHighlight(bool closed, float pct, bool setPrimary, bool setSecondary)
{
    if (!colorBlock) return;
    const ColorBlock& block = *colorBlock;
    const bool isFront = channels[0].isFront || channels[1].isFront;
    const Color rest = isFilling() ? block.shapeBGFill : !closed || isFront ? block.shapeBG : block.shapeBGClosed;
    imageBG->color = closed ? lerp(rest, block.shapeBGFill, pct) : rest;
    const Color fill = lerp(block.shapeFill, Colors::lighter(block.shapeFill, 2), pct);
    for (const bool primary : {true, false}) {
        if (!(primary ? setPrimary : setSecondary)) continue;
        const Channel& run = channel(primary);
        const Color empty = closed && !run.isFront ? block.shapeEmptyClosed : block.shapeEmpty;
        tint(run.emptyImages, lerp(empty, block.shapeFill, pct));
        tint(run.fillImages, fill);
    }
}

void PipeTints::stopColorAnimation()
{
    for (Channel& run : channels) run.isPulsing = run.isFront = false;
    setColorHighlight(channels[0].isClosed, 0, true, false);
    setColorHighlight(channels[1].isClosed, 0, false, true);
}

void PipeTints::setOpen()
{
    for (Channel& run : channels) {
        run.isClosed = run.isPulsing = run.isFront = false;
        run.pulseStart = 0, run.pulseEnd = 1;
    }
    setColorHighlight(false, 0, true, true);
}

void PipeTints::setClosed(bool primary, float duration, float delay)
{
    Channel& run = channel(primary);
    run.isClosed = true;
    run.pulseStart = Time::scene() + delay;
    run.pulseEnd = run.pulseStart + duration;
    if (!run.isPulsing) start(animateHighlight(primary));
}

Routine PipeTints::animateHighlight(bool primary)
{
    Channel& run = channel(primary);
    for (run.isPulsing = run.isFront = true; run.isPulsing; co_await frame()) {
        const float now = Time::scene();
        const bool isOver = now >= run.pulseEnd;
        const float pct = isOver ? 0 : getHighlightPercent(now, run.pulseStart, run.pulseEnd);
        if (isOver || pct >= 1) run.isFront = false;
        if (isOver) run.isPulsing = false;
        setColorHighlight(run.isClosed, pct, primary, !primary);
    }
}

float PipeTints::getHighlightPercent(float now, float timeStart, float timeEnd)
{
    constexpr float rise = 0.2f, hold = 0.6f;
    const float t = clamp01((now - timeStart) / (timeEnd - timeStart));
    if (t < rise) return Anims::getPct(t / rise, 1, Modes::EaseOut);
    return t < hold ? 1 : Anims::getPct((1 - t) / (1 - hold), 1, Modes::EaseIn);
}

void PipeTints::exchangeClosed(PipeTints& one, bool onePrimary, PipeTints& other, bool otherPrimary)
{
    bool &mine = one.channel(onePrimary).isClosed, &its = other.channel(otherPrimary).isClosed;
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
    exchangeClosed(*this, true, other, !isTurned);
    exchangeClosed(*this, false, other, isTurned);
}
