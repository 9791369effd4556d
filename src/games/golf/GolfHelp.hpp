// The help pages of golf, and the pictures on them.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages golfHelp();
HelpPages golfScoreGuide();
