// How Pawnik is played, in pictures.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages pawnikHelp();
HelpPages pawnikScoreGuide();
