// Lets the home screen step aside for a menu that lies behind it, and come back.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "presentation/motion/Anims.hpp"

class FTUEAudioModel;

class HomePanelViewAnimator : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;

    Ref<engine::SceneObject> frontPanel, frontReturnButton, backPanel;
    Ref<engine::RectTransform> frontTF, parentTF; // of the front panel and of what holds it
    Ref<FTUEAudioModel> audioModel;               // optional
    bool allowInput = true, panelIsFront = true;
    float animTimeToFront = 1, animTimeToBack = 1;
    Anims::Modes scaleModeToFront = Anims::Modes::EaseInOut, scaleModeToBack = Anims::Modes::EaseInOut;
    engine::Curve scaleCurvetoFront, scaleCurvetoBack;
    float scaleMin = 0.8f;
    float screenRemain = 80; // of the front panel, in units
    Ref<engine::Image> hamburgerIcon, backIcon;

    void togglePanel();

protected:
    void created() override;

private:
    engine::Routine animatePanel(bool toFront);
    void place(float scale, float x) const;
    void showIcons(bool isFront) const;
};
