// Notices that the player shakes the device.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
class Label;
}

class IShakeDelegate {
public:
    virtual ~IShakeDelegate() = default;
    virtual void shakeActivated() = 0;
};

class ShakeDetector : public engine::Component {
public:
    engine::Ref<engine::Label> outputVal, outputVec; // optional, for developers
    engine::Ref<IShakeDelegate> shakeDelegate;
    float inputFilterWidthInSeconds = 1;
    float shakeThreshold = 1;      // of the squared, smoothed change of acceleration
    float sampleRateMin = 0.5f;    // a frame counts at least this long ...
    float sampleRateMax = 0.0167f; // ... and a longer one as this
    float shakeDelay = 0.5f;       // rest after a shake

protected:
    void started() override;
    void update() override;

private:
    engine::Vec3 inputBuffer{0}, lastAccel{0};
    float shakeTimer = 0;

    void detect(engine::Vec3 acceleration);
};
