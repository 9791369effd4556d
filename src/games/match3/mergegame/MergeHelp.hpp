// How Merge Game is played, for its help pages.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages mergeHelp();
HelpPages mergeScoreGuide();
