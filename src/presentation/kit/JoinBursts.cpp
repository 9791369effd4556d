/*
 * Builds one burst as a template and plays instances of it. show() takes an instance from the
 * pool, places and scales it, then lets its JoinBurst set the colour and start ring and sparks.
 * The instance switches itself off when its time is over.
 */
#include "presentation/kit/JoinBursts.hpp"
#include "engine/draw/Particles.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Particles;
using engine::SceneObject;

namespace {

constexpr float drawnSize = 80; // of the piece that the burst was drawn for
constexpr float ringTime = 0.3f, sparkTime = 0.5f;

class JoinBurst : public engine::Component {
public:
    engine::Ref<engine::Image> ring;
    engine::Ref<Particles> sparks;

    void play(engine::Color color)
    {
        ring->color = sparks->startColor = color;
        sparks->play();
        start(run());
    }

private:
    engine::Routine run()
    {
        start(Anims::scale(ring->transform(), 0.7f, 1.45f, ringTime, 0, Anims::Modes::EaseOut));
        start(Anims::fadeOut(ring, ringTime));
        // The ring is done after 0.3 s, but the longest-lived spark needs 0.5 s; switching off
        // earlier would cut the sparks short.
        co_await engine::seconds(sparkTime);
        object().setActive(false);
    }
};

} // namespace

void JoinBursts::show(engine::Vec3 at, engine::Color color, float pieceSize)
{
    SceneObject* shown = pool.getInstance(burst);
    shown->transform().setPosition(at);
    // Ring and sparks are children, so one scale fits both: a piece of 120 gives 120 / 80 = 1.5.
    shown->transform().setLocalScale(pieceSize / drawnSize);
    shown->need<JoinBurst>().play(color);
}

JoinBursts& addJoinBursts(engine::Scene& scene, SceneObject& layer)
{
    SceneObject& burst = scene.addRectTemplate("JoinBurst");
    auto& logic = burst.add<JoinBurst>();
    logic.ring = addPicture(burst, "fx-ring", {0, 0, drawnSize * 1.2f});
    auto& sparks = addBox(burst, "Sparks", {}).add<Particles>();
    sparks.sprite = engine::Sprite::find("fx-spark");
    // The sparks wait for play(), which gives them their colour first.
    sparks.playsWhenShown = false;
    sparks.burst = sparks.most = 8;
    sparks.shapeRadius = 10;
    sparks.speed = {700, 1000}; // out from under the piece at once, then slowly on
    sparks.drag = 13;
    sparks.lifetime = {0.25f, sparkTime};
    sparks.size = {7, 11};
    sparks.fliesHeadFirst = true;
    logic.sparks = sparks;
    auto& bursts = layer.add<JoinBursts>();
    bursts.burst = burst;
    return bursts;
}
