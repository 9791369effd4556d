/*
 * Lets the player hear a slider's level by playing the tap sound at it while the panel is open.
 */
#include "presentation/sound/BackgammonAudioModel.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "presentation/sound/AudioPanel.hpp"

void BackgammonAudioModel::PlayAudioSliderDing() { ding(audioVolume); }

void BackgammonAudioModel::PlayMusicSliderDing() { ding(musicVolume); }

void BackgammonAudioModel::ding(float level)
{
    if (!audioPanel || !audioPanel->isActiveAndEnabled() || !buttonTapped) return;
    const double now = engine::Time::real();
    // With 0.2 seconds between dings, calls at 10.0, 10.1 and 10.3 sound at the first and last.
    if (now - lastPlayedDing <= secondsBetweenDings) return;
    lastPlayedDing = now;
    applyBaseVolume(buttonTapped, level); // also while effects are off: the player is setting the level
    buttonTapped->play();
}
