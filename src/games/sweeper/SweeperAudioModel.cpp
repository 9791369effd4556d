#include "games/sweeper/SweeperAudioModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Time;

static constexpr int smallRange = 0; // of a random pitch

void SweeperAudioModel::PlayButNotTooMuch(const Sound& src, bool randomize)
{
    float& last = lastPlayed[src.id()];
    if (Time::scene() - last < notTooMuchTime) return;
    last = Time::scene();
    if (randomize)
        PlayRandomPitch(src, smallRange);
    else
        Play(src);
}

void SweeperAudioModel::playFlagPlaced(const Sounds& srcs)
{
    flagScale = Time::scene() - flagScaleTimeLast < flagScaleTimeMax ? flagScale + 1 : 0;
    flagScaleTimeLast = Time::scene();
    if (flagScale < int(srcs.size()))
        Play(srcs, flagScale);
    else if (!srcs.empty())
        PlayRandomPitch(srcs.back(), smallRange);
}

void SweeperAudioModel::swapMusic(const Sound& src, bool swapFast)
{
    if (!src || src == *activeMusic) return;
    if (swapActive > 0) {
        nextTrack = src;
        return;
    }
    if (debugSounds) engine::Log::info("Swapping to Music Clip: {}", src->name());
    const float time = swapFast ? musicCrossFadeFast : musicCrossFade;
    if (*activeMusic) FadeOutAnimated(*activeMusic, time);
    activeMusic = src;
    src->setVolume(0);
    if (!musicEnabled || musicVolume <= 0) return;
    FadeInAnimated(src, time);
    src->play();
    swapActive++;
    start(Anims::delay(time + 0.05f, [this] { finishSwap(); }));
}

void SweeperAudioModel::finishSwap()
{
    swapActive--;
    if (debugSounds) engine::Log::info("Finish Swap {}, next {}", swapActive, nextTrack ? nextTrack->name() : "-");
    if (swapActive == 0 && nextTrack) swapMusic(std::exchange(nextTrack, nullptr), true);
}
