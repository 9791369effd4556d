/*
 * Notes time and blur when enabled, blends from there to full blur in late(), and sets resetWeight
 * when disabled.
 */
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Time.hpp"

void PPS_AnimateBlurWeight::enabled()
{
    startT = engine::Time::scene();
    startWeight = camera ? camera->blur.finalBlend : 0;
}

void PPS_AnimateBlurWeight::late()
{
    if (!camera) return;
    // A duration of zero or less gives full blur at once.
    const float way = timeToAnim > 0 ? engine::clamp01((engine::Time::scene() - startT) / timeToAnim) : 1;
    camera->blur.finalBlend = engine::blend(startWeight, 1.f, way);
}

void PPS_AnimateBlurWeight::disabled()
{
    if (camera) camera->blur.finalBlend = resetWeight;
}
