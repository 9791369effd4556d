/*
 * Shows how far the water has come in the channels of a piece. orientFillsToDir() has to turn the
 * pictures to the side of entry first; setFill() then spreads one progress from 0 to 1 over them,
 * in the order that fillReversed gives, and moves the flow front along. resetFills() empties both
 * channels for the next use.
 */
#include "games/pipe/board/PipeWater.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"

using namespace engine;
using Modes = Anims::Modes;

// How much of a picture is full that covers the way from `from` to `to`.
static float shareOf(float pct, float from, float to)
{
    // Equal bounds don't reach the division.
    return pct <= from ? 0 : pct >= to ? 1 : (pct - from) / (to - from);
}

void PipeWater::orientFillsToDir(Side fromDir, bool isPrimary)
{
    Channel& run = channel(isPrimary);
    // Turning is a toggle: a second call with the same far side would turn the pictures back.
    // Expects them as they were drawn, which resetFills(true) restores.
    if (fromDir != run.fillStartDirection)
        reverseImages(run);
    else
        run.fillReversed = false;
}

void PipeWater::reverseImages(Channel& run)
{
    run.fillReversed = !run.fillReversed;
    for (const Image& image : run.fillImages) {
        if (image->fill == engine::Image::Fill::Horizontal || image->fill == engine::Image::Fill::Vertical)
            image->fillOrigin = image->fillOrigin == 0 ? 1 : 0;
        else
            image->fillsClockwise = !image->fillsClockwise;
    }
}

void PipeWater::setFill(float pct, Side fromDir, bool isPrimary)
{
    const Channel& run = channel(isPrimary);
    const int count = int(run.fillImages.size());
    float from = 0;
    for (int i = 0; i < count; i++) {
        const int which = run.fillReversed ? count - 1 - i : i;
        const float end = run.fillImageThresholds[std::size_t(which)];
        // Thresholds are the ends of the pictures in drawn order. With {0.3, 1} picture 0 covers 0
        // to 0.3 and picture 1 the rest. Reversed, picture 1 comes first and covers 0 to 1 - 0.3 =
        // 0.7, then picture 0 runs up to 1.
        const float to = !run.fillReversed ? end
                         : which > 0       ? from + end - run.fillImageThresholds[std::size_t(which - 1)]
                                           : 1;
        const float amount = shareOf(pct, from, to);
        engine::Image& image = *run.fillImages[std::size_t(which)];
        // This one picture stays full and is scaled up instead.
        const bool isGrowing = isPrimary && which == scaleFillIndex;
        image.fillAmount = isGrowing ? 1 : amount;
        if (isGrowing)
            image.transform().setLocalScale(run.fillReversed ? amount : Anims::getPct(amount, 1, scaleFilleMode));
        from = to;
    }
    showFlowFront(pct, fromDir);
}

// From side to side, round the corner where the two are neighbours.
void PipeWater::showFlowFront(float pct, Side fromDir)
{
    if (!flowFront) return;
    const bool isMoving = pct > 0 && pct < 1;
    flowFront->object().setActive(isMoving);
    if (!isMoving) return;
    const float half = RectTransform::parentRect(flowFront->transform()).width / 2;
    const Vec3 in = Anims::toVector(fromDir) * half, out = Anims::toVector(getExitDirection(fromDir)) * half;
    // A quarter circle round the corner in + out. With half = 50, from (-50, 0) to (0, 50), it
    // begins at `in`, passes about (-14.6, 14.6) at pct 0.5 and ends at `out`.
    const float turn = pct * pi / 2;
    flowFront->transform().setLocalPosition(in == -out ? blend(in, out, pct)
                                                       : in + out - out * std::cos(turn) - in * std::sin(turn));
}

void PipeWater::resetFills(bool reorient)
{
    for (Channel* run : {&primary, &secondary}) {
        if (reorient && run->fillReversed) reverseImages(*run);
        run->filled = false;
        for (const Image& image : run->fillImages) {
            image->fillAmount = 0;
            image->transform().setLocalScale(1);
        }
    }
    if (delayImage) delayImage->fillAmount = 0;
    if (flowFront) flowFront->object().setActive(false);
}

void PipeWater::setDelayFill(float pct)
{
    if (!delayImage) return;
    delayImage->object().setActive(true);
    // hideDelayFill() may have faded the gauge out before.
    delayImage->color.a = 1;
    delayImage->fillAmount = pct;
}

void PipeWater::hideDelayFill(bool animated)
{
    if (!animated)
        Extensions::Deactivate(delayImage);
    else if (delayImage)
        start(Anims::fadeOut(Ref<Graphic>(delayImage), 0.2f, 0, Modes::EaseOut,
                             [gauge = delayImage] { Extensions::Deactivate(gauge); }));
}
