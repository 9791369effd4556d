// The scenes of the pipe title.
#pragma once

namespace engine {
class Scene;
}
struct HelpPages;

void buildPipeHome(engine::Scene& scene);
void buildPipeGame(engine::Scene& scene);
void buildPipeTrainingGame(engine::Scene& scene);
void buildPipeTrainingHome(engine::Scene& scene);
void buildPipeIntro(engine::Scene& scene); // the tutorial

HelpPages pipeHelp();
HelpPages pipeScoreGuide();
