/*
 * Opens Bubble's home screen and turns the pages of its tour. The start routine sets up panels,
 * camera and music, then waits five seconds before it decides about the tour. While the tour is
 * open, triggerIndex counts the transitions already fired; Hide rewinds it together with the
 * animator, as the two have to agree when the tour opens again.
 */
#include "games/bubble/home/HomeScreenBubbleController.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/system/Store.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "games/bubble/round/BubblePregame.hpp"
#include "services/Achievements.hpp"

using namespace engine;

// ---- the tour

void BubbleWelcomeView::NextButtonClicked()
{
    const auto& steps = animator->transitions;
    // After the last transition a click does nothing.
    if (triggerIndex < int(steps.size())) animator->trigger(steps[std::size_t(triggerIndex++)].trigger);
}

void BubbleWelcomeView::Hide()
{
    triggerIndex = 0;
    animator->reset();
    object().setActive(false);
}

// ---- the home screen

Routine HomeScreenBubbleController::begin()
{
    constexpr float tourDelay = 5;
    Extensions::Deactivate(soloPanel);
    Extensions::Activate(multiplayerPanel);
    if (Camera* camera = Camera::main()) camera->background = colorBubbleCamera;
    Extensions::Activate(panelBubble);
    loadSound();
    playMusic();
    Achievements::Instance().checkAuthentication();
    co_await seconds(tourDelay);
    offerTour();
}

void HomeScreenBubbleController::offerTour()
{
    constexpr const char* welcomeSeen = "BubbleDorvo2_welcome_seen";
    constexpr int rainbows = 1;
    if (Store::getInt(welcomeSeen) != 0) return;
    if (BubblePregameView::timesSeen(rainbows) != 0) Extensions::Activate(bubbleWelcome);
    // Stored even if no rainbow had been seen and the tour stayed closed, so the question is
    // settled the first time it is asked.
    Store::setInt(welcomeSeen, 1);
}

void HomeScreenBubbleController::playMusic()
{
    audioModel->PlayMusic(audioModel->music, true, true, audioModel->musicStartDelay);
}

void HomeScreenBubbleController::PlayGame()
{
    leave("home Singleplayer", AppModel::GameScene(AppModel::GameConfig::Bubble), colorBubbleTransition);
}

void HomeBubble::started()
{
    if (colorTrail) colorTrail->sortingLayer = "default";
}
