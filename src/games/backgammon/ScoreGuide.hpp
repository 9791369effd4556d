// What earns points in Backgammon.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages backgammonScoreGuide();
