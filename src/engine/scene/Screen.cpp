/*
 * Keeps the size of the logical screen and hands a new one to the root objects that carry a
 * canvas. A scene's wish comes in through enterScene, which settles the size and passes it to
 * setSize. The safe area is held in fractions, so it follows each new size untouched.
 */
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>

namespace engine {

namespace {

constexpr Vec2 portrait{375, 667};

struct ScreenState {
    Vec2 size = portrait;
    Rect safeArea{0, 0, 1, 1}; // in parts of the screen, whose scale changes with the scene
    bool isFixed = false, isFullScreen = false;
};

ScreenState& screenState()
{
    static ScreenState state;
    // The full-screen flag outlives a reset; size, safe area and isFixed fall back to their
    // defaults.
    static const AtReset resets([] { state = {.isFullScreen = state.isFullScreen}; });
    return state;
}

void fitCanvases(Vec2 size)
{
    for (const auto& root : rootObjects())
        if (RectTransform* rect = root->asRect())
            for (const auto& component : root->parts())
                if (component->role() == Component::Role::Canvas) rect->setSize(size);
}

} // namespace

Vec2 Screen::size() { return screenState().size; }
void Screen::setSize(Vec2 size)
{
    screenState().size = size;
    fitCanvases(size);
}
void Screen::fixSize(Vec2 size)
{
    setSize(size);
    screenState().isFixed = true;
}
// A fixed screen keeps its shape and takes the scene's scale.
void Screen::enterScene(Vec2 size)
{
    const Vec2 now = screenState().size;
    // The shorter sides give the scale: a screen fixed at 400 x 800 entering a scene of 375 x 667
    // becomes 375 x 750.
    setSize(screenState().isFixed ? now * (std::min(size.x, size.y) / std::min(now.x, now.y)) : size);
}

static Rect scaled(const Rect& area, Vec2 scale)
{
    return {area.x * scale.x, area.y * scale.y, area.width * scale.x, area.height * scale.y};
}
Rect Screen::safeArea() { return scaled(screenState().safeArea, size()); }
void Screen::setSafeArea(Rect area) { screenState().safeArea = scaled(area, 1.f / size()); }

bool Screen::isFullScreen() { return screenState().isFullScreen; }
void Screen::setFullScreen(bool on) { screenState().isFullScreen = on; }

} // namespace engine
