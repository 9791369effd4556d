// How bursts, splashes and badges look.
#pragma once
#include "games/pipe/PipeFX.hpp"

struct GameFrame;

PipeFX& addPipeEffects(GameFrame& frame);
