// Buttons, switches, sliders, fields and fills.
#include "app/gallery/Sections.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/screens/PageControl.hpp"
#include <fmt/format.h>

namespace gallery {

using engine::Button;
using engine::Image;
using engine::Label;
using engine::Ref;
using engine::SceneObject;

namespace {

constexpr auto left = Label::Align::Left, right = Label::Align::Right;

class Counter : public engine::Component {
public:
    Ref<Label> label;
    int taps = 0;
    void count()
    {
        taps++;
        label->text = taps == 1 ? "1 tap" : fmt::format("{} taps", taps);
    }
    void describe(engine::Description& description) const override { description("taps", taps); }
};

class Switch : public engine::Component {
public:
    Ref<SceneObject> on, off;
    bool isOn = true;
    void flip()
    {
        isOn = !isOn;
        on->setActive(isOn);
        off->setActive(!isOn);
    }
    void describe(engine::Description& description) const override { description("on", isOn); }
};

// Fills and empties an image.
class Filling : public engine::Component {
public:
    float offset = 0;

protected:
    void update() override
    {
        const float time = engine::Time::scene() * 0.4f + offset;
        object().need<Image>().fillAmount = engine::clamp01(engine::pingPong(time, 1) * 1.2f - 0.1f);
    }
};

void addSwitch(SceneObject& card, const Look& look, const char* name, float y, bool isOn)
{
    SceneObject& row = addBox(card, name, {0, y, 311, 54});
    addPicture(row, "box", {0, 0, 311, 54}, look.theme.well);
    addText(row, name, {-140, 0, 190}, {.color = look.theme.text, .align = left});
    row.add<Image>().color.a = 0;
    Switch& logic = row.add<Switch>();
    logic.on = addPicture(row, "toggle-on", {114, -2}).object();
    logic.off = addPicture(row, "toggle-off", {114, -2}).object();
    logic.off->setActive(false);
    if (!isOn) logic.flip();
    row.add<Button>().clicked.add(logic, &Switch::flip);
}

} // namespace

void addButtons(Page& page)
{
    SceneObject& card = page.addCard("Buttons", 294);
    Counter& counter = card.add<Counter>();
    const auto add = [&](const ButtonStyle& style, const Place& place) -> Button& {
        Button& button = addButton(card, style, place);
        button.clicked.add(counter, &Counter::count);
        return button;
    };
    add({.label = "Play match", .icon = "icon-trophy", .size = Type::primary}, {0, 97, 319, 68});
    add({.label = "Practice", .icon = "icon-play", .picture = "button-secondary"}, {-82, 26, 155, 60});
    add({.label = "End round", .icon = "icon-end-round", .picture = "button-danger"}, {82, 26, 155, 60});
    add({.label = "Not now", .icon = "icon-lock", .picture = "button-secondary"}, {-82, -41, 155, 60})
        .object()
        .add<engine::CanvasGroup>()
        .isInteractable = false;
    card.find("Not now")->get<engine::CanvasGroup>()->alpha = .45f;
    counter.label =
        addText(card, "0 taps", {82, -38, 150}, {.size = Type::heading, .color = page.look.theme.highlight});
    float x = -134;
    for (const char* icon : {"icon-sound-on", "icon-help", "icon-pause", "icon-restart", "icon-share", "icon-home"}) {
        addRoundButton(card, icon, {x, -107}).clicked.add(counter, &Counter::count);
        x += 53.6f;
    }
}

void addControls(Page& page)
{
    const Look& look = page.look;
    SceneObject& card = page.addCard("Switches, sliders, fields", 284);
    addSwitch(card, look, "Switched on", 99, true);
    addSwitch(card, look, "Switched off", 44, false);

    SceneObject& row = addBox(card, "Slider row", {0, -11, 311, 54});
    addPicture(row, "box", {0, 0, 311, 54}, look.theme.well);
    Label& value =
        addText(row, "40", {140, 0, 50}, {.size = Type::clock, .color = look.theme.highlight, .align = right});
    value.figures = Label::Figures::Steady;
    SceneObject& area = addBox(row, "Slider", {-32, 0, 216, 54});
    area.add<Image>().color.a = 0;
    addPicture(area, "slider-track", {0, 0, 216, 12});
    Image& fill = addPicture(area, "slider-fill", {0, 0, 212, 8}, Paint::switchedOn);
    Image& knob = addPicture(area, "slider-knob", {0, -2, 40, 42});
    engine::Slider& slider = area.add<engine::Slider>();
    slider.fill = fill.rect();
    slider.knob = knob.rect();
    slider.max = 100;
    slider.setValue(40);
    slider.changed.add([label = Ref<Label>(value)](float now) { label->text = fmt::format("{:.0f}", now); });

    SceneObject& field = addBox(card, "Field", {0, -66, 311, 54});
    addPicture(field, "box", {0, 0, 311, 54}, look.theme.well);
    field.add<Image>().color.a = 0;
    addPicture(field, "icon-edit", {130, 0, 22, 22}, look.theme.secondText);
    engine::TextField& text = field.add<engine::TextField>();
    text.label = addText(field, "Your name", {-140, 0, 250}, {.color = look.theme.text, .align = left});
    text.placeholder = "Your name";

    SceneObject& dots = addBox(card, "Dots", {0, -117, 200, 20});
    for (int i = 0; i < 5; i++)
        addPicture(dots, i == 1 ? "dot-on" : "dot-off", {float(i - 2) * 22, 0},
                   i == 1 ? look.theme.text : look.theme.chip);
}

void addFills(Page& page)
{
    using Fill = Image::Fill;
    const Look& look = page.look;
    SceneObject& card = page.addCard("Fills", 158);
    struct Case {
        const char* name;
        Fill fill;
        int origin;
        bool isClockwise;
        engine::Color color;
    };
    float x = -130;
    for (const Case& each : {Case{"across", Fill::Horizontal, 0, true, Colors::coralRamp.base},
                             {"up", Fill::Vertical, 0, true, Colors::sunRamp.base},
                             {"90", Fill::Radial90, 0, true, Colors::leafRamp.base},
                             {"180", Fill::Radial180, 0, true, Colors::skyRamp.base},
                             {"360", Fill::Radial360, 2, true, Colors::violetRamp.base}}) {
        addPicture(card, "badge", {x, 32, 54}, look.theme.well);
        Image& image = addPicture(card, "badge", {x, 32, 54}, each.color);
        image.fill = each.fill;
        image.fillOrigin = each.origin;
        image.fillsClockwise = each.isClockwise;
        image.object().add<Filling>().offset = x * 0.004f;
        addText(card, each.name, {x, -11, 60}, {.size = Type::note, .color = look.theme.secondText});
        x += 65;
    }
    addPicture(card, "bar-track", {0, -48, 311, 20});
    Image& bar = addPicture(card, "bar-fill", {0, -48, 305, 14}, look.accent.base);
    bar.fill = Fill::Horizontal;
    bar.object().add<Filling>();
}

} // namespace gallery
