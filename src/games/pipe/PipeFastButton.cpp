/*
 * Shows the speed button in one of three states, at rest, inviting or fast, and recolours it when
 * the stage's colours change.
 */
#include "games/pipe/PipeFastButton.hpp"
#include "engine/scene/Object.hpp"

using namespace engine;

void PipeFastButton::setColors(Color rest, Color inviting)
{
    colorDefault = rest;
    colorHighlight = inviting;
    // Only the hue changes; the highlight keeps the transparency it had.
    highlight->color = inviting.withAlpha(highlight->color.a);
    show(isFast, isInviting);
}

void PipeFastButton::show(bool newFast, bool invites)
{
    constexpr Color onGlow = 0x0E2433_rgb;
    isFast = newFast;
    // A button that is already fast never invites, even when the path is closed.
    isInviting = invites && !isFast;
    fastFace->setActive(!isFast);
    normalFace->setActive(isFast);
    highlight->object().setActive(isInviting);
    background->color = isInviting ? colorHighlight : colorDefault;
    for (const auto& label : fastLabels) label->color = isInviting ? onGlow : Color{};
}
