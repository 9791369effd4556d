/*
 * Fades the parts of an instruction page in and out, on unscaled time so that it also runs while
 * the game's time stands still. A page is first prepared with an alpha and then shown, which fades
 * other objects out and its own in. The intro page prepares itself invisible and then reveals
 * icon, lines and button one after another, once per setup.
 */
#include "frame/InstructionPage.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/SoundSets.hpp"

using engine::blend;
using engine::CanvasGroup;
using engine::Color;
using engine::Graphic;
using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using Modes = Anims::Modes;

namespace {

constexpr float turnTime = 0.1f;

template <class Part> void tint(const Ref<Part>& part, Color color)
{
    if (part) part->color = color;
}

CanvasGroup* groupOf(const Ref<SceneObject>& object) { return object ? object->get<CanvasGroup>() : nullptr; }

} // namespace

// Only makes the routine: the caller has to start or await it.
engine::Routine fadeUnscaled(Ref<SceneObject> object, float from, float to, float time, std::function<void()> onDone)
{
    const auto show = [object, from, to](float p) { Tools::setAlpha(object, blend(from, to, p)); };
    return Anims::interpUnscaled(time, Modes::EaseInOut, show, std::move(onDone));
}

void InstructionPage::setupPage() { preparePage(1); }

void InstructionPage::preparePage(float alpha)
{
    if (!ignoreColorController) {
        const Color text = ColorController::textPrimary();
        tint(title, text.withAlpha(alpha));
        tint(body, text.withAlpha(alpha));
        // Subtitle and separator are fainter than the text: at alpha 1 they get 0.667 and 0.4.
        tint(subtitle, text.withAlpha(alpha * 0.667f));
        tint(separator, text.withAlpha(alpha * 0.4f));
    }
    if (button) Tools::setAlpha(Ref(button->object()), alpha);
}

void InstructionPage::showPage(bool animated)
{
    for (const auto& hidden : hideObjs)
        if (CanvasGroup* group = groupOf(hidden)) {
            if (!animated)
                group->alpha = 0;
            else if (group->alpha > 0)
                start(fadeUnscaled(hidden, group->alpha, 0, turnTime));
        }
    // A fade in begins at 0 even if the object is partly visible, whereas a fade out goes on from
    // its present alpha. Objects already at their goal are left alone.
    for (const auto& shown : showObjs)
        if (CanvasGroup* group = groupOf(shown)) {
            if (!animated)
                group->alpha = 1;
            else if (group->alpha < 1)
                start(fadeUnscaled(shown, 0, 1, turnTime));
        }
}

void InstructionPageIntro::setupPage()
{
    hasAnimated = false;
    // Calls the override below, so the lines are hidden too.
    preparePage(0);
}

void InstructionPageIntro::preparePage(float alpha)
{
    InstructionPage::preparePage(alpha);
    if (dorvoIcon) Tools::setAlpha(Ref(dorvoIcon->object().get<CanvasGroup>()), 0);
    for (const auto& line : animateObjs) {
        if (auto* graphic = dynamic_cast<Graphic*>(line.get())) {
            if (!ignoreColorController) graphic->color = ColorController::textPrimary().withAlpha(alpha);
        } else if (line)
            Tools::setAlpha(Ref(line->object()), alpha);
    }
}

void InstructionPageIntro::showPage(bool animated)
{
    InstructionPage::showPage(animated);
    // This leaves hasAnimated as it is, so a later animated call can still play the introduction.
    if (!animated) return preparePage(1);
    if (hasAnimated) return;
    hasAnimated = true;
    preparePage(0);
    start(introduce());
}

engine::Routine InstructionPageIntro::introduce()
{
    if (dorvoIcon) {
        dropIcon();
        // The drop takes 2 * animSpeed, so the icon rests for one more before the first line. With
        // an animSpeed of 0.5 and three lines, the lines start after 1.5 seconds and the button
        // after 3.
        co_await Anims::interpUnscaled(3 * animSpeed, Modes::Linear, [](float) {});
    }
    for (std::size_t i = 0; i < animateObjs.size(); i++) {
        if (!animateObjs[i]) continue;
        if (audioModel) audioModel->PlayDelayed(audioModel->revealText, 0);
        co_await fadeUnscaled(animateObjs[i]->object(), 0, 1, animSpeed);
    }
    if (audioModel) audioModel->Play(audioModel->revealButton);
    // Ends at the 0.4 that preparePage gives the separator at full alpha. Separator and button
    // fade together, as neither is awaited.
    if (separator) start(fadeUnscaled(separator->object(), 0, 0.4f, animSpeed));
    if (button) start(fadeUnscaled(button->object(), 0, 1, animSpeed));
}

void InstructionPageIntro::dropIcon()
{
    engine::Transform& icon = dorvoIcon->transform();
    // Kept from the first drop, so a replay that begins while the icon is still in the air doesn't
    // take that height for its place.
    if (!iconPlace) iconPlace = icon.localPosition();
    const Vec3 place = *iconPlace;
    start(Anims::interpUnscaled(2 * animSpeed, Modes::EaseInOut, [icon = Ref(icon), place](float p) {
        if (!icon) return;
        // Fully visible halfway down, while it falls 50 units and makes one whole turn.
        Tools::setAlpha(Ref(icon->object()), engine::clamp01(2 * p));
        icon->setLocalPosition(blend(place + Vec3(0, 50, 0), place, p));
        icon->setAngles({0, 0, blend(-360.f, 0.f, p)});
    }));
    // The spring of the scale has a fixed length, whatever animSpeed is. Both routines test the
    // icon, as it may be gone before they end.
    start(Anims::interpUnscaled(1, Modes::Spring, [icon = Ref(icon)](float p) {
        if (icon) icon->setLocalScale(p);
    }));
    if (audioModel) audioModel->PlayDelayed(audioModel->revealIcon, 0);
}
