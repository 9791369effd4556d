/*
 * Builds the shared celebrations and idle motions from particles and animation components. The
 * functions whose names begin with "add" make a new box below the given object and return it or
 * its particles; the others attach a component to something that is already there. They set things
 * up once, and the effects then run by themselves, on being switched on or at play().
 */
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/Pulser.hpp"

using engine::Particles;
using engine::SceneObject;
using engine::Sprite;

namespace {

// Starts its entrance in enabled(), so it plays again each time the object is switched on. A size
// of 1 or a height of 0 leaves out that half of the motion.
class Settles : public engine::Component {
public:
    float size = 1, height = 0; // where it comes from

protected:
    void enabled() override
    {
        constexpr float time = 0.45f;
        if (size != 1) start(Anims::scale(transform(), size, 1, time, 0, Anims::Modes::Spring));
        if (height == 0) return;
        // The place it has at this moment is the goal: with a height of 200 it starts 200 above
        // and comes down to it.
        const engine::Vec3 place = transform().localPosition();
        start(Anims::localMove(transform(), place + engine::Vec3(0, height, 0), place, time, 0, Anims::Modes::EaseOut));
    }
};

} // namespace

SceneObject& addConfetti(SceneObject& screen)
{
    // Serves both as the radius of the cloud and as its distance above the screen's edge, so the
    // lowest pieces start just at the edge: a screen 400 wide gives a radius of 200, centred 200
    // above.
    const float reach = screen.rect().width() / 2;
    SceneObject& above = addBox(screen, "Confetti", {0, reach, 0, 0, From::Top}); // all of it starts out of sight
    auto& confetti = above.add<Particles>();
    confetti.sprite = Sprite::find("fx-confetti");
    // Fixed ramps instead of a game's own, so the confetti looks alike on all screens.
    for (const auto* ramp : {&Colors::coralRamp, &Colors::sunRamp, &Colors::leafRamp, &Colors::skyRamp,
                             &Colors::violetRamp, &Colors::pinkRamp})
        confetti.colors.push_back(ramp->base);
    confetti.burst = 90;
    confetti.shapeRadius = reach;
    confetti.speed = {160, 420};
    confetti.direction = -90, confetti.spread = 40;
    confetti.gravity = 60, confetti.drag = 0.3f;
    confetti.lifetime = {2.5f, 4.5f};
    confetti.size = {10, 18};
    confetti.angle = {0, 360}, confetti.spin = {-200, 200};
    // Once the rain is over the object is off again, so the next setActive(true) is a real change
    // and starts a new one.
    confetti.deactivatesAtEnd = true;
    above.setActive(false);
    return above;
}

Particles& addSoftBurst(SceneObject& parent, const Place& place, engine::Color color)
{
    auto& burst = addBox(parent, "Burst", place).add<Particles>();
    burst.sprite = Sprite::find("fx-disc");
    burst.startColor = color;
    // With a duration of 0 all twelve discs leave at once.
    burst.burst = 12;
    burst.duration = 0;
    // Being switched on is not enough to set it off; it waits for play().
    burst.playsWhenShown = false;
    burst.shapeRadius = 7;
    burst.speed = {70, 200}, burst.drag = 4.5f;
    burst.lifetime = {0.4f, 0.7f};
    burst.size = {8, 22};
    // Pairs of a share of the lifetime and a factor for the size: a disc of 20 starts at 10, is
    // full after 0.3 of its life and ends at 8.
    burst.sizeOverLife = {{0, 0.5f}, {0.3f, 1}, {1, 0.4f}};
    return burst;
}

Particles& addSparkle(SceneObject& parent, const Place& area, engine::Color color)
{
    auto& sparkle = addBox(parent, "Sparkle", area).add<Particles>();
    sparkle.sprite = Sprite::find("fx-glint");
    sparkle.startColor = color;
    // 6 a second over 1.2 s makes about seven glints, so one showing stays below the cap of 10.
    sparkle.rate = 6;
    sparkle.duration = 1.2f;
    sparkle.most = 10;
    // The height is a share of the width: an area of 200 by 50 gives a radius of 100 and a height
    // of 0.25. The width must not be 0, as it is the divisor.
    sparkle.shapeRadius = area.width / 2, sparkle.shapeHeight = area.height / area.width;
    sparkle.speed = 0;
    sparkle.lifetime = {0.4f, 0.7f};
    sparkle.size = {10, 20};
    sparkle.spin = 90;
    sparkle.sizeOverLife = {{0, 0}, {0.4f, 1}, {1, 0}};
    sparkle.staysBehind = false;
    return sparkle;
}

SceneObject& addInvitation(SceneObject& parent, const Place& place)
{
    SceneObject& box = addBox(parent, "Invitation", place);
    // The box breathes, and what is put into it follows: a button 200 wide goes between 203 and
    // 207.
    auto& breath = box.add<Pulser>();
    breath.scaleMin = engine::Vec3(1.015f);
    breath.scaleMax = engine::Vec3(1.035f);
    breath.speed = 2.6f;
    return box;
}

void settle(SceneObject& thing, float size, float height)
{
    // The values are set after the component is added. Its defaults of 1 and 0 mean no motion, so
    // an enabled() that ran during add() would start nothing.
    auto& motion = thing.add<Settles>();
    motion.size = size, motion.height = height;
}

void sway(SceneObject& thing)
{
    constexpr engine::Vec3 way{0, 6, 0};
    // Read once, so the thing must be in its place before the call: at a height of 100 it moves
    // between 94 and 106.
    const engine::Vec3 place = thing.transform().localPosition();
    auto& motion = thing.add<Varnel::AnimAutoMove>();
    motion.animMin = place - way, motion.animMax = place + way;
    motion.animMode = Anims::Modes::EaseInOut;
    motion.animPeriod = 2.4f;
    motion.animPeriodOffset = 0.5f;
}

void shimmer(const engine::Label& ribbonTitle, const Colors::Ramp& ramp)
{
    // The title must lie directly on its ribbon, because its parent is the object whose image gets
    // coloured.
    SceneObject& ribbon = ribbonTitle.transform().parent()->object();
    auto& colors = ribbon.add<AnimAutoColorGradient>();
    colors.graphics = {ribbon.get<engine::Image>()};
    // The lighter end lies 45 percent of the way from `base` to `light`: a channel of 100 in one
    // and 200 in the other reaches 145.
    colors.gradient = {{{0, ramp.base}, {1, engine::blend(ramp.base, ramp.light, 0.45f)}}};
    colors.animMode = Anims::Modes::EaseInOut;
    colors.animPeriod = 1.6f;
}
