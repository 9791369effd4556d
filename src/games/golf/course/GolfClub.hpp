// Aiming: press anywhere, pull back, let go. The ball flies the other way, the harder the longer the pull.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "games/golf/course/IGolfGameDelegate.hpp"

namespace engine {
class Camera;
}

// A line of one picture after the other.
class DashedLine : public engine::LineRenderer {
public:
    float dashLength = 1; // world units from one to the next
    void paint(engine::Painter& painter) override;
};

class GolfClub : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    engine::Ref<engine::Transform> aimParts; // cursor, arrow and readout: they keep their size on the screen
    engine::Ref<engine::SpriteRenderer> aimArrow, aimCursor;
    engine::Ref<DashedLine> aimLine1;
    engine::Ref<engine::Label> aimPowerLabel, aimPowerValue, aimAngleLabel, aimAngleValue;
    engine::Ref<engine::Transform> statusTextParent;
    engine::Ref<engine::Camera> mainCam;
    engine::Ref<IGolfGameDelegate> gameDelegate;

    bool aimDisabled = false; // what is pressed now doesn't count
    int displayAimPower = 0, displayAimAngle = 0;

    void stopAim();
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override;

private:
    void startAim(Vec2 position);
    void computeAimPos(Vec2 position);
    void computeAimForce(Vec2 position);
    void sendForceCues();
    void showAim(Vec3 direction);
    void hideAim();
    void sendAngleCue(float angle);
    void colorAim();
    void setTextDirection();
    void setScaleToReference();
    void showParts(bool isOn);
    Vec3 convertToWorld(Vec2 position) const;

    bool aiming = false, aimForceTaught = false, lastAimRight = true;
    int pointer = 0; // that pulls
    Vec2 inputStartPos{0}, aimDir{0};
    Vec3 aimStartPos{0};
    float aimForce = 0, aimForceSoundLimit = 0.2f; // the latter: its extreme since the last cue
    float aimAngleTickAngle = 0, aimAngleTickTime = 0;
};
