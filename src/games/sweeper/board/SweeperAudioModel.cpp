/*
 * Plays quick flags up the list of sounds: with three sounds they get 0, 1 and 2, and further ones
 * the last.
 */
#include "games/sweeper/board/SweeperAudioModel.hpp"
#include "engine/scene/Time.hpp"

void SweeperAudioModel::playFlagPlaced(const Sounds& srcs)
{
    const float now = engine::Time::scene();
    flagScale = now - flagScaleTimeLast < flagScaleTimeMax ? flagScale + 1 : 0;
    flagScaleTimeLast = now;
    if (flagScale < int(srcs.size()))
        Play(srcs, flagScale);
    else if (!srcs.empty())
        PlayRandomPitch(srcs.back(), 0);
}
