/*
 * Plays the opening of a home screen as a chain of fades, each started when the one before it is
 * done. The name fades in over the coloured ground, fadeOut() takes the name away again, and then
 * the ground goes. The subclasses differ in what they set going meanwhile: one switches objects on
 * and fires a list of triggers, the other triggers a single logo animator.
 */
#include "frame/home/HomeNameIntro.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Animator.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;
using Modes = Anims::Modes;

void HomeIntro::started()
{
    if (!overlayBG || !overlayFG) return;
    overlayBG->color = overlayColorBG.withAlpha(1);
    for (Image* image : overlayFG->allBelow<Image>(true)) image->tint = overlayColorFG.withAlpha(1);
    Tools::Hide(overlayFG);
    if (fadeTime <= 0) return;
    overlayBG->object().setActive(true);
    start(Anims::fadeIn(overlayFG, fadeTime, fadeDelayFG, Modes::EaseOut, [self = engine::Ref(this)] {
        if (self) self->fadeOut();
    }));
}

void HomeIntro::hideName(std::function<void()> onDone)
{
    start(Anims::fadeOut(overlayFG, fadeTime, fadeDelay, Modes::EaseIn, std::move(onDone)));
}

void HomeIntro::hideGround(std::function<void()> onDone)
{
    start(Anims::fadeOut(overlayBG, fadeTimeBG, 0, Modes::EaseIn, std::move(onDone)));
}

void HomeNameIntro::fadeOut()
{
    // Runs alongside the name's fade, not after it. With a fadeDelay of 0.1 and a fadeTime of
    // 0.15, a delay of 0.25 ends just as the name is gone and the ground begins to fade.
    start(Anims::delay(animatorDelayFromFade, [this] { enableStuff(false); }));
    hideName([this] {
        hideGround([this] {
            enableStuff(true);
            overlayBG->object().setActive(false);
        });
    });
}

void HomeNameIntro::enableStuff(bool isDone)
{
    // The lists are paired by index and the shorter one sets the end: of three animators with two
    // triggers, the third stays still.
    if (!isDone)
        for (std::size_t i = 0; i < std::min(animators.size(), animTriggers.size()); i++)
            if (animators[i]) animators[i]->trigger(animTriggers[i]);
    for (const auto& each : isDone ? objectsToEnableOnDone : objectsToEnableOnFade)
        if (each) each->setActive(true);
}

void HomeNameIntro::disableStuff()
{
    for (const auto* list : {&objectsToEnableOnDone, &objectsToEnableOnFade})
        for (const auto& each : *list)
            if (each) each->setActive(false);
}

void HomeNameIntroWithAnimator::fadeOut()
{
    hideName([this] {
        if (HomeLogoAnimator) HomeLogoAnimator->trigger("StartIntro");
        hideGround([this] { overlayBG->object().setActive(false); });
    });
}
