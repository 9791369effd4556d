// The title's scenes and what they share.
#pragma once
#include "frame/screens/HowToPlay.hpp"

namespace engine {
class Scene;
}

void buildSweeperGame(engine::Scene& scene);
HelpPages sweeperHelp();
HelpPages sweeperScoreGuide();
