// Holds the frame rate, and tells of changes of the screen. Whatever starts to move asks for smooth frames:
//
//   DeviceMonitor::highFPS();       // 60 frames a second for the next second
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"

enum class DeviceOrientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, FaceUp, FaceDown };

class DeviceMonitor : public engine::Component {
public:
    // Raised with the new size in canvas units, and with an upright or landscape orientation; only without alwaysOn.
    //   DeviceMonitor::onResolutionChanged->add(*this, &Board::fit);
    static inline engine::Static<engine::Event<engine::Vec2>> onResolutionChanged;
    static inline engine::Static<engine::Event<DeviceOrientation>> onOrientationChanged;

    bool alwaysOn = true;       // 60 frames a second for good; off: 30 while nobody asks for more
    float updateDelay = 0.5f;   // seconds between two looks at the device
    bool isAlive = true;        // until it is cleared
    bool showAndroidNav = true; // leaves full-screen mode at the start so that the system's bars show

    // From now on for so many seconds, also if an earlier request would have lasted longer.
    static void highFPS(float delayTime = highFPSDelay);
    static void setNavColor(); // both system bars grey and visible

protected:
    void started() override;

private:
    engine::Routine watch();
    void compareScreen();

    static constexpr float highFPSDelay = 1;
    static inline engine::Static<float> highFPSTime{0.f}; // in scene time, though it outlives the scene
    engine::Vec2 resolution{0};
    DeviceOrientation orientation = DeviceOrientation::Unknown;
};
