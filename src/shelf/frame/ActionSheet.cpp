/*
 * Raises and sinks a sheet of buttons and passes the chosen index, or a cancel, to a delegate.
 * show() and hide() flip shown, stop the running motion, then start a routine or set the end state
 * at once. Both routines draw their steps through pose(), measured from place, the raised
 * position.
 */
#include "shelf/frame/ActionSheet.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Ref;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {
constexpr Vec3 below{0, -100, 0};
}

void ActionSheet::created() { canvasGroup = object().get<engine::CanvasGroup>(); }

void ActionSheet::setup(const std::vector<std::string>& options)
{
    // Backwards, so that a destroyed child doesn't shift those still to be visited.
    for (std::size_t i = transform().childCount(); i-- > 0;)
        if (engine::SceneObject& child = transform().child(i).object(); header != &child) engine::destroyNow(child);
    for (std::size_t i = 0; i < options.size(); i++) addOption(options[i], int(i));
}

void ActionSheet::addOption(const std::string& text, int index)
{
    if (!buttonTemplate) return;
    engine::SceneObject& option = engine::copy(*buttonTemplate, &transform());
    const float height = option.rect().height();
    const float top = header ? header->transform().localPosition().y : height;
    // With the header at y 200 and buttons 50 high, option 0 lands at 150 and option 1 at 100.
    // Without a header, option 0 lands at 0.
    option.transform().setLocalPosition({0, top - height * (index + 1), 0});
    if (auto* label = option.getBelow<engine::Label>(true)) label->text = text;
    auto* button = option.getBelow<engine::Button>(true);
    if (button)
        button->clicked.add([sheet = Ref(this), index] {
            if (sheet) sheet->optionSelected(index);
        });
}

void ActionSheet::show(bool animated, IActionSheetDelegate* delIn)
{
    // Comes before the early return, so a sheet that is already up still changes its delegate.
    del = delIn;
    Extensions::Activate(Ref(object()));
    if (std::exchange(shown, true)) return;
    // A position read in mid-motion would become the new raised place, and the sheet would stay
    // too low.
    if (!motion.isRunning()) place = dialogTransform->position(); // else it is still sinking
    motion.stop();
    if (animated)
        motion = start(rise());
    else
        pose(place, 1);
}

void ActionSheet::hide(bool animated)
{
    if (!std::exchange(shown, false)) return;
    motion.stop();
    if (animated)
        motion = start(sink());
    else
        putAway();
}

engine::Routine ActionSheet::rise()
{
    co_await Anims::interp(animSpeedIn, 0, Modes::EaseOut, [this](float p) { pose(place + below * (1 - p), p); });
}

engine::Routine ActionSheet::sink()
{
    co_await Anims::interp(animSpeedOut, 0, Modes::EaseIn, [this](float p) { pose(place + below * p, 1 - p); });
    putAway();
}

void ActionSheet::putAway()
{
    // The next show() reads its raised place from here.
    dialogTransform->setPosition(place);
    Extensions::Deactivate(Ref(object()));
}

void ActionSheet::pose(Vec3 at, float visible)
{
    if (canvasGroup) canvasGroup->alpha = visible;
    dialogTransform->setPosition(at);
}

void ActionSheet::optionSelected(int index)
{
    if (del) del->actionSheetSelected(index);
}

void ActionSheet::cancel()
{
    if (del) del->actionSheetCanceled();
}
