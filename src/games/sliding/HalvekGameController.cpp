/*
 * Gives Halvek its own session, music and tile sounds, and reports an accepted drag as the first
 * move, for which the clock waits.
 */
#include "games/sliding/HalvekGameController.hpp"

std::shared_ptr<SlidingGameSession> HalvekGameController::makeSession()
{
    return GameSession::continueOrBegin<HalvekGameSession>();
}

void HalvekGameController::started()
{
    SlidingGameController::started();
    timerView->warmup();
}

bool HalvekGameController::beginDrag(SlidingGameGrid& grid)
{
    if (!SlidingGameController::beginDrag(grid)) return false;
    firstMove();
    return true;
}

void HalvekGameController::playEnds(Reason reason)
{
    // The base gets the translated reason, so a timeout ends as Complete; NoMoves passes unchanged
    // and adds its own sound.
    RoundController::playEnds(reportedAs(reason));
    if (reason == Reason::NoMoves) audioModel->Play(audioModel->cantPlace);
}

void HalvekGameController::roundBegins() { audioModel->PlayMusic(audioModel->music, true, true); }

void HalvekGameController::playShapeSpawn(int shapeValue, bool side)
{
    const int index = shapeValue <= 2 ? shapeValue - 1 : shapeValue / 3 + 2;
    audioModel->Play(side ? audioModel->tileSpawnedSide : audioModel->tileSpawnedBoard, index);
}
