/*
 * Gives Morrin its own session and its own handling of end codes and of an end without moves.
 */
#include "games/sliding/MorrinGameController.hpp"

std::shared_ptr<SlidingGameSession> MorrinGameController::makeSession()
{
    return GameSession::continueOrBegin<MorrinGameSession>();
}

MorrinGameController::Reason MorrinGameController::reasonFor(int reasonCode) const
{
    // Code 3 is caught before the shared translation.
    return reasonCode == 3 ? Reason::Unknown : GameSession::reasonOf(reasonCode);
}

void MorrinGameController::playEnds(Reason reason)
{
    if (reason == Reason::NoMoves) timerView->spawnInfoEffect(endWords.noMoves, 1);
}
