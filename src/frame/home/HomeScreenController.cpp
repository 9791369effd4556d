/*
 * Fits the home screen to the title that runs, and opens a solo round or a match from it.
 * started() picks panels and camera colour by the active title, loads the sound and starts the
 * music by way of a routine. PlayGame() and PlayMultiplayer() differ in how they choose the colour
 * that they hand on.
 */
#include "frame/home/HomeScreenController.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/draw/Camera.hpp"
#include "frame/help/InstructionsView.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "services/Achievements.hpp"
#include "services/Analytics.hpp"

using namespace engine;
using Title = AppModel::GameConfig;

void HomeScreenController::started()
{
    // HomeFrame::wire() sets panels and colours after it has created the controller, so they have
    // to be in place before this runs.
    Title title = AppModel::ActiveConfig();
    Extensions::Deactivate(soloPanel);
    Extensions::Activate(multiplayerPanel);
    Extensions::Deactivate(scoreGuideView);
    // All three go off first, so that at most the one of the running title is on afterwards.
    for (auto& panel : {panelQVK, panelBubble, panelRookdash}) Extensions::Deactivate(panel);
    if (title == Title::Halvek) Extensions::Activate(panelQVK);
    if (title == Title::Bubble) Extensions::Activate(panelBubble);
    if (title == Title::Rookdash) Extensions::Activate(panelRookdash);
    if (Camera* camera = Camera::main())
        camera->background = title == Title::Halvek     ? colorQVKCamera
                             : title == Title::Rookdash ? colorRookdashCamera
                             : title == Title::Bubble   ? colorBubbleCamera
                                                        : colorTBCamera;
    loadSound();
    playMusic();
    Achievements::Instance().checkAuthentication();
}

void HomeScreenController::playMusic() { start(startMusic()); }

Routine HomeScreenController::startMusic()
{
    co_await seconds(audioModel->musicStartDelay);
    audioModel->PlayMusic(audioModel->music, audioModel->isMusicFadingIn, true);
}

// Has more cases than the camera colour in started(): MergeGame and Oddwick have a transition of
// their own, but share the TB camera colour.
HomeScreenController::Color HomeScreenController::transitionColor() const
{
    switch (AppModel::ActiveConfig()) {
    case Title::Halvek:
        return colorQVKTransition;
    case Title::Bubble:
        return colorBubbleTransition;
    case Title::Rookdash:
        return colorRookdashTransitoin;
    case Title::MergeGame:
        return colorFizzbangTransition;
    case Title::Oddwick:
        return colorMergeDorvoTransition;
    default:
        return colorTBTransition;
    }
}

void HomeScreenController::PlayGame() { openRound(transitionColor()); }

void HomeScreenController::PlayMultiplayer()
{
    const Title title = AppModel::ActiveConfig();
    // Matches don't follow transitionColor(): Morrin gets white here, yet the shared TB colour in
    // a solo round.
    const bool isWhite = title == Title::Halvek || title == Title::Morrin || title == Title::Bubble;
    openMatch(isWhite ? Colors::white() : Colors::black());
}
