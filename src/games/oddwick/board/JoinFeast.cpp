/*
 * Celebrates a join with a burst and a light that fades in and out again, both larger for a grand
 * one. addJoinFeast() builds the light as a template, and celebrate() takes an instance from the
 * pool for each join.
 */
#include "games/oddwick/board/JoinFeast.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Ref;
using engine::SceneObject;

namespace {
constexpr int grandRank = 5;
constexpr float smallFeast = 110, grandFeast = 190; // as the size of a piece
} // namespace

void JoinFeast::show(engine::Vec3 at, const OddwickTileModel& joined)
{
    // The piece is read here, before the routine first waits, so it need not outlive this call.
    // Victory is asked for by type, as its ranks can lie below grandRank.
    start(celebrate(at, joined.rank >= grandRank || joined.type == OddwickTileModel::Type::Victory));
}

engine::Routine JoinFeast::celebrate(engine::Vec3 at, bool isGrand)
{
    constexpr float in = 0.06f, hold = 0.25f, out = 0.35f;
    co_await engine::seconds(delay);
    bursts->show(at, Colors::sunRamp.light, isGrand ? grandFeast : smallFeast);
    const Ref<SceneObject> light = pool.getInstance(glow);
    // Rays and scale are set each time, as a pooled light may have served the other kind of feast.
    // The name has to match the one given in addJoinFeast().
    light->find("Rays")->setActive(isGrand);
    light->transform().setPosition(at);
    light->transform().setLocalScale(isGrand ? 1 : 0.6f);
    co_await Anims::fadeIn(light, in);
    co_await engine::seconds(hold);
    co_await Anims::fadeOut(light, out);
    light->setActive(false);
}

JoinFeast& addJoinFeast(engine::Scene& scene, SceneObject& below, SceneObject& above)
{
    SceneObject& glow = scene.addRectTemplate("JoinGlow");
    glow.add<engine::CanvasGroup>().blocksInput = false;
    addRays(glow, {0, 0, 420, 420}, Colors::sunRamp.light.withAlpha(0.7f)).object().name = "Rays";
    addPicture(glow, "fx-disc", {0, 0, 300, 300}, Colors::sunRamp.light.withAlpha(0.45f));
    auto& feast = below.add<JoinFeast>();
    feast.glow = glow;
    feast.bursts = addJoinBursts(scene, above);
    return feast;
}
