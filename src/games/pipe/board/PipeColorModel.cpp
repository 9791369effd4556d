/*
 * Works out a stage's palette from its number alone: the stage picks one hue, and each colour is
 * that hue at its own fixed saturation and value.
 */
#include "games/pipe/board/PipeColorModel.hpp"
#include "core/helpers/Colors.hpp"

PipeColorModel::ColorBlock PipeColorModel::getColorBlockFromBase(int stage)
{
    constexpr int firstHue = 150, step = 50; // degrees
    // Stage 0 gives 150 degrees; stage 5 gives 400, wrapped to 40, so about 0.11. The hues repeat
    // after 36 stages.
    const float hue = float((stage * step + firstHue) % 360) / 360;
    const auto tone = [hue](float saturation, float value) { return Colors::fromHsv(hue, saturation, value); };
    return {
        .goalText = tone(0.20f, 1),
        .shapeEmpty = tone(0.45f, 0.30f),
        .shapeEmptyClosed = tone(0.50f, 0.48f),
        .shapeFill = tone(0.60f, 0.98f),
        .shapeDone = tone(0.30f, 1),
        .shapeDoneEmpty = tone(0.30f, 0.50f),
        .shapeBG = tone(0.42f, 0.40f),
        .shapeBGClosed = tone(0.50f, 0.56f),
        .shapeBGFill = tone(0.60f, 0.66f),
        .shapeBGDone = tone(0.35f, 0.80f),
        .cameraBG = tone(0.62f, 0.10f),
        .imageBG = tone(0.62f, 0.36f),
        .gridBG = tone(0.55f, 0.25f),
        .gridHighlight = tone(0.40f, 1),
    };
}
