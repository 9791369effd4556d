#include "frame/trial/FrameTrialController.hpp"
#include "core/Tools.hpp"
#include "frame/BestScores.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/TransitionView.hpp"
#include "presentation/AudioModel.hpp"
#include "services/CrashHandler.hpp"

using Reason = GameSession::EndGameReason;

void FrameTrialController::started()
{
    session = GameSession::continueOrBegin<FrameTrialSession>();
    CrashHandler::GameInProgress = true;
    AudioModel::loadSettings();
    TransitionView::PrepareForGame();
    timerView->warmup();
    beginRound();
}

void FrameTrialController::beginRound()
{
    isEnding = false;
    const float ruled = Tools::getFloat("RoundTime", MultiplayerModel::GetMatchRules(), -1);
    session->roundTime = ruled > 0 ? ruled : session->roundTimeDefault;
    session->resetScore();
    timerView->clearEffects();
    timerView->setScore(0, false);
    setRoundTime(session->roundTime);
    timerReset();
    timerStart();
    inputStart();
}

void FrameTrialController::addPoints(int points, engine::Vec3 from)
{
    if (!isInputActive()) return;
    session->score += float(points);
    timerView->setScore(session->score, true, from);
}

void FrameTrialController::pauseGame()
{
    if (!isInputActive()) return;
    inputPause(true);
    conditionalTimerPause();
    pauseDialog->show(true);
}

void FrameTrialController::resumeGame()
{
    if (isEnding) return;
    pauseDialog->hide(true);
    endDialog->hide(true);
    timerStart();
    inputStart();
}

void FrameTrialController::requestEnd()
{
    if (isEnding) return;
    inputPause(true);
    conditionalTimerPause();
    pauseDialog->hide(false);
    endDialog->show(true);
}

void FrameTrialController::timeout()
{
    timerView->spawnTimesUp();
    endRound(Reason::Timeout);
}

void FrameTrialController::endRound(Reason reason)
{
    constexpr float bannerTime = 2;
    if (std::exchange(isEnding, true)) return;
    timerPause();
    inputPause(false);
    pauseDialog->hide(true);
    endDialog->hide(true);
    start(Anims::delay(reason == Reason::Timeout ? bannerTime : 0, [self = engine::Ref(this), reason] {
        if (self) self->showSummary(reason);
    }));
}

void FrameTrialController::showSummary(Reason reason)
{
    const int score = session->roundedScore();
    const BestScores best = BestScores::record(score, "HIGHSCORE_frame", "Frame_TopScoreToday");
    trackGameDone(score, reason);
    summary->object().setActive(true);
    summary->show(this, reason, score, 0, 0, best.allTime, best.today);
}

// A round that is ending has nothing left to pause.
void FrameTrialController::appPaused()
{
    if (isEnding) return;
    TimedGameController::appPaused();
    endDialog->hide(false);
    pauseDialog->show(false);
}

void FrameTrialController::appResumed()
{
    inputResumeOnForeground = timeResumeOnForeground = false; // the dialog's button does that
    TimedGameController::appResumed();
}
