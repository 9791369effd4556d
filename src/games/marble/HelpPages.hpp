// How Marble is played, in pictures.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages marbleHelp();
HelpPages marbleScoreGuide();
