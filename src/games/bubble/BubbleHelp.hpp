// What the player reads and sees before the first round.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages bubbleHelp();
HelpPages bubbleScoreGuide();
