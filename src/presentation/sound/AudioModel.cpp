/*
 * Applies the player's sound settings to effects, loops and music, and keeps track of the fades
 * that may silence a source. A changed setting is stored by change and then passed on to what it
 * governs, such as the running loops or the active track. An effect has to pass canPlay; setLevel
 * then cancels any fade on the source and sets the volume before the source starts. The fades, the
 * loops and the active track are shared by the models, so one model can end a fade that another
 * began. Until loadSettings has run, the initial values of the static settings hold.
 */
#include "presentation/sound/AudioModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/system/Store.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/CrossfadeControl.hpp"
#include "presentation/sound/Vibration.hpp"
#include "sdk/Tournament.hpp"
#include <algorithm>
#include <fmt/format.h>

using engine::AudioSource;
using engine::Store;

namespace {

// Fades under way, whichever model started them: one that ends must not stop a sound that was started again meanwhile.
struct Fade {
    Sound src;
    engine::RoutineHandle routine;
    bool isOut; // the source falls silent at its end
};
engine::Static<std::vector<Fade>> fades;

// Needs a source that is set, as it is dereferenced to find its object. The pass also drops
// entries whose fade has ended by itself, so the list needs no other clean-up. A CrossfadeControl
// beside the source runs its own routine outside this list and must be cancelled too, or it would
// go on changing the volume.
void cancelFades(const Sound& src)
{
    std::erase_if(*fades, [&](Fade& fade) {
        if (fade.src == src) fade.routine.stop();
        return !fade.routine.isRunning();
    });
    if (auto* control = src->object().get<CrossfadeControl>()) control->cancel();
}

// To be heard at this level, whatever fades it now.
void setLevel(const Sound& src, float level)
{
    cancelFades(src);
    AudioModel::applyBaseVolume(src, level);
}

// Knows only the fades in the list; one run by a CrossfadeControl is not seen here.
bool isFadingOut(const Sound& src)
{
    return std::ranges::any_of(
        *fades, [&](const Fade& fade) { return fade.isOut && fade.src == src && fade.routine.isRunning(); });
}

void startFade(engine::Component& model, const Sound& src, engine::Routine routine, bool isOut)
{
    // The old fade goes first: two routines on one source would both write its volume, and a
    // fade-out among them would stop what the new one brings up.
    cancelFades(src);
    fades->push_back({src, model.start(std::move(routine)), isOut});
}

// What loops is a part of the round, and stands still with its time.
engine::Static<std::vector<Sound>> loops;
engine::Static<bool> areLoopsStill{false};

void followTime()
{
    const bool isStill = engine::Time::scale() <= 0;
    // The exchange stores the new state and returns the old one, so the loops are touched only
    // when time stops or starts again. If the scale goes 1, 0, 0, 1, they are paused in the second
    // frame and unpaused in the fourth.
    if (std::exchange(*areLoopsStill, isStill) == isStill) return;
    // Empty references must go before the loop below, which dereferences each entry.
    std::erase(*loops, nullptr);
    for (const Sound& loop : *loops) isStill ? loop->pause() : loop->unpause();
}
const engine::AtPhase follows(engine::Phase::FrameEnd, followTime);

// Short effects ring out, but what loops may last for minutes: it keeps to the settings.
void followSettings()
{
    // A loop on its way out is left alone, since setLevel would cancel its fade and with it the
    // stop at the end. With effects off the others run on at volume 0, so they can be heard again
    // without a restart.
    for (const Sound& loop : *loops)
        if (loop && !isFadingOut(loop)) setLevel(loop, AudioModel::audioEnabled ? AudioModel::audioVolume.get() : 0);
}

// Halves go to the even neighbour: 0.125 is stored as 12, 0.375 as 38.
int percent(float level) { return int(engine::roundHalfEven(level * 100)); }

// False if there is nothing to change.
bool change(engine::Static<bool>& setting, bool value, const char* key)
{
    if (setting == value) return false;
    setting = value;
    Store::setInt(key, value);
    return true;
}

bool change(engine::Static<float>& setting, float value, const char* key)
{
    // Compared with a tolerance, so a slider that reports the same place again writes nothing.
    // Memory keeps the exact value but the store whole percents: 0.754 comes back as 0.75 at the
    // next loadSettings.
    if (engine::approximately(setting, value)) return false;
    setting = value;
    Store::setInt(key, percent(value));
    return true;
}

const Sound& pick(const Sounds& srcs) { return srcs[engine::Random::cosmetic().range(0, int(srcs.size()))]; }
// The list must not be empty, or the upper bound would be -1 and below the lower one; the callers
// test that first. Of three sounds, index 7 gives the last and -1 the first.
const Sound& pick(const Sounds& srcs, int index) { return srcs[std::clamp(index, 0, int(srcs.size()) - 1)]; }

std::string nameOf(const Sound& src) { return src ? src->name() : "none"; }

} // namespace

