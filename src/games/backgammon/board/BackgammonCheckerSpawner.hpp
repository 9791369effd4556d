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
    Template templatePath1, templatePath2; // each holds a BezierSpline of one curve

    static void setSize(float size) { checkSize = size; }
    static engine::SceneObject* Spawn(Checker::Team team); // none without a spawner
    engine::SceneObject& spawnChecker(Checker::Team team);
    engine::SceneObject& getMovePath(int stops); // 0: straight there

protected:
    void created() override;

private:
    TemplatePool templatePool;
};
