/*
 * Gives a scene one object with a canvas, the frame rate monitor and a switch for the developers'
 * panel. The switch builds the panel at the first press of the debug key; later presses only show
 * or hide it. Small helpers place boxes from the upper left corner and fill them with images and
 * labels. The panel stays inactive while it is put together, because its components use their
 * images and references as soon as they wake.
 */
#include "services/SceneServices.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "services/DeviceMonitor.hpp"
#include "services/FrameRateViews.hpp"

using engine::Image;
using engine::Label;
using engine::SceneObject;

namespace {

constexpr int bars = 60;
constexpr float barWidth = 4, barHeight = 40;

// A rectangle placed from the upper left corner of its parent.
SceneObject& addBox(SceneObject& parent, const char* name, engine::Rect place)
{
    SceneObject& box = parent.add(name);
    box.rect().setAnchor({0, 1});
    box.rect().setPivot({0, 1});
    // Places count downwards while the canvas counts upwards, so y = 16 becomes -16.
    box.rect().setAnchoredPosition({place.x, -place.y});
    box.rect().setSize(place.size());
    return box;
}

Image& addImage(SceneObject& object, std::string_view sprite, engine::Color color)
{
    auto& image = object.add<Image>();
    image.sprite = engine::Sprite::find(sprite);
    image.color = color;
    image.takesHits = false;
    return image;
}

Label& addLabel(SceneObject& parent, engine::Rect place)
{
    auto& label = addBox(parent, "Label", place).add<Label>();
    label.figures = Label::Figures::Steady;
    label.takesHits = false;
    return label;
}

void addBars(SceneObject& panel)
{
    // 60 bars of 4 make 240, and the other 50 hold the label with the average.
    SceneObject& object = addBox(panel, "FrameRateDebugView", {8, 8, bars * barWidth + 50, barHeight});
    SceneObject& row = addBox(object, "Bars", {0, 0, bars * barWidth, barHeight});
    for (int i = 0; i < bars; i++) {
        SceneObject& bar = addBox(row, "Bar", {float(i) * barWidth, 0, barWidth, barHeight});
        bar.rect().setPivot({0, 0}); // grows upwards
        // Scaling works from the pivot, which now sits at the bar's foot. The position goes down
        // by the bar's height to keep the foot on the row's lower edge.
        bar.rect().setAnchoredPosition({float(i) * barWidth, -barHeight});
        addImage(bar, "white", Colors::white());
    }
    auto& view = object.add<FrameRateDebugView>(); // wakes when the panel is shown
    view.barParent = row;
    view.labelLast = addLabel(object, {bars * barWidth + 2, 8, 48, 24});
}

void addDot(SceneObject& panel)
{
    // Starts at 300, just right of the bars' box, which ends at 298; its own right edge at 356
    // fits into the panel's 359.
    SceneObject& object = addBox(panel, "FpsMonitor", {bars * barWidth + 60, 16, 56, 24});
    auto& monitor = object.add<fpsMonitor>();
    monitor.fps = addLabel(object, {24, 0, 32, 24});
    SceneObject& dots = addBox(object, "Dots", {0, 0, 24, 24});
    const auto add = [&](const char* name, engine::Color color) -> Image& {
        return addImage(addBox(dots, name, {0, 0, 24, 26}), "badge", color);
    };
    monitor.parent = dots;
    monitor.imgGood = add("Good", Colors::green());
    monitor.imgWarn = add("Warn", Colors::orange());
    monitor.imgDanger = add("Danger", Colors::red());

    SceneObject& samples = addBox(object, "Samples", {0, 0, 24, 24}); // in the dot's place
    samples.setActive(monitor.showSamples);
    // As many images as the monitor keeps rates. They get no place here, since the monitor lays
    // them out as columns when it starts.
    for (int i = 0; i < 30; i++) monitor.images.emplace_back(addImage(samples.add("Sample"), "white", Colors::white()));
}

// Builds the overlay when somebody first asks for it: scenes needn't carry it about.
class FrameRateSwitch : public engine::Component {
    void update() override
    {
        if (!engine::Input::wasDebugPressed()) return;
        // The reference is empty until the first press, so everything below runs only while there
        // is no panel.
        if (panel) return panel->setActive(!panel->isActive());
        SceneObject& made = addBox(object(), "Panel", {8, 8, 359, barHeight + 16});
        made.setActive(false);
        // Lies on the panel itself, above the object that collects its bars, and so isn't taken
        // for one of them.
        addImage(made, "white", Colors::black(0.75f));
        addBars(made);
        addDot(made);
        // Wakes the components only now that labels, dots and bars are assigned.
        made.setActive(true);
        panel = made;
    }
    engine::Ref<SceneObject> panel;
};

} // namespace

SceneObject& addSceneServices(engine::Scene& scene)
{
    SceneObject& object = scene.addRect("SceneServices");
    auto& canvas = object.add<engine::Canvas>();
    canvas.order = 1000; // above everything
    object.add<FrameRateSwitch>();
    auto& monitor = object.add<DeviceMonitor>();
    // The monitor has this on by default, which would make it leave full-screen mode on other
    // platforms too.
    monitor.showAndroidNav = engine::Device::platform() == engine::Device::android;
    return object;
}
