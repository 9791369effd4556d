/*
 * Runs the home screen from its opening until the player leaves for a match, the training or the
 * tutorial. Stored counters choose the buttons and decide whether the first match goes by way of
 * the tutorial. The overlay is a chain of animation callbacks, from showOverlay to hideOverlay,
 * that ends either in the tutorial or in the flickering light.
 */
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
    // startTutorial sets this static flag, so it is cleared here: a tutorial opened later through
    // ViewHelp isn't marked as forced.
    PipeIntroController::forcedPlay = false;
    const bool wasTrained = Store::getInt("TRAINING_seen_pipe") > 0;
    firstTimeInputPanel->setActive(!wasTrained);
    defaultInputPanel->setActive(wasTrained);
    if (wasTrained) showTrainingProgress();
    playMusic();
    // std::exchange returns the old value while setting the flag, so the first start plays the
    // overlay and later ones remove it at once.
    if (std::exchange(*introShown, true)) {
        overlayBG->object().setActive(false);
        Tools::Hide(overlayFGParent);
    } else
        showOverlay(false);
}

void HomeScreenPipeController::showTrainingProgress()
{
    const bool isComplete = PipeTrainingProgressModel::instance().levelsLeft() == 0;
    trainingCompleteParent->setActive(isComplete);
    trainingIncompleteParent->setActive(!isComplete);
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
    showOverlay(true);
}

// ---- the overlay

void HomeScreenPipeController::showOverlay(bool showHelpFirst)
{
    if (overlayBG) overlayBG->color = overlayColorBG.withAlpha(1);
    for (const auto& image : overlayFG) image->color = overlayColorFG;
    Tools::Hide(overlayFGParent);
    if (fadeTime <= 0 || !overlayBG) return;
    overlayBG->object().setActive(true);
    start(Anims::fadeIn(overlayFGParent, fadeTime, fadeDelayFG, Modes::EaseOut,
                        [this, showHelpFirst] { hideOverlay(showHelpFirst); }));
}

// With the default times the name waits 0.4 s, appears in 0.4, stays 0.4 and goes in 0.4; the
// ground then fades in 0.3, which makes 1.9 s in all. On the way to the tutorial the ground stays.
void HomeScreenPipeController::hideOverlay(bool showHelpFirst)
{
    start(Anims::fadeOut(overlayFGParent, fadeTime, fadeDelay, Modes::EaseIn, [this, showHelpFirst] {
        if (showHelpFirst) return startTutorial();
        start(Anims::fadeOut(Ref<Graphic>(overlayBG), fadeTimeBG, 0, Modes::EaseIn, [this] {
            overlayBG->object().setActive(false);
            if (needsFlicker) start(showGlowFlicker());
        }));
    }));
}

void HomeScreenPipeController::startTutorial()
{
    // Counted before the scene changes, so the next playFirstMatch goes straight to the match.
    Store::setInt(tutorialSeen, Store::getInt(tutorialSeen) + 1);
    PipeIntroController::forcedPlay = true;
    Analytics::track("home FTUE Start");
    TransitionView::LoadScene(false, nameOf(PipeScene::Intro));
}

Routine HomeScreenPipeController::showGlowFlicker()
{
    if (glowImages.empty()) co_return;
    const auto show = [this](float light) {
        for (const auto& image : glowImages) image->color = {light, light, light, 1};
    };
    for (float t = 0; t < flickerTimeMax; t += Time::delta()) {
        // Squaring turns negative swings into light too. With the default scales and periods, t =
        // 0 gives 0 + 1, full light; t = 1.57 gives 1 - 1, darkness; near t = 3 it is bright
        // again.
        const float wave =
            std::sin(t * flickerSinPeriod) * flickerSinScale + std::cos(t * flickerCosPeriod) * flickerCosScale;
        show(clamp01(wave * wave));
        co_await frame();
    }
    show(1);
}
