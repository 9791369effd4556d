/*
 * Slides a sheet of colour over the screen and off again, and runs what has to happen out of sight
 * once it is covered. The static calls fetch the scene's sheet, switch it on with fill() and only
 * then start cover() or uncover() on it. `covers` counts the covers still moving and `uncovering`
 * holds the way out; together they keep an old exit from clearing a sheet that is needed again.
 */
#include "frame/covers/TransitionView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Vec3;

void TransitionView::created()
{
    latest = engine::Ref(this);
    clear();
}

void TransitionView::LoadScene(bool animated, const std::string& sceneName, engine::Color color)
{
    TransitionView* sheet = Instance();
    // An unknown scene name also goes straight to the loader, so the sheet isn't left covering a
    // scene that never changes.
    if (!sheet || !animated || !engine::hasScene(sceneName)) return engine::loadScene(sceneName);
    sheet->fill(color);
    const float width = sheet->object().asRect() ? sheet->rect().width() : engine::Screen::width();
    sheet->start(
        sheet->cover(width, sheet->animTime, sheet->animModeIn, [sceneName] { engine::loadScene(sceneName); }));
}

void TransitionView::ShowBlocker(engine::Color color, std::function<void()> onDone)
{
    TransitionView* sheet = Instance();
    if (!sheet) {
        // Callers continue in `onDone`, so it is called even where there is nothing to cover with.
        if (onDone) onDone();
        return;
    }
    sheet->fill(color);
    sheet->start(sheet->cover(engine::Screen::width(), sheet->blockTime, Anims::Modes::EaseInOut, std::move(onDone)));
}

void TransitionView::HideBlocker()
{
    TransitionView* sheet = Instance();
    if (!sheet) return;
    sheet->fill(Colors::black());
    sheet->uncovering = sheet->start(sheet->uncover());
}

void TransitionView::PrepareForGame()
{
    TransitionView* sheet = Instance();
    if (!sheet) return;
    sheet->stopRoutines();
    // A stopped cover() never reaches its own decrement, so the count has to be reset by hand.
    sheet->covers = 0;
    sheet->clear();
    sheet->transform().setLastSibling();
}

engine::Routine TransitionView::cover(float from, float time, Anims::Modes mode, std::function<void()> onDone)
{
    uncovering.stop(); // it would switch the sheet off, and this with it
    ++covers;
    co_await Anims::localMove(transform(), {from, 0, 0}, Vec3(0), time, 0, mode);
    --covers;
    if (onDone) onDone();
}

engine::Routine TransitionView::uncover()
{
    co_await Anims::localMove(transform(), Vec3(0), {engine::Screen::width(), 0, 0}, blockTime, 0, animModeOut);
    // HideBlocker() may come while a cover is under way: with the default times this exit ends
    // after 0.1 s, a scene change needs 0.4 s. The count is then still 1 and the sheet stays on.
    if (covers == 0) clear();
}

// Has to come before a routine is started on the sheet, since clear() switches the object off.
void TransitionView::fill(engine::Color color)
{
    DeviceMonitor::highFPS();
    Extensions::Activate(&object());
    canvasGroup->alpha = 1;
    canvasGroup->blocksInput = true;
    image->color = color;
}

void TransitionView::clear()
{
    canvasGroup->alpha = 0;
    canvasGroup->blocksInput = false;
    Extensions::Deactivate(&object());
}

void TransitionView::describe(engine::Description& values) const { values("covering", covers > 0); }
