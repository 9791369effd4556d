// A level strip of ground with its crust, from -0.5 to 0.5.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/SceneObject.hpp"

class GolfTerrainSimple : public engine::Component {
public:
    float crustDepth = 0.05f, uvCrust = 0.5f;
    engine::Color vertColor;

protected:
    void started() override;
};