void AudioModel::loadSettings()
{
    // A switch that was never stored counts as on.
    const auto isOn = [](const char* key) { return Store::getInt(key, 1) != 0; };
    const auto level = [](const char* key, int otherwise) {
        // Turns stored percents into levels and keeps them in range: 75 gives 0.75, 130 gives 1.
        return engine::clamp01(Store::getInt(key, otherwise) / 100.f);
    };
    hapticEnabled = isOn("Setting-haptic");
    audioVolume = level("AudioVolume", 75);
    musicVolume = level("MusicVolume", 60);
    audioEnabled = isOn("AudioEnabled");
    musicEnabled = isOn("MusicEnabled");
    inputDragSpeed = level("DragSpeed", 30);

    // The platform's own screens stay silent: these settings govern all sound.
    sdk::Tournament::setEffectsVolume(0);
    sdk::Tournament::setMusicVolume(0);
    Vibration::Initialize();
    // Passed on at every call, though Initialize does its work only once: vibrations ask this
    // flag, not the model's setting.
    Vibration::allowHaptics = hapticEnabled.get();
}

void AudioModel::enableHaptic(bool enabled)
{
    if (change(hapticEnabled, enabled, "Setting-haptic")) Vibration::allowHaptics = enabled;
}

void AudioModel::enableAudio(bool enabled)
{
    if (change(audioEnabled, enabled, "AudioEnabled")) followSettings();
}

void AudioModel::enableMusic(bool enabled)
{
    // The change is stored even if no track is active, as change runs before the second test.
    if (!change(musicEnabled, enabled, "MusicEnabled") || !*activeMusic) return;
    AudioSource& track = **activeMusic;
    // A fade-out still under way would otherwise silence the track after it was switched on again.
    cancelFades(track);
    if (!enabled) return track.pause();
    track.setVolume(EffectiveVolume(musicVolume));
    track.play();
}

void AudioModel::setVolumeAudio(float value)
{
    if (change(audioVolume, value, "AudioVolume")) followSettings();
}

void AudioModel::setVolumeMusic(float value)
{
    // Clamped before the comparison, so a value beyond the end is no new change: 1.2 becomes 1 and
    // equals a level already at 1.
    value = engine::clamp01(value);
    if (change(musicVolume, value, "MusicVolume") && *activeMusic)
        activeMusic->get()->setVolume(EffectiveVolume(value));
}

void AudioModel::setDragSpeed(float value) { change(inputDragSpeed, value, "DragSpeed"); }

float AudioModel::EffectiveVolume(float pct) { return engine::loudnessOf(pct); }

float AudioModel::applyBaseVolume(const Sound& src, float pct)
{
    src->setVolume(EffectiveVolume(pct));
    return src->volume() * src->authoredVolume;
}

bool AudioModel::canPlay(const Sound& src) const { return src && audioEnabled && audioVolume > 0; }

bool AudioModel::Play(const Sound& src, float delay, bool)
{
    if (!canPlay(src)) return false;
    if (debugSounds)
        engine::Log::info("Playing Clip: {}{}", nameOf(src), delay > 0 ? fmt::format(", delay:{}", delay) : "");
    // Also ends a fade-out left from an earlier stop, which would cut off this new play when it
    // finishes.
    setLevel(src, audioVolume);
    if (delay > 0)
        src->playDelayed(delay);
    else
        src->play();
    return true;
}

bool AudioModel::Play(const Sounds& srcs) { return !srcs.empty() && Play(pick(srcs)); }

bool AudioModel::Play(const Sounds& srcs, int index, float delay)
{
    return !srcs.empty() && Play(pick(srcs, index), delay);
}

// With the default steps and offset, 10 steps leave the pitch at 1. For 12 steps the small size
// gives 1 + 0.02 * 2 = 1.04 and the big one 1.1. The pitch stays on the source, as a plain Play
// does not reset it.
void AudioModel::setPitch(const Sound& src, int pitchSteps, int size)
{
    src->setPitch(1 + (size >= 1 ? pitchStepBig : pitchStepSmall) * (pitchSteps + stepOffset));
}

