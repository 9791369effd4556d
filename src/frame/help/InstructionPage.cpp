/*
 * Prepares the pages of the help and shows them, at once or step by step. A plain page is visible
 * after setupPage(), and showPage() just swaps its two lists of objects. An intro is hidden by
 * setupPage() and revealed by its first animated showPage(): the icon drops in, the lines follow
 * one by one, separator and button come last. Both kinds set their opacity through preparePage(),
 * which the intro extends with its icon and lines.
 */
#include "frame/help/InstructionPage.hpp"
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
using engine::Vec3;
using Modes = Anims::Modes;

namespace {

// Pages may lack some of their parts; a missing one is passed over.
template <class Part> void tint(const Ref<Part>& part, Color color)
{
    if (part) part->color = color;
}

} // namespace

void InstructionPage::setupPage() { preparePage(1); }

void InstructionPage::preparePage(float alpha)
{
    if (!ignoreColorController) {
        const Color text = ColorController::textPrimary();
        tint(title, text.withAlpha(alpha));
        tint(body, text.withAlpha(alpha));
        // The parts keep their relation at any opacity: with `alpha` 0.5 the title has 0.5, the
        // subtitle about 0.33 and the separator 0.2.
        tint(subtitle, text.withAlpha(alpha * 0.667f));
        tint(separator, text.withAlpha(alpha * 0.4f));
    }
    if (button) Tools::setAlpha(Ref(button->object()), alpha);
}

void InstructionPage::showPage(bool animated)
{
    constexpr float fadeTime = 0.1f;
    // The objects to hide come first, with 0 as their goal, then those to show, with 1.
    for (const auto& [objects, alpha] : {std::pair(&hideObjs, 0.f), std::pair(&showObjs, 1.f)})
        for (const auto& object : *objects) {
            CanvasGroup* group = object ? object->get<CanvasGroup>() : nullptr;
            // Without a group there is nothing to fade, and one that has reached its goal isn't
            // faded again.
            if (!group || group->alpha == alpha) continue;
            if (animated)
                start(alpha > 0 ? Anims::fadeIn(object, fadeTime) : Anims::fadeOut(object, fadeTime));
            else
                group->alpha = alpha;
        }
}

void InstructionPageIntro::setupPage()
{
    // Lets the next animated showPage() play the introduction once more.
    hasAnimated = false;
    preparePage(0);
}

void InstructionPageIntro::preparePage(float alpha)
{
    InstructionPage::preparePage(alpha);
    if (dorvoIcon) Tools::setAlpha(Ref(dorvoIcon->object().get<CanvasGroup>()), alpha);
    for (const auto& line : animateObjs) {
        // A line may be a graphic, which takes the text colour, or another component such as a
        // canvas group, which changes in opacity only.
        if (auto* graphic = dynamic_cast<Graphic*>(line.get())) {
            if (!ignoreColorController) graphic->color = ColorController::textPrimary().withAlpha(alpha);
        } else if (line)
            Tools::setAlpha(Ref(line->object()), alpha);
    }
}

void InstructionPageIntro::showPage(bool animated)
{
    InstructionPage::showPage(animated);
    if (!animated) return preparePage(1);
    // Coming back to the page leaves it as it is, even if the introduction is still running.
    if (hasAnimated) return;
    hasAnimated = true;
    preparePage(0);
    start(introduce());
}

engine::Routine InstructionPageIntro::introduce()
{
    if (dorvoIcon) {
        dropIcon();
        // The drop takes two of these units, so the first line starts one unit after the icon has
        // landed.
        co_await engine::seconds(3 * animSpeed);
    }
    for (std::size_t i = 0; i < animateObjs.size(); i++) {
        // An empty place is skipped without sound or pause.
        if (!animateObjs[i]) continue;
        if (audioModel) audioModel->PlayDelayed(audioModel->revealText, 0);
        start(Anims::fadeIn(Ref(animateObjs[i]->object()), animSpeed));
        co_await engine::seconds(animSpeed);
    }
    if (audioModel) audioModel->Play(audioModel->revealButton);
    // 0.4 is the share that preparePage() gives the separator, so both ways end alike.
    if (separator) start(Anims::color(Ref<Graphic>(separator), separator->color.withAlpha(0.4f), animSpeed));
    if (button) start(Anims::fadeIn(Ref(button->object()), animSpeed));
}

void InstructionPageIntro::dropIcon()
{
    engine::Transform& icon = dorvoIcon->transform();
    // Read at the first drop only: a later one might find the icon still in the air and take that
    // for its place.
    if (!iconPlace) iconPlace = icon.localPosition();
    const Vec3 place = *iconPlace;
    start(Anims::interp(2 * animSpeed, 0, Modes::EaseInOut, [icon = Ref(icon), place](float p) {
        if (!icon) return;
        // Opaque from halfway on: at p = 0.25 the alpha is 0.5. At p = 0.5 the icon is still 25
        // above its place and has half a turn to go.
        Tools::setAlpha(Ref(icon->object().get<CanvasGroup>()), engine::clamp01(2 * p));
        icon->setLocalPosition(blend(place + Vec3(0, 50, 0), place, p));
        icon->setAngles({0, 0, blend(-360.f, 0.f, p)});
    }));
    start(Anims::scale(icon, 0, 1, 1, 0, Modes::Spring));
    if (audioModel) audioModel->PlayDelayed(audioModel->revealIcon, 0);
    start(Anims::fadeIn(dorvoIcon, animSpeed));
}
