// The sounds of a scene: sources on an object, and the sets that the shared screens play.
#pragma once
#include "presentation/sound/SoundSets.hpp"

// By the clip's name; an unknown one stays silent. The sound is played through an audio model.
Sound addSound(engine::SceneObject& object, std::string_view clip, bool isLooping = false);
Sounds addSounds(engine::SceneObject& object, std::string_view stem); // "merge": merge-1, merge-2 ...

// Every button at or below `top` also plays the sound when it is pressed.
void addTapSound(engine::SceneObject& top, AudioModel& audio, const Sound& tap);

// Music for a scene whose controller starts none: one of the tracks, for as long as the scene lasts.
AudioModel& addSceneMusic(engine::SceneObject& parent, std::initializer_list<std::string_view> tracks);

TimerAudioModel& addTimerSounds(engine::SceneObject& parent);
SummaryAudioModel& addSummarySounds(engine::SceneObject& parent);
FTUEAudioModel& addHelpSounds(engine::SceneObject& parent);
