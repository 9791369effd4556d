/*
 * Plays pooled bursts of light at given places, choosing the template by side where the two sides
 * differ; nobody has to give a burst back, as each switches itself off.
 */
#include "games/backgammon/board/BackgammonFX.hpp"

void BackgammonFX::created()
{
    instance = engine::Ref(this);
    // The parent and the templates are read here, so they have to be wired before this runs.
    templatePool = TemplatePool(animationParent);
    for (const Template& each : {templatePlayerCap, templatePlayerGoal, templatePlayerBlock, templateStackBlock,
                                 templateCPUCap, templateCPUGoal})
        templatePool.warmup(each, 1);
}

engine::SceneObject* BackgammonFX::spawn(const Template& original, Vec3 pos)
{
    return templatePool.getInstance(original, pos);
}

void BackgammonFX::spawnCapture(Team team, Vec3 pos)
{
    spawn(team == Team::Computer ? templateCPUCap : templatePlayerCap, pos);
}

engine::SceneObject* BackgammonFX::spawnGoal(Team team, Vec3 pos)
{
    return spawn(team == Team::Computer ? templateCPUGoal : templatePlayerGoal, pos);
}

void BackgammonFX::spawnBlock(Team, Vec3 pos) { spawn(templatePlayerBlock, pos); }

void BackgammonFX::spawnStackBlock(Team, const CheckerStack& stack)
{
    // The angle is set in both cases, since a reused effect may still be turned from its last
    // stack.
    if (engine::SceneObject* const effect = spawn(templateStackBlock, stack.transform().position()))
        effect->transform().setLocalAngles({0, 0, stack.isUpsideDown() ? 180.f : 0.f});
}
