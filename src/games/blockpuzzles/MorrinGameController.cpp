/*
 * Supplies the Morrin title's session and its notice for a board without moves.
 */
#include "games/blockpuzzles/MorrinGameController.hpp"

std::shared_ptr<SlidingGameSession> MorrinGameController::makeSession()
{
    return GameSession::continueOrBegin<MorrinGameSession>();
}

void MorrinGameController::showNoMoves() { timerView->spawnInfoEffect("No Moves Left", 1); }
