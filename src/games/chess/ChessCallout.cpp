/*
 * Shows a text that springs to its size, rises and fades. show() sets text and colour and starts
 * the animations side by side; the last one only waits out holdTime and then fades the group.
 */
#include "games/chess/ChessCallout.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/SceneObject.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Vec3;
using Modes = Anims::Modes;

void ChessCallout::show(int which, Vec3 from)
{
    constexpr float growTime = 0.6f, riseTime = 0.7f;
    constexpr float appearTime = 0.2f, fadeTime = 0.3f;
    FlavorLabel->text = Tools::atOrLast(TextStrings, which);
    FlavorLabel->color = Tools::atOrLast(TextColors, which);
    start(Anims::scale(transform(), 0.2f, 1, growTime, 0, Modes::Spring));
    start(Anims::move(transform(), from, from + Vec3(0, rise, 0), riseTime, 0, Modes::EaseOut));
    const auto fade = [group = CanvasGroup](float p) { group->alpha = 1 - p; };
    const auto fadeOut = [self = engine::Ref(this), fade] {
        // The callout may be gone when the hold ends. Otherwise 0.8 seconds of hold and 0.3 of
        // fading make 1.1 in all.
        if (self) self->start(Anims::interp(fadeTime, 0, Modes::Linear, fade));
    };
    start(Anims::fadeIn(engine::Ref(object()), appearTime, 0, Modes::Linear));
    start(Anims::delay(holdTime, fadeOut));
}

engine::Color ChessCallout::lighterColor() const { return Colors::lighter(FlavorLabel->color, 2); }
