// Signs and bursts over the course.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "presentation/motion/Anims.hpp"

class GolfFX : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    TemplatePool::Template readyTemplate, holeTemplate, bombTemplate, foreTemplate;

    void warmup();
    void spawnReadyEffect(Vec3 ball);
    void spawnHoleEffect(Vec3 cup, int number);
    void spawnBombEffect(Vec3 cup);                // a streak
    void spawnForeEffect(Vec3 place, bool toLeft); // a lost ball, pointing back to the course

protected:
    void created() override;

private:
    void rise(engine::SceneObject& sign, Vec3 from, Vec3 to, Anims::Modes mode = Anims::Modes::EaseOut);
    TemplatePool templatePool;
};
