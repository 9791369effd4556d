// Three, two, one, and who is to be beaten: then the tournament desk begins its match.
#pragma once
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/sound/AudioModel.hpp"

class MatchCountdown : public engine::Component {
public:
    engine::Ref<engine::Label> seconds, rival;
    engine::Ref<AudioModel> audio;
    Sounds ticks; // three, two, one, go

    void run(); // covers the screen; a second call does nothing

private:
    engine::Routine count();
};

// Complete, switched off until it runs. It belongs above everything else.
MatchCountdown& buildMatchCountdown(engine::SceneObject& parent, const Look& look);
