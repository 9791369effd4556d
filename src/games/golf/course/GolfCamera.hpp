// Frames a hole from tee to cup, and travels from one to the next.
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"

class GolfCamera : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    static inline engine::Static<engine::Ref<GolfCamera>> instance;

    // `holeMin`: the lowest point of the ground between them.
    void showHoleObjects(Vec3 tee, Vec3 hole, bool animated, Vec3 holeMin);
    // A ball may come to rest where the framed hole ends: as far aside as it takes to see it. `framed`: see
    // destination.
    void showBall(Vec3 framed, Vec3 ball);
    Vec3 destination() const { return target; } // where it stands, or travels to
    engine::Rect seenFrom(Vec3 eye) const;      // on the plane of the course
    Vec3 nearestSeen(Vec3 place) const;         // with room for a sign around it
    Vec3 worldPosToScreen(Vec3 position) const { return camera().toScreen(position); }

protected:
    void created() override { instance = engine::Ref(this); }

private:
    engine::Camera& camera() const { return object().need<engine::Camera>(); }
    void go(Vec3 to, bool animated);
    Vec3 target{0};
};
