// The goal panel with its host, the cards and lessons before a round, and the texts that fly over the game, as they
// look in both match-3 titles.
#pragma once
#include "frame/GameFrame.hpp"
#include "games/match3/board/MatchBoards.hpp"

class MatchGoalView;
class MatchPregameGoalView;
class MatchTimerView;

MatchGoalView& buildGoalPanel(GameFrame& frame);
MatchPregameGoalView& buildGoalCards(GameFrame& frame, MatchBoards& boards, MatchGoalView& goals, bool showsMoves);
void fillMatchHud(GameFrame& frame, MatchTimerView& view);
