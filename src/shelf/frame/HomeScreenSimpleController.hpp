// A home screen for titles without extras. The scene's music is somebody else's, and help leads into the game, which
// has its pages.
#pragma once
#include "frame/home/HomeController.hpp"

class HomeScreenSimpleController : public HomeController {
public:
    Panel soloPanel, multiplayerPanel;
    Color colorTransition;

    void PlayGame() { openRound(colorTransition); }
    void PlayMultiplayer() { openMatch(colorTransition); }
    void ViewHelp();

protected:
    void started() override;
    void playMusic() override {}
};
