// The base of effects on the UI that can play by themselves.
#pragma once
#include "engine/scene/Component.hpp"

class UIEffectBase : public engine::Component {
public:
    bool playOnStart = false;
    float animDelay = 0; // each effect says what it waits for

    virtual void reset() {}
    virtual void play(float /*delay*/) {}

protected:
    void started() override
    {
        if (playOnStart) play(0);
    }
};
