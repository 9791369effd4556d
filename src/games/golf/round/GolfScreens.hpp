// Golf's own panels over the game: the question before the end with its way out of a hole, the tip and the difficulty.
#pragma once
#include "frame/GameFrame.hpp"

class GolfDifficultyView;
class GolfGameController;
class GolfPauseAlertDialog;
class GolfPregameTipView;
class GolfShotMeter;

// With a third button in its box, which bindSkip connects.
EndParts buildGolfEndDialog(engine::SceneObject& parent, const Look& look);
void bindSkip(const EndParts& parts, GolfPauseAlertDialog& dialog, GolfGameController& controller);
GolfPregameTipView& addGolfTip(engine::SceneObject& parent);
GolfDifficultyView& addGolfDifficulty(engine::SceneObject& parent, const HudParts& hud, const Look& look);
GolfShotMeter& addGolfShotMeter(const HudParts& hud);
