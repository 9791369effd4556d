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
    float heightOffset = 10;                            // of the eye above what it frames
    engine::Ref<engine::Transform> startTee, startHole; // optional: framed at once

    float getDepthToFrameHole(float width) const; // how far away that width fills the view
    void showHoleObjects(Vec3 tee, Vec3 hole, bool animated);
    // Above `holeMin`, the lowest point of the ground between them.
    void showHoleObjects(Vec3 tee, Vec3 hole, bool animated, Vec3 holeMin);
    void showHole(int index, bool animated); // the whole ground of a hole
    // A ball may come to rest where the framed hole ends: as far aside as it takes to see it. `framed`: see
    // destination.
    void showBall(Vec3 framed, Vec3 ball);
    Vec3 destination() const { return target; } // where it stands, or travels to
    engine::Rect seenFrom(Vec3 eye) const;      // on the plane of the course
    Vec3 nearestSeen(Vec3 place) const;         // with room for a sign around it
    Vec3 worldPosToScreen(Vec3 position) const;

protected:
    void created() override;
    void started() override;

private:
    void frame(Vec3 tee, Vec3 hole, float height, bool animated);
    void go(Vec3 to, bool animated);
    engine::Ref<engine::Camera> camera;
    Vec3 target{0};
};
