// Beside an audio source: fades its volume from wherever it is, also towards a new target on the way.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

class CrossfadeControl : public engine::Component {
public:
    engine::Ref<engine::AudioSource> src; // unset: the source beside it
    float fadeTarget = 1, fadeStart = 1;
    float fadeTime = 0, fadeTimeMax = 0;
    Anims::Modes fadeMode = Anims::Modes::EaseIn;

    void init();
    void fadeTo(float newTarget, float newFadeTime); // at 0 the source is stopped
    void cancel();                                   // leaves the volume where it is

private:
    engine::RoutineHandle fading;

    engine::Routine fade();
};
