// A page that scrolls under the finger, made of cards.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include <string>
#include <vector>

namespace gallery {

class Scroller : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    struct Card {
        engine::Ref<engine::SceneObject> object;
        float top = 0, bottom = 0; // units below the page's upper edge
    };
    engine::Ref<engine::RectTransform> content; // hangs from its upper edge
    std::vector<Card> cards;                    // those out of sight are switched off

    void scrollTo(float position); // units that have left the screen at its top
    void pointerDown(const engine::PointerEvent&) override { speed = 0; }
    void dragBegan(const engine::PointerEvent& event) override { dragged(event); }
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override;
    void describe(engine::Description&) const override;

protected:
    void created() override { place(); }
    void update() override;

private:
    float end() const; // of the way
    void place();

    float at = 0, speed = 0, draggedNow = 0;
    bool isHeld = false;
};

// Fills the page from the top.
class Page {
public:
    static constexpr float width = 343; // of what is seen of a card

    Page(engine::SceneObject& parent, const Look& look);
    // A caption with a card below it; the card's middle is its object's middle.
    engine::SceneObject& addCard(const std::string& caption, float height);
    engine::SceneObject& addSpace(const std::string& name, float height); // without a card's picture

    const Look& look;
    engine::Ref<Scroller> scroller;

private:
    float bottom = 0;
};

} // namespace gallery
