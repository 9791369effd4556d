// How to play the chess titles, in pictures.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages rookdashHelp();
HelpPages pawnikHelp();
HelpPages rookdashScoreGuide();
HelpPages pawnikScoreGuide();
