// Drifts across the home screen from left to right, now and then turns over, and is gone once it has left.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
class TrailRenderer;
}

class HomeDorvoMover : public engine::Component {
public:
    float speed = 0;                         // sideways, units a second
    float speedMin = 0.1f, speedMax = 0.15f; // the same as shares of the parent's width
    float vertMin = 0, vertMax = 0;          // up, as shares of its height; with a 0 it keeps its height
    float boundTop = 0, boundBot = 0;        // the local heights between which it goes up and down
    engine::Vec3 vel{0};
    float killBuffer = 1.3f;    // how far it goes, in screen widths
    float flipRandom = 0.0001f; // percent, each frame
    float flipSpeed = 4;        // seconds that it takes
    engine::Vec3 flipAngle{0, -180, 0};
    engine::Ref<engine::TrailRenderer> trail; // else the first one below

    void reset(); // forgets the way here
    void flip();

protected:
    void started() override;
    void update() override;

private:
    bool hasLeft() const;
};
