// The cards and lessons before a round, as they look in both match-3 titles.
#pragma once
#include "frame/GameFrame.hpp"
#include "games/match3/board/MatchBoards.hpp"

class MatchGoalView;
class MatchPregameGoalView;

MatchPregameGoalView& buildGoalCards(GameFrame& frame, MatchBoards& boards, MatchGoalView& goals, bool showsMoves);
