// What earns points in Backgammon.
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages backgammonScoreGuide();
