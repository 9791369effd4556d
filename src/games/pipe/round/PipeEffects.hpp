// How bursts, splashes and badges look.
#pragma once
#include "games/pipe/round/PipeFX.hpp"

struct GameFrame;

PipeFX& addPipeEffects(GameFrame& frame);
