/*
 * Squeezes the panel into the help button with two motions, then restores it and closes the view.
 * HideInstructions() measures the way before anything moves; the end of the second motion calls
 * finish().
 */
#include "shelf/frame/InstructionsViewAnimator.hpp"
#include "presentation/motion/Anims.hpp"

using engine::blend;
using engine::Ref;
using engine::Vec2;
using Modes = Anims::Modes;

void InstructionsViewAnimator::HideInstructions()
{
    if (!InstructionsView->beginToClose()) return;
    const engine::Rect button = HelpButton->rect().rect();
    const Vec2 size = AnimationRoot->rect().size(), place = AnimationRoot->anchoredPosition();
    const engine::Vec3 target = AnimationRoot->toLocal(HelpButton->transform().position());
    const Vec2 end{size.x / 2 + target.x - button.width, -button.height};

    // First narrow and across, then flat and up into the button.
    start(Anims::interp(0.1f, 0, Modes::Linear,
                        [panel = Ref(rect()), place, end, narrow = 1 - button.width / size.x](float t) {
                            // A button 60 wide and a root 600 wide give narrow 0.9, so the panel
                            // ends at a tenth of its width, as wide as the button.
                            panel->setAnchoredPosition(blend(place, end, t));
                            panel->setLocalScale({1 - narrow * t, panel->localScale().y, 1});
                        }));
    start(Anims::interp(
        0.15f, 0.07f, Modes::Linear,
        [panel = Ref(rect()), y = end.y, way = end.y + size.y / 2 + target.y](float t) {
            // x and its scale are read back from the panel, which leaves them to the first motion.
            // With a button 40 high, a root 800 high and target.y 300, y runs from -40 to 620.
            panel->setAnchoredPosition({panel->anchoredPosition().x, y + way * t});
            panel->setLocalScale({panel->localScale().x, 1 - 0.99f * t, 1});
        },
        {},
        [self = Ref(this), place] {
            if (self) self->finish(place);
        }));
}

void InstructionsViewAnimator::finish(Vec2 rootPlace)
{
    const engine::Vec3 low = HelpButton->transform().position(), high = low + engine::Vec3(0, 20, 0);
    HelpButton->start(
        Anims::move(HelpButton->transform(), low, high, 0.1f, 0, Modes::EaseOut, [button = HelpButton, low, high] {
            // The way down starts when the way up has ended, if the button still exists.
            if (button) button->start(Anims::move(button->transform(), high, low, 0.1f, 0, Modes::EaseIn));
        }));
    rect().setLocalScale(1);
    AnimationRoot->setAnchoredPosition(rootPlace);
    rect().setAnchoredPosition({0, 0});
    InstructionsView->close();
}
