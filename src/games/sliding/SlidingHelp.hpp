// How to play the sliding number titles, and how they score: shown by the home screens and before the first round.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages halvekHelp();
HelpPages halvekScoreGuide();
HelpPages morrinHelp();
HelpPages morrinScoreGuide();
