#include "frame/home/HomeScreenController.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "frame/InstructionsView.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/TransitionView.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "sdk/Social.hpp"
#include "services/Achievements.hpp"
#include "services/Analytics.hpp"

using namespace engine;
using Title = AppModel::GameConfig;

void startSocialNetwork()
{
    if (sdk::Social::isStarted()) return;
    sdk::Social::start(AppModel::SocialAppID(), [] {
        if (sdk::Social::isStarted()) sdk::Social::activateApp();
    });
}

void HomeScreenController::created() { startSocialNetwork(); }

void HomeScreenController::started()
{
    Title title = AppModel::ActiveConfig();
    Extensions::Deactivate(soloPanel);
    Extensions::Activate(multiplayerPanel);
    Extensions::Deactivate(scoreGuideView);
    for (auto& panel : {panelQVK, panelBubble, panelRookdash}) Extensions::Deactivate(panel);
    if (title == Title::Halvek) Extensions::Activate(panelQVK);
    if (title == Title::Bubble) Extensions::Activate(panelBubble);
    if (title == Title::Rookdash) Extensions::Activate(panelRookdash);
    if (Camera* camera = Camera::main())
        camera->background = title == Title::Halvek     ? colorQVKCamera
                             : title == Title::Rookdash ? colorRookdashCamera
                             : title == Title::Bubble   ? colorBubbleCamera
                                                        : colorTBCamera;
    AudioModel::loadSettings();
    if (audioPanel) audioPanel->init(Ref<IAudioPanelDelegate>(this));
    start(startMusic());
    Achievements::Instance().checkAuthentication();
}

Routine HomeScreenController::startMusic()
{
    co_await seconds(audioModel->musicStartDelay);
    audioModel->PlayMusic(audioModel->music, audioModel->isMusicFadingIn, true);
}

void HomeScreenController::update()
{
    if (Input::wasBackPressed()) Device::quit();
}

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

void HomeScreenController::PlayGame()
{
    audioModel->StopMusic(false);
    Analytics::track("home Singleplayer");
    TransitionView::LoadScene(true, AppModel::GameScene(AppModel::ActiveConfig()), transitionColor());
}

void HomeScreenController::PlayMultiplayer()
{
    Analytics::track("home Multiplayer");
    audioModel->StopMusic(false);
    Title title = AppModel::ActiveConfig();
    bool isWhite = title == Title::Halvek || title == Title::Morrin || title == Title::Bubble;
    openTournament(isWhite ? Colors::white() : Colors::black(), [self = Ref(*this)] {
        if (self) self->start(self->startMusic());
    });
}

void HomeScreenController::viewHelp()
{
    if (helpView) helpView->showInstructions();
}
void HomeScreenController::hideHelp()
{
    if (helpView) helpView->hideInstructions();
}
void HomeScreenController::viewScoreGuide()
{
    if (scoreGuideView) scoreGuideView->showInstructions();
}
void HomeScreenController::hideScoreGuide(bool)
{
    if (scoreGuideView) scoreGuideView->hideInstructions();
}
