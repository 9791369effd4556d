// Tabs: a row of buttons, each with a highlight and a page.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {
class Button;
class Image;
} // namespace engine

class TabControl : public engine::Component {
public:
    // One for each tab. The scene binds each button to pickTab with its object.
    std::vector<engine::Ref<engine::Button>> tabButtons;
    std::vector<engine::Ref<engine::Image>> btnHighlights;
    std::vector<engine::Ref<engine::SceneObject>> tabParents;
    bool colorTabs = false; // highlights change their colour instead of coming and going
    engine::Color tabColorOn = Colors::blue(), tabColorOff = Colors::blue(0);

    void pickTab(engine::Ref<engine::SceneObject> whichButton);

protected:
    void created() override;
    void started() override;

private:
    std::vector<engine::Ref<engine::SceneObject>> btnParents; // the buttons' objects
};
