/*
 * Fits the root rectangle to the screen once for each created canvas, with safe margins or with
 * the narrower tablet anchors. created() publishes the instance and copies its offsets into the
 * shared statics, then starts fit(), which reads those statics and sets the adjusted flag at its
 * end. The static questions ask Screen anew at each call, so an answer can change between two
 * calls.
 */
#include "presentation/kit/SmartCanvas.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>
#include <array>

using engine::RectTransform;
using engine::Screen;
using engine::Vec2;

namespace {

// Just under 2:3: 1536 by 2048 gives 0.75 and counts, 1080 by 1920 gives 0.5625 and doesn't.
constexpr float tabletAspect = 0.6566667f;
// Screens with cut-outs, whatever the platform says about them.
constexpr std::array<std::array<float, 2>, 3> knownCutOuts{{{1125, 2436}, {1242, 2688}, {828, 1792}}};

} // namespace

float SmartCanvas::width() { return Screen::width(); }
float SmartCanvas::height() { return Screen::height(); }
Vec2 SmartCanvas::resolution() { return Screen::size(); }
float SmartCanvas::aspect() { return width() / height(); }
bool SmartCanvas::isLandscape() { return width() > height(); }
bool SmartCanvas::isTablet() { return aspect() >= tabletAspect; }

bool SmartCanvas::useSafeArea()
{
    if (!isTablet()) return true;
    // The shorter side goes first, as in the table, so that 2436 by 1125 matches as well.
    const std::array<float, 2> sides{std::min(width(), height()), std::max(width(), height())};
    if (std::ranges::find(knownCutOuts, sides) != knownCutOuts.end()) return true;
    const engine::Rect safe = Screen::safeArea();
    return !engine::approximately(safe.width, width()) || !engine::approximately(safe.height, height());
}

void SmartCanvas::limitScreenResolution()
{
    constexpr float most = 1080;
    if (height() <= most) return;
    // The width follows from the old aspect: 2560 by 1440 becomes 1920 by 1080.
    Screen::setSize({float(engine::roundHalfEven(aspect() * most)), most});
    Screen::setFullScreen(true);
}

void SmartCanvas::created()
{
    Instance = engine::Ref(this);
    adjusted = false;
    sLandscapeSafeOffsetMin = overrideLandscapeSafeMin;
    sLandscapeSafeOffsetMax = overrideLandscapeSafeMax;
    sPortraitSafeOffsetMin = overridePortraitSafeMinAndroid;
    sPortraitSafeOffsetMax = overridePortraitSafeMaxAndroid;
    start(fit());
}

void SmartCanvas::destroyed()
{
    // A newer canvas may have taken Instance over, and its entry has to stay.
    if (Instance.get() == this) Instance = nullptr;
}

engine::Routine SmartCanvas::fit()
{
    // The question is put again after the wait, so the later answer decides.
    if (!useSafeArea() && engine::Time::frame() <= 0) co_await engine::frame();
    RectTransform& root = rect();
    if (useSafeArea()) {
        if (isLandscape())
            root.setOffsets(sLandscapeSafeOffsetMin, sLandscapeSafeOffsetMax);
        else
            root.setOffsets(sPortraitSafeOffsetMin, sPortraitSafeOffsetMax);
    } else if (isTablet()) {
        root.setAnchors(tabletAnchorsMin, tabletAnchorsMax);
        root.setOffsets(tabletOffsetMin, tabletOffsetMax);
    }
    adjusted = true;
}
