// UI elements that answer to the pointer, and the layout of rectangles.
#pragma once
#include "engine/Graphics.hpp"
#include "engine/Pointer.hpp"

namespace engine {

class Button : public Component, public DownHandler, public UpHandler, public ClickHandler {
public:
    struct Colors {
        Color normal, highlighted, pressed{.78f, .78f, .78f, 1}, disabled{.78f, .78f, .78f, .5f};
        float fadeTime = 0.1f;
    };
    Event<> clicked;
    Ref<Graphic> target; // takes the colours and pictures; by default the object's own graphic
    Colors colors;
    bool isTinting = false;                // multiplies the colours into the target
    const Sprite* pressedSprite = nullptr; // shown while pressed
    Ref<RectTransform> face;               // icon and label: sinks with the pressed picture
    float sink = 4;
    bool isInteractable = true;

    bool canPress() const; // interactable, with every canvas group above
    void press();          // as a click would
    bool isPressed() const { return isDown; }
    void pointerDown(const PointerEvent&) override;
    void pointerUp(const PointerEvent&) override;
    void pointerClicked(const PointerEvent&) override;
    void describe(Description&) const override;

protected:
    void started() override;
    void disabled() override;

private:
    void show(bool isDown);
    bool isDown = false;
    const Sprite* restSprite = nullptr;
};

class Slider : public Component, public DownHandler, public BeginDragHandler, public DragHandler {
public:
    Event<float> changed;          // only when the value really differs
    Ref<RectTransform> fill, knob; // the fill's width and the knob's place follow the value
    float min = 0, max = 1;
    bool isInteractable = true;

    float value() const { return at; }
    void setValue(float value);
    void pointerDown(const PointerEvent& event) override;
    void dragBegan(const PointerEvent& event) override { dragged(event); }
    void dragged(const PointerEvent& event) override;
    void describe(Description&) const override;

protected:
    void started() override;

private:
    void show();
    float at = 0;
};

class TextField : public Component, public ClickHandler {
public:
    Event<const std::string&> changed, submitted;
    Ref<Label> label;
    std::string placeholder;
    std::size_t maxLength = 64;

    const std::string& text() const { return content; }
    void setText(std::string text); // raises changed if it differs
    bool isFocused() const;
    void focus();
    void type(std::string_view text); // as the keyboard would, at the end
    void pointerClicked(const PointerEvent&) override { focus(); }
    void describe(Description&) const override;

private:
    std::string content;
};

// Nothing below it is drawn or hit outside its rectangle.
class Clip : public Component {
public:
    Clip() : Component(Role::Clip) {}
};

// Places children in a row. The children's order is the order in the scene; inactive ones take no room.
class LayoutGroup : public Component {
public:
    Vec2 spacing{0};
    float left = 0, right = 0, top = 0, bottom = 0; // padding
    virtual void arrange() = 0; // on request; otherwise in the frame's layout phase when something changed

protected:
    void enabled() override;
    void disabled() override;
    std::vector<RectTransform*> members() const;
};
class HorizontalLayout : public LayoutGroup {
public:
    float align = 0.5f; // 0 left, 1 right
    void arrange() override;
};
class GridLayout : public LayoutGroup { // from the upper left, row by row
public:
    Vec2 cellSize{100};
    int columns = 1;
    void arrange() override;
};
class LayoutIgnored : public Component {}; // a child that layout groups leave alone

class AspectFitter : public Component { // keeps width / height; inside the parent or around it
public:
    float aspect = 1;
    bool envelopes = false;

protected:
    void enabled() override;
    void disabled() override;
};

} // namespace engine
