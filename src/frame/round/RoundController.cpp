#include "frame/round/RoundController.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "presentation/sound/RoundAudioModel.hpp"
#include "services/CrashHandler.hpp"

using engine::Ref;

void RoundController::created()
{
    CrashHandler::GameInProgress = true;
    engine::Input::setMultiTouch(false); // both outlive a scene: a title that wants more says so after this
    engine::Input::setSecondPointer({});
    AudioModel::loadSettings();
    if (audioPanel) audioPanel->init(Ref<IAudioPanelDelegate>(this));
}

void RoundController::resetRound()
{
    session()->resetScore();
    session()->multiplayer = MultiplayerModel::IsMatchInProgress();
    timerView->setScore(0, false);
    timerReset();
}

void RoundController::beginRound()
{
    gameBegun = true;
    gameEnded = isEnding = hasMoved = false;
    resetRound();
    resumePlay();
}

void RoundController::update()
{
    if (clockWaits() && !hasMoved) timeBuffer = 2 * engine::Time::delta();
    PausableGameController::update();
    if (engine::Input::wasBackPressed()) backPressed();
}

// The pause dialog that came up when the program was left goes by itself in some titles; the player's own stays.
void RoundController::appResumed()
{
    if (clockWaits() && !hasMoved) timeResumeOnForeground = false; // no time away is charged yet
    PausableGameController::appResumed();
    if (!goesOnByItself() || !std::exchange(wasLeftInPlay, false) || !isInPlay()) return;
    if (audioPanel) audioPanel->hide(); // the round goes on below it
    requestUnpauseGame();
}

void RoundController::backPressed()
{
    if (audioPanel && audioPanel->isOpen())
        audioPanel->hide();
    else
        goBack(*scoreSummaryView);
}

// ---- the end

bool RoundController::isDecided() const
{
    return gameBegun && !gameEnded && (isEnding || timeNow <= 0 || !isSettled() || (isInPlay() && isMoveUnderWay()));
}

void RoundController::stopPlay()
{
    isEnding = true;
    inputPause(true);
    timerPause();
    showPlaying(false);
    if (audioPanel && audioPanel->isOpen()) audioPanel->hide(); // the clock has run on behind all of them
    for (const auto& pages : {helpView, scoreGuideView})
        if (pages) pages->hideInstructions();
    timerView->playEnds();
}

void RoundController::timeout() { endSoon(Reason::Timeout); }

// What was under way when the clock ran out may still win the round.
void RoundController::endSoon(Reason reason, float delay)
{
    const bool isLateWin = !gameEnded && endReason == Reason::Timeout && reason == Reason::Complete;
    if (isEnding && !isLateWin) return;
    endReason = reason;
    stopPlay();
    hideQuestions();
    playEnds(reason);
    ending.stop();
    ending = start(endWhenSettled(delay));
}

void RoundController::playEnds(Reason reason)
{
    if (reason == Reason::Timeout)
        timerView->spawnTimesUp();
    else if (reason == Reason::Complete)
        timerView->spawnGameComplete(endWords.complete);
    else
        timerView->spawnOutOfMoves(reason == Reason::NoMoves ? endWords.noMoves : "Game Over");
}

engine::Routine RoundController::endWhenSettled(float delay)
{
    if (delay > 0) co_await engine::seconds(delay);
    while (!isSettled()) co_await engine::frame();
    endGame(endReason);
}

void RoundController::confirmEndGame(int reasonCode)
{
    if (isEnding) return;
    endReason = reasonFor(reasonCode);
    hideQuestions();
    stopPlay();
    ending = start(endWhenSettled(0));
}

void RoundController::endGame(Reason reason)
{
    if (gameEnded) return;
    gameEnded = true;
    stopRoutines(); // nothing scores any more
    stopPlay();
    hideQuestions();
    roundEnds(reason);
    showResult(reason);
}

void RoundController::showResult(Reason reason)
{
    const int score = session()->roundedScore();
    const BestScores best = BestScores::record(score, highScoreKey(), todayKey());
    engine::Store::save(); // "Play again" loads no new scene, and players close the window when they like
    scoreSummaryView->highScoreOld = best.allTimeBefore;
    scoreSummaryView->topScoreTodayOld = best.todayBefore;
    showSummary(reason, score, best);
    trackGameDone(gameDoneProperties(score), reportedAs(reason));
}

void RoundController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    scoreSummaryView->show(this, reason, score, 0, 0, best.allTime, best.today);
    scoreSummaryView->setTitle(reportedAs(reason)); // the title alone: confetti is for a real win
}

// ---- and after

void RoundController::saveGame()
{
    musicStopped(true);
    submitRound(session(), cover);
}
void RoundController::exitGame() { leaveRound(cover); }

void RoundController::startNewGame() { Ads::Instance().showInterstitial(Ref<IAdDisplayDelegate>(this)); }
void RoundController::adShown()
{
    inputPause(true);
    timerPause();
    musicPaused();
}
// Nothing of the old round may act in the new one.
void RoundController::playAgain()
{
    stopRoutines();
    timerView->clearEffects();
    musicStopped(false);
    newRound();
}

// ---- how it sounds

void RoundController::roundEnds(Reason reason)
{
    RoundAudioModel* const model = sounds();
    if (!model) return;
    reason = reportedAs(reason);
    model->Play(reason == Reason::Timeout    ? model->gameDoneTimeout
                : reason == Reason::NoMoves  ? model->gameDoneNoMoves
                : reason == Reason::Complete ? model->gameDoneComplete
                                             : model->gameDoneManual);
    model->PauseMusic(true);
}

void RoundController::controlTapped()
{
    if (RoundAudioModel* const model = sounds()) model->Play(model->buttonTapped);
}
void RoundController::musicPaused()
{
    if (RoundAudioModel* const model = sounds()) model->PauseMusic(false);
}
void RoundController::musicResumed()
{
    if (RoundAudioModel* const model = sounds()) model->ResumeMusic(true);
}
void RoundController::musicStopped(bool animated)
{
    if (RoundAudioModel* const model = sounds()) model->StopMusic(animated);
}

void RoundController::describe(engine::Description& values) const
{
    PausableGameController::describe(values);
    values("begun", gameBegun);
    values("ended", gameEnded);
}
