/*
 * Lends out pooled checkers and flight paths; the static Spawn forwards to the live instance, and
 * every checker gets the board's size and loses its selection before it is handed over.
 */
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"

void BackgammonCheckerSpawner::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(transform());
    templatePool.warmup(templatePlayer, 10);
    templatePool.warmup(templateComputer, 1);
    templatePool.warmup(templatePath1, 1);
    templatePool.warmup(templatePath2, 1);
}

engine::SceneObject* BackgammonCheckerSpawner::Spawn(Checker::Team team)
{
    return *instance ? &instance->get()->spawnChecker(team) : nullptr;
}

engine::SceneObject& BackgammonCheckerSpawner::spawnChecker(Checker::Team team)
{
    engine::SceneObject& object =
        *templatePool.getInstance(team == Checker::Team::Computer ? templateComputer : templatePlayer);
    Checker& checker = *object.getBelow<Checker>(true);
    // The scale is the wanted width over the rect's own: 64 over a rect 42 wide gives about 1.52.
    checker.setScale(checkSize / object.rect().width());
    checker.setSelected(false);
    return object;
}

engine::SceneObject& BackgammonCheckerSpawner::getMovePath(int stops)
{
    return *templatePool.getInstance(stops <= 0 ? templatePath1 : templatePath2);
}
