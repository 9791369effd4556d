// Pipe's home screen: who has never been to the training is led there, or through the tutorial to the first match.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/home/HomeController.hpp"

class HomeScreenPipeController : public HomeController {
public:
    template <class T> using Ref = engine::Ref<T>;

    Panel firstTimeInputPanel, defaultInputPanel;
    Panel trainingCompleteParent, trainingIncompleteParent;
    Color colorTransition;

    Ref<engine::Image> glow;      // optional; flickers once the screen has opened
    Ref<engine::Image> overlayBG; // the title's ground over all
    Panel overlayFGParent;        // and its name on it
    static inline engine::Static<bool> introShown{false};

    void PlayGame() { openRound(colorTransition); }
    void PlayMultiplayer() { openMatch(colorTransition); }
    void PlayTraining();
    void ViewHelp();
    void playFirstMatch(); // by way of the tutorial, unless it was seen

protected:
    void started() override;
    void playMusic() override;

private:
    // Ground and name come and go; with `showHelpFirst` they lead to the tutorial and on into a match.
    engine::Routine showOverlay(bool showHelpFirst);
    engine::Routine showGlowFlicker();
    void startTutorial();
};
