/*
 * Builds one scene with buttons, a draggable piece, a slider, a text field and a dialog, and has a
 * script use it as a person would. The controls report to Workbench, which writes its results into
 * labels or counts them. The script sees both sides: texts in quotes are looked for on the screen,
 * and names such as Workbench.taps are values given out by describe(). The add functions build the
 * parts from the same boxes, texts and buttons.
 */
#include "engine/base/Description.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/play/PlayScript.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Layout.hpp"
#include "engine/ui/Widgets.hpp"
#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

SceneObject& addBox(SceneObject& parent, std::string name, Rect place)
{
    SceneObject& box = parent.add(std::move(name));
    box.rect().setAnchoredPosition({place.x, place.y});
    box.rect().setSize({place.width, place.height});
    return box;
}
Label& addText(SceneObject& parent, std::string text, Rect place)
{
    Label& label = addBox(parent, text, place).add<Label>();
    // The text names the object too, so it may be moved only after addBox has had its copy.
    label.text = std::move(text);
    // The label covers its button or field and would otherwise take the tap meant for what lies
    // beneath.
    label.takesHits = false;
    return label;
}
Button& addButton(SceneObject& parent, std::string text, Rect place)
{
    SceneObject& object = addBox(parent, text, place);
    object.add<Image>();
    Button& button = object.add<Button>();
    addText(object, std::move(text), {0, 0, place.width, place.height});
    return button;
}

// A piece that follows the finger and names two places.
class Piece : public Component, public DragHandler, public NamesPoints {
public:
    void dragBegan(const PointerEvent&) override { drags++; }
    void dragged(const PointerEvent& event) override
    {
        // Moves by the finger's own movement, so the piece doesn't jump to the finger. Held 20
        // right of its middle and dragged to 100, it ends at 80.
        rect().setAnchoredPosition(rect().anchoredPosition() + event.delta);
    }
    void dragEnded(const PointerEvent&) override { drops++; }
    std::optional<Vec3> point(std::string_view name) const override
    {
        if (name == "middle") return transform().position();
        // Names other than these two yield nothing, so the caller can tell an unknown place from a
        // real one.
        return name == "right" ? std::optional(transform().position() + Vec3(20, 0, 0)) : std::nullopt;
    }
    void describe(Description& description) const override
    {
        description("x", rect().anchoredPosition().x);
        description("drags", drags);
        description("drops", drops);
    }

private:
    int drags = 0, drops = 0;
};

class Workbench : public Component {
public:
    // Filled in by the build functions. The methods below use them unchecked, so they must be set
    // before the first update or click.
    Ref<Label> count, clock, dice, answer;
    Ref<SceneObject> dialog;

    void add() { count->text = fmt::format("Taps: {}", ++taps); }
    // The script sets the numbers to come: 0.5 makes a 4 and 0 makes a 1. As the 0 repeats, the
    // third roll is a 1 again.
    void roll() { dice->text = fmt::format("Dice: {}", Random::match().range(1, 7)); }
    void open() { dialog->setActive(true); }
    void close() { dialog->setActive(false); }
    void greet(const std::string& name) { answer->text = name.empty() ? "" : "Hello " + name; }
    void describe(Description& description) const override
    {
        description("taps", taps);
        description("pauses", pauses);
        description("away", float(away));
    }

protected:
    void update() override
    {
        // Whole seconds are cut, not rounded: at 1.2 seconds this is 60 - 1 = 59, shown as 0:59.
        // It stops at 0.
        const int seconds = std::max(0, 60 - int(Time::scene()));
        if (seconds != shown) clock->text = fmt::format("{}:{:02}", seconds / 60, seconds % 60);
        // Kept so that the text is built only when the second changes. It starts at -1, a value
        // seconds can't have, so the first update writes the label.
        shown = seconds;
        if (Input::wasBackPressed()) close();
    }
    void appPaused(bool isPaused) override
    {
        pauses += isPaused;
        // Leaving subtracts the clock and returning adds it: gone at 100 and back at 110 leaves
        // -100 + 110 = 10. The sum means something only after a return, and relies on the two
        // calls alternating.
        away += isPaused ? -Time::real() : Time::real();
    }

private:
    int taps = 0, pauses = 0, shown = -1;
    double away = 0;
};

