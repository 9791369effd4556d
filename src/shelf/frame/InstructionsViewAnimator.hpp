// Closes the how-to-play panel by squeezing it into the help button that opened it. Stands on the panel's object.
#pragma once
#include "engine/ui/Widgets.hpp"
#include "frame/help/InstructionsView.hpp"

class InstructionsViewAnimator : public engine::Component {
public:
    engine::Ref<engine::Button> HelpButton;
    engine::Ref<::InstructionsView> InstructionsView;
    engine::Ref<engine::RectTransform> AnimationRoot; // measures the way

    void HideInstructions();

private:
    void finish(engine::Vec2 rootPlace);
};
