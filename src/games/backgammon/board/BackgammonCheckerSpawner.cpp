#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"

void BackgammonCheckerSpawner::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(transform());
    templatePool.warmup(templatePlayer, 10);
    templatePool.warmup(templateComputer, 1);
    templatePool.warmup(templatePath, 1);
}

Checker& BackgammonCheckerSpawner::Spawn(Checker::Team team)
{
    BackgammonCheckerSpawner& self = *instance->get();
    Checker& checker =
        *self.templatePool.getInstance(team == Checker::Team::Computer ? self.templateComputer : self.templatePlayer)
             ->get<Checker>();
    checker.transform().setLocalScale(checkSize / checker.rect().width());
    checker.setSelected(false);
    return checker;
}
