/*
 * Plays patience at random and then checks that no card was lost or left hanging. Hands turns
 * seeded dice into presses, moves, releases and back buttons at places where cards lie, and steps
 * the engine in between. After 2000 such moves the test lets go, gives the table time to settle
 * and compares the cards with the lists of their stacks.
 */
#include "engine/base/Random.hpp"
#include "shelf/cards/patience/PatienceController.hpp"
#include "shelf/cards/patience/PatienceScene.hpp"
#include "tests/frame/FrameTesting.hpp"

using engine::InputFeed;
using engine::Vec2;

namespace {

// Two hands that take and drop whatever they reach, in no time at all.
class Hands {
public:
    Hands(const PatienceController& table, std::uint32_t seed) : table(table), dice(seed) {}

    void move()
    {
        const int finger = dice.range(0, 2);
        // The ranges below overlap, so one number can do several things: 20 presses and lets go at
        // the same point, 50 presses and drags but keeps the finger down, 65 presses, drags and
        // lets go elsewhere. 90 releases a finger that may never have been pressed.
        const int what = dice.range(0, 100);
        const Vec2 at = somewhere();
        if (what < 70) InputFeed::press(finger, at);
        if (what >= 40 && what < 85) InputFeed::move(finger, somewhere());
        if (what < 30) InputFeed::release(finger, at);
        if (what >= 60 && what < 99) InputFeed::release(finger, somewhere());
        if (what == 99) InputFeed::pressBack();
        const int frames = dice.range(1, 20);
        // Now and then a frame lasts 0.4 seconds, so that animations are also tried with big
        // jumps.
        for (int i = 0; i < frames; i++) engine::step(dice.range(0, 50) ? 1 / 60.f : 0.4f);
    }

private:
    Vec2 somewhere()
    {
        static constexpr const char* places[] = {"hand", "waste", "f0", "f1", "f2", "f3", "c0",
                                                 "c1",   "c2",    "c3", "c4", "c5", "c6"};
        Vec2 at{-22.5f, 39 - engine::Screen::height() / 2}; // the undo button
        const int place = dice.range(0, int(std::size(places)) + 1);
        // A number past the last name leaves the undo button chosen.
        if (place < int(std::size(places))) at = Vec2(table.point(places[place]).value());
        // Points on the table count from the middle of the screen, input from its corner.
        return at + engine::Screen::size() / 2.f;
    }
    const PatienceController& table;
    engine::Random dice;
};

bool isAnyMoving()
{
    const auto cards = engine::findObject("Board")->allBelow<PlayingCard>();
    return !std::ranges::all_of(cards, &PlayingCard::isResting);
}

} // namespace

TEST_F(FrameTest, WhateverHappensToTheCardsEachLiesInItsPlace)
{
    for (std::uint32_t seed = 1; seed <= 8; seed++) {
        load(buildPatience);
        wait(3);
        auto& table = *engine::findComponent<PatienceController>();
        Hands hands(table, seed);
        for (int i = 0; i < 2000; i++) hands.move();
        for (const int finger : {0, 1}) InputFeed::release(finger, {0, 0});
        table.requestUnpauseGame(); // else they may hang in the air
        wait(3);
        for (int i = 0; i < 20 && isAnyMoving(); i++) wait(1); // perhaps they are just dealt anew

        int count = 0;
        for (const auto* stack : engine::findObject("Table")->allBelow<CardStack>())
            for (int i = 0; i < stack->numCards(); i++, count++) {
                const PlayingCard& card = *stack->cards[std::size_t(i)];
                // The seed is in the message because it alone decides what the hands did.
                ASSERT_TRUE(card.isResting()) << "seed " << seed;
                ASSERT_EQ(card.parentStack, stack);
                ASSERT_EQ(card.transform().parent(), &stack->transform());
                ASSERT_LT(length(card.transform().position() - stack->nthPosition(i).position), 1.01f);
                ASSERT_NEAR(card.transform().worldScale().x, 1, 1e-3f);
                ASSERT_EQ(card.front->object().isActive(), card.faceUp);
                ASSERT_NE(card.back->object().isActive(), card.faceUp);
                if (i > 0) {
                    ASSERT_GT(card.transform().siblingIndex(),
                              stack->cards[std::size_t(i) - 1]->transform().siblingIndex());
                }
            }
        // A card that fell out of the stacks would pass the checks above, as they see only what is
        // listed; the sum shows it.
        ASSERT_EQ(count, 52) << "seed " << seed;
    }
}
