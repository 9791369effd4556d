// Oddwick's home screen: one looks past hills and folk by tilting or dragging, and all slides away when play begins.
// "MergeDorvo" is Oddwick in older names.
#pragma once
#include "engine/base/Curve.hpp"
#include "frame/home/HomeController.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Animator;
}
class TiltInputControl;

class MergeDorvoHomeScreenAnimator : public engine::Component {
public:
    engine::Ref<engine::RectTransform> mTransform; // its own
    std::vector<engine::Ref<engine::RectTransform>> moveParents;
    std::vector<float> moveDistances, screenMoveDistances; // one a parent: in its own widths, or where 0 in this one's
    std::vector<engine::Ref<engine::Animator>> animators;  // rest meanwhile
    float moveTime = 1;
    Anims::Modes moveMode = Anims::Modes::EaseInOut;
    engine::Curve moveCurve;
    std::vector<engine::Vec3> movePos1, movePos2;
    int phase = 0;

    void play();
    void reset();
    void setPhase(int which);

protected:
    void created() override;

private:
    float distanceOf(std::size_t parent) const;
};

class MergeDorvoHomeScreenController : public HomeController {
public:
    Panel soloPanel, multiplayerPanel;
    engine::Ref<MergeDorvoHomeScreenAnimator> animator;
    engine::Ref<TiltInputControl> tiltControl;
    Color colorTransition;
    float playTime = -1, playTimeMin = 1; // when play was last chosen, and how soon it may be again
    bool playHit = false;
    float tiltDelayMax = 2, tiltDelay = 99;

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
};
