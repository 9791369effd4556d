// Frames a hole from tee to cup, and travels from one to the next.
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"

class GolfCamera : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    static inline engine::Static<engine::Ref<GolfCamera>> instance;

    float transitionTime = 1;
    float holeObjectBorder = 50;                        // added to the width between tee and cup
    float heightOffset = 10;                            // of the eye above the lowest point
    engine::Ref<engine::Transform> startTee, startHole; // optional: framed at once

    float getDepthToFrameHole(float width) const; // how far away that width fills the view
    void showHoleObjects(Vec3 tee, Vec3 hole, bool animated);
    void showHoleObjects(Vec3 tee, Vec3 hole, bool animated,
                         Vec3 holeMin); // the lowest point of the ground between them
    void showHole(int index, bool animated);
    Vec3 worldPosToScreen(Vec3 position) const;

protected:
    void created() override;
    void started() override;

private:
    void go(Vec3 target, bool animated);
    engine::Ref<engine::Camera> camera;
};
