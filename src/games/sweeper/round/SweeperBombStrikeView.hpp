// The strikes, large over the board for a moment whenever a mine was hit; the new one springs up.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <vector>

class SweeperBombStrikeView : public engine::Component {
public:
    using Object = engine::Ref<engine::SceneObject>;
    Object viewParent;
    std::vector<Object> strikeParent; // one for each strike
    float fadeInTime = 0.2f, scaleInTime = 1, scaleInDelayStart = 0.5f;
    Anims::Modes scaleInMode = Anims::Modes::Spring;
    engine::Curve scaleInCurve; // for CustomCurve
    engine::Vec2 scaleRange{0, 1};
    float fadeOutDelay = 0.5f, fadeOutTime = 0.3f;

    void setup(); // hides it
    void show(int num);

private:
    engine::Routine pop(engine::Ref<engine::Transform> newest);
};
