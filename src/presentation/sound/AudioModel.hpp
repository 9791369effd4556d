// Everything a title plays goes through its audio model: it knows the player's sound settings, keeps one music track
// playing in the whole program and turns haptic kinds into vibrations. Titles derive from it and name their sounds.
#pragma once
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include <functional>
#include <string>
#include <vector>

namespace engine {
class AudioSource;
}

using Sound = engine::Ref<engine::AudioSource>;
using Sounds = std::vector<Sound>;

class AudioModel : public engine::Component {
public:
    enum class Impact : int { Light, Medium, Heavy, None, NotifSuccess, NotifWarning, NotifError, SelectionChange };

    // The player's settings, shared by all models of all scenes. Levels are the sliders' values, 0 to 1.
    static inline engine::Static<bool> hapticEnabled{true}, musicEnabled{true}, audioEnabled{true};
    static inline engine::Static<float> musicVolume{1.f}, audioVolume{1.f}, inputDragSpeed{0.f};
    static inline engine::Static<Sound> activeMusic;

    bool debugSounds = false;
    float pitchStepBig = 0.05f, pitchStepSmall = 0.02f;
    float pitchRandomBig = 0.3f, pitchRandomSmall = 0.1f;
    int stepOffset = -10;
    float musicFadeIn = 0.5f, musicFadeOut = 0.5f;
    float musicStartDelay = 0; // passed on by the controllers that start the music

    // Reads the stored settings. Every scene calls it before its first sound.
    static void loadSettings();
    // These write to the store only if the value really changes.
    static void enableHaptic(bool enabled);
    static void enableAudio(bool enabled);
    static void enableMusic(bool enabled);
    static void setVolumeAudio(float value);
    static void setVolumeMusic(float value);
    static void setDragSpeed(float value);

    // A slider's value as the volume of a source: half the way up sounds half as loud.
    static float EffectiveVolume(float pct);
    // Sets the source to that level. Returns what is heard: the volume that its scene gave it counts, too.
    static float applyBaseVolume(const Sound& src, float pct);

    // All of these play nothing and return false without a source, with effects switched off or their level at 0.
    bool Play(const Sound& src, float delay = 0, bool oneShot = false);
    bool Play(const Sounds& srcs);                             // one of them by chance
    bool Play(const Sounds& srcs, int index, float delay = 0); // an index beyond the list takes its end
    // `size` of 1 and more: the big steps.
    bool PlayPitched(const Sound& src, int pitchSteps, int size);
    bool PlayRandomPitch(const Sound& src, int size, float delay = 0);
    bool PlayRandomPitch(const Sounds& srcs, int which = -1); // below 0: one of them by chance
    // Unlike the delay of `Play` this one ends with the model.
    bool PlayDelayed(const Sound& src, float delay);
    bool PlayDelayed(const Sounds& srcs, float delay);
    bool PlayDelayed(const Sounds& srcs, int index, float delay);
    bool PlayDelayed(const Sound& src, float delay, int pitchSteps, int size);
    bool PlayLoop(const Sound& src, bool animated);
    bool SetLoopVolume(const Sound& src, float pct);
    bool StopLoop(const Sound& src, bool animated);
    void Stop(const Sound& src);

    // The track that plays already goes on, and false is returned, unless `forceRestart`.
    bool PlayMusic(const Sound& src, bool animated, bool forceRestart = false, float delay = 0);
    bool PlayMusic(const Sounds& srcs, bool animated, bool forceRestart = false);
    bool StopMusic(bool animated);
    void StopMusic(const Sound& src, bool animated);
    bool PauseMusic(bool animated);
    bool ResumeMusic(bool animated);
    // For titles that cross-fade tracks of their own; they start the new one themselves. 0 takes `musicFadeOut`.
    void FadeOutAnimated(const Sound& src, float customTime = 0);
    void FadeInAnimated(const Sound& src, float customTime = 0);

    static void TriggerImpact(Impact which, float delay = 0);
    void triggerImpact(Impact which) { TriggerImpact(which); }
    void PauseListener() {}
    void ResumeListener() {}

    // For titles with several tracks to choose from in the sound panel.
    virtual void initMusicTrack() {}
    virtual void toggleMusicTrack() {}
    virtual std::string getTrackName() { return {}; }
    virtual void StopTrailingSounds() {}

private:
    bool canPlay(const Sound& src) const;
    void setPitch(const Sound& src, int pitchSteps, int size);
    bool startLater(const Sound& src, float delay, std::function<void()> prepare);
    void fadeOutThen(const Sound& src, float time, bool softStart, void (*finish)(engine::AudioSource&));
    void fadeIn(const Sound& src, float level, float time, float delay = 0);
};
