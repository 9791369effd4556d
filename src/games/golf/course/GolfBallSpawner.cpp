#include "games/golf/course/GolfBallSpawner.hpp"
#include "engine/draw/Particles.hpp"
#include "games/golf/course/GolfBallColors.hpp"

void GolfBallSpawner::created()
{
    instance = engine::Ref(this);
    selectedBall = chosenGolfBall();
    templatePool = TemplatePool(transform());
}

void GolfBallSpawner::warmup()
{
    constexpr int balls = 5, bounces = 3;
    templatePool.warmup(golfBallTemplate->object(), balls);
    for (const auto& effect : grassBounceTemplates) templatePool.warmup(effect, bounces);
}

GolfBall& GolfBallSpawner::spawnBall(const engine::Ref<IGolfGameDelegate>& delegate,
                                     const engine::Ref<GolfAudioModel>& audioModel)
{
    GolfBall& ball = *templatePool.getInstance(golfBallTemplate);
    ball.gameDelegate = delegate;
    ball.audioModel = audioModel;
    ball.reset(selectedBall);
    return ball;
}

void GolfBallSpawner::spawnGrassBounceFX(engine::Vec3 position, engine::Vec2 normal, int which)
{
    engine::SceneObject& effect = *templatePool.getInstance(grassBounceTemplates.at(std::size_t(which)));
    effect.transform().setPosition(position);
    effect.transform().lookAlong({0, 0, 1}, engine::Vec3(normal, 0));
    for (auto* particles : effect.allBelow<engine::Particles>()) { // those of the pool began where they were last
        particles->clear();
        particles->play();
    }
}
