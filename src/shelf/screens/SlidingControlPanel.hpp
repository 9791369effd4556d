// A panel that slides out of its place, by parts of its own size, and back.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Image;
}

class SlidingControlPanel : public engine::Component {
public:
    engine::Ref<engine::Image> showImage,
        hideImage; // optional: the toggle's pictures, while it rests and while it is out
    float animTime = 0.6f;
    Anims::Modes animMode = Anims::Modes::SpringTight;
    bool shown = false;
    engine::Vec2 slideDirection{0}, slideDirectionAndroid{0}; // in widths and heights

    void show(bool animated);
    void hide(bool animated);
    void toggle();

protected:
    void started() override { hide(false); }

private:
    engine::RoutineHandle sliding;

    void slideTo(engine::Vec3 target, bool animated);
};
