/*
 * Shows the current picture, and steps on once it has stood longer than its share of a second.
 */
#include "shelf/motion/SpriteFrameAnimationView.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"

void SpriteFrameAnimationView::update()
{
    if (!IsPlaying || SpriteFrameImages.empty() || !TargetRenderer) return;
    // Wrapping before use keeps the index valid even if the list has become shorter.
    currentFrameIndex %= SpriteFrameImages.size();
    TargetRenderer->sprite = SpriteFrameImages[currentFrameIndex];
    frameDuration += engine::Time::delta();
    if (frameDuration <= 1 / FramesPerSecond) return;
    currentFrameIndex++;
    frameDuration = 0;
}
