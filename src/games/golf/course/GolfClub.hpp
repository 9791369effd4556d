// Aiming: press anywhere, pull back, let go. The ball flies the other way, the harder the longer the pull.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/golf/course/GolfAudioModel.hpp"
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

    float aimDeltaMin = 1, aimDeltaMax = 30; // pulls of no and of full power, in percent of the screen's diagonal
    float aimLineDistMax = 20;               // world units at full power
    float rescaleToSize = 32;                // canvas units that two units of the parts' own take
    float aimForceSoundLimit = 0.2f;         // the extreme of the power since the last cue
    float aimForceSoundChange = 0.6f;        // from there to the next one
    float aimAngleTickLimit = 1, aimAngleTickTimeLimit = 0.5f;
    engine::Color colorCursorForceMin = Colors::grayDark(), colorCursorForceMax = Colors::redLt();
    float aimFlipAngle = -0.7f; // how far the pull must swing before the readout changes sides
    Vec3 statusPosRight{0}, statusPosLeft{0}, statusPosTop{0}, statusPosBot{0};

    engine::Ref<engine::Transform> aimCursorCanvas; // cursor, arrow and readout: they keep their size on the screen
    engine::Ref<engine::SpriteRenderer> aimArrow, aimCursor;
    engine::Ref<DashedLine> aimLine1;
    float dashLength = 9; // canvas units
    engine::Ref<engine::Label> aimPowerLabel, aimPowerValue, aimAngleLabel, aimAngleValue;
    engine::Ref<engine::Transform> statusTextParent;
    engine::Ref<engine::Camera> mainCam;
    engine::Ref<IGolfGameDelegate> gameDelegate;
    engine::Ref<GolfAudioModel> audioModel;

    bool aimDisabled = false; // what is pressed now doesn't count
    int displayAimPower = 0, displayAimAngle = 0;

    void startAim(Vec2 position);
    void stopAim();
    void drop() { stopAim(); }
    void describe(engine::Description& values) const override;

protected:
    void started() override;
    void update() override;

private:
    void computeAimPos(Vec2 position);
    void computeAimForce(Vec2 position);
    void sendForceCues();
    void showAim(Vec3 direction);
    void hideAim();
    void sendAngleCue(float angle);
    void colorAim();
    void setTextDirection();
    void keepTextOnScreen();
    void setScaleToReference();
    void showParts(bool isOn);
    Vec3 convertToWorld(Vec2 position) const;

    bool aiming = false, aimForceTaught = false, lastAimRight = true;
    int pointer = 0; // that pulls
    Vec2 inputStartPos{0}, aimDir{0};
    Vec3 aimStartPos{0}, aimPos{0};
    float aimForce = 0, aimAngleTickAngle = 0, aimAngleTickTime = 0;
};
