// Reveals the home screen: the wheel behind the emblem spins and grows, and the emblem slides in.
#pragma once
#include "frame/home/HomeAudioModel.hpp"
#include "presentation/motion/Anims.hpp"

class HomeBubbleSpinner : public engine::Component {
public:
    engine::Ref<HomeAudioModel> audioModel;
    engine::Ref<engine::Transform> imageBG, imageFG; // optional
    float animTimeBG = 3, animDelayBG = 0.333f;
    float animTimeFG = 3, animDelayFG = 0.667f;
    float animSpin = 1080; // degrees
    float animMove = 500;
    int moveDir = 2; // where it comes from: 0 left, 1 right, 3 below, else above
    Anims::Modes animModeBG = Anims::Modes::EaseInOut, animModeFG = Anims::Modes::EaseInOut;
    bool animReady = true; // begins with the next frame

    void startAnim();

protected:
    void created() override;
    void update() override;

private:
    void spin();
    void slide();
};
