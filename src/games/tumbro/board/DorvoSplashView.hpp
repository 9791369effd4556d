// What flies off a cell that bursts.
#pragma once
#include "engine/draw/Particles.hpp"

class DorvoSplashView : public engine::Component {
public:
    engine::Vec2 baseSize{1};                                    // of the cell it is made for
    std::vector<engine::Ref<engine::Particles>> particleSystems; // in the colour of the cell
    engine::Ref<engine::Particles> flash;                        // in its own

    void show(engine::Vec3 pos, engine::Vec2 scale, engine::Color color, float ang);
};
