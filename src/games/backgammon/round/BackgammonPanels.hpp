// The two panels that tell of the race: moves, hits and blocks above the board, and the summary.
#pragma once
#include "frame/summary/Summary.hpp"
#include "games/backgammon/round/BackgammonScoreSummaryView.hpp"

BackgammonScoreView& addMovesPanel(engine::Scene& scene, engine::SceneObject& round, const Look& look);

SummaryParts buildRaceSummary(engine::SceneObject& parent, const Look& look, const SummaryRows& rows);
// What was achieved, above the score. Colours are those of the panel in play.
void addRaceStats(const SummaryParts& parts, BackgammonScoreSummaryView& view, BackgammonScoreView& panelInPlay);
