#include "presentation/sound/RoundAudioModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "presentation/motion/Anims.hpp"

void RoundAudioModel::PlayButNotTooMuch(const Sound& src, bool randomize)
{
    if (!src) return;
    float& last = lastPlayed[src.id()]; // 0 at first: nothing plays while the scene opens
    const float now = engine::Time::scene();
    if (now - last < notTooMuchTime) return;
    last = now;
    if (randomize)
        PlayRandomPitch(src, 0);
    else
        Play(src);
}

void RoundAudioModel::swapMusic(const Sound& src, bool swapFast)
{
    if (!src || src == *activeMusic) return;
    if (swapActive > 0) {
        nextTrack = src;
        return;
    }
    constexpr float margin = 0.05f;
    const float time = swapFast ? musicCrossFadeFast : musicCrossFade;
    const Sound before = *activeMusic;
    activeMusic = src;
    applyBaseVolume(src, 0);
    if (musicEnabled && musicVolume > 0) {
        if (debugSounds) engine::Log::info("Swapping to Music Clip: {0}", src->name());
        src->play(); // before the old one fades: it may go on where that one is
        FadeInAnimated(src, time);
        swapActive++;
        // Like the fades: in the sound panel above the pause dialog, too, where the game's time stands still.
        start(Anims::interpUnscaled(
            time + margin, Anims::Modes::Linear, [](float) {}, [self = engine::Ref(this)] { self->finishSwap(); }));
    }
    FadeOutAnimated(before, time);
}

void RoundAudioModel::ding(float level)
{
    if (!audioPanel || !audioPanel->isActiveAndEnabled() || !buttonTapped) return;
    const double now = engine::Time::real();
    if (now - lastPlayedDing <= secondsBetweenDings) return;
    lastPlayedDing = now;
    applyBaseVolume(buttonTapped, level); // also while effects are off: the player is setting the level
    buttonTapped->play();
}

void RoundAudioModel::finishSwap()
{
    swapActive--;
    if (debugSounds) engine::Log::info("Finish Swap {0}, next {1}", swapActive, nextTrack ? nextTrack->name() : "-");
    if (swapActive == 0 && nextTrack) swapMusic(std::exchange(nextTrack, nullptr), true);
}
