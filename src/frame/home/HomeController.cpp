/*
 * Carries out what the controls of a home screen ask for: opening help panels, leaving for a round
 * or a match, and answering the back key. The ways out stop the music and track an event; a round
 * then loads another scene, while a match waits for the tournament platform and calls stay() if
 * that doesn't open. Help panels and the audio panel may be absent, but audioModel must be set
 * before a round or match is opened.
 */
#include "frame/home/HomeController.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/help/InstructionsView.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "sdk/Social.hpp"
#include "services/Analytics.hpp"

using namespace engine;

static void startSocialNetwork()
{
    // Social outlives a single home screen, so a later one may find it started already.
    if (sdk::Social::isStarted()) return;
    sdk::Social::start(AppModel::SocialAppID(), [] {
        if (sdk::Social::isStarted()) sdk::Social::activateApp();
    });
}

void HomeController::created() { startSocialNetwork(); }

void HomeController::addCover(std::function<bool()> isOpen, std::function<void()> close)
{
    covers.push_back({std::move(isOpen), std::move(close)});
}

void HomeController::update()
{
    if (!Input::wasBackPressed()) return;
    // The first open cover in the order of adding takes the key, and those after it aren't asked.
    for (const Cover& cover : covers)
        if (cover.isOpen()) return cover.close();
    Device::quit();
}

void HomeController::loadSound()
{
    AudioModel::loadSettings();
    if (audioPanel) audioPanel->init(Ref<IAudioPanelDelegate>(this));
}

void HomeController::leave(const std::string& event, const std::string& scene, Color slide)
{
    audioModel->StopMusic(false);
    Analytics::track(event);
    TransitionView::LoadScene(true, scene, slide);
}

void HomeController::openRound(Color slide)
{
    leave("home Singleplayer", AppModel::GameScene(AppModel::ActiveConfig()), slide);
}

void HomeController::openMatch(Color blocker)
{
    Analytics::track("home Multiplayer");
    audioModel->StopMusic(false);
    openTournament(blocker, [self = Ref(*this)] {
        if (self) self->stay();
    });
}

void HomeController::viewHelp()
{
    if (helpView) helpView->showInstructions();
}
void HomeController::hideHelp()
{
    if (helpView) helpView->hideInstructions();
}
void HomeController::viewScoreGuide()
{
    if (scoreGuideView) scoreGuideView->showInstructions();
}
void HomeController::hideScoreGuide(bool)
{
    if (scoreGuideView) scoreGuideView->hideInstructions();
}
