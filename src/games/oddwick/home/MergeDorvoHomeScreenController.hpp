// Oddwick's home screen: one looks past hills and folk by tilting or dragging, and all slides away when play begins.
// "MergeDorvo" is Oddwick in older names.
#pragma once
#include "frame/home/HomeController.hpp"

class TiltInputControl;

// Takes its parts off the screen, one to the left, the next to the right, and brings them back.
class MergeDorvoHomeScreenAnimator : public engine::Component {
public:
    std::vector<engine::Ref<engine::RectTransform>> moveParents;

    void play();
    void reset();

private:
    std::vector<engine::Vec3> places;
};

class MergeDorvoHomeScreenController : public HomeController {
public:
    engine::Ref<MergeDorvoHomeScreenAnimator> animator;
    engine::Ref<TiltInputControl> tiltControl;
    Color colorTransition;

    void PlayGame();
    void PlayMultiplayer();

protected:
    void created() override;
    void started() override;
    void update() override;
    void playMusic() override;
    void stay() override;

private:
    bool takesHit();
    void slideAway();

    float playTime = -1; // when play was last chosen
    bool playHit = false;
    float tiltDelay = 2;
};
