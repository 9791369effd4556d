// The clips of the pipe title's sounds.
#pragma once
#include "games/pipe/PipeAudioModel.hpp"

PipeAudioModel& addPipeSounds(engine::SceneObject& parent);
