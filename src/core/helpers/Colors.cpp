/*
 * Changes colours by way of hue, saturation and value, where a hue of 0 to 1 is one full turn.
 * Lightening, darkening and turning the hue all convert there and back. random() walks along the
 * hues through the shared randomH, so each call affects the next one.
 */
#include "core/helpers/Colors.hpp"
#include "core/helpers/ColorController.hpp"
#include <algorithm>
#include <cmath>

namespace Colors {
namespace {

struct Factors {
    float value, saturation;
};

Color scaled(Color color, int steps, const Factors (&by)[4])
{
    if (steps == 0) return color;
    // Steps 1 to 3 take the first three rows; all others, negative ones included, take the fourth.
    const Factors& f = by[steps >= 1 && steps <= 3 ? steps - 1 : 3];
    return scaleColor(color, f.value, f.saturation);
}

} // namespace

Hsv toHsv(Color c)
{
    const float high = std::max({c.r, c.g, c.b}), low = std::min({c.r, c.g, c.b});
    const float range = high - low;
    // Greys have no hue, and the divisions below would be by 0.
    if (range <= 0) return {0, 0, high};
    float sixth = high == c.r ? (c.g - c.b) / range : high == c.g ? 2 + (c.b - c.r) / range : 4 + (c.r - c.g) / range;
    // Reds that lean to blue come out negative: (1, 0, 0.5) gives -0.5, which becomes 5.5 and a
    // hue of about 0.92.
    if (sixth < 0) sixth += 6;
    return {sixth / 6, range / high, high};
}

Color fromHsv(float h, float s, float v, float alpha)
{
    const float sixth = h * 6;
    const int sector = int(std::floor(sixth));
    const float part = sixth - float(sector);
    const float p = v * (1 - s), q = v * (1 - s * part), t = v * (1 - s * (1 - part));
    // The double remainder also brings negative hues into 0 to 5: -0.25 is sector -2, which
    // becomes 4, just as for 0.75.
    switch ((sector % 6 + 6) % 6) {
    case 0:
        return {v, t, p, alpha};
    case 1:
        return {q, v, p, alpha};
    case 2:
        return {p, v, t, alpha};
    case 3:
        return {p, q, v, alpha};
    case 4:
        return {t, p, v, alpha};
    default:
        return {v, p, q, alpha};
    }
}

Color scaleColor(Color color, float value, float saturation)
{
    const Hsv hsv = toHsv(color);
    const Color c = fromHsv(hsv.h, hsv.s * saturation, hsv.v * value);
    // A scaled value can pass 1, so the channels are cut off there. The result is opaque whatever
    // the alpha of the input.
    return {engine::clamp01(c.r), engine::clamp01(c.g), engine::clamp01(c.b), 1};
}

Color lighter(Color color, int steps)
{
    return scaled(color, steps, {{1.2f, 0.8f}, {1.5f, 0.5f}, {2.0f, 0.2f}, {3.0f, 0.1f}});
}

Color darker(Color color, int steps)
{
    return scaled(color, steps, {{0.8f, 1.0f}, {0.6f, 0.8f}, {0.2f, 0.5f}, {0.1f, 0.25f}});
}

Color hue(Color color, float newHue)
{
    const Hsv hsv = toHsv(color);
    return fromHsv(newHue, hsv.s, hsv.v, color.a);
}

Color next(Color color, float hueStep)
{
    const Hsv hsv = toHsv(color);
    return fromHsv(std::fmod(hsv.h + hueStep, 1.f), hsv.s, hsv.v);
}

Color random(float alpha)
{
    float step = randomHStep, saturation = randomSat, value = randomVal;
    const ColorController* controller = ColorController::instance();
    if (const ColorTheme* theme = controller ? controller->getTheme() : nullptr) {
        step = theme->randomHStep;
        saturation = theme->randomSat;
        value = theme->randomVal;
    }
    const float h = randomH;
    // The hue before the step is the one returned. A theme supplies step, saturation and value,
    // but its randomOffset plays no part here.
    randomH = std::fmod(h + step, 1.f);
    return fromHsv(h, saturation, value, alpha);
}

Color hueStep(int step) { return fromHsv(std::fmod(randomHStep * float(step), 1.f), randomSat, randomVal); }

} // namespace Colors
