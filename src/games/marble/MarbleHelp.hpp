// How Marble is played, in pictures.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages marbleHelp();
HelpPages marbleScoreGuide();
