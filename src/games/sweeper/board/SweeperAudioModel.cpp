#include "games/sweeper/board/SweeperAudioModel.hpp"
#include "engine/scene/Time.hpp"

void SweeperAudioModel::playFlagPlaced()
{
    const float now = engine::Time::scene();
    flagScale = now - flagScaleTimeLast < flagScaleTimeMax ? flagScale + 1 : 0;
    flagScaleTimeLast = now;
    if (flagScale < int(flagPlaced.size()))
        Play(flagPlaced, flagScale);
    else
        PlayRandomPitch(flagPlaced.back(), 0);
}
