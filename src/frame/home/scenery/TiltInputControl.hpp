// Moves layers of a scene sideways by tilting the device or by dragging, as if one looked past them.
#pragma once
#include "engine/ui/Pointer.hpp"
#include <vector>

class TiltInputControl : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    std::vector<engine::Ref<engine::Transform>> transforms;
    std::vector<engine::Vec2> transformMoveRanges; // one a layer: its local x at 0 and at 1
    bool useDragInput = true;
    float dragDistMax = 100; // from the press to either end
    float restPct = 0.5f;
    float tiltDeadZone = 0.1f, tiltAccelSpeed = 0.1f, tiltMoveSpeed = 2, tiltReturnSpeed = 1;
    float dragSpeed = 0.1f, returnSpeed = 0.5f, disabledSpeed = 0.05f; // smoothing times
    engine::Ref<engine::Transform> tfTilt, tfTarget; // markers for the raw tilt and the target; optional

    void enableTilt(bool isOn);
    float targetPct() const { return target; }
    float currentPct() const { return current; }

    void pointerDown(const engine::PointerEvent&) override { beginDrag(); }
    void dragBegan(const engine::PointerEvent&) override { beginDrag(); }
    void dragged(const engine::PointerEvent&) override;
    void pointerUp(const engine::PointerEvent&) override { dragging = false; }
    void dragEnded(const engine::PointerEvent&) override { dragging = false; }

protected:
    void update() override;

private:
    void beginDrag();
    void followTilt(float sideways);
    void moveLayers();
    void moveMarkers(float sideways);

    engine::Vec2 inputStartPos{0};
    int dragFinger = 0;
    bool dragging = false, allowTilt = true, accelTiltActive = false;
    float target = 0.5f, current = 0.5f, vel = 0;
};
