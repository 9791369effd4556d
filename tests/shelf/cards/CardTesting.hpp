// A table without a game: stacks, and cards that are made when a test names them: "10S", "7H".
#pragma once
#include "shelf/cards/PlayingCard.hpp"
#include "shelf/cards/VisibleCards.hpp"
#include "tests/frame/FrameTesting.hpp"

// A bare table for card tests: a scene with a camera and a canvas, on which stacks and cards are
// put by hand. The constructor loads it and keeps the canvas object in table; stack() and card()
// hang their objects below that one. A card made for a stack goes through the stack's addCard()
// and then its own drop(), so a test starts with the card lying there.
class CardTest : public FrameTest {
protected:
    using Rule = CardStack::Rule;
    using Style = CardStack::StackStyle;
    static constexpr engine::Vec2 size{50, 100};

    CardTest()
    {
        load([](engine::Scene& scene) {
            auto& camera = scene.add("Camera").add<engine::Camera>();
            camera.transform().setLocalPosition({0, 0, -1000});
            scene.addRect("Table").add<engine::Canvas>().camera = camera;
        });
        table = engine::findObject("Table");
    }

    CardStack& stack(Rule rule, Style style = Style::Flat, float x = 0)
    {
        engine::SceneObject& object = table->add("Stack");
        object.rect().setSize(size);
        object.transform().setLocalPosition({x, 0, 0});
        auto& made = object.add<CardStack>();
        made.rule = rule;
        made.style = style;
        made.updateCardSize(size, {0, 0, 375, 600}, true);
        return made;
    }

    // The last letter gives the suit by its place in "CDHS", the digits before it the value: "10S"
    // becomes 10 and 3, "7H" becomes 7 and 2. A name has to begin with a number and end in one of
    // these letters.
    static Card named(const std::string& name)
    {
        return {Card::Value(std::stoi(name)), Card::Suit(std::string("CDHS").find(name.back()))};
    }
    PlayingCard& card(const std::string& name, CardStack* in = nullptr, bool faceUp = true)
    {
        engine::SceneObject& object = table->add(name);
        object.rect().setSize(size);
        object.add<engine::CanvasGroup>();
        auto& made = object.add<PlayingCard>();
        made.front = object.add("Front").add<engine::Image>();
        made.back = object.add("Back").add<engine::Image>();
        for (const auto& side : {made.front, made.back}) side->rect().stretch();
        made.back->object().setActive(false);
        made.model = named(name);
        if (!faceUp) made.hideFace(false);
        if (in) {
            in->addCard(made, true, true);
            made.drop(in, false);
        }
        return made;
    }
    void fill(CardStack& stack, std::initializer_list<const char*> names)
    {
        for (const char* name : names) card(name, &stack);
    }

    engine::Ref<engine::SceneObject> table;
};
