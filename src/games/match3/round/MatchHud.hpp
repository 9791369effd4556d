// The texts and pictures that fly over the game, as they look in both match-3 titles.
#pragma once
#include "frame/GameFrame.hpp"

class MatchTimerView;

void fillMatchHud(GameFrame& frame, MatchTimerView& view);
