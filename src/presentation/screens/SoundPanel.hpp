// The sound settings as they look in every title.
#pragma once
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/screens/AudioPanel.hpp"

struct SoundPanelRows {
    bool hasDragSpeed = false;  // titles that read it
    bool hasMusicTrack = false; // titles with several tracks to choose from
};

// Complete, with its controls bound; switched off until it is shown. Open it with AudioPanel::show.
AudioPanel& buildSoundPanel(engine::SceneObject& parent, const Look& look, const SoundPanelRows& rows = {});
// A button with a speaker opens it. The speaker is crossed out while nothing is to be heard.
void bindSpeaker(engine::Button& button, AudioPanel& panel);
