/*
 * Offers two sets of help pages, each built when called.
 */
#pragma once
#include "frame/screens/HowToPlay.hpp"

HelpPages mergeHelp();
HelpPages mergeScoreGuide();
