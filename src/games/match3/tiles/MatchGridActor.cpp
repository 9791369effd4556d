/*
 * Moves a charge in a straight line and triggers the cells it passes. spawn() registers it with
 * the grid and fixes its direction and refill time; updateOnGrid() then moves it over the board,
 * and after deactivate(true) updateOffGrid() flies it on until minLifeTime has passed.
 */
#include "games/match3/tiles/MatchGridActor.hpp"
#include "engine/scene/SceneObject.hpp"

using engine::Vec3;

void MatchGridActor::spawn(MatchGameGrid& toGrid, Vec3 pos, MatchCell newGridPos, Anims::SlideDir dir)
{
    using enum Anims::SlideDir;
    grid = toGrid;
    transform().setLocalPosition({pos.x, pos.y, 0});
    transform().setLocalScale(grid->getCellScale());
    grid->registerActor(*this);
    gridPos = newGridPos;
    refillTime = grid->getRefillTime(refillLength);
    if (dir < Left || dir > Down) return;
    moveDir = Anims::toVector(dir);
    // Angle 0 is the one for flying left; the other directions are turned from there.
    transform().setLocalAngles({0, 0, dir == Left ? 0.f : dir == Right ? 180.f : dir == Up ? -90.f : 90.f});
}

void MatchGridActor::fly(float time)
{
    transform().setLocalPosition(transform().localPosition() + moveDir * (moveSpeed * grid->getCellScale() * time));
}

bool MatchGridActor::updateOnGrid(float time)
{
    fly(time);
    MatchCell reached;
    const bool isOn = grid->gridCellStrict(transform().localPosition(), reached);
    const MatchCell way = reached.x != gridPos.x ? MatchCell(reached.x > gridPos.x ? 1 : -1, 0)
                                                 : MatchCell(0, reached.y > gridPos.y ? 1 : -1);
    const int steps = reached.x != gridPos.x ? std::abs(reached.x - gridPos.x) : std::abs(reached.y - gridPos.y);
    // A fast charge may cross several cells in one frame: going from column 2 to 5 triggers 3, 4
    // and 5. Staying in the same cell gives no steps, and the starting cell isn't triggered.
    for (int i = 1; i <= steps; i++) {
        const MatchCell cell = gridPos + way * i;
        if (!grid->indexInRange(cell)) continue;
        grid->triggerCell(cell, refillLength, false, true);
        grid->setRefillTimer(cell, refillTime);
    }
    gridPos = reached;
    return isOn;
}

bool MatchGridActor::updateOffGrid(float time)
{
    fly(time);
    return grid->now() - offGridTime < minLifeTime;
}

void MatchGridActor::deactivate(bool timed)
{
    if (timed)
        offGridTime = grid->now();
    else
        object().setActive(false);
}
