// Keeps the checkers of a scene, and the curves that they fly along. Give something back by switching it off.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/backgammon/board/Checker.hpp"

class BackgammonCheckerSpawner : public engine::Component {
public:
    using Template = TemplatePool::Template;

    static inline engine::Static<engine::Ref<BackgammonCheckerSpawner>> instance;
    static inline engine::Static<float> checkSize{64.f}; // how wide a checker lies on the board

    Template templatePlayer, templateComputer;
    Template templatePath; // with a BezierSpline of one curve

    static Checker& Spawn(Checker::Team team);
    engine::SceneObject& getMovePath() { return *templatePool.getInstance(templatePath); }

protected:
    void created() override;

private:
    TemplatePool templatePool;
};
