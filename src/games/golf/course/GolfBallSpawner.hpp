// Makes all balls of the scene, in the colour chosen on the home screen, and what flies up where they bounce.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/golf/course/GolfBall.hpp"

class GolfBallSpawner : public engine::Component {
public:
    static inline engine::Static<engine::Ref<GolfBallSpawner>> instance;

    engine::Ref<GolfBall> golfBallTemplate;
    std::vector<TemplatePool::Template> grassBounceTemplates; // small, medium, large

    void warmup();
    GolfBall& spawnBall(const engine::Ref<IGolfGameDelegate>& delegate, const engine::Ref<GolfAudioModel>& audioModel);
    void spawnGrassBounceFX(engine::Vec3 position, engine::Vec2 normal, int which);

protected:
    void created() override;

private:
    TemplatePool templatePool;
    int selectedBall = 0;
};
