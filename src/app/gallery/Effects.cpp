// Particles, trails and lines.
#include "app/gallery/Sections.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Time.hpp"

namespace gallery {

using engine::Particles;
using engine::SceneObject;
using engine::Sprite;

namespace {

void makeSparks(Particles& fx)
{
    fx.sprite = Sprite::find("fx-spark");
    fx.startColor = Colors::sunRamp.light;
    fx.burst = 12;
    fx.duration = 1.3f;
    fx.speed = {60, 110};
    fx.drag = 2;
    fx.gravity = 60;
    fx.size = {4, 6};
    fx.lifetime = {.4f, .7f};
    fx.fliesHeadFirst = true;
}
void makeConfetti(Particles& fx)
{
    fx.sprite = Sprite::find("fx-confetti");
    fx.colors = {Colors::coralRamp.base, Colors::sunRamp.base, Colors::leafRamp.base, Colors::skyRamp.light,
                 Colors::violetRamp.light};
    fx.burst = 18;
    fx.duration = 1.8f;
    fx.direction = 90;
    fx.spread = 110;
    fx.speed = {60, 150};
    fx.drag = 2.2f;
    fx.gravity = 110;
    fx.size = {6, 9};
    fx.angle = {0, 360};
    fx.spin = {-300, 300};
    fx.lifetime = {.9f, 1.5f};
}
void makeSmoke(Particles& fx)
{
    fx.sprite = Sprite::find("fx-smoke");
    fx.startColor = Colors::slateRamp.light.withAlpha(.55f);
    fx.rate = 9;
    fx.direction = 90;
    fx.spread = 50;
    fx.speed = {16, 30};
    fx.size = {24, 34};
    fx.angle = {0, 360};
    fx.spin = {-40, 40};
    fx.lifetime = {1, 1.6f};
    fx.sizeOverLife = {{0, .4f, 0, 1}, {1, 1}};
    fx.colorOverLife = {{}, {{0, 0}, {.2f, 1}, {1, 0}}};
    fx.transform().setLocalPosition({0, -26, 0});
}
void makeRings(Particles& fx)
{
    fx.sprite = Sprite::find("fx-ring");
    fx.startColor = Colors::aquaRamp.light;
    fx.burst = 1;
    fx.duration = .9f;
    fx.speed = 0;
    fx.size = 76;
    fx.lifetime = .8f;
    fx.sizeOverLife = {{0, .1f, 0, 2.4f}, {1, 1}};
    fx.colorOverLife = {{}, {{0, 1}, {1, 0}}};
}
void makeGlints(Particles& fx)
{
    fx.sprite = Sprite::find("fx-glint");
    fx.startColor = Colors::creamRamp.light;
    fx.rate = 7;
    fx.shapeRadius = 32;
    fx.speed = 0;
    fx.size = {12, 26};
    fx.spin = 90;
    fx.lifetime = {.6f, .9f};
    fx.sizeOverLife = {{0, 0}, {.5f, 1}, {1, 0}};
    fx.colorOverLife = {};
}
void makeFountain(Particles& fx)
{
    fx.sprite = Sprite::find("fx-disc");
    fx.colors = {Colors::skyRamp.glow, Colors::skyRamp.light, Colors::aquaRamp.light};
    fx.rate = 60;
    fx.direction = 90;
    fx.spread = 24;
    fx.speed = {110, 140};
    fx.gravity = 290;
    fx.size = {6, 11};
    fx.lifetime = {.6f, .85f};
    fx.colorOverLife = {{}, {{0, 1}, {.8f, 1}, {1, 0}}};
    fx.transform().setLocalPosition({0, -16, 0});
}

// Runs around in a lying eight.
class Orbit : public engine::Component {
public:
    float phase = 0;

protected:
    void update() override
    {
        const float angle = engine::Time::scene() * 2 + phase;
        transform().setLocalPosition({118 * std::sin(angle), 34 * std::sin(2 * angle), 0});
    }
};

} // namespace

void addParticles(Page& page)
{
    SceneObject& card = page.addCard("Particles", 230);
    struct Case {
        const char* name;
        void (*make)(Particles&);
    };
    int place = 0;
    for (const Case& each : {Case{"sparks", makeSparks},
                             {"confetti", makeConfetti},
                             {"smoke", makeSmoke},
                             {"rings", makeRings},
                             {"glints", makeGlints},
                             {"fountain", makeFountain}}) {
        SceneObject& cell =
            addBox(card, each.name, {float(place % 3) * 106 - 106, 53 - float(place / 3) * 106, 100, 100});
        addPicture(cell, "box", {0, 0, 100, 100}, page.look.theme.well);
        addText(cell, each.name, {0, -38, 90}, {.size = Type::note, .color = page.look.theme.secondText});
        Particles& effect = addBox(cell, "Effect", {0, 6, 10, 10}).add<Particles>();
        effect.isLooping = true;
        effect.staysBehind = false; // the page scrolls
        each.make(effect);
        if (page.look.isLight() && effect.startColor == Colors::creamRamp.light)
            effect.startColor = Colors::orangeRamp.base;
        place++;
    }
}

void addTrails(Page& page)
{
    SceneObject& card = page.addCard("Trails", 120);
    struct Case {
        const char* piece;
        const Colors::Ramp& ramp;
    };
    float phase = 0;
    for (const Case& each :
         {Case{"bubble-1", Colors::coralRamp}, {"bubble-4", Colors::skyRamp}, {"bubble-2", Colors::sunRamp}}) {
        SceneObject& ball = card.add(each.piece);
        ball.add<Orbit>().phase = phase;
        ball.transform().setLocalScale(.55f);
        auto& trail = ball.add<engine::TrailRenderer>();
        trail.ground = card.transform(); // the page scrolls
        trail.startWidth = 15;
        trail.endWidth = 2;
        trail.fadeTime = .8f;
        trail.minStep = 4;
        trail.sortingLayer = "fx_over";
        trail.gradient = {{{0, each.ramp.light}, {1, each.ramp.deep}}, {{0, .8f}, {1, 0}}};
        auto& picture = ball.add<engine::SpriteRenderer>();
        picture.sprite = Sprite::find(each.piece);
        picture.sortingLayer = "fx_over";
        picture.order = 1;
        phase += 2 * engine::pi / 3;
    }
}

} // namespace gallery
