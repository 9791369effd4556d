// The scenes of the pipe title.
#pragma once
#include "core/titles/AppModel.hpp"

namespace engine {
class Scene;
}
struct HelpPages;

enum class PipeScene { Intro = 2, TrainingHome, TrainingGame }; // their places in the title's row
inline std::string nameOf(PipeScene scene)
{
    return AppModel::SceneList(AppModel::ActiveConfig()).at(std::size_t(scene));
}

void buildPipeHome(engine::Scene& scene);
void buildPipeGame(engine::Scene& scene);
void buildPipeTrainingGame(engine::Scene& scene);
void buildPipeTrainingHome(engine::Scene& scene);
void buildPipeIntro(engine::Scene& scene); // the tutorial

HelpPages pipeHelp();
HelpPages pipeScoreGuide();
