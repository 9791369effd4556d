/*
 * Each source keeps its own account of what plays and sends the device commands, reading nothing
 * back. Its place is reckoned from a clock that DelayedSounds::advance() moves on, which also
 * begins the delayed sources that are due. Playback holds a place and the moment it was true, so a
 * change of speed or a pause must settle the place first. Its voice number links the source to its
 * sound in the mixer; 0 means there is none.
 */
#include "engine/sound/Audio.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/SoundDevice.hpp"
#include <cmath>

namespace engine {

using Kind = Mixer::Command::Kind;

// 0.5 gives 1 - sqrt(0.75), about 0.13. The clamp keeps the root from going negative when control
// is above 1.
float loudnessOf(float control) { return 1 - std::sqrt(1 - clamp01(control * control)); }

// Sound goes on while the game's time stands still, and rests while no frames run.
struct DelayedSounds {
    static inline double clock = 0;
    static inline std::vector<Ref<AudioSource>> waiting;
    static inline bool isAway = false;

    static void advance()
    {
        if (std::exchange(isAway, false)) SoundDevice::get().send({.kind = Kind::Wake}); // frames run again
        clock += Time::unscaledDelta();
        SoundDevice::get().frame(Time::unscaledDelta());
        // begin() must not add to this list while it is being filtered. A source delayed twice has
        // two entries: one begins it, and the other is dropped because the source no longer waits.
        std::erase_if(waiting, [](const Ref<AudioSource>& source) {
            if (!source || source->playback->state != AudioSource::State::Waiting) return true;
            if (source->playback->since > clock) return false;
            source->begin();
            return true;
        });
    }
    static void reset() { clock = 0, waiting.clear(); }
};

namespace {
const AtPhase advances(Phase::Physics, DelayedSounds::advance);
const AtReset forgets(DelayedSounds::reset);
// reset() leaves it alone, so a new sound doesn't get the number of an older one that may still
// ring.
int lastVoice = 0;
} // namespace

double AudioSource::position() const
{
    const Playback& now = playback;
    if (now.state != State::Playing) return now.position;
    // At speed 1.5, 3 seconds after place 2, it is 6.5. In a loop it grows past the clip's length.
    return now.position + (DelayedSounds::clock - now.since) * std::max(speed, 0.f);
}

bool AudioSource::isPlaying() const
{
    const Playback& now = playback;
    if (now.state == State::Waiting) return true;
    // The state stays Playing when a sound runs out; only the reckoned place tells that it is
    // over.
    return now.state == State::Playing && clip && (isLooping || position() < clip->length);
}

void AudioSource::begin()
{
    if (!clip) return void(playback = Playback{}); // taken away since it was asked for
    double start = 0;
    int along = 0;
    if (continues && continues->isPlaying() && continues->playback->state == State::Playing) {
        // 65 seconds into a loop of 60 is place 5. The mixer prefers the true place of the voice
        // in along and falls back on start.
        start = std::fmod(continues->position(), continues->clip->length);
        along = continues->playback->voice;
    }
    playback = Playback{State::Playing, start, DelayedSounds::clock, ++lastVoice};
    SoundDevice::get().send({.kind = Kind::Play,
                             .voice = lastVoice,
                             .gain = loudness * authoredVolume,
                             .pitch = speed,
                             .file = clip->file(),
                             .isLooping = isLooping,
                             .isStreamed = clip->isMusic,
                             .start = start,
                             .along = along});
}

void AudioSource::play()
{
    if (playback->state == State::Paused) return unpause();
    const bool hasJustBegun = playback->state == State::Playing && position() <= 0;
    if (hasJustBegun) return; // a dozen calls in a frame are one sound, not one that is a dozen times as loud
    stop();
    if (clip && isActiveAndEnabled()) begin();
}

void AudioSource::playDelayed(float seconds)
{
    stop();
    if (!clip || !isActiveAndEnabled()) return;
    playback = Playback{State::Waiting, 0, DelayedSounds::clock + seconds};
    DelayedSounds::waiting.emplace_back(*this);
}

void AudioSource::stop()
{
    if (playback->voice) SoundDevice::get().send({.kind = Kind::Stop, .voice = playback->voice});
    // This calls off a delayed start too: advance() drops the entry when it finds another state.
    playback = Playback{};
}

// What is over in a moment may ring out, or nobody would hear the button that leaves a scene.
void AudioSource::disabled()
{
    constexpr double moment = 0.6;
    const bool isNearlyOver =
        playback->state == State::Playing && clip && !isLooping && clip->length - position() < moment;
    if (!isNearlyOver) return stop();
    // No Stop is sent and the number is forgotten, so the voice plays to its end out of this
    // source's reach. A loop would never end, so it is stopped above.
    playback = Playback{};
}

void AudioSource::pause()
{
    if (!isPlaying()) return;
    if (playback->voice) SoundDevice::get().send({.kind = Kind::Pause, .voice = playback->voice});
    // A source that was still waiting has voice 0 here, and the rest of its delay is lost:
    // unpause() begins it at once.
    playback = Playback{State::Paused, position(), 0, playback->voice};
}

void AudioSource::unpause()
{
    if (playback->state != State::Paused) return;
    if (!playback->voice) return begin(); // it was paused before its delayed start
    playback->state = State::Playing;
    playback->since = DelayedSounds::clock;
    SoundDevice::get().send({.kind = Kind::Resume, .voice = playback->voice});
}

void AudioSource::adjust()
{
    if (playback->voice && clip)
        SoundDevice::get().send(
            {.kind = Kind::Adjust, .voice = playback->voice, .gain = loudness * authoredVolume, .pitch = speed});
}

void AudioSource::setVolume(float volume)
{
    if (volume == loudness) return;
    loudness = volume;
    adjust();
}

void AudioSource::setPitch(float pitch)
{
    if (pitch == speed) return;
    if (playback->state == State::Playing) {
        // Settles the part played at the old speed, or 4 seconds at speed 1 would jump to place 8
        // at speed 2. It must come before since is moved.
        playback->position = position();
        playback->since = DelayedSounds::clock;
    }
    speed = pitch;
    adjust();
}

void AudioSource::appPaused(bool isPaused)
{
    // However many sources are told, one Suspend goes out; advance() sends the Wake.
    if (isPaused && !std::exchange(DelayedSounds::isAway, true)) SoundDevice::get().send({.kind = Kind::Suspend});
}

void AudioSource::describe(Description& description) const
{
    description("clip", clip ? clip->name : "");
    description("isPlaying", isPlaying());
    description("volume", loudness);
}

} // namespace engine
