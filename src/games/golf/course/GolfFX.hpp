// Signs and bursts over the course.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "presentation/motion/Anims.hpp"

class GolfFX : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    static inline engine::Static<engine::Ref<GolfFX>> instance;

    engine::Ref<engine::Transform> fxParent;
    TemplatePool::Template readyTemplate, holeTemplate, bombTemplate, foreTemplate;
    int readyPoolSize = 2; // of each
    float readyAnimTime = 0.6f;
    Vec3 readyScaleMin{1}, readyScaleMax{1};
    Vec3 readyMoveMin{0}, readyMoveMax{0, 1, 0};
    Vec3 holeMoveMin{0}, holeMoveMax{0, 1, 0};
    float foreAnimTime = 0.6f, foreScaleTime = 0.6f;
    Vec2 foreScale{1, 1}, foreMove{0, 0}; // from and to
    Anims::Modes foreScaleMode = Anims::Modes::EaseOut, foreMoveMode = Anims::Modes::SpringTight;

    void warmup();
    void spawnReadyEffect(const engine::Transform& parent);           // over a ball that can be played
    void spawnHoleEffect(const engine::Transform& parent, int stage); // over a new hole
    void spawnBombEffect(Vec3 position);                              // a streak
    void spawnForeEffect(Vec3 pos, Vec3 dir);                         // a lost ball, pointing back to the course

protected:
    void created() override;

private:
    void rise(engine::SceneObject& sign, Vec3 from, Vec3 to);
    void fade(engine::SceneObject& sign);
    TemplatePool templatePool;
};
