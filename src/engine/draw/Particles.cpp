/*
 * Moves short-lived particles and paints them as quads. On creation a graphic is added to the same
 * object, which hands its painting back to paint; late ages, moves and removes particles and then
 * emits new ones. With staysBehind they are kept in world coordinates, otherwise in the object's
 * own units, and emit, late and space have to agree on that. stop ends only the emission, while
 * clear takes away all particles at once.
 */
#include "engine/draw/Particles.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

namespace engine {

namespace {

// What a canvas or a camera asks to paint; it stands beside the particles.
class ParticlesOnCanvas : public Graphic {
public:
    ParticlesOnCanvas() { takesHits = false; }
    void paint(Painter& painter) override { object().need<Particles>().paint(painter); }
};
class ParticlesInWorld : public WorldGraphic {
public:
    void paint(Painter& painter) override { object().need<Particles>().paint(painter); }
};

Vec2 heading(float degrees) { return {std::cos(radians(degrees)), std::sin(radians(degrees))}; }

} // namespace

void Particles::created()
{
    if (object().getAbove<Canvas>()) {
        if (!object().get<ParticlesOnCanvas>()) object().add<ParticlesOnCanvas>();
    } else if (!object().get<ParticlesInWorld>())
        object().add<ParticlesInWorld>();
}

void Particles::enabled()
{
    if (auto* drawn = object().get<ParticlesInWorld>()) drawn->sortingLayer = sortingLayer, drawn->order = order;
    flying.reserve(std::size_t(std::max(0, most)));
    clear();
    if (playsWhenShown) play();
}
void Particles::disabled() { clear(); }

void Particles::play()
{
    // Particles already in the air stay; only the clock and the owed fraction start anew.
    time = owed = 0;
    isRunning = true, hasStopped = false;
    if (emits) emitBurst();
}
void Particles::stop()
{
    hasStopped = true;
    // With time at duration or later, late emits nothing more, but it keeps running until the last
    // particles have had their time.
    time = std::max(time, duration);
}
void Particles::clear()
{
    flying.clear();
    isRunning = false;
}

Mat4 Particles::space() const { return staysBehind ? Mat4(1) : transform().matrix(); }

void Particles::emitBurst()
{
    for (int i = 0; i < burst; i++) emit();
}

void Particles::emit()
{
    // When the list is full the new particle is dropped silently; a negative most counts as 0.
    if (flying.size() >= std::size_t(std::max(0, most))) return;
    Random& random = Random::cosmetic();
    const auto pick = [&](Span span) { return random.range(span.from, span.to); };
    const Vec2 way = heading(direction + spread * (random.value() - 0.5f)) * pick(speed);
    const Vec2 start = random.insideUnitCircle() * Vec2(1, shapeHeight) * shapeRadius;
    Color color = startColor;
    if (!colors.empty()) color = color * colors[std::size_t(random.range(0, int(colors.size())))];
    // The lower limit keeps paint from dividing by a lifetime of 0.
    Particle fresh{{start, 0}, way, pick(size), pick(angle), pick(spin), 0, std::max(0.01f, pick(lifetime)), color};
    if (staysBehind) {
        const Mat4& matrix = transform().matrix();
        // A 1 as the fourth value takes the object's position along; the velocity's 0 leaves it
        // out.
        fresh.position = matrix * Vec4(fresh.position, 1);
        fresh.velocity = Vec2(matrix * Vec4(way, 0, 0));
        fresh.size *= length(Vec2(matrix[0]));
    }
    flying.push_back(fresh);
}

void Particles::late()
{
    if (!isRunning) return;
    // Limited to 0, or strong drag would turn the flight around: drag 5 at a step of .25 would
    // give -.25.
    const float step = Time::delta(), kept = std::max(0.f, 1 - drag * step);
    // In world coordinates the object's scale has to go in here; otherwise the matrix in paint
    // applies it.
    const float weight = gravity * (staysBehind ? std::abs(transform().worldScale().y) : 1);
    for (std::size_t i = 0; i < flying.size();) {
        Particle& particle = flying[i];
        particle.age += step;
        if (particle.age >= particle.lifetime) {
            // The last particle fills the gap, and i stays so that it gets its turn too. The order
            // of the particles isn't kept.
            particle = flying.back();
            flying.pop_back();
            continue;
        }
        particle.velocity = {particle.velocity.x * kept, particle.velocity.y * kept - weight * step};
        particle.position += Vec3(particle.velocity * step, 0);
        particle.angle += particle.spin * step;
        i++;
    }

    if (time < duration && emits) {
        // Fractions carry over: rate 10 and a step of .25 owe 2.5, so two come now and .5 waits.
        // Only the part of the step before duration counts.
        owed += rate * std::min(step, duration - time);
        for (; owed >= 1; owed--) emit();
    }
    time += step;
    const bool goesOn = isLooping && !hasStopped;
    if (goesOn && time >= duration) {
        time = repeated(time, duration);
        if (emits) emitBurst();
    }
    // The end comes when the last one could still fly, so that chance decides nothing.
    if (goesOn || time < duration + std::max(lifetime.from, lifetime.to)) return;
    clear();
    if (deactivatesAtEnd) object().setActive(false);
}

void Particles::paint(Painter& painter) const
{
    const Mat4 matrix = space();
    const float shape = sprite && sprite->size.x > 0 ? sprite->size.y / sprite->size.x : 1;
    for (const Particle& particle : flying) {
        const float life = particle.age / particle.lifetime;
        const Color color = particle.color * colorOverLife.at(life);
        const float width = particle.size * sizeOverLife.at(life);
        if (color.a <= 0 || width <= 0) continue;
        Vec2 right = heading(particle.angle);
        const float speed = length(particle.velocity);
        // This is the velocity turned clockwise, so up below comes out along the flight. A
        // particle at rest keeps its angle.
        if (fliesHeadFirst && speed > 0) right = Vec2(particle.velocity.y, -particle.velocity.x) / speed;
        const Vec3 across = matrix * Vec4(right * (width / 2), 0, 0);
        const Vec3 up = matrix * Vec4(Vec2(-right.y, right.x) * (width * shape / 2), 0, 0);
        const Vec3 middle = matrix * Vec4(particle.position, 1);
        const Painter::Point corners[] = {{middle - across - up, {0, 1}, color},
                                          {middle - across + up, {0, 0}, color},
                                          {middle + across + up, {1, 0}, color},
                                          {middle + across - up, {1, 1}, color}};
        painter.polygon(corners, sprite);
    }
}

void Particles::describe(Description& description) const { description("playing", isRunning); }

} // namespace engine
