#include "games/backgammon/board/BackgammonFX.hpp"

void BackgammonFX::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(animationParent);
    for (const Template& each : {templatePlayerCap, templatePlayerGoal, templatePlayerBlock, templateStackBlock,
                                 templateCPUCap, templateCPUGoal})
        templatePool.warmup(each, 1);
}

engine::SceneObject& BackgammonFX::spawn(const Template& original, Vec3 pos)
{
    return *templatePool.getInstance(original, pos);
}

void BackgammonFX::spawnCapture(Team team, Vec3 pos)
{
    spawn(team == Team::Computer ? templateCPUCap : templatePlayerCap, pos);
}

void BackgammonFX::spawnGoal(Team team, Vec3 pos)
{
    spawn(team == Team::Computer ? templateCPUGoal : templatePlayerGoal, pos);
}

void BackgammonFX::spawnStackBlock(const CheckerStack& stack)
{
    const float angle = stack.isUpsideDown() ? 180 : 0;
    spawn(templateStackBlock, stack.transform().position()).transform().setLocalAngles({0, 0, angle});
}
