// What tells of the race: the panel above the board with moves, hits and blocks, pop-ups over it, and the summary.
#pragma once
#include "frame/summary/Summary.hpp"
#include "games/backgammon/round/BackgammonScoreSummaryView.hpp"
#include "games/backgammon/round/BackgammonTimerView.hpp"

BackgammonScoreView& addMovesPanel(engine::Scene& scene, engine::SceneObject& round, const Look& look);
void addHudTemplates(engine::Scene& scene, BackgammonTimerView& hud, const Look& look);

SummaryParts buildRaceSummary(engine::SceneObject& parent, const Look& look, const SummaryRows& rows);
// What was achieved, above the score. Colours are those of the panel in play.
void addRaceStats(const SummaryParts& parts, BackgammonScoreSummaryView& view, BackgammonScoreView& panelInPlay);
