#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Time.hpp"

void PPS_AnimateBlurWeight::enabled() { startT = engine::Time::scene(); }

void PPS_AnimateBlurWeight::update()
{
    if (!camera) return;
    camera->blur.finalBlend = timeToAnim > 0 ? engine::clamp01((engine::Time::scene() - startT) / timeToAnim) : 1;
}

void PPS_AnimateBlurWeight::disabled()
{
    if (camera) camera->blur.finalBlend = resetWeight;
}
