// The home screen of most titles: panels and colours follow the title that runs.
#pragma once
#include "frame/home/HomeController.hpp"

class HomeScreenController : public HomeController {
public:
    Panel soloPanel, multiplayerPanel;
    Panel panelQVK, panelBubble, panelRookdash; // of these titles only; optional
    Color colorTBCamera, colorTBTransition;     // of all titles without colours of their own
    Color colorQVKCamera, colorQVKTransition;
    Color colorBubbleCamera, colorBubbleTransition;
    Color colorRookdashCamera, colorRookdashTransitoin;
    Color colorMergeDorvoTransition, colorFizzbangTransition;

    void PlayGame();
    void PlayMultiplayer();

protected:
    void started() override;
    void playMusic() override;

private:
    engine::Routine startMusic();
    Color transitionColor() const;
};
