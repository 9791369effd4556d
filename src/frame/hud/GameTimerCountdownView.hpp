// The large number over the board at a time warning: the minutes left with their unit beside them, or the seconds left.
// Its object is faded as a whole.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <string>

namespace engine {
class Label;
}

class GameTimerCountdownView : public engine::Component {
public:
    engine::Ref<engine::Label> labelSec, labelMin, labelMinSubtext;
    engine::Ref<engine::Transform> minParent, secParent; // shown one at a time
    engine::Ref<engine::SceneObject> keyParent;          // of the HUD; makes room while the minutes show
    float fadeHideParent = 0.1f, fadeInTime = 0.1f, fadeOutTime = 0.3f;

    // How each group grows, and how long it then stays. The curves are for CustomCurve.
    float minShowDelay = 0.5f, secShowDelay = 0;
    engine::Vec2 minScaleRange{1, 1}, secScaleRange{1, 1};
    float minScaleTime = 1, secScaleTime = 1;
    Anims::Modes minScaleMode = Anims::Modes::EaseOut, secScaleMode = Anims::Modes::EaseOut;
    engine::Curve minScaleCurve, secScaleCurve;

    void setup();                                                      // from the HUD's warmup
    void show(int mins, int secs, const std::string& noun = "minute"); // what warnTime() tells
    void testSecs() { show(0, 30); }                                   // to look at both
    void testMins() { show(1, 0); }

private:
    engine::Routine updateAnim(engine::Ref<engine::Transform> parent, engine::Vec2 range, float scaleTime,
                               float showDelay, Anims::Modes mode, engine::Curve curve,
                               engine::Ref<engine::SceneObject> hideParent = nullptr);
};
