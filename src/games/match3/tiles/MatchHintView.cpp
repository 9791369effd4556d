/*
 * Fades a canvas group in and out with one clock that runs forwards while shown and backwards
 * while hidden. Once a hidden one is back at zero, the object switches itself off.
 */
#include "games/match3/tiles/MatchHintView.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

void MatchHintView::created()
{
    localTime = 0;
    canvasGroup = object().get<engine::CanvasGroup>();
    canvasGroup->alpha = 0;
}

void MatchHintView::show()
{
    shouldShow = true;
    localTime = std::max(localTime, 0.f);
    if (randomize && animator && !idleState.empty()) animator->play(idleState, engine::Random::cosmetic().value());
}

void MatchHintView::hide()
{
    shouldShow = false;
    // The clock runs on past the fade while shown; without this cap, hiding after 5 seconds would
    // wait 4.6 before fading.
    localTime = std::min(localTime, fadeOutTime);
}

void MatchHintView::update()
{
    localTime += shouldShow ? engine::Time::delta() : -engine::Time::delta();
    const float time = shouldShow ? fadeInTime : fadeOutTime;
    canvasGroup->alpha = engine::clamp01(Anims::getPct(localTime, time, shouldShow ? fadeInMode : fadeOutMode));
    if (!shouldShow && localTime <= 0) object().setActive(false);
}
