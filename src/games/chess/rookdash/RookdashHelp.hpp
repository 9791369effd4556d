// How Rookdash is played, in pictures.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages rookdashHelp();
HelpPages rookdashScoreGuide();
