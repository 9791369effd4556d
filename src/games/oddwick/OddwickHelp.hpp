// What Oddwick's pages tell, on the home screen and in the game.
#pragma once
#include "frame/help/HowToPlay.hpp"

// `goalRank`: the rank at which the mode's homes become the Great Wick.
HelpPages oddwickHelp(int goalRank);
HelpPages oddwickScoreGuide(int goalRank); // 0: of every mode, with all homes
