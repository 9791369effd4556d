// Plays a list of sounds, each some time after the one before it.
#pragma once
#include "presentation/sound/AudioModel.hpp"

class AudioSequence : public engine::Component {
public:
    engine::Ref<AudioModel> audioModel;
    bool autoPlay = true;
    Sounds sources;
    std::vector<float> playTimes; // seconds since the sound before; one for each

    void play(); // runs may overlap

protected:
    void started() override;

private:
    engine::Routine run();
};
