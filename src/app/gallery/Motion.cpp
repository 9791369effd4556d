// Easings, idle moves and a small animator.
#include "app/gallery/Sections.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/motion/Pulser.hpp"

namespace gallery {

using engine::Image;
using engine::Ref;
using engine::SceneObject;
using Modes = Anims::Modes;

namespace {

constexpr float plotWidth = 54, plotHeight = 30;

engine::Vec2 onPlot(Modes mode, float time)
{
    const float eased = Anims::getPct(time, 1, mode); // the sine goes to both sides
    return {(time - .5f) * plotWidth, (mode == Modes::Sine ? eased / 2 : eased - .5f) * plotHeight};
}

// A dot that runs along its curve.
class Runner : public engine::Component {
public:
    Modes mode = Modes::Linear;

protected:
    void update() override
    {
        const float time = engine::clamp01(engine::repeated(engine::Time::scene(), 2) - 0.3f);
        rect().setAnchoredPosition(onPlot(mode, time));
    }
};

// Turns over its upper edge's axis and shows the other side.
class Flipper : public engine::Component {
public:
    const engine::Sprite *front = nullptr, *back = nullptr;

protected:
    void update() override
    {
        const float turn =
            180 * Anims::getPct(engine::repeated(engine::Time::scene(), 1.6f) - 0.6f, 0.6f, Modes::EaseInOut);
        const bool isOdd = int(engine::Time::scene() / 1.6f) % 2;
        object().need<Image>().sprite = isOdd != (turn > 90) ? back : front;
        transform().setLocalAngles({turn > 90 ? turn - 180 : turn, 0, 0});
    }
};

// Jumps, lands with a squash and rests; at a tap it turns in the air.
class Jumper : public engine::Component {
public:
    Ref<engine::Animator> animator;
    void jump() { animator->trigger("Jump"); }

protected:
    void created() override
    {
        using engine::Curve;
        const Ref<engine::RectTransform> body(rect());
        const engine::Vec2 ground = rect().anchoredPosition();
        engine::Animator& moves = object().add<engine::Animator>();
        const auto height = [body, ground](float y) { body->setAnchoredPosition({ground.x, ground.y + y}); };
        const auto squash = [body](float s) { body->setLocalScale({1 + s, 1 - s, 1}); };
        const auto turn = [body](float angle) { body->setLocalAngles({0, 0, angle}); };
        moves.states = {
            {.name = "Hop",
             .length = 1.2f,
             .isLooping = true,
             .next = {},
             .tracks = {{{{0, 0, 0, 180}, {.25f, 22}, {.5f, 0, -180, 0}, {1.2f, 0}}, height},
                        {{{0, 0}, {.1f, -.06f}, {.5f, 0}, {.58f, .12f}, {.68f, -.04f}, {.8f, 0}, {1.2f, 0}}, squash},
                        {{{0, 0}, {1.2f, 0}}, turn}}},
            {.name = "Jump",
             .length = .9f,
             .next = "Hop",
             .tracks = {{{{0, 0, 0, 260}, {.3f, 44}, {.6f, 0, -260, 0}, {.9f, 0}}, height},
                        {{{0, 0}, {.1f, -.1f}, {.6f, 0}, {.68f, .16f}, {.8f, 0}}, squash},
                        {{{0, 0}, {.55f, -360}, {.9f, -360}}, turn}}},
        };
        moves.transitions = {{"", "Jump", "Jump"}};
        animator = moves;
    }
};

} // namespace

void addEasings(Page& page)
{
    const Look& look = page.look;
    SceneObject& card = page.addCard("Easings", 288);
    struct Case {
        const char* name;
        Modes mode;
    };
    int place = 0;
    for (const Case& each : {Case{"Linear", Modes::Linear},
                             {"EaseIn", Modes::EaseIn},
                             {"EaseOut", Modes::EaseOut},
                             {"EaseInOut", Modes::EaseInOut},
                             {"Exp", Modes::Exp},
                             {"Sqrt", Modes::Sqrt},
                             {"ExpSCurve", Modes::ExpSCurve},
                             {"Sine", Modes::Sine},
                             {"Spring", Modes::Spring},
                             {"SpringLoose", Modes::SpringLoose},
                             {"SpringTight", Modes::SpringTight},
                             {"Clamp", Modes::Clamp}}) {
        SceneObject& cell =
            addBox(card, each.name, {float(place % 4) * 79 - 118.5f, 91 - float(place / 4) * 89, 74, 84});
        addPicture(cell, "box", {0, 0, 74, 84}, look.theme.well);
        addText(cell, each.name, {0, -30, 70}, {.size = Type::caption, .color = look.theme.secondText});
        SceneObject& plot = addBox(cell, "Plot", {0, 10, plotWidth, plotHeight});
        auto& line = plot.add<engine::LineRenderer>();
        line.inWorld = false;
        line.sortingLayer = "fx_over";
        line.startWidth = line.endWidth = 2;
        line.startColor = line.endColor = look.isLight() ? look.accent.deep : look.accent.light;
        for (int i = 0; i <= 40; i++) line.points.emplace_back(onPlot(each.mode, float(i) / 40), 0);
        SceneObject& dot = addBox(plot, "Dot", {0, 0, 12, 12});
        dot.add<Runner>().mode = each.mode;
        dot.transform().setLocalScale(.3f);
        auto& picture = dot.add<engine::SpriteRenderer>();
        picture.sprite = engine::Sprite::find("bubble-2");
        picture.sortingLayer = "fx_over";
        picture.order = 1;
        place++;
    }
}

void addMoves(Page& page)
{
    SceneObject& card = page.addCard("Moves", 130);
    const auto name = [&](const char* text, float x) {
        addText(card, text, {x, -46, 70}, {.size = Type::note, .color = page.look.theme.secondText});
    };
    SceneObject& gem = addPicture(card, "gem-1", {-124, 10}).object();
    auto& pulse = gem.add<SpinPulse>();
    pulse.scaleMax = {1.15f, 1.15f, 1};
    pulse.spinActive = false;
    pulse.scaleMode = Modes::EaseInOut;
    name("pulse", -124);

    SceneObject& wheel = addPicture(card, "gem-2", {-62, 10}).object();
    wheel.add<SpinPulse>().spinSpeed = {0, 0, -60};
    wheel.get<SpinPulse>()->scaleActive = false;
    name("spin", -62);

    SceneObject& checker = addPicture(card, "checker-light", {0, 10, 46}).object();
    Flipper& flip = checker.add<Flipper>();
    flip.front = engine::Sprite::find("checker-light");
    flip.back = engine::Sprite::find("checker-dark");
    name("flip", 0);

    addPicture(card, "fx-shadow", {62, -18, 44, 16}, engine::Color{.04f, .07f, .19f, .5f});
    Image& knight = addPicture(card, "knight-light", {62, -16, 56});
    knight.takesHits = true;
    knight.rect().setPivot({.5f, .08f});
    Jumper& jumper = knight.object().add<Jumper>();
    knight.object().add<engine::Button>().clicked.add(jumper, &Jumper::jump);
    name("tap me", 62);

    addRays(card, {124, 10, 78, 78}, page.look.accent.light);
    addPicture(card, "icon-trophy", {124, 10, 30, 30}, page.look.theme.highlight);
    name("reward", 124);
}

} // namespace gallery
