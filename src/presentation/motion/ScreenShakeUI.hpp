// Shakes the objects of a scene, a little or a lot, when its game asks for it.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include <vector>

class ScreenShakeUI : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    static inline engine::Static<engine::Ref<ScreenShakeUI>> instance;

    // Pairs: x for the small shake, y for the large one.
    Vec2 shakeTimeRange{0.3f, 1};
    Vec2 shakeRange{0.05f, 0.0667f};   // how far, in world units: screens count in larger numbers
    Vec2 shakeDelay{0.1f, 0.1f};       // at most this long towards one point
    Vec2 shakeSmoothSpeed{0.2f, 0.3f}; // seconds to get there
    engine::Vec3 shakeScale{1};
    std::vector<engine::Ref<engine::Transform>> shakeParents; // each shortens the shake: all share one time
    float rampUpTime = 0, rampDownTime = 0;

    static void startShake(bool isLarge);
    void testSmall() { startShake(false); }
    void testLarge() { startShake(true); }

protected:
    void created() override;
    void started() override;
    void disabled() override;

private:
    std::vector<engine::Vec3> shakePositions; // at rest
    float shakeTime = 0, currentShakeDelay = 0.1f, currentShakeRange = 0.05f, currentShakeSmoothSpeed = 0.2f;
    bool shakeActive = false, activeShakeLarge = false;

    void _startShake(bool isLarge);
    void recordPositions();
    engine::Routine recordLater();
    engine::Routine shake(std::size_t which);
    float ramp(float& rampTime, float step) const;
};
