// How the cards between the stages look.
#pragma once
#include "games/pipe/round/PipeIntroCard.hpp"
#include "games/pipe/round/PipeRoundOutro.hpp"

struct Look;

// Below the dialogs of the overlay: they may lie over the card.
PipeRoundIntro& buildRoundIntro(engine::SceneObject& overlay, const Look& look);
PipeTrainingIntro& buildTrainingIntro(engine::SceneObject& overlay, const Look& look);
PipeRoundOutro& buildRoundOutro(engine::SceneObject& fxLayer, const Look& look);
