/*
 * Runs a round whose score changes by taps: started gets the session before newRound, which reads
 * and writes it, and addPoints counts a tap only while input is active.
 */
#include "frame/trial/FrameTrialController.hpp"
#include "frame/session/MatchRules.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "presentation/sound/AudioModel.hpp"

void FrameTrialController::started()
{
    game = GameSession::continueOrBegin<FrameTrialSession>();
    timerView->warmup();
    newRound();
}

void FrameTrialController::newRound()
{
    game->roundTime = MatchRules::roundTime(MultiplayerModel::GetMatchRules(), game->roundTimeDefault);
    setRoundTime(game->roundTime);
    beginRound();
}

void FrameTrialController::addPoints(int points, engine::Vec3 from)
{
    if (!isInputActive()) return;
    // Negative points lower the score: 150 and then -40 leave 110.
    game->score += float(points);
    timerView->setScore(game->score, true, from);
}
