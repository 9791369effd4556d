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

    // How a group grows, and how long it then stays.
    struct Display {
        float showDelay;
        engine::Vec2 scaleRange{1, 1};
        float scaleTime = 1;
        Anims::Modes scaleMode = Anims::Modes::EaseOut;
        engine::Curve scaleCurve = {}; // for CustomCurve
    };
    Display min{0.5f}, sec{0};

    void setup();                                                      // from the HUD's warmup
    void show(int mins, int secs, const std::string& noun = "minute"); // what warnTime() tells

private:
    engine::Routine updateAnim(engine::Ref<engine::Transform> parent, Display how,
                               engine::Ref<engine::SceneObject> hideParent);
};
