// Sound. A missing device, source or clip is silence and changes nothing else: what a source answers follows the
// frames' clock, not the device, so that a scripted round is the same with and without sound.
#pragma once
#include "engine/scene/Component.hpp"
#include "engine/sound/AudioClip.hpp"

namespace engine {

class AudioSource : public Component {
public:
    const AudioClip* clip = nullptr;
    bool isLooping = false; // counts from the next play()
    // Music of the same bars: while it plays, this source begins at the place where it is, and a crossfade from one to
    // the other is one piece of music.
    Ref<AudioSource> continues;

    float volume() const { return loudness; } // what is heard is volume x authoredVolume
    void setVolume(float volume);             // holds from the first sample of a later play()
    float pitch() const { return speed; }
    void setPitch(float pitch);
    float authoredVolume = 1;

    void play(); // goes on if paused, restarts if playing; nothing while its object is inactive
    void playDelayed(float seconds);
    void stop();
    void pause();
    void unpause();
    bool isPlaying() const; // also while a delayed start is due
    void describe(Description&) const override;

protected:
    void disabled() override;
    void appPaused(bool paused) override;

private:
    friend struct DelayedSounds;
    enum class State { Stopped, Waiting, Playing, Paused };
    struct Playback {
        State state = State::Stopped;
        double position = 0; // in the clip, at the moment `since`
        double since = 0;    // on the frames' clock; while waiting, the moment to begin
        int voice = 0;       // the mixer's number for it
    };
    void begin();
    void adjust();
    double position() const;

    float loudness = 1, speed = 1;
    Fresh<Playback> playback;
};

// The volume that sounds as loud as a slider's value, 0 to 1, promises: half the way up is half as loud.
float loudnessOf(float control);

} // namespace engine
