#include "games/bubble/home/HomeBubbleSpinner.hpp"
#include "engine/scene/SceneObject.hpp"
#include "services/DeviceMonitor.hpp"

using namespace engine;
using Modes = Anims::Modes;

static constexpr float revealTime = 1.2f, titleDelay = 0.2f;

void HomeBubbleSpinner::created()
{
    for (const auto& image : {wheel, title})
        if (image) image->object().setActive(false);
}

void HomeBubbleSpinner::started()
{
    DeviceMonitor::highFPS(titleDelay + revealTime);
    if (wheel) spin();
    slide();
}

void HomeBubbleSpinner::spin()
{
    constexpr float turn = 1080;
    wheel->object().setActive(true);
    const float size = wheel->localScale().x;
    const auto show = [wheel = wheel, size](float p) {
        wheel->setLocalScale(Vec3(size * p));
        wheel->setLocalAngles({0, 0, (1 - p) * turn});
    };
    audioModel->Play(audioModel->dorvoSpin);
    start(Anims::interp(
        revealTime, 0, Modes::EaseInOut, show, [show](float) { show(0); },
        [sounds = audioModel] { sounds->Play(sounds->dorvoSpinDone); }));
}

void HomeBubbleSpinner::slide()
{
    constexpr Vec3 above{0, 500, 0};
    title->object().setActive(true);
    const Vec3 rest = title->localPosition();
    start(Anims::localMove(title, rest + above, rest, revealTime, titleDelay, Modes::EaseInOut));
    audioModel->Play(audioModel->bubbleReveal, titleDelay);
}
