// Sound. A missing device, source or clip is silence and changes nothing else.
#pragma once
#include "engine/Component.hpp"
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct AudioClip {
    std::string name;
    float length = 0; // seconds
    float volume = 1; // the authored source volume
    bool isMusic = false;

    // By file name without folder and ending; none, and a line in the log the first time, if there is no such sound.
    static const AudioClip* find(std::string_view name);
    static std::vector<const AudioClip*> series(std::string_view stem); // "merge-01", "merge-02" ...
};

class AudioSource : public Component {
public:
    const AudioClip* clip = nullptr;
    bool isLooping = false;

    float volume() const { return loudness; } // what is heard is volume x authoredVolume
    void setVolume(float volume);             // holds from the first sample of a later play()
    float pitch() const { return speed; }
    void setPitch(float pitch);
    float authoredVolume = 1;

    void play(); // goes on if paused, restarts if playing
    void playDelayed(float seconds);
    void stop();
    void pause();
    void unpause();
    bool isPlaying() const;
    void describe(Description&) const override;

protected:
    void disabled() override;
    void destroyed() override;

private:
    float loudness = 1, speed = 1;
    Fresh<int> voice; // the mixer's number for what is playing
};

} // namespace engine
