// A strip of rolling hills: a sine wave with colours from its edge down.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

class RollingTerrainMesh : public engine::Component {
public:
    float vertScale = 0.5f;
    int steps = 36;
    float curveCycles = 2; // waves along the strip
    engine::Color colorTop, colorBot;

    float edgeAt(float worldX) const; // the height of its edge in the world

    int rank() const override { return 200; }

protected:
    void started() override;

private:
    float curve(float x) const;
    float curveStart = 0;
};
