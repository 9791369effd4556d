/*
 * Creates the audio sources of a scene and hands them out singly, as series or as filled sound
 * sets. Each source goes through addSource(), which ties it to its clip and volume. The builders
 * of sets add a child object, put the audio model on it and hang the sources on that same object,
 * so they share its lifetime. Scene music differs in that its model starts playing by itself once
 * the scene has started it.
 */
#include "frame/Sounds.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/ui/Widgets.hpp"

using engine::AudioClip;
using engine::AudioSource;
using engine::SceneObject;

namespace {

Sound addSource(SceneObject& object, const AudioClip* clip)
{
    auto& source = object.add<AudioSource>();
    source.clip = clip;
    // Without a clip there is no volume to take over, so 1 stands in. The source is made all the
    // same, and callers can set it up without a check.
    source.authoredVolume = clip ? clip->volume : 1;
    return source;
}

class SceneMusic : public AudioModel {
public:
    Sounds tracks;

protected:
    void started() override
    {
        // The settings are loaded first so that they are in place when the music begins.
        loadSettings();
        PlayMusic(tracks, true, true);
    }
};

// A series may have fewer clips than a set asks for; the place then holds a null sound.
Sound at(const Sounds& sounds, std::size_t index) { return index < sounds.size() ? sounds[index] : nullptr; }

} // namespace

Sound addSound(SceneObject& object, std::string_view clip, bool isLooping)
{
    Sound source = addSource(object, AudioClip::find(clip));
    source->isLooping = isLooping;
    return source;
}

Sounds addSounds(SceneObject& object, std::string_view stem)
{
    Sounds sounds;
    for (const AudioClip* clip : AudioClip::series(stem)) sounds.push_back(addSource(object, clip));
    return sounds;
}

void addTapSound(SceneObject& top, AudioModel& audio, const Sound& tap)
{
    // Reaches the buttons that exist now; one added below `top` later stays without the sound.
    for (engine::Button* button : top.allBelow<engine::Button>(true))
        button->clicked.add([audio = engine::Ref(audio), tap] {
            // The button may outlive the audio model, so the handler holds a reference and checks
            // it at each press.
            if (audio) audio->Play(tap);
        });
}

AudioModel& addSceneMusic(SceneObject& parent, std::initializer_list<std::string_view> tracks)
{
    SceneObject& object = parent.add("SceneMusic");
    auto& music = object.add<SceneMusic>();
    // The tracks come in after the component was added, so started() must not run before this
    // function is through.
    for (const std::string_view track : tracks) music.tracks.push_back(addSound(object, track, true));
    return music;
}

TimerAudioModel& addTimerSounds(SceneObject& parent)
{
    constexpr std::size_t bonusSteps = 5;
    SceneObject& object = parent.add("TimerSounds");
    auto& sounds = object.add<TimerAudioModel>();
    sounds.timeWarnMinutes = addSound(object, "clock-minutes");
    sounds.timeWarnMinute1 = addSound(object, "clock-minute");
    sounds.timeWarn30s = addSound(object, "clock-30");
    sounds.timeWarn10s = addSound(object, "clock-10");
    sounds.timeWarnLowSecs = addSound(object, "tick");
    sounds.scoreCountingLoop = addSound(object, "score-count", true);
    sounds.scoreBonusToScore = addSounds(object, "bonus");
    // The set takes five steps at most: of seven clips the last two get a source but no place in
    // it.
    if (sounds.scoreBonusToScore.size() > bonusSteps) sounds.scoreBonusToScore.resize(bonusSteps);
    return sounds;
}

SummaryAudioModel& addSummarySounds(SceneObject& parent)
{
    SceneObject& object = parent.add("SummarySounds");
    auto& sounds = object.add<SummaryAudioModel>();
    const Sound row = addSound(object, "row");
    // These rows share one source, so a change to it, such as its volume, affects them all.
    sounds.baseScoreRow = sounds.bonusRow = sounds.timeRow = sounds.bubbleNotCleared = row;
    sounds.highScoreRowOld = sounds.topWordRow = row;
    sounds.titleRow = sounds.separatorRow = addSound(object, "panel-in");
    sounds.bubbleCleared = at(addSounds(object, "pop"), 0);
    sounds.finalScoreRow = addSound(object, "score-arrive");
    sounds.highScoreRowNew = addSound(object, "best");
    sounds.scoreSubmit = addSound(object, "submit");
    return sounds;
}

FTUEAudioModel& addHelpSounds(SceneObject& parent)
{
    SceneObject& object = parent.add("HelpSounds");
    auto& sounds = object.add<FTUEAudioModel>();
    sounds.pageChanged = addSound(object, "page");
    sounds.helpShown = addSound(object, "panel-in");
    sounds.helpHide = addSound(object, "panel-out");
    const Sounds reveal = addSounds(object, "reveal");
    sounds.revealIcon = at(reveal, 0);
    sounds.revealName = at(reveal, 1);
    sounds.revealText = at(reveal, 2);
    // Index 3 is left out: the button takes the fifth clip of the series and stays null if there
    // are fewer.
    sounds.revealButton = at(reveal, 4);
    return sounds;
}
