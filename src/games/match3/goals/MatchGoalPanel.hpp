// The goal panel over the board, as it looks in both match-3 titles.
#pragma once
#include "frame/GameFrame.hpp"

class MatchGoalView;
class MatchRoundController;

MatchGoalView& buildGoalPanel(GameFrame& frame, MatchRoundController& controller);