bool AudioModel::PlayPitched(const Sound& src, int pitchSteps, int size)
{
    if (!src) return false;
    setPitch(src, pitchSteps, size);
    if (debugSounds) engine::Log::info("Playing Pitched Clip: {0}, pitch: {1}", nameOf(src), src->pitch());
    return Play(src);
}

bool AudioModel::PlayRandomPitch(const Sound& src, int size, float delay)
{
    if (!src) return false;
    // By default the pitch falls between 0.9 and 1.1 for the small size, and between 0.7 and 1.3
    // for the big one.
    const float width = size >= 1 ? pitchRandomBig : pitchRandomSmall;
    src->setPitch(1 + engine::Random::cosmetic().range(-width, width));
    if (debugSounds)
        engine::Log::info("Playing Random Clip: {}{}", nameOf(src), delay > 0 ? fmt::format(", delay: {}", delay) : "");
    return Play(src, delay);
}

bool AudioModel::PlayRandomPitch(const Sounds& srcs, int which)
{
    return !srcs.empty() && PlayRandomPitch(which < 0 ? pick(srcs) : pick(srcs, which), 0);
}

// Settings are checked and the level is set at the call, not after the wait. What prepare does
// comes right before the start, so a new pitch does not bend what the source may still be playing
// meanwhile. The source can vanish during the wait, hence the second test.
bool AudioModel::startLater(const Sound& src, float delay, std::function<void()> prepare)
{
    if (!canPlay(src)) return false;
    if (debugSounds) engine::Log::info("Playing Delayed Clip: {0}", nameOf(src));
    setLevel(src, audioVolume);
    start(Anims::delay(delay, [src, prepare = std::move(prepare)] {
        if (!src) return;
        if (prepare) prepare();
        src->play();
    }));
    return true;
}

bool AudioModel::PlayDelayed(const Sound& src, float delay) { return startLater(src, delay, {}); }

bool AudioModel::PlayDelayed(const Sounds& srcs, float delay)
{
    return !srcs.empty() && PlayDelayed(pick(srcs), delay);
}

bool AudioModel::PlayDelayed(const Sounds& srcs, int index, float delay)
{
    return !srcs.empty() && PlayDelayed(pick(srcs, index), delay);
}

bool AudioModel::PlayDelayed(const Sound& src, float delay, int pitchSteps, int size)
{
    return startLater(src, delay, [self = engine::Ref(this), src, pitchSteps, size] {
        if (self) self->setPitch(src, pitchSteps, size);
    });
}

bool AudioModel::PlayLoop(const Sound& src, bool animated)
{
    // A loop that is already heard is not started over, so repeated calls do no harm. One that is
    // fading out is taken up again, and setLevel below cancels its fade.
    if (!canPlay(src) || (src->isPlaying() && !isFadingOut(src))) return false;
    if (debugSounds) engine::Log::info("Playing Looping Clip: {0}", nameOf(src));
    setLevel(src, audioVolume);
    src->play();
    if (animated) fadeIn(src, audioVolume, musicFadeIn);
    // Removed before it is added, so a source that is started again stands in the list once.
    std::erase(*loops, src);
    loops->push_back(src);
    return true;
}

bool AudioModel::SetLoopVolume(const Sound& src, float pct)
{
    if (!src) return false;
    const bool isHeard = canPlay(src);
    // Here pct scales the finished volume, after the loudness curve: 0.5 gives half the volume
    // that the settings allow. At 0 the loop still runs.
    src->setVolume(isHeard ? EffectiveVolume(audioVolume) * pct : 0);
    return isHeard;
}

bool AudioModel::StopLoop(const Sound& src, bool animated)
{
    if (!src) return false;
    if (!src->isPlaying()) return src->stop(), false; // it may only stand still
    if (!animated)
        Stop(src);
    else if (!isFadingOut(src)) // or a call in every frame would never let it end
        fadeOutThen(src, musicFadeOut, true, [](AudioSource& source) { source.stop(); });
    return true;
}

void AudioModel::Stop(const Sound& src)
{
    if (!src) return;
    cancelFades(src);
    src->stop();
}

