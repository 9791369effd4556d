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
    RoundController::playEnds(reason);
    if (reason == Reason::NoMoves) audioModel->Play(audioModel->cantPlace);
}

void HalvekGameController::roundBegins() { audioModel->PlayMusic(audioModel->music, true, true); }

void HalvekGameController::tileEntered(int value, bool atStart)
{
    int index = value <= 2 ? value - 1 : value / 3 + 2;
    audioModel->Play(atStart ? audioModel->tileSpawnedBoard : audioModel->tileSpawnedSide, index);
}
