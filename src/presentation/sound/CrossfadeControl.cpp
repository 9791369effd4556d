/*
 * Moves a source's volume to a target over real time, even while the game's time stands still, and
 * stops the source when that target is 0.
 */
#include "presentation/sound/CrossfadeControl.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"

void CrossfadeControl::init()
{
    if (!src) src = object().get<engine::AudioSource>();
}

void CrossfadeControl::fadeTo(float newTarget, float newFadeTime)
{
    init();
    if (!src) return;
    // Starting from the present volume avoids a jump: a fade turned round at 0.4 goes on from 0.4.
    fadeStart = src->volume();
    fadeTarget = newTarget;
    fadeTime = 0;
    fadeTimeMax = newFadeTime;
    if (!fading.isRunning()) fading = start(fade()); // one under way goes on to the new target
}

// Ends the routine before its last line, so the source is not stopped.
void CrossfadeControl::cancel() { fading.stop(); }

engine::Routine CrossfadeControl::fade()
{
    while (fadeTime < fadeTimeMax && src) {
        fadeTime += engine::Time::unscaledDelta();
        src->setVolume(engine::lerp(fadeStart, fadeTarget, Anims::getPct(fadeTime, fadeTimeMax, fadeMode)));
        co_await engine::anyFrame();
    }
    if (src && fadeTarget <= 0) src->stop();
}
