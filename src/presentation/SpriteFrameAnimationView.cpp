/*
 * Shows a list of pictures one after the other on a renderer and starts over at the end, as long
 * as it is playing.
 */
#include "presentation/SpriteFrameAnimationView.hpp"
#include "engine/Graphics.hpp"
#include "engine/Time.hpp"

void SpriteFrameAnimationView::update()
{
    if (!IsPlaying || SpriteFrameImages.empty() || !TargetRenderer) return;
    // Wrapped before use rather than after counting up, so a list that has become shorter is not
    // read past its end.
    currentFrameIndex %= SpriteFrameImages.size();
    TargetRenderer->sprite = SpriteFrameImages[currentFrameIndex];
    frameDuration += engine::Time::delta();
    // frameDuration holds the time the picture has been up: at 10 frames a second it changes once
    // more than 0.1 s has gathered, by one picture an update at most.
    if (frameDuration <= 1 / FramesPerSecond) return;
    currentFrameIndex++;
    frameDuration = 0;
}
