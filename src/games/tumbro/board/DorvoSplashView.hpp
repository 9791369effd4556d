// What flies off a cell that bursts.
#pragma once
#include "engine/draw/Particles.hpp"

class DorvoSplashView : public engine::Component {
public:
    engine::Vec2 baseSize{1};                                    // of the cell it is made for
    std::vector<engine::Ref<engine::Particles>> particleSystems; // in the colour of the cell
    engine::Ref<engine::Particles> flash;                        // optional, in its own
    float showTime = 0.6f;                                       // seconds; then it is free again

    void show(engine::Vec3 pos, engine::Vec2 scale, engine::Color color, float ang);
};
