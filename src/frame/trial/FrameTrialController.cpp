#include "frame/trial/FrameTrialController.hpp"
#include "core/helpers/Tools.hpp"
#include "frame/BestScores.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/TransitionView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "presentation/sound/AudioModel.hpp"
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
    resumePlay();
}

void FrameTrialController::addPoints(int points, engine::Vec3 from)
{
    if (!isInputActive()) return;
    session->score += float(points);
    timerView->setScore(session->score, true, from);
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
    pauseGameDialog->hide(true);
    endGameDialog->hide(true);
    start(Anims::delay(reason == Reason::Timeout ? bannerTime : 0, [self = engine::Ref(this), reason] {
        if (self) self->showSummary(reason);
    }));
}

void FrameTrialController::showSummary(Reason reason)
{
    const int score = session->roundedScore();
    const BestScores best = BestScores::record(score, "HIGHSCORE_frame", "Frame_TopScoreToday");
    trackGameDone(score, reason);
    scoreSummaryView->object().setActive(true);
    scoreSummaryView->show(this, reason, score, 0, 0, best.allTime, best.today);
}
