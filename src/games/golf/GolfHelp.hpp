// The help pages of golf, and the pictures on them.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages golfHelp();
HelpPages golfScoreGuide();
