// What a round's power-up does: a toast at the beginning of every round, and before it a larger card the first time
// that a power-up comes.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/bubble/board/BubbleAudioModel.hpp"

// The theme index of a round: 0 bombs, 1 rainbows, 2 ice.
class BubblePregameToaster : public engine::Component {
public:
    engine::Ref<engine::Image> powerupIcon, backgroundImage;
    engine::Ref<engine::Image> bubble; // below icons that are only a power-up's shell
    engine::Ref<engine::Label> descriptionLabel;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    float visibleDuration = 3;
    std::vector<const engine::Sprite*> powerupSprites, panelSprites; // by theme index
    bool isDismissed = false; // somebody has sent the toast away: the clock goes on without a shot

    void show(int powerupIndex, BubbleAudioModel& audioModel);
    static const char* textOf(int powerupIndex);

private:
    engine::Routine run(int powerupIndex, engine::Ref<BubbleAudioModel> audioModel);
    engine::Routine animateSlideIn();
    engine::Routine animateSlideOut();

    static inline engine::Static<double> dismissTime; // in real time; 0: not yet known
};

class BubblePregameView : public engine::Component, public engine::ClickHandler {
public:
    engine::Ref<engine::CanvasGroup> background;
    engine::Ref<engine::Label> subtitle, description;
    std::vector<engine::Ref<engine::SceneObject>> powerups;                 // a picture for each theme index
    engine::Ref<engine::Transform> panel;                                   // what moves
    float offScreenOffset = 550, overshootOffset = -50, recoilOffset = -50; // from the panel's place

    static int timesSeen(int powerupIndex);
    void show(int powerupIndex, BubbleAudioModel& sounds);
    void pointerClicked(const engine::PointerEvent&) override; // it leaves at once

protected:
    void created() override;

private:
    engine::Routine run(int powerupIndex);
    engine::Routine animateSlideIn();
    engine::Routine animateSlideOut();
    engine::Vec3 at(float offset) const { return startPos + engine::Vec3(0, offset, 0); }

    engine::Ref<BubbleAudioModel> audioModel;
    engine::Vec3 startPos{0};
    static inline engine::Static<double> dismissTime; // as the toast's
};
