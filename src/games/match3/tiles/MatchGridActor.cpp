#include "games/match3/tiles/MatchGridActor.hpp"

void MatchGridActor::spawn(MatchGameGrid& toGrid, MatchCell newGridPos, Anims::SlideDir dir)
{
    using enum Anims::SlideDir;
    grid = toGrid;
    gridPos = newGridPos;
    moveDir = Anims::toVector(dir);
    transform().setLocalPosition(grid->localPosition(gridPos));
    transform().setLocalScale(grid->getCellScale());
    transform().setLocalAngles({0, 0, dir == Left ? 0.f : dir == Right ? 180.f : dir == Up ? -90.f : 90.f});
    refillTime = grid->getRefillTime(MatchGameGrid::RefillLength::Long);
    grid->registerActor(*this);
}

void MatchGridActor::fly(float time)
{
    constexpr float speed = 2400; // units a second, for cells of the usual size
    transform().setLocalPosition(transform().localPosition() + moveDir * (speed * grid->getCellScale() * time));
}

bool MatchGridActor::updateOnGrid(float time)
{
    fly(time);
    const MatchCell reached = grid->cellAt(transform().localPosition());
    while (gridPos != reached) {
        gridPos += MatchCell(moveDir);
        grid->triggerCell(gridPos, MatchGameGrid::RefillLength::Long, false, true);
        grid->setRefillTimer(gridPos, refillTime);
    }
    offGridTime = grid->now();
    return grid->indexInRange(reached);
}

bool MatchGridActor::updateOffGrid(float time)
{
    constexpr float restTime = 0.3f;
    fly(time);
    return grid->now() - offGridTime < restTime;
}
