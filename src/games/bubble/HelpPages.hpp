// What the player reads and sees before the first round.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages bubbleHelp();
HelpPages bubbleScoreGuide();