// The finish function acts on the source directly; Stop would cancel the very routine that is
// calling it. If the fade is cancelled before its end, finish is not called.
void AudioModel::fadeOutThen(const Sound& src, float time, bool softStart, void (*finish)(AudioSource&))
{
    using enum Anims::Modes;
    startFade(*this, src,
              Anims::fadeOut(src, time, 0, softStart ? EaseInOut : EaseIn,
                             [src, finish] {
                                 if (src) finish(*src);
                             }),
              true);
}

void AudioModel::fadeIn(const Sound& src, float level, float time, float delay)
{
    startFade(*this, src, Anims::fadeIn(src, level, time, delay, Anims::Modes::EaseIn), false);
}

bool AudioModel::PlayMusic(const Sound& src, bool animated, bool forceRestart, float delay)
{
    if (!src || (src == *activeMusic && !forceRestart)) return false;
    if (*activeMusic && src != *activeMusic) StopMusic(Sound(*activeMusic), animated);

    setLevel(src, musicVolume);
    // Noted even while music is off, because enableMusic starts whatever track is active here.
    activeMusic = src;
    if (!musicEnabled || !(musicVolume > 0)) return false; // waits, silent, for the player to switch it on

    if (debugSounds) engine::Log::info("Playing Music Clip: {0}", nameOf(src));
    // The delay reaches only the fade; the track itself starts at once.
    if (animated) fadeIn(src, musicVolume, musicFadeIn, delay);
    src->play();
    return true;
}

bool AudioModel::PlayMusic(const Sounds& srcs, bool animated, bool forceRestart)
{
    return !srcs.empty() && PlayMusic(srcs.size() == 1 ? srcs.front() : pick(srcs), animated, forceRestart);
}

void AudioModel::StopMusic(const Sound& src, bool animated)
{
    if (!src) return;
    if (animated)
        fadeOutThen(src, musicFadeOut, false, [](AudioSource& source) { source.stop(); });
    else
        Stop(src);
}

// The track remains the active one, so ResumeMusic can start it again, while PlayMusic with the
// same track needs forceRestart.
bool AudioModel::StopMusic(bool animated)
{
    if (!*activeMusic) return false;
    if (animated)
        FadeOutAnimated(*activeMusic);
    else
        Stop(*activeMusic);
    return true;
}

bool AudioModel::PauseMusic(bool animated)
{
    if (!*activeMusic) return false;
    const Sound track = *activeMusic;
    if (animated) {
        fadeOutThen(track, musicFadeOut, false, [](AudioSource& source) { source.pause(); });
        return true;
    }
    setLevel(track, 0);
    track->pause();
    return true;
}

bool AudioModel::ResumeMusic(bool animated)
{
    if (!*activeMusic) return false;
    const Sound track = *activeMusic;
    setLevel(track, musicVolume); // before the fade, or its first frame would be heard at full volume
    if (animated) fadeIn(track, musicVolume, musicFadeIn);
    if (!musicEnabled || !(musicVolume > 0)) return true;
    if (track->isPlaying())
        track->unpause();
    else
        track->play();
    return true;
}

void AudioModel::FadeOutAnimated(const Sound& src, float customTime)
{
    if (!src) return;
    const float time = customTime > 0 ? customTime : musicFadeOut;
    cancelFades(src);
    if (auto* control = src->object().get<CrossfadeControl>())
        control->fadeTo(0, time);
    else
        fadeOutThen(src, time, false, [](AudioSource& source) { source.stop(); });
}

void AudioModel::FadeInAnimated(const Sound& src, float customTime)
{
    if (!src) return;
    const float time = customTime > 0 ? customTime : musicFadeOut;
    cancelFades(src);
    // fadeTo expects the volume of a source, so the slider's level is converted first.
    if (auto* control = src->object().get<CrossfadeControl>())
        control->fadeTo(EffectiveVolume(musicVolume), time);
    else
        fadeIn(src, musicVolume, time);
}

void AudioModel::TriggerImpact(Impact which, float)
{
    // The order must follow Impact: NotifSuccess is 4 and finds its function at index 4. None has
    // an empty entry, and a negative value becomes a huge index in the cast and fails the bounds
    // test.
    constexpr void (*kinds[])(){Vibration::TriggerImpactLight,         Vibration::TriggerImpactMedium,
                                Vibration::TriggerImpactHeavy,         nullptr,
                                Vibration::TriggerNotificationSuccess, Vibration::TriggerNotificationWarning,
                                Vibration::TriggerNotificationError,   Vibration::TriggerSelectionChange};
    const auto kind = std::size_t(which);
    if (kind < std::size(kinds) && kinds[kind]) kinds[kind]();
}
