#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include <algorithm>

namespace engine {

namespace {

constexpr Vec2 portrait{375, 667};

struct State {
    Vec2 size = portrait;
    std::optional<Rect> safeArea;
    bool isFixed = false, isFullScreen = false;
};

State& state()
{
    static State state;
    static const bool isRegistered = (atReset([] {
                                          bool isFullScreen = state.isFullScreen;
                                          state = {};
                                          state.isFullScreen = isFullScreen;
                                      }),
                                      true);
    (void)isRegistered;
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

Vec2 Screen::size() { return state().size; }
void Screen::setSize(Vec2 size)
{
    state().size = size;
    fitCanvases(size);
}
void Screen::fixSize(Vec2 size)
{
    setSize(size);
    state().isFixed = true;
}
// A fixed screen keeps its shape and takes the scene's scale.
void Screen::enterScene(Vec2 size)
{
    const Vec2 now = state().size;
    setSize(state().isFixed ? now * (std::min(size.x, size.y) / std::min(now.x, now.y)) : size);
}

Rect Screen::safeArea() { return state().safeArea.value_or(Rect{0, 0, width(), height()}); }
void Screen::setSafeArea(Rect area) { state().safeArea = area; }

bool Screen::isFullScreen() { return state().isFullScreen; }
void Screen::setFullScreen(bool on) { state().isFullScreen = on; }

} // namespace engine
