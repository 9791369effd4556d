// Pipe's home screen: who has never been to the training is led there, or through the tutorial to the first match.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/home/HomeController.hpp"

class HomeScreenPipeController : public HomeController {
public:
    template <class T> using Ref = engine::Ref<T>;

    Panel firstTimeInputPanel, defaultInputPanel;           // buttons: for who is new to the training, and for others
    Panel trainingCompleteParent, trainingIncompleteParent; // marks on the training button
    Color colorTransition;                                  // behind which the player leaves

    // The light over the pipes, which flickers on in two waves once the screen has opened.
    std::vector<Ref<engine::Image>> glowImages;
    bool needsFlicker = false;
    float flickerTimeMax = 3;
    float flickerSinScale = 1, flickerSinPeriod = 1, flickerCosScale = 1, flickerCosPeriod = 2;

    // What it opens from: the title's name, over a ground.
    Ref<engine::Image> overlayBG;
    Panel overlayFGParent;
    std::vector<Ref<engine::Image>> overlayFG;
    Color overlayColorBG, overlayColorFG;
    float fadeDelayFG = 0.4f, fadeTime = 0.4f; // until the name appears, and in which it does, and goes
    float fadeDelay = 0.4f, fadeTimeBG = 0.3f; // for which it stays, and in which the ground then goes
    static inline engine::Static<bool> introShown{false};

    void PlayGame() { openRound(colorTransition); }
    void PlayMultiplayer() { openMatch(colorTransition); }
    void PlayTraining();
    void ViewHelp();
    void playFirstMatch(); // by way of the tutorial, unless it was seen
    // The ground with the title's name; with `showHelpFirst` it leads to the tutorial and on into a match.
    void showOverlay(bool showHelpFirst);
    void hideOverlay(bool showHelpFirst);
    engine::Routine showGlowFlicker();

protected:
    void started() override;
    void playMusic() override;

private:
    void showTrainingProgress();
    void startTutorial();
};
