// How Tumbro is played, in pictures.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages tumbroHelp();
HelpPages tumbroScoreGuide();
