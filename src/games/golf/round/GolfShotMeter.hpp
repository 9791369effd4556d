// The panel below: all strokes, those of this hole, the last shot, and a ball that turns as the real one does.
#pragma once
#include "engine/scene/Component.hpp"

namespace engine {
class Image;
class Label;
} // namespace engine
class GolfBall;

class GolfShotMeter : public engine::Component {
public:
    using Label = engine::Ref<engine::Label>;
    Label strokeValueAll, strokeValueStage, lastShotPower, lastShotAngle;
    engine::Ref<engine::SceneObject> ballMovingGroup, lastShotParent;
    engine::Ref<engine::Image> ballMovingIcon;

    void reset();
    void setStrokes(int all, int stage);
    void setLastStroke(int power, int angle);
    void hideLastStroke();
    void setSpin(GolfBall& ball);
    void stopSpin();

protected:
    void update() override;

private:
    engine::Ref<GolfBall> spinningBall;
};
