// Makes all balls of the scene, in the colour chosen on the home screen, and what flies up where they bounce.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/golf/course/GolfBall.hpp"

class GolfBallSpawner : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Templates = std::vector<TemplatePool::Template>;
    static inline engine::Static<engine::Ref<GolfBallSpawner>> instance;

    TemplatePool::Template golfBallTemplate;
    Templates grassBounceTemplates, dirtBounceTemplates; // small, medium, large
    int poolSizeBall = 5, poolSizeFX = 3;
    Vec2 ballSize{1};
    int selectedBall = 0; // one of the colours, or the white one behind them

    void init(); // takes all balls away
    void warmup();
    GolfBall* spawnBall(const engine::Ref<IGolfGameDelegate>& delegate, const engine::Ref<GolfAudioModel>& audioModel);
    void spawnGrassBounceFX(Vec3 position, Vec2 normal, int which)
    {
        spawnFX(grassBounceTemplates, position, normal, which);
    }
    void spawnDirtBounceFX(Vec3 position, Vec2 normal, int which)
    {
        spawnFX(dirtBounceTemplates, position, normal, which);
    }

protected:
    void created() override;

private:
    void spawnFX(const Templates& templates, Vec3 position, Vec2 normal, int which);
    TemplatePool templatePool;
};
