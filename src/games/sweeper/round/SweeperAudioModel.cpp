/*
 * Flags placed in quick succession climb through the sounds one by one; past the end, the last
 * sound goes through PlayRandomPitch.
 */
#include "games/sweeper/round/SweeperAudioModel.hpp"
#include "engine/scene/Time.hpp"

using engine::Time;

void SweeperAudioModel::playFlagPlaced(const Sounds& srcs)
{
    flagScale = Time::scene() - flagScaleTimeLast < flagScaleTimeMax ? flagScale + 1 : 0;
    flagScaleTimeLast = Time::scene();
    if (flagScale < int(srcs.size()))
        Play(srcs, flagScale);
    else if (!srcs.empty())
        PlayRandomPitch(srcs.back(), 0);
}
