/*
 * Hands out balls and bounce effects from one pool, with each ball reset, sized and coloured
 * before the caller gets it.
 */
#include "games/golf/course/GolfBallSpawner.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Particles.hpp"
#include "games/golf/course/GolfBallColors.hpp"

void GolfBallSpawner::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(transform());
    // Read once here, so a choice made later doesn't change the balls of this scene.
    selectedBall = chosenGolfBall();
}

void GolfBallSpawner::init()
{
    for (GolfBall* ball : object().allBelow<GolfBall>()) ball->deactivate();
}

void GolfBallSpawner::warmup()
{
    templatePool.warmup(golfBallTemplate, poolSizeBall);
    for (const Templates* templates : {&grassBounceTemplates, &dirtBounceTemplates})
        for (const auto& effect : *templates) templatePool.warmup(effect, poolSizeFX);
}

// Null when the pool yields no object, which callers have to check. The ball is Inactive and still
// has to be placed.
GolfBall* GolfBallSpawner::spawnBall(const engine::Ref<IGolfGameDelegate>& delegate,
                                     const engine::Ref<GolfAudioModel>& audioModel)
{
    engine::SceneObject* object = templatePool.getInstance(golfBallTemplate);
    if (!object) return nullptr;
    GolfBall& ball = GolfBall::prepareBall(*object, ballSize, selectedBall);
    ball.gameDelegate = delegate;
    ball.audioModel = audioModel;
    return &ball;
}

void GolfBallSpawner::spawnFX(const Templates& templates, Vec3 position, Vec2 normal, int which)
{
    if (templates.empty()) return;
    // A size beyond the list takes its last effect, so a single template can serve all three
    // sizes.
    engine::SceneObject* effect = templatePool.getInstance(Tools::atOrLast(templates, which));
    if (!effect) return;
    effect->transform().setPosition(position);
    // Turns the effect's up direction to the normal, so that it rises off a slope.
    effect->transform().lookAlong({0, 0, 1}, engine::Vec3(normal, 0));
    for (auto* particles : effect->allBelow<engine::Particles>()) { // those of the pool began where they were last
        particles->clear();
        particles->play();
    }
}
