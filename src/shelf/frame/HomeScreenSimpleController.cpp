/*
 * Starts the home screen with the multiplayer panel in place of the solo one; help stops the
 * music, is tracked and then opens a round as play does.
 */
#include "shelf/frame/HomeScreenSimpleController.hpp"
#include "core/helpers/Extensions.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "services/Achievements.hpp"
#include "services/Analytics.hpp"

void HomeScreenSimpleController::started()
{
    Extensions::Deactivate(soloPanel);
    Extensions::Activate(multiplayerPanel);
    loadSound();
    Achievements::Instance().checkAuthentication();
}

void HomeScreenSimpleController::ViewHelp()
{
    audioModel->StopMusic(false);
    Analytics::track("home Help");
    PlayGame();
}
