// How the race is played.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages backgammonHelp();
