// The bursts of light over the board: hits, checkers that come home, dice that find their way blocked.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/backgammon/board/CheckerStack.hpp"

class BackgammonFX : public engine::Component {
public:
    using Template = TemplatePool::Template;
    using Team = Checker::Team;
    using Vec3 = engine::Vec3;

    static inline engine::Static<engine::Ref<BackgammonFX>> instance;

    engine::Ref<engine::Transform> animationParent;
    // Each switches itself off in the end.
    Template templatePlayerCap, templatePlayerGoal, templatePlayerBlock, templateStackBlock, templateCPUCap,
        templateCPUGoal;

    void spawnCapture(Team team, Vec3 pos);
    engine::SceneObject* spawnGoal(Team team, Vec3 pos); // none without a template
    void spawnBlock(Team team, Vec3 pos);
    void spawnStackBlock(Team team, const CheckerStack& stack);

protected:
    void created() override;

private:
    engine::SceneObject* spawn(const Template& original, Vec3 pos);
    TemplatePool templatePool;
};
