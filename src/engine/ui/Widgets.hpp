// UI elements that answer to the pointer.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/ui/Pointer.hpp"

namespace engine {

class Button : public Component, public PressHandler, public ClickHandler, public EnterHandler {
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
    void pointerEntered(const PointerEvent&) override;
    void pointerLeft(const PointerEvent&) override;
    void describe(Description&) const override;

protected:
    void started() override;
    void update() override;
    void disabled() override;

private:
    void show(bool isDown);
    Color tint() const;
    Routine fade(Color to);
    Fresh<bool> isDown = false, isHovered = false;
    Fresh<RoutineHandle> fading;
    bool wasInteractable = true;
    const Sprite* restSprite = nullptr;
};

// The knob goes from end to end of the fill as it was built, else of the slider's own rectangle.
class Slider : public Component, public PressHandler, public DragHandler {
public:
    Event<float> changed; // only when the value really differs
    Ref<RectTransform> fill, knob;
    float min = 0, max = 1;
    bool isInteractable = true;

    float value() const { return at; }
    void setValue(float value);
    void pointerDown(const PointerEvent& event) override;
    void dragged(const PointerEvent& event) override;
    void describe(Description&) const override;

protected:
    void started() override;

private:
    void measure();
    void show();
    float at = 0;
    float left = 0, length = -1; // of the way, in local units; known once measured
};

class TextField : public Component, public ClickHandler {
public:
    Event<const std::string&> changed, submitted;
    Ref<Label> label;
    Ref<RectTransform> caret; // shown behind the text while the field has the focus
    std::string placeholder;
    std::size_t maxLength = 64; // letters

    const std::string& text() const { return content; }
    void setText(std::string text); // raises changed if it differs
    bool isFocused() const { return focused() == this; }
    void focus();
    void blur();
    void type(std::string_view text); // as the keyboard would, at the end
    void erase();                     // the last letter
    void submit();                    // as Enter would
    static TextField* focused();      // the one that the keyboard writes into
    void pointerClicked(const PointerEvent&) override { focus(); }
    void describe(Description&) const override;

protected:
    void enabled() override { show(); }
    void disabled() override { blur(); }

private:
    void show();
    std::string content;
};

} // namespace engine
