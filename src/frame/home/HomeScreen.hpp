// The home screen as it looks in every title: emblem and name over the title's ground, the two ways to play, sound,
// help and score guide. A title's scene function calls it with its differences.
#pragma once
#include "frame/home/HomeScreenController.hpp"
#include "frame/screens/HowToPlay.hpp"

namespace engine {
class Scene;
}

struct HomePages {
    HelpPages help;
    HelpPages scoreGuide = {}; // left out without rules
    // On any canvas in units of a screen 375 wide.
    std::function<void(engine::SceneObject& backdrop)> decorate = {}; // behind everything that can be tapped
};

HomeScreenController& buildHomeScreen(engine::Scene& scene, const HomePages& pages); // in the look of the running title
HomeScreenController& buildHomeScreen(engine::Scene& scene, const Look& look, const HomePages& pages);