void addDialog(SceneObject& canvas, Workbench& bench)
{
    SceneObject& dialog = canvas.add("Dialog");
    dialog.rect().stretch();
    // Starts hidden, so the script finds its text only after Ask has opened it.
    dialog.setActive(false);
    dialog.add<Image>();
    addText(dialog, "Really?", {0, 40, 200, 40});
    addButton(dialog, "Close", {0, -30, 140, 48}).clicked.add(bench, &Workbench::close);
    bench.dialog = dialog;
}

void addSlider(SceneObject& canvas)
{
    SceneObject& object = addBox(canvas, "Slider", {0, -60, 240, 40});
    object.add<Image>();
    Slider& slider = object.add<Slider>();
    // The fill's 200 is the slider's track. A press in the middle gives half of 10, and a drag far
    // beyond the edge stops at 10.
    slider.fill = addBox(object, "Fill", {0, 0, 200, 12}).rect();
    slider.max = 10;
}

void addField(SceneObject& canvas, Workbench& bench)
{
    SceneObject& object = addBox(canvas, "Name", {0, -120, 240, 40});
    object.add<Image>();
    TextField& field = object.add<TextField>();
    field.placeholder = "Your name";
    // Shows the placeholder while nothing is typed, which is why the script can tap the field by
    // that text.
    field.label = addText(object, "", {0, 0, 220, 40});
    field.caret = addBox(object, "Caret", {0, 0, 2, 22}).rect();
    field.submitted.add(bench, &Workbench::greet);
    bench.answer = addText(canvas, "", {0, -160, 240, 30});
}

// One of each thing that answers to a person, with nothing around it.
void buildWorkbench(Scene& scene)
{
    Camera& camera = scene.add("Camera").add<Camera>();
    camera.transform().setPosition({0, 0, -100});
    SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<Canvas>();
    Workbench& bench = canvas.add<Workbench>();

    bench.clock = addText(canvas, "1:00", {0, 300, 100, 30});
    bench.count = addText(canvas, "Taps: 0", {0, 260, 200, 30});
    bench.dice = addText(canvas, "Dice: -", {0, 230, 200, 30});

    SceneObject& row = addBox(canvas, "Row", {0, 170, 340, 60});
    // Sets the places of the three buttons, hence their zeros: 3 * 100 + 2 * 10 = 320 fits the
    // row's 340.
    row.add<HorizontalLayout>().spacing.x = 10;
    addButton(row, "Tap", {0, 0, 100, 48}).clicked.add(bench, &Workbench::add);
    addButton(row, "Roll", {0, 0, 100, 48}).clicked.add(bench, &Workbench::roll);
    addButton(row, "Ask", {0, 0, 100, 48}).clicked.add(bench, &Workbench::open);

    SceneObject& piece = addBox(canvas, "Piece", {-100, 40, 60, 60});
    piece.add<Image>();
    piece.add<Piece>();

    addSlider(canvas);
    addField(canvas, bench);
    // Added last, so that the dialog lies above its siblings when it opens.
    addDialog(canvas, bench);
}

TEST(Workbench, APersonTapsDragsTypesAndLeavesForAWhile)
{
    resetWorld();
    registerScene("workbench", buildWorkbench);
    loadScene("workbench");
    step(0);
    // Erasing after the typed name must remove its last letter whole, though that takes two bytes
    // in UTF-8. The last line accepts any time from 0:50 to 0:59.
    PlayScript script("workbench", R"(until "1:00" within 3
check buttons
tap "Tap"
tap Row/Tap
expect "Taps: 2"
expect Workbench.taps = 2

random match 0.5 0 ...
tap "Roll"
expect "Dice: 4"
tap "Roll"
expect "Dice: 1"
tap "Roll"
expect "Dice: 1"

drag Piece -> 60,40 in 0.3
expect Piece.x = 60
expect Piece.drags = 1
expect Piece.drops = 1
drag Piece right -> 100,40 in 0.1
expect Piece.x = 80

press Slider
release
expect Slider.value = 5
drag Slider -> 500,-60 in 0.2   # past the edge
expect Slider.value = 10

tap "Your name"
type "Zoé"
key erase
key enter
expect "Hello Zo"

tap "Ask"
expect "Really?"
key back
expect no "Really?"
away 10
expect pauses = 1
expect Workbench.away >= 10
until "0:5*" within 10
)");
    // The script decides how long each frame is; this plays it and answers true.
    script.run([](float seconds) { return step(seconds), true; });
    resetWorld();
}

} // namespace
