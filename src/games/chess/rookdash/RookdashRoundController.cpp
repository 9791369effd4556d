/*
 * Takes a match from its opening to its summary. openMatch() resets everything with play held,
 * beginMatch() lets it run, and interruptions stop it until resumePlay() finds nothing in the way.
 * Every end passes through confirmEndGame(), at once or after a delay. The flags hasBegun,
 * isEnding and gameEnded tell the other methods which stage it is, so they must change in that
 * order.
 */
#include "games/chess/rookdash/RookdashRoundController.hpp"
#include "core/helpers/Colors.hpp"
#include "core/signals/GlobalContext.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/GameTimerView.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/CrashHandler.hpp"
#include <algorithm>

namespace Rookdash {

void RookdashRoundController::created()
{
    CrashHandler::GameInProgress = true;
    session = GameSession::continueOrBegin<RookdashGameSession>();
}

void RookdashRoundController::started() { GlobalContext::BindSignals(*this); }
void RookdashRoundController::destroyed() { GlobalContext::UnbindSignals(*this); }

void RookdashRoundController::update()
{
    TimedGameController::update();
    if (engine::Input::wasBackPressed()) goBack();
}

// ---- a match

void RookdashRoundController::openMatch()
{
    // The same controller serves one match after another, so what the last end left behind is
    // undone here: the three flags and, below, the end dialog's disabled signals.
    hasBegun = isEnding = gameEnded = false;
    inputPause(true);
    timerPause();
    endGameDialog->enableSignals();
    setRoundTime(session->roundTimeDefault);
    timerReset();
    timerView->setScore(0, false);
    session->resetScore();
    audioModel->ResumeMusic(true);
}

void RookdashRoundController::beginMatch()
{
    hasBegun = true;
    resumePlay();
}

void RookdashRoundController::resumePlay()
{
    // Called whenever something closes, and refuses while anything else is still open. If a match
    // begins under the open help, only hasBegun is set; instructionsDone() calls here again later.
    if (!isInPlay() || isAsking() || helpView->isVisible()) return;
    inputStart();
    timerStart();
}

void RookdashRoundController::showHelpOnce()
{
    if (engine::Store::getInt(helpSeenKey) > 0) return;
    // Stored before the help is shown, so it counts as seen even if the player leaves in the
    // middle of it.
    engine::Store::setInt(helpSeenKey, 1);
    helpView->showInstructions(this);
}

// ---- the end

void RookdashRoundController::stopPlay()
{
    // From here isInPlay() is false, which keeps resumePlay(), appPaused() and appResumed() from
    // touching a match that is over.
    isEnding = true;
    inputPause(true);
    timerPause();
    endGameDialog->disableSignals(); // there is nothing left to end
    playEnds();
}

void RookdashRoundController::DelayedEndGame(Reason reason, float minDelay)
{
    // Play stops at once; only the summary waits. The lambda holds a Ref to the controller for
    // that time.
    stopPlay();
    start(
        Anims::delay(minDelay, [self = Ref<RookdashRoundController>(this), reason] { self->confirmEndGame(reason); }));
}

void RookdashRoundController::timeout()
{
    timerView->spawnTimesUp();
    audioModel->Play(audioModel->timesUp);
    DelayedEndGame(Reason::Timeout, gameEndDelay);
}

void RookdashRoundController::confirmEndGame(Reason reason)
{
    // The first reason to arrive counts. A second end, such as a signal during the delay after a
    // timeout, finds the flag set or sets it itself, and the summary comes once.
    if (gameEnded) return;
    gameEnded = true;
    // A delayed end has stopped play already; a direct one, such as the player's own, does it
    // here. Either way playEnds() runs once.
    if (!isEnding) stopPlay();
    // Must come before the bonuses, as it copies the score as played.
    session->RecordBaseScore();
    audioModel->Play(reason == Reason::Timeout    ? audioModel->gameDoneTimeout
                     : reason == Reason::NoMoves  ? audioModel->gameDoneNoMoves
                     : reason == Reason::Complete ? audioModel->gameDoneComplete
                                                  : audioModel->gameDoneManual);
    // Time pays only for a completed match, and before the multiplier, which therefore raises it
    // too. With 3000 points, 50 seconds left and 12 moves: 3000 + 50 * 20 = 4000, times 2 is 8000,
    // while baseScore stays 3000.
    if (reason == Reason::Complete) session->ScoreTimeBonus(timeNow);
    if (reason != Reason::Unknown) session->ScoreMultiplierBonus();
    audioModel->PauseMusic(true);

    const int score = session->roundedScore();
    const BestScores best = BestScores::record(score, "HIGHSCORE_sweeper", "Sweeper_TopScoreToday");
    engine::Store::save(); // "Play again" loads no new scene, and players close the window when they like
    scoreSummaryView->object().setActive(true);
    scoreSummaryView->Show(this, reason, score, int(engine::roundHalfEven(session->timeBonus)),
                           int(engine::roundHalfEven(session->baseScore)), session->GetScoreMultiplier(), best.allTime,
                           best.today);
    trackGameDone(score, reason, gameDoneProperties());
}

void RookdashRoundController::saveGame()
{
    audioModel->StopMusic(false);
    submitRound(session, Colors::black());
}

void RookdashRoundController::exitGame() { leaveRound(Colors::black()); }

// ---- what comes between

void RookdashRoundController::interrupt()
{
    audioModel->Play(audioModel->buttonTapped);
    audioModel->PauseMusic(false);
    inputPause(true);
    conditionalTimerPause();
}

void RookdashRoundController::requestPauseGame()
{
    // With input off, as after interrupt() or stopPlay(), the button does nothing.
    if (!isInputActive()) return;
    interrupt();
    GlobalContext::Invoke<PauseGameSignal>();
}

void RookdashRoundController::requestUnpauseGame() { GlobalContext::Invoke<ResumeGameSignal>(); }

void RookdashRoundController::OnRequestEndGameSignal()
{
    if (isInputActive()) interrupt();
}

// People tap twice, and the fading dialog lets the second tap through: board and clock wait until it has gone.
void RookdashRoundController::OnResumeGameSignal()
{
    // A late tap on a dialog must not bring back music and input once the end has begun.
    if (isEnding) return;
    audioModel->Play(audioModel->buttonTapped);
    audioModel->ResumeMusic(true);
    resumePlay();
    inputDelay(pauseGameDialog->animSpeed);
    // The larger value wins, so a longer wait already running isn't cut short: 0.5 stays 0.5 if
    // the dialog takes 0.3.
    if (allowTimePause) timeBuffer = std::max(timeBuffer, pauseGameDialog->animSpeed);
}

void RookdashRoundController::appPaused()
{
    // Before the match, after its end and under the help there is no play to hold, so no pause
    // dialog is called up.
    if (!isInPlay() || helpView->isVisible()) return;
    TimedGameController::appPaused();
    audioModel->PauseMusic(false);
    endGameDialog->Hide(false); // one question at a time
    GlobalContext::Invoke<PauseGameSignal>();
}

void RookdashRoundController::appResumed()
{
    if (!isInPlay() || helpView->isVisible()) return;
    inputResumeOnForeground = timeResumeOnForeground = false; // that is for the dialog's button
    TimedGameController::appResumed();
    audioModel->ResumeMusic(true);
}

// The back key closes what lies over the board, submits from the summary, else asks to end the round.
void RookdashRoundController::goBack()
{
    // One press does one thing, the first that applies: with the audio panel and a dialog both
    // open, it closes just the panel. Between a timeout and its summary input is off, so the last
    // branch asks nothing.
    if (audioPanel->isOpen())
        audioPanel->hide();
    else if (helpView->isVisible())
        helpView->hideInstructions();
    else if (isAsking())
        requestUnpauseGame();
    else if (gameEnded)
        scoreSummaryView->saveGame();
    else if (isInputActive())
        GlobalContext::Invoke<RequestEndGameSignal>();
}

void RookdashRoundController::describe(engine::Description& values) const
{
    TimedGameController::describe(values);
    values("begun", hasBegun);
    values("ended", gameEnded);
}

} // namespace Rookdash
