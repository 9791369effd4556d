/*
 * Adds to the sliding number round what this title does differently: a clock that waits for the
 * first drag, a sound panel over the board, and its own sounds and music. The shared controller
 * runs the round and calls the overrides here. `firstInput` ties them together: roundBegins()
 * clears it, an accepted drag sets it, and update() holds the clock until then.
 */
#include "games/blockpuzzles/HalvekGameController.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "frame/ScoreSummaryView.hpp"
#include "presentation/sound/SoundSets.hpp"

using namespace engine;

std::shared_ptr<SlidingGameSession> HalvekGameController::makeSession()
{
    return GameSession::continueOrBegin<HalvekGameSession>();
}

void HalvekGameController::created()
{
    SlidingGameController::created();
    AudioModel::loadSettings();
    audioPanel->init(Ref<IAudioPanelDelegate>(this));
    gameGrid->audioModel = audioModel;
}

void HalvekGameController::started()
{
    SlidingGameController::started();
    timerView->warmup();
}

void HalvekGameController::update()
{
    // Refilled before each base update with two frames' worth of time, so a frame of 0.016 seconds
    // leaves 0.032 in it.
    if (!firstInput) timeBuffer = 2 * Time::delta(); // the clock stands until the first drag
    SlidingGameController::update();
    if (Input::wasBackPressed()) goBack(*scoreSummaryView);
}

bool HalvekGameController::beginDrag(SlidingGameGrid& grid)
{
    // A drag that the base refuses, as during a pause, doesn't start the clock.
    if (!SlidingGameController::beginDrag(grid)) return false;
    return firstInput = true;
}

void HalvekGameController::appResumed()
{
    SlidingGameController::appResumed();
    // Outside play, or under the help, the game stays as it is.
    if (!isInPlay() || helpView->isVisible()) return;
    audioPanel->hide(); // the round goes on below it
    requestUnpauseGame();
}

// Maps every code the general way, without the base's exception for code 3.
SlidingGameController::Reason HalvekGameController::reasonFor(int reasonCode) const
{
    return GameSession::reasonOf(reasonCode);
}

void HalvekGameController::showTimeout() { timerView->spawnGameComplete(); }
void HalvekGameController::showNoMoves()
{
    timerView->spawnOutOfMoves();
    audioModel->Play(audioModel->cantPlace);
}

void HalvekGameController::roundBegins()
{
    firstInput = false;
    audioModel->PlayMusic(audioModel->music, true, true);
}

void HalvekGameController::roundEnds(Reason reason)
{
    // The clock running out plays the sound for Complete, since timeoutReason() gives that here.
    // Reasons not named fall to the manual one.
    audioModel->Play(reason == Reason::Timeout    ? audioModel->gameDoneTimeout
                     : reason == Reason::NoMoves  ? audioModel->gameDoneNoMoves
                     : reason == Reason::Complete ? audioModel->gameDoneComplete
                                                  : audioModel->gameDoneManual);
    audioModel->PauseMusic(true);
}

void HalvekGameController::tileEntered(int value, bool atStart)
{
    int index = value <= 2 ? value - 1 : value / 3 + 2;
    // Opening tiles and those that follow a move have separate sounds.
    audioModel->Play(atStart ? audioModel->tileSpawnedBoard : audioModel->tileSpawnedSide, index);
}

void HalvekGameController::controlTapped() { audioModel->Play(audioModel->buttonTapped); }
void HalvekGameController::musicPaused() { audioModel->PauseMusic(false); }
void HalvekGameController::musicResumed() { audioModel->ResumeMusic(true); }
void HalvekGameController::musicStopped(bool animated) { audioModel->StopMusic(animated); }
