// One page of the how-to-play panel. Texts and lines take the theme's colours.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include <optional>
#include <vector>

namespace engine {
class Button;
class Graphic;
class Image;
class Label;
class SceneObject;
} // namespace engine
class FTUEAudioModel;

class InstructionPage : public engine::Component {
public:
    engine::Ref<engine::Label> title, subtitle, body;
    engine::Ref<engine::Image> separator;
    engine::Ref<engine::Button> button;
    // With canvas groups: out of sight, or in sight, while this page is the current one.
    std::vector<engine::Ref<engine::SceneObject>> hideObjs, showObjs;
    bool ignoreColorController = false;

    virtual void setupPage();              // each time the panel opens
    virtual void preparePage(float alpha); // colours, at this alpha
    virtual void showPage(bool animated);  // becomes the current one

protected:
    bool hasAnimated = false; // since the panel was opened
};

// A first page that introduces itself: the title's icon drops and spins in, then the lines appear one by one.
class InstructionPageIntro : public InstructionPage {
public:
    engine::Ref<engine::Image> dorvoIcon; // with a canvas group
    // Each a graphic, which takes the theme's colour, or the canvas group of a line that keeps its own colours.
    std::vector<engine::Ref<engine::Component>> animateObjs;
    float animSpeed = 0.3f;
    engine::Ref<FTUEAudioModel> audioModel; // none: the panel lends its own

    void setupPage() override;
    void preparePage(float alpha) override;
    void showPage(bool animated) override;

private:
    engine::Routine introduce();
    void dropIcon();
    std::optional<engine::Vec3> iconPlace; // where it comes to rest, however far it got the last time
};
