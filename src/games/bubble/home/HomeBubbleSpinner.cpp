/*
 * Plays the entrance of the home screen: created hides both pictures, and the first update with
 * animReady set starts the wheel and the emblem, each with its own delay and sound. Both movements
 * take the current scale or position as their goal, so a replay has to wait until they are over.
 */
#include "games/bubble/home/HomeBubbleSpinner.hpp"
#include "engine/scene/SceneObject.hpp"
#include "services/DeviceMonitor.hpp"

using namespace engine;

void HomeBubbleSpinner::created()
{
    for (const auto& image : {imageBG, imageFG})
        if (image) image->object().setActive(false);
}

void HomeBubbleSpinner::update()
{
    if (animReady) startAnim();
}

void HomeBubbleSpinner::startAnim()
{
    // By default 3.667 seconds, which also covers the wheel's 3.333.
    DeviceMonitor::highFPS(animDelayFG + animTimeFG);
    animReady = false;
    if (imageBG) spin();
    if (imageFG) slide();
}

void HomeBubbleSpinner::spin()
{
    imageBG->object().setActive(true);
    const float size = imageBG->localScale().x;
    // With a turn of 1080, p = 0.5 shows half the size with 540 degrees still to go, and p = 1
    // stands upright.
    const auto show = [image = imageBG, size, turn = animSpin](float p) {
        image->setLocalScale(Vec3(size * p));
        image->setLocalAngles({0, 0, (1 - p) * turn});
    };
    audioModel->Play(audioModel->dorvoSpin, animDelayBG);
    start(Anims::interp(
        animTimeBG, animDelayBG, animModeBG, show, [show](float) { show(0); },
        [sounds = audioModel] { sounds->Play(sounds->dorvoSpinDone); }));
}

void HomeBubbleSpinner::slide()
{
    static constexpr Vec3 sides[] = {{-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};
    imageFG->object().setActive(true);
    const Vec3 rest = imageFG->localPosition();
    const Vec3 side = sides[moveDir == 0 || moveDir == 1 || moveDir == 3 ? moveDir : 2];
    start(Anims::localMove(imageFG, rest + side * animMove, rest, animTimeFG, animDelayFG, animModeFG));
    audioModel->Play(audioModel->bubbleReveal, animDelayFG);
}
