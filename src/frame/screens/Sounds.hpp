// The sounds of a scene: sources on an object, and the sets that the shared screens play.
#pragma once
#include "presentation/SoundSets.hpp"

// By the clip's name; an unknown one stays silent. The sound is played through an audio model.
Sound addSound(engine::SceneObject& object, std::string_view clip, bool isLooping = false);
Sounds addSounds(engine::SceneObject& object, std::string_view stem); // "merge": merge-1, merge-2 ...

TimerAudioModel& addTimerSounds(engine::SceneObject& parent);
SummaryAudioModel& addSummarySounds(engine::SceneObject& parent);
FTUEAudioModel& addHelpSounds(engine::SceneObject& parent);
