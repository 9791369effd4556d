// A driving range in the hills: a camera with depth, light and fog that follow the day, generated ground, and balls
// that fly, bounce, roll and drop into the cup.
#include "app/gallery/Sections.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/physics/Physics.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include <fmt/format.h>

namespace gallery {

using engine::Air;
using engine::Body;
using engine::Color;
using engine::MeshRenderer;
using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using engine::operator""_rgb;

namespace {

// World places from which the level lawn, the ball's start, the hole, the flag and the scoring
// zone are all worked out.
constexpr Vec2 tee{-50, 5.5f}, cup{34, 2};
constexpr float cupWidth = 3, cupDepth = 2.4f;

// ---- the day

struct Hour {
    Color top, bottom, light, fog, sun;
    float sunHeight;
};
constexpr Hour hours[] = {
    {0x4FA8E8_rgb, 0xD6F3FF_rgb, 0xFFFFFF_rgb, 0xC9EBF5_rgb, 0xFFF6C2_rgb, 42},
    {0x5563DA_rgb, 0xFFC2A8_rgb, 0xFFD9B8_rgb, 0xF5B79C_rgb, 0xFFB65A_rgb, 14},
    {0x141338_rgb, 0x3640A6_rgb, 0x7C8CD8_rgb, 0x2B3586_rgb, 0xF1F4F9_rgb, 40},
    {0x8F9DF8_rgb, 0xFFE0A8_rgb, 0xFFF0DC_rgb, 0xFFE3C4_rgb, 0xFFE070_rgb, 18},
};

// Works everything out from scene time instead of adding up steps, so slow frames can't make the
// day drift. The result goes to the shared Air, which other objects read.
class Day : public engine::Component {
public:
    Ref<MeshRenderer> sky;
    Ref<engine::SpriteRenderer> sun, glare;
    float length = 40; // seconds from morning to morning

protected:
    void created() override { show(); }
    void update() override { show(); }

private:
    void show()
    {
        constexpr int count = int(std::size(hours));
        // Runs from 0 to 4 in a day: the whole part picks the entry, the fraction the way to the
        // next. At 27.5 s of 40, time is 2.75, so entries 2 and 3 mix with part .5 and t .5.
        const float time = engine::repeated(engine::Time::scene() / length, 1) * count;
        const Hour &from = hours[int(time) % count], &to = hours[(int(time) + 1) % count];
        const float part = engine::clamp01((time - std::floor(time)) * 2 - 1); // rests, then changes
        const float t = part * part * (3 - 2 * part);
        Air& air = Air::now();
        air.light = engine::blend(from.light, to.light, t);
        air.fog = engine::blend(from.fog, to.fog, t);
        const Color top = engine::blend(from.top, to.top, t), bottom = engine::blend(from.bottom, to.bottom, t);
        // One colour for each corner, in the order of the vertices in addSky(): bottom left, top
        // left, top right, bottom right.
        sky->mesh.colors = {bottom, top, top, bottom};
        sun->color = engine::blend(from.sun, to.sun, t);
        glare->color = sun->color.withAlpha(.3f);
        // Only the height changes; side offset and depth from addDisc() stay. A sunHeight of 42
        // becomes 252, and the glare follows as a child.
        Vec3 place = sun->transform().localPosition();
        place.y = engine::blend(from.sunHeight, to.sunHeight, t) * 6;
        sun->transform().setLocalPosition(place);
    }
};

// ---- the ground

// Soft hills that repeat nowhere on the screen.
float hill(float x, float seed) { return std::sin(x * .05f + seed) + .5f * std::sin(x * .113f + 2 * seed); }

// Builds a strip of 201 columns, each with a point on the crest and one at -90. The depth is also
// the seed for hill(), so ridges at different depths differ, and it widens the strip, as
// perspective shows more to the sides farther away: depth 110 reaches from -240 to 240.
void addRidge(engine::Scene& scene, float depth, float height, float swing, const Colors::Ramp& ramp)
{
    SceneObject& object = scene.add("Ridge");
    object.transform().setLocalPosition({0, 0, depth});
    MeshRenderer& ridge = object.add<MeshRenderer>();
    ridge.takesLight = true;
    const float reach = 130 + depth;
    constexpr int steps = 200;
    for (int i = 0; i <= steps; i++) {
        const float x = engine::blend(-reach, reach, float(i) / steps);
        ridge.mesh.vertices.emplace_back(x, height + swing * hill(x, depth), 0);
        ridge.mesh.vertices.emplace_back(x, -90, 0);
        ridge.mesh.colors.insert(ridge.mesh.colors.end(), {ramp.light, ramp.deep});
        const int k = i * 2;
        if (i) ridge.mesh.triangles.insert(ridge.mesh.triangles.end(), {k - 2, k, k - 1, k - 1, k, k + 1});
    }
}

// Height of the lawn at x: exactly tee.y within 5 of the tee and cup.y within 7 of the cup,
// blending into wild hills over the next 14. At x = 34, toCup is 0 and toTee is 1, which gives 2.
float groundAt(float x)
{
    const auto near = [](float distance, float flat) {
        const float t = engine::clamp01((std::abs(distance) - flat) / 14);
        return t * t * (3 - 2 * t);
    };
    const float wild = 3.2f * hill(x * 2.2f, 1.4f);
    const float toTee = near(x - tee.x, 5), toCup = near(x - cup.x, 7);
    return engine::blend(tee.y, engine::blend(cup.y, wild, toCup), toTee);
}

// One stretch of the course: lawn, a crust and soil, with the outline that balls roll on.
void addCourse(engine::Scene& scene, float from, float to, bool hasCup)
{
    constexpr float crust = 4.5f, bottom = -60, tile = 7;
    SceneObject& object = scene.add("Course");
    MeshRenderer& course = object.add<MeshRenderer>();
    course.texture = engine::Sprite::find("golf/turf");
    course.takesLight = true;
    // The two bottom corners come first, right then left. The surface must follow from left to
    // right, so that the points run round the stretch without crossing.
    std::vector<Vec2> outline{{to, bottom}, {from, bottom}};
    engine::MeshData& mesh = course.mesh;
    // Adds a column to outline and mesh together, so that balls roll on what is seen. Its three
    // vertices are surface, lower edge of the crust and bottom. A top of .5 keeps the cup's floor
    // out of the texture's upper half.
    const auto add = [&](float x, float y, float top = 1) {
        outline.emplace_back(x, y);
        const int k = int(mesh.vertices.size());
        mesh.vertices.insert(mesh.vertices.end(), {{x, y, 0}, {x, y - crust, 0}, {x, bottom, 0}});
        mesh.uvs.insert(mesh.uvs.end(), {{x / tile, top}, {x / tile, std::min(.5f, top * .96f)}, {x / tile, 0}});
        if (k)
            mesh.triangles.insert(mesh.triangles.end(),
                                  {k - 3, k, k - 2, k - 2, k, k + 1, k - 2, k + 1, k - 1, k - 1, k + 1, k + 2});
    };
    // Whole steps are exact in float, and the test for cup.x - 2 relies on that, so cup.x has to
    // be a whole number.
    for (float x = from; x <= to; x += 1) {
        const bool isCup = hasCup && std::abs(x - cup.x) < cupWidth / 2;
        if (!isCup) add(x, groundAt(x));
        if (!hasCup || x != cup.x - 2) continue;
        // Right after x = 32 the hole's corners go in: 32.5 at height 2, 32.5 and 35.5 at -0.4,
        // then 35.5 at 2. The loop leaves out 33 to 35, which would close the hole, and goes on
        // with 36, still from left to right.
        add(cup.x - cupWidth / 2, cup.y);
        add(cup.x - cupWidth / 2, cup.y - cupDepth, .5f);
        add(cup.x + cupWidth / 2, cup.y - cupDepth, .5f);
        add(cup.x + cupWidth / 2, cup.y);
    }
    object.add<engine::OutlineCollider>().setPoints(std::move(outline));
}

// ---- the balls

class RangeBall : public engine::Component, public engine::ContactHandler {
public:
    Ref<engine::Particles> dust;
    float rest = 0; // seconds
    // Balls are used again, so the old velocity and rest time are cleared. The trail is cleared
    // after the move, or it would draw a streak from the last resting place to the tee.
    void shoot()
    {
        engine::Random& random = engine::Random::cosmetic();
        Body& body = object().need<Body>();
        transform().setPosition({tee.x, tee.y + 1.2f, 0});
        body.setVelocity(Vec2(0));
        const float angle = engine::radians(random.range(38.f, 62.f)), power = random.range(1850.f, 2350.f);
        body.addForce(Vec2(std::cos(angle), std::sin(angle)) * power);
        body.addTorque(-6);
        object().getBelow<engine::TrailRenderer>(true)->clear();
        rest = 0;
    }
    void touched(const engine::Contact& contact) override
    {
        // Soft touches raise no dust, so a rolling ball doesn't puff all the time. A contact
        // without points has no place to put it.
        if (length(contact.velocity) < 12 || contact.points().empty()) return;
        dust->transform().setPosition(Vec3(contact.points()[0], -1));
        dust->play();
    }

protected:
    void update() override
    {
        Body& body = object().need<Body>();
        const Vec2 at(transform().position());
        // The ray starts at the centre of a ball of radius 1, so ground up to .4 below it counts.
        // The mask leaves out the ball's own layer and the cup zone's.
        const bool isRolling = engine::Physics::rayCast(at, {0, -1}, 1.4f, 1 << engine::Layer::Default).has_value();
        body.drag = isRolling ? .9f : .05f;
        body.angularDrag = isRolling ? 3.f : .5f;
        rest = length(body.velocity()) < 1 ? rest + engine::Time::delta() : 0;
        // After 1.5 s of rest, or once it has fallen below -40, the ball leaves play. Being
        // inactive is what marks it as free for Shooter.
        if (rest > 1.5f || at.y < -40) object().setActive(false);
    }
};

class Shooter : public engine::Component {
public:
    std::vector<Ref<RangeBall>> balls;
    float next = 0.4f;
    // Serves both the clock and the taps, and either way the next automatic shot comes 1.7 s
    // later. With all balls in play nothing happens and next stays in the past, so update() tries
    // again each frame until one is free.
    void shoot()
    {
        for (auto& ball : balls) {
            if (ball->object().isActive()) continue;
            ball->object().setActive(true);
            ball->shoot();
            next = engine::Time::scene() + 1.7f;
            return;
        }
    }

protected:
    void update() override
    {
        if (engine::Time::scene() >= next) shoot();
        if (engine::Input::wasBackPressed()) engine::loadScene("Gallery");
    }
};

class Cup : public engine::Component, public engine::TriggerHandler {
public:
    Ref<engine::Label> label;
    Ref<engine::Particles> cheer;
    int balls = 0;
    // Only balls count; the first one replaces the opening text with "1 in the cup".
    void triggerEntered(engine::Collider& other) override
    {
        if (!other.object().get<RangeBall>()) return;
        label->text = fmt::format("{} in the cup", ++balls);
        cheer->play();
    }
    void describe(engine::Description& description) const override { description("balls", balls); }
};

RangeBall& addBall(engine::Scene& scene, const Colors::Ramp& ramp)
{
    SceneObject& object = scene.add("Ball");
    object.layer = engine::Layer::Player;
    auto& circle = object.add<engine::CircleCollider>();
    circle.radius = 1;
    circle.bounciness = .45f;
    object.add<Body>().gravityScale = 2.5f;
    RangeBall& ball = object.add<RangeBall>();
    auto& trail = object.add<engine::TrailRenderer>();
    trail.startWidth = 1.5f;
    trail.endWidth = .2f;
    trail.fadeTime = .7f;
    trail.minStep = .5f;
    trail.gradient = {{{0, ramp.light}, {1, ramp.base}}, {{0, .75f}, {1, 0}}};
    trail.order = 1;
    SceneObject& face = object.add("Face");
    face.transform().setLocalScale(2.f / 28);
    auto& picture = face.add<engine::SpriteRenderer>();
    picture.sprite = engine::Sprite::find("golf-ball");
    picture.order = 2;
    picture.takesLight = true;

    // An object of its own, not a child of the ball, so the dust stays where the ball struck and
    // can outlast it when it is switched off.
    auto& dust = scene.add("Dust").add<engine::Particles>();
    dust.sprite = engine::Sprite::find("fx-disc");
    dust.colors = {Colors::limeRamp.light, Colors::limeRamp.deep};
    dust.burst = 9;
    dust.duration = .1f;
    dust.direction = 90;
    dust.spread = 130;
    dust.speed = {5, 14};
    dust.gravity = 30;
    dust.size = {.6f, 1.3f};
    dust.lifetime = {.3f, .6f};
    dust.playsWhenShown = false;
    dust.order = 3;
    ball.dust = dust;
    object.setActive(false);
    return ball;
}

void addFlag(engine::Scene& scene, engine::Label& label)
{
    // The picture's own cup is seen from above; only pole and cloth are used.
    SceneObject& flag = scene.add("Flag");
    flag.transform().setLocalPosition({cup.x, cup.y - cupDepth, 1});
    MeshRenderer& cloth = flag.add<MeshRenderer>();
    cloth.texture = engine::Sprite::find("golf-flag");
    cloth.takesLight = true;
    // Shifting the quad left by the share pole puts the pole over the middle of the cup. The share
    // foot is cut from the picture's lower end, in height and texture alike, so the rest keeps its
    // proportions. The quad runs from about -3.1 to 7.5 and is 14.1 high.
    constexpr float pole = 14 / 48.f, foot = .2f, width = 10.6f, height = width * 80 / 48 * (1 - foot);
    cloth.mesh = {{{-pole * width, 0, 0},
                   {-pole * width, height, 0},
                   {(1 - pole) * width, height, 0},
                   {(1 - pole) * width, 0, 0}},
                  {},
                  {{.001f, foot}, {.001f, .999f}, {.999f, .999f}, {.999f, foot}},
                  {0, 1, 2, 2, 3, 0}};

    SceneObject& zone = scene.add("Cup");
    zone.layer = engine::Layer::IgnoreRaycast;
    // The zone reaches from 0 to .8, below the rim at 2, so a ball rolling over level ground can't
    // touch it. One lying on the floor fills -0.4 to 1.6 and does.
    zone.transform().setLocalPosition({cup.x, cup.y - 1.6f, 0});
    auto& area = zone.add<engine::BoxCollider>();
    area.size = {cupWidth - .6f, .8f};
    area.isTrigger = true;
    Cup& logic = zone.add<Cup>();
    logic.label = label;
    auto& cheer = zone.add<engine::Particles>();
    cheer.sprite = engine::Sprite::find("fx-confetti");
    cheer.colors = {Colors::coralRamp.base, Colors::sunRamp.base, Colors::skyRamp.light, Colors::violetRamp.light};
    cheer.burst = 40;
    cheer.duration = .1f;
    cheer.direction = 90;
    cheer.spread = 60;
    cheer.speed = {20, 48};
    cheer.drag = 1;
    cheer.gravity = 34;
    cheer.size = {1.2f, 2};
    cheer.angle = {0, 360};
    cheer.spin = {-400, 400};
    cheer.lifetime = {1, 2};
    cheer.playsWhenShown = false;
    cheer.order = 3;
    logic.cheer = cheer;
}

void addSky(engine::Scene& scene)
{
    SceneObject& object = scene.add("Sky");
    object.transform().setLocalPosition({0, 0, 900});
    MeshRenderer& sky = object.add<MeshRenderer>();
    sky.mesh.vertices = {{-1200, -80, 0}, {-1200, 520, 0}, {1200, 520, 0}, {1200, -80, 0}};
    sky.mesh.triangles = {0, 1, 2, 2, 3, 0};
    const auto addDisc = [&](const char* name, float size, float depth) -> engine::SpriteRenderer& {
        SceneObject& disc = object.add(name);
        disc.transform().setLocalPosition({330, 0, depth});
        disc.transform().setLocalScale(size);
        auto& picture = disc.add<engine::SpriteRenderer>();
        picture.sprite = engine::Sprite::find("fx-disc");
        return picture;
    };
    Day& day = object.add<Day>();
    day.sky = sky;
    day.sun = addDisc("Sun", 2.2f, -2);
    day.glare = addDisc("Glare", 1, -1);
    // The parent comes first, because position and scale are then set relative to it: centred on
    // the sun and 4 times its size.
    day.glare->transform().setParent(&day.sun->transform());
    day.glare->transform().setLocalPosition(Vec3(0));
    day.glare->transform().setLocalScale(4);
}

void buildRange(engine::Scene& scene)
{
    const Look& look = Look::of("golf");
    scene.screen = {667, 375};
    scene.meter = 2; // a ball
    // From the camera at -108 the ridges are 218, 348 and 528 away, all between these two limits,
    // so the farther ones fade more.
    Air::now().fogStart = 90;
    Air::now().fogEnd = 640;

    SceneObject& eye = scene.add("Camera");
    eye.transform().setLocalPosition({0, 14, -108});
    auto& camera = eye.add<engine::Camera>();
    camera.isOrthographic = false;
    camera.fieldOfView = 36;

    addSky(scene);
    addRidge(scene, 420, 44, 26, Colors::steelRamp);
    addRidge(scene, 240, 20, 14, Colors::tealRamp);
    addRidge(scene, 110, 8, 7, Colors::leafRamp);
    // The stretches meet at x = 0, where both take their height from groundAt(), so balls cross
    // without a step.
    addCourse(scene, -140, 0, false);
    addCourse(scene, 0, 140, true);

    SceneObject& overlay = scene.addRect("Overlay");
    overlay.add<engine::Canvas>();
    // An invisible picture that takes the taps. It is added before the round button, so that the
    // button lies above it and keeps its own.
    SceneObject& anywhere = addLayer(overlay, "Anywhere");
    anywhere.add<engine::Image>().color.a = 0;
    addRoundButton(overlay, "icon-arrow-left", {36, -36, 0, 0, From::TopLeft}).clicked.add([] {
        engine::loadScene("Gallery");
    });
    addPicture(overlay, "chip", {0, -34, 170, 42, From::Top}, look.theme.chip);
    engine::Label& label = addText(overlay, "Tap to shoot", {0, -32, 150, 0, From::Top}, {.color = look.theme.text});

    addFlag(scene, label);
    Shooter& shooter = scene.add("Shooter").add<Shooter>();
    for (const Colors::Ramp* ramp : {&Colors::coralRamp, &Colors::sunRamp, &Colors::skyRamp, &Colors::violetRamp,
                                     &Colors::pinkRamp, &Colors::tealRamp})
        shooter.balls.emplace_back(addBall(scene, *ramp));
    anywhere.add<engine::Button>().clicked.add(shooter, &Shooter::shoot);
}

} // namespace

void registerRange() { engine::registerScene("Range", buildRange); }

} // namespace gallery
