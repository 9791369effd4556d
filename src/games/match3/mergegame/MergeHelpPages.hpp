/*
 * Declares the builders of the help pages and score guide.
 */
#pragma once
#include "frame/help/HowToPlay.hpp"

HelpPages mergeHelp();
HelpPages mergeScoreGuide();
