// Fast, and Normal while the water runs fast. It glows when the path is closed: there is time to be won.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Component.hpp"
#include <functional>
#include <vector>

class PipeFastButton : public engine::Component {
public:
    engine::Ref<engine::Image> fastButtonBG;
    engine::Ref<engine::SceneObject> buttonSpeedFast, buttonSpeedNormal;
    engine::Ref<engine::Image> fastButtonHighlight;       // behind the key
    std::vector<engine::Ref<engine::Graphic>> fastLabels; // dark on the glowing key

    void setColors(engine::Color rest, engine::Color inviting);
    void show(bool isFast, bool invites);

private:
    engine::Color fastButtonColorDefault, fastButtonColorHighlight;
    bool isFast = false, isInviting = false;
};

// Complete, around a point of its parent.
PipeFastButton& addFastKey(engine::SceneObject& parent, engine::Vec2 at, std::function<void()> tapped);
