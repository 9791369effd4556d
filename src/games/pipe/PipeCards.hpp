// How the cards between the stages look.
#pragma once
#include "games/pipe/PipeIntroCard.hpp"
#include "games/pipe/PipeRoundOutro.hpp"

struct Look;

// Below the dialogs of the overlay: they may lie over the card.
PipeRoundIntro& buildRoundIntro(engine::SceneObject& overlay, const Look& look);
PipeTrainingIntro& buildTrainingIntro(engine::SceneObject& overlay, const Look& look);
PipeRoundOutro& buildRoundOutro(engine::SceneObject& fxLayer, const Look& look);
