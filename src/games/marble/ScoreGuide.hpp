// What earns points in Marble.
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages marbleScoreGuide();
