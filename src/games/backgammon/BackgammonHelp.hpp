// How the race is played, and what earns points in it.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages backgammonHelp();
HelpPages backgammonScoreGuide();
