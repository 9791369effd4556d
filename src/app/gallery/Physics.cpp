// Balls that fall through pegs into buckets.
#include "engine/physics/Physics.hpp"
#include "app/gallery/Sections.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Time.hpp"
#include <fmt/format.h>

namespace gallery {

using engine::Body;
using engine::Ref;
using engine::SceneObject;
using engine::Vec2;

namespace {

constexpr float width = 319, height = 316, ballRadius = 8;

class Ball : public engine::Component {
public:
    float wait = 0; // before the first fall
    void drop()
    {
        rect().setAnchoredPosition({engine::Random::cosmetic().range(-60.f, 60.f), height / 2 + 20 + wait});
        wait = 0;
        object().need<Body>().setVelocity(Vec2(0));
    }

protected:
    void enabled() override { drop(); }
};

class Bucket : public engine::Component, public engine::TriggerHandler {
public:
    Ref<engine::Label> label;
    Ref<engine::Particles> splash;
    int balls = 0;
    void triggerEntered(engine::Collider& other) override
    {
        Ball* ball = other.object().get<Ball>();
        if (!ball) return;
        label->text = std::to_string(++balls);
        splash->play();
        ball->drop();
    }
    void describe(engine::Description& description) const override { description("balls", balls); }
};

// Swells when something bounces off it.
class Bumper : public engine::Component, public engine::ContactHandler {
public:
    Ref<engine::Transform> face;
    void touched(const engine::Contact& contact) override
    {
        if (length(contact.velocity) > 60) swell = 1;
    }

protected:
    void update() override
    {
        if (swell <= 0) return;
        swell = std::max(0.f, swell - engine::Time::delta() * 5);
        face->setLocalScale(1 + 0.25f * swell);
    }

private:
    float swell = 0;
};

// Kicks all balls up.
class Kicker : public engine::Component {
public:
    void kick()
    {
        for (Body* body : object().allBelow<Body>()) {
            const float aside = engine::Random::cosmetic().range(-6000.f, 6000.f);
            body->addForce({aside, 20000});
        }
    }
};

void addPeg(SceneObject& well, const char* piece, Vec2 at, float size, engine::Color tint = {})
{
    SceneObject& peg = addBox(well, "Peg", {at.x, at.y, size, size});
    auto& circle = peg.add<engine::CircleCollider>();
    circle.radius = size * .46f;
    circle.bounciness = size > 20 ? .9f : .4f;
    peg.add<Bumper>().face = addPicture(peg, piece, {0, 0, size}, tint).transform();
}

// The banks on both sides: one outline, drawn and solid.
void addBank(SceneObject& well, const Look& look, float side)
{
    SceneObject& bank = addBox(well, "Bank", {0, 0, 2, 2});
    constexpr float top = height / 2 - 14, end = -height / 2 + 56;
    std::vector<Vec2> outline{
        {side * (width / 2 + 40), end}, {side * (width / 2 + 40), height}, {side * width / 2, height}};
    auto& graphic = bank.add<engine::MeshGraphic>();
    graphic.takesHits = false;
    engine::MeshData& mesh = graphic.mesh;
    constexpr int steps = 64;
    for (int i = 0; i <= steps; i++) {
        const float t = float(i) / steps, y = engine::blend(top, end, t);
        const float reach = std::sin(t * engine::pi) * (26 + 10 * std::cos(t * 4 * engine::pi)); // two soft bulges
        outline.emplace_back(side * (width / 2 - reach), y);
        const engine::Color inner = engine::blend(look.accent.base, look.accent.ink, t);
        mesh.vertices.emplace_back(side * width / 2, y, 0);
        mesh.vertices.emplace_back(outline.back(), 0);
        mesh.colors.insert(mesh.colors.end(), {engine::blend(inner, look.accent.ink, .5f), inner});
        const int k = int(mesh.vertices.size());
        if (i) mesh.triangles.insert(mesh.triangles.end(), {k - 4, k - 3, k - 2, k - 2, k - 3, k - 1});
    }
    auto& ground = bank.add<engine::OutlineCollider>();
    ground.setPoints(std::move(outline));
    ground.bounciness = .3f;
}

} // namespace

void addPhysics(Page& page)
{
    const Look& look = page.look;
    SceneObject& card = page.addCard("Physics", height + 24);
    SceneObject& well = addBox(card, "Well", {0, 0, width, height});
    addPicture(well, "box", {0, 0, width, height}, look.theme.well).takesHits = true;
    SceneObject& inside = addBox(well, "Inside", {0, 0, width - 4, height - 4});
    inside.add<engine::Clip>();
    addBank(inside, look, -1);
    addBank(inside, look, 1);

    for (int row = 0; row < 4; row++)
        for (int i = 0; i < 5 - row % 2; i++)
            addPeg(inside, "dot-off", {(float(i) - (row % 2 ? 1.5f : 2)) * 46, 78 - float(row) * 36}, 12,
                   look.theme.text);
    addPeg(inside, "gem-5", {-69, 42}, 34);
    addPeg(inside, "gem-3", {69, 42}, 34);
    addPeg(inside, "gem-1", {0, -66}, 34);

    constexpr int buckets = 5;
    constexpr float room = width / buckets, bottom = -height / 2;
    for (int i = 0; i <= buckets; i++) {
        SceneObject& wall = addBox(inside, "Wall", {(float(i) - buckets / 2.f) * room, bottom + 26, 6, 52});
        if (i > 0 && i < buckets) addPicture(wall, "bar-fill", {0, 0, 8, 52}, look.theme.chip);
        wall.add<engine::BoxCollider>().size = {6, 52};
    }
    for (int i = 0; i < buckets; i++) {
        SceneObject& zone =
            addBox(inside, "Bucket", {(float(i) - (buckets - 1) / 2.f) * room, bottom + 10, room - 8, 20});
        Bucket& bucket = zone.add<Bucket>();
        auto& area = zone.add<engine::BoxCollider>();
        area.size = {room - 8, 10};
        area.isTrigger = true;
        bucket.label = addText(zone, "0", {0, 12, 50}, {.size = Type::primary, .color = look.theme.highlight});
        auto& splash = addBox(zone, "Splash", {0, 4, 2, 2}).add<engine::Particles>();
        splash.sprite = engine::Sprite::find("fx-spark");
        splash.startColor = look.theme.highlight;
        splash.burst = 7;
        splash.duration = .1f;
        splash.direction = 90;
        splash.spread = 100;
        splash.speed = {60, 120};
        splash.gravity = 250;
        splash.size = {3, 5};
        splash.lifetime = {.3f, .5f};
        splash.fliesHeadFirst = true;
        splash.playsWhenShown = splash.staysBehind = false;
        bucket.splash = splash;
    }
    for (int i = 0; i < 14; i++) {
        SceneObject& object = addBox(inside, "Ball", {0, 300, 2 * ballRadius, 2 * ballRadius});
        auto& circle = object.add<engine::CircleCollider>();
        circle.radius = ballRadius;
        circle.friction = .2f;
        circle.bounciness = .3f;
        object.add<Body>().gravityScale = 60;
        object.add<Ball>().wait = float(i) * 60;
        addPicture(object, "marble", {0, 0, 2 * ballRadius + 2});
    }
    Kicker& kicker = well.add<Kicker>();
    well.add<engine::Button>().clicked.add(kicker, &Kicker::kick);
}

} // namespace gallery
