// How Tumbro is played, in pictures.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages tumbroHelp();
HelpPages tumbroScoreGuide();
