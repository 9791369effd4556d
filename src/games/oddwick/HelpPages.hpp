// What Oddwick's pages tell, on the home screen and in the game.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages oddwickHelp();
HelpPages oddwickScoreGuide();
