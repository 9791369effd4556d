// How the race is played.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages backgammonHelp();
