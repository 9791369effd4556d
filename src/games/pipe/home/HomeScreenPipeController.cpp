#include "games/pipe/home/HomeScreenPipeController.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "frame/covers/TransitionView.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "games/pipe/tutorial/PipeIntroController.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/Analytics.hpp"

using namespace engine;
using Modes = Anims::Modes;

static constexpr const char* tutorialSeen = "FTUE_seen_pipe";

void HomeScreenPipeController::started()
{
    loadSound();
    PipeIntroController::forcedPlay = false;
    const bool wasTrained = Store::getInt("TRAINING_seen_pipe") > 0;
    const bool isComplete = PipeTrainingProgressModel::instance().levelsLeft() == 0;
    firstTimeInputPanel->setActive(!wasTrained);
    defaultInputPanel->setActive(wasTrained);
    trainingCompleteParent->setActive(isComplete);
    trainingIncompleteParent->setActive(!isComplete);
    playMusic();
    overlayBG->object().setActive(false);
    Tools::Hide(overlayFGParent);
    if (!std::exchange(*introShown, true)) start(showOverlay(false));
}

void HomeScreenPipeController::playMusic() { audioModel->PlayMusic(audioModel->music, true, true); }

// ---- where the buttons lead

void HomeScreenPipeController::PlayTraining()
{
    leave("home Training", nameOf(PipeScene::TrainingHome), colorTransition);
}

void HomeScreenPipeController::ViewHelp()
{
    const std::string tutorial = nameOf(PipeScene::Intro);
    if (!tutorial.empty()) return leave("home Help", tutorial, colorTransition);
    audioModel->StopMusic(false);
    Analytics::track("home Help");
    PlayGame();
}

void HomeScreenPipeController::playFirstMatch()
{
    if (Store::getInt(tutorialSeen) > 0) return PlayMultiplayer();
    start(showOverlay(true));
}

// ---- the overlay

Routine HomeScreenPipeController::showOverlay(bool showHelpFirst)
{
    constexpr float fadeTime = 0.15f, fadeTimeBG = 0.3f, fadeDelay = 0.1f;
    overlayBG->object().setActive(true);
    Tools::Show(overlayBG);
    co_await Anims::fadeIn(overlayFGParent, fadeTime, 0, Modes::EaseOut);
    co_await Anims::fadeOut(overlayFGParent, fadeTime, fadeDelay, Modes::EaseIn);
    if (showHelpFirst) {
        startTutorial();
        co_return;
    }
    co_await Anims::fadeOut(Ref<Graphic>(overlayBG), fadeTimeBG, 0, Modes::EaseIn);
    overlayBG->object().setActive(false);
    if (glow) co_await showGlowFlicker();
}

void HomeScreenPipeController::startTutorial()
{
    Store::setInt(tutorialSeen, Store::getInt(tutorialSeen) + 1);
    PipeIntroController::forcedPlay = true;
    Analytics::track("home FTUE Start");
    TransitionView::LoadScene(false, nameOf(PipeScene::Intro));
}

Routine HomeScreenPipeController::showGlowFlicker()
{
    constexpr float flickerTimeMax = 3;
    for (float t = 0; t < flickerTimeMax; t += Time::delta()) {
        const float wave = std::sin(t) + std::cos(2 * t), light = clamp01(wave * wave);
        glow->color = {light, light, light, 1};
        co_await frame();
    }
    glow->color = {};
}
