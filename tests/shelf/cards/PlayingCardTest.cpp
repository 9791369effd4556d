/*
 * Tries single cards on a table without rules: dragging, tapping, throwing, turning, bouncing,
 * highlights, and the catalogue and counter that go with them. Where a player is needed, Table
 * stands in for the game: cards call it through gameDelegate, and it counts and answers. The tests
 * drive time themselves, by single frames or wait(), and often look twice: in the middle of a
 * movement and after its end.
 */
#include "engine/ui/Layout.hpp"
#include "shelf/cards/CardSorter.hpp"
#include "shelf/cards/SpiderGameTimerView.hpp"
#include "tests/shelf/cards/CardTesting.hpp"

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float frameTime = 1 / 60.f;

// Does what the player wants, and counts it.
class Table : public engine::Component, public ICardGameDelegate {
public:
    int taps = 0, pickups = 0;
    bool landsOnTap = false;
    Ref<CardStack> target; // of every drop; none: home

    bool pickupCard(PlayingCard& card, bool) override
    {
        pickups++;
        return card.pickup(&transform());
    }
    void dragCard(PlayingCard& card) override { card.drag(); }
    void dropCard(PlayingCard& card, bool) override
    {
        // The card joins the new stack before it is dropped, so the stack's list already holds it
        // when it starts to move there.
        if (target) target->addCard(card, true);
        card.drop(target.get());
    }
    bool tapCard(PlayingCard&) override
    {
        taps++;
        // False lets the card go back to its place, true leaves it in the air for the game to
        // move.
        return landsOnTap;
    }
};

class PlayingCardTest : public CardTest {
protected:
    Table& game()
    {
        engine::SceneObject& layer = table->add("Hand");
        layer.rect().stretch();
        return layer.add<Table>();
    }
    static void drag(Vec2 from, Vec2 to, float time)
    {
        // Both points count from the middle of the screen, as the cards' own positions do.
        const Vec2 middle = engine::Screen::size() / 2.f;
        engine::InputFeed::press(engine::mousePointer, middle + from);
        engine::step(frameTime);
        // With a time of 0.2 the part grows by 1/12 a frame, so the pointer takes about twelve
        // small steps. The loop stops short of the end, hence the last move to the exact point
        // below.
        for (float part = 0; part < 1; part += frameTime / time) {
            engine::InputFeed::move(engine::mousePointer, middle + from + (to - from) * part);
            engine::step(frameTime);
        }
        engine::InputFeed::move(engine::mousePointer, middle + to);
        engine::step(frameTime);
        engine::InputFeed::release(engine::mousePointer, middle + to);
        engine::step(frameTime);
    }
    static Vec2 place(const PlayingCard& card) { return Vec2(card.transform().position()); }
};

} // namespace

TEST_F(PlayingCardTest, ADraggedCardLandsOnItsNewStackAndTheOldOneTurnsUpTheNext)
{
    CardStack &from = stack(Rule::Random, Style::Vertical), &to = stack(Rule::Random, Style::Vertical, 120);
    Table& player = game();
    from.moveable = true;
    PlayingCard &below = card("4C", &from, false), &top = card("5H", &from);
    for (PlayingCard* each : {&below, &top}) each->gameDelegate = static_cast<ICardGameDelegate*>(&player);
    player.target = to;
    drag({0, -40}, {100, -20}, 0.2f);
    EXPECT_EQ(player.pickups, 1);
    EXPECT_EQ(top.parentStack, &to);
    EXPECT_TRUE(below.faceUp);
    // faceUp changes at once, the pictures only in the course of the turn. Whoever asks for the
    // state of the game must read faceUp, not the pictures.
    EXPECT_FALSE(below.front->object().isActive()); // still turning
    wait(0.6f);
    EXPECT_TRUE(below.front->object().isActive());
    EXPECT_FALSE(below.back->object().isActive());
    EXPECT_EQ(place(top), Vec2(120, 0));
    EXPECT_EQ(top.transform().parent(), &to.transform());
}

TEST_F(PlayingCardTest, ARowPlacesItsCardsButNotTheOneInTheHand)
{
    table->add("Row").add<engine::HorizontalLayout>();
    engine::Transform& row = engine::findObject("Row")->transform();
    PlayingCard& taken = card("4C");
    // The part is there but disabled, so at first the row places the card like any other. After
    // pickup() the row has to leave it alone, although it is still its child.
    taken.object().add<engine::LayoutIgnored>().setEnabled(false);
    taken.transform().setPosition({90, 0, 0});
    taken.transform().setParent(&row);
    wait(0.1f);
    EXPECT_EQ(place(taken), Vec2(0, 0));
    taken.pickup(nullptr);
    taken.transform().setPosition({90, 0, 0});
    card("5H").transform().setParent(&row); // the row makes room
    wait(0.1f);
    EXPECT_EQ(place(taken), Vec2(90, 0));
}

TEST_F(PlayingCardTest, WhatTheStackKeepsIsNotEvenAskedFor)
{
    CardStack& pile = stack(Rule::Random, Style::Vertical);
    Table& player = game();
    pile.moveable = true;
    PlayingCard& lower = card("4C", &pile);
    card("5H", &pile);
    lower.gameDelegate = static_cast<ICardGameDelegate*>(&player);
    // The lower card is 100 high and centred at 0, so it reaches up to 50; a press at 45 hits it
    // above the edge of the card that covers the rest.
    drag({0, 45}, {100, 0}, 0.2f); // by the strip that shows
    EXPECT_EQ(player.pickups, 0);
    EXPECT_EQ(place(lower), Vec2(0, 0));
}

TEST_F(PlayingCardTest, AShortDragThatLeadsNowhereIsATap)
{
    CardStack& pile = stack(Rule::Random);
    Table& player = game();
    pile.moveable = true;
    PlayingCard& only = card("4C", &pile);
    only.gameDelegate = static_cast<ICardGameDelegate*>(&player);
    // 20 units in 0.1 seconds are still a tap; the 60 units in half a second further down are a
    // real drag and leave the count at 1. Either way the card goes home.
    drag({0, 0}, {20, 0}, 0.1f);
    EXPECT_EQ(player.taps, 1);
    wait(0.6f);
    EXPECT_EQ(place(only), Vec2(0, 0));
    drag({0, 0}, {60, 0}, 0.5f);
    EXPECT_EQ(player.taps, 1);
    wait(0.6f);
    EXPECT_EQ(place(only), Vec2(0, 0));

    player.landsOnTap = true; // then it is up to the game
    drag({0, 0}, {20, 0}, 0.1f);
    EXPECT_EQ(player.taps, 2);
    EXPECT_TRUE(only.isDragging());
}

TEST_F(PlayingCardTest, ACardThatLandsFirstWaitsForThoseBelowIt)
{
    CardStack &from = stack(Rule::Random), &to = stack(Rule::Random, Style::Flat, 120);
    PlayingCard &lower = card("4C", &from), &upper = card("5H", &from);
    // Both cards are in the new stack's list before one of them flies, so their order there is
    // settled whichever lands first.
    for (PlayingCard* each : {&lower, &upper}) to.addCard(*each);
    // The half second makes the lower card come later than the one that belongs on top of it.
    lower.dropThrow(&to, true, 0.5f);
    upper.dropThrow(&to);
    // The limit of five seconds lets the test fail, not hang, if the card never arrives.
    for (float time = 0; time < 5 && !upper.hasArrived(); time += frameTime) engine::step(frameTime);
    EXPECT_TRUE(upper.hasArrived());
    EXPECT_TRUE(lower.isInAir());
    wait(0.2f);
    // To have arrived is not yet to rest: the upper card waits until the one below it has landed
    // too.
    EXPECT_FALSE(upper.isResting());
    wait(3);
    for (PlayingCard* each : {&lower, &upper}) {
        EXPECT_TRUE(each->isResting());
        EXPECT_EQ(each->transform().position(), Vec3(120, 0, 0));
        EXPECT_EQ(each->transform().angles(), Vec3(0));
    }
    // In the end the cards are drawn in the order of the stack, not in that of their landing.
    EXPECT_LT(lower.transform().siblingIndex(), upper.transform().siblingIndex());
}

// Also on the slowest machine: the window plays no longer frames.
TEST_F(PlayingCardTest, SpringsAndThrowsEndInTheirPlace)
{
    for (const float step : {1 / 120.f, 1 / 60.f, 1 / 30.f, 0.1f}) {
        CardStack &from = stack(Rule::Random), &to = stack(Rule::Random, Style::Flat, 120);
        PlayingCard &glides = card("4C", &from), &flies = card("5H", &from);
        for (PlayingCard* each : {&glides, &flies}) to.addCard(*each);
        // A speed to the side, left over from the hand, makes the spring start off its course; it
        // must still end exactly in place.
        glides.dragVel = {900, 900, 0};
        glides.drop(&to);
        flies.dropThrow(&to);
        wait(4, step);
        EXPECT_EQ(place(glides), Vec2(120, 0)) << step;
        EXPECT_EQ(place(flies), Vec2(120, 0)) << step;
    }
}

TEST_F(PlayingCardTest, ACardTakenWhileItTurnsShowsItsFace)
{
    CardStack &hand = stack(Rule::Random), &to = stack(Rule::Random, Style::Flat, 120);
    PlayingCard& dealt = card("4C", &hand, false);
    to.addCard(dealt);
    dealt.dropAndFlip(to, 0, true);
    // After so short a time the turn has begun but the back still shows, which is the moment this
    // test is about.
    wait(0.02f);
    EXPECT_TRUE(dealt.back->object().isActive());
    // Taking the card ends the turn at once: the face shows and no angle is left over.
    dealt.pickup(nullptr);
    EXPECT_TRUE(dealt.front->object().isActive());
    EXPECT_EQ(dealt.transform().angles(), Vec3(0));
    // Without a stack the card goes to the one it belongs to, which since addCard() is the one at
    // 120.
    dealt.drop(nullptr);
    wait(1);
    EXPECT_EQ(place(dealt), Vec2(120, 0));
}

TEST_F(PlayingCardTest, ACardSentAwayWhileItTurnsShowsTheRightSide)
{
    CardStack &from = stack(Rule::Random), &to = stack(Rule::Random, Style::Flat, 120);
    PlayingCard& taken = card("4C", &from);
    // This turn is cut off by the next one, which also ends face down. The card must not come out
    // with its face up because two turns were mixed.
    taken.hideFace(true);
    wait(0.02f);
    to.addCard(taken);
    taken.dropAndFlip(to, 0, false);
    wait(1);
    EXPECT_TRUE(taken.back->object().isActive());
    EXPECT_FALSE(taken.front->object().isActive());
}

TEST_F(PlayingCardTest, BouncesTakeAsLongAsTheWayIs)
{
    CardStack &pile = stack(Rule::Random), &refusing = stack(Rule::Random, Style::Flat, length(engine::Screen::size()));
    PlayingCard &thrown = card("4C", &pile), &hit = card("5H", &refusing);
    int done = 0;
    // The way is as long as the screen's diagonal. There and back take 1.5 seconds, so at 0.75 the
    // card lies exactly on the one it hits.
    EXPECT_NEAR(thrown.bounceOffStack(refusing, [&] { done++; }), 1.5f, 0.01f);
    wait(0.75f);
    EXPECT_EQ(place(thrown), place(hit));
    wait(0.9f);
    EXPECT_EQ(done, 1);
    // This way is as long but goes only one way, which halves the time.
    EXPECT_NEAR(thrown.bounceToCard(hit, [&] { done++; }), 0.75f, 0.01f);
    wait(0.9f);
    EXPECT_EQ(done, 2);
    // The card already lies there: with no way to go the time is 0, and the callback runs before
    // the call returns, so done is 3 without a wait.
    EXPECT_EQ(thrown.bounceToCard(hit, [&] { done++; }), 0);
    EXPECT_EQ(done, 3);
}

TEST_F(PlayingCardTest, HighlightsEndByThemselvesUnlessTheCardIsChosen)
{
    PlayingCard& shown = card("4C");
    shown.setHighlight(); // without a catalogue there is none
    const std::size_t parts = shown.transform().childCount();
    auto& catalogue = table->add("Catalogue").add<VisibleCards>();
    catalogue.cardHighlight = table->add("Highlight");
    // A card that can't be moved has another colour. The highlight replaces it for a while and has
    // to bring it back.
    shown.setMoveable(false);
    const engine::Color cool = shown.front->color;

    shown.setHighlight();
    EXPECT_EQ(shown.transform().childCount(), parts + 1);
    EXPECT_EQ(shown.front->color, engine::Color());
    // The highlight is still there after 1.9 seconds and gone after 2.5; a selected card keeps its
    // own for longer than that, until it is cleared.
    wait(1.9f);
    EXPECT_EQ(shown.transform().childCount(), parts + 1);
    wait(0.6f);
    EXPECT_EQ(shown.transform().childCount(), parts);
    EXPECT_EQ(shown.front->color, cool);

    shown.setSelected();
    wait(5);
    EXPECT_EQ(shown.transform().childCount(), parts + 1);
    shown.clearSelected();
    wait(0.1f);
    EXPECT_EQ(shown.transform().childCount(), parts);
}

TEST_F(PlayingCardTest, ARefusedCardShakesAndStaysInItsPlace)
{
    CardStack& pile = stack(Rule::Random);
    PlayingCard& refused = card("4C", &pile);
    refused.shake();
    float farthest = 0;
    // Twelve frames are 0.2 seconds. Within them the card must swing out by more than 8 units and
    // be back at exactly 0.
    for (int i = 0; i < 12; i++) {
        engine::step(frameTime);
        farthest = std::max(farthest, std::abs(place(refused).x));
    }
    EXPECT_GT(farthest, 8);
    EXPECT_EQ(place(refused), Vec2(0, 0));
}

TEST_F(PlayingCardTest, NearerCardsAreDrawnAbove)
{
    PlayingCard &first = card("4C"), &second = card("5H");
    // The camera looks from z = -1000, so a smaller z is nearer. A difference of 0.05 counts as
    // none and the order of making decides; 0.2 is enough to put the first card above.
    first.transform().setPosition({0, 0, -0.05f});
    EXPECT_LT(CardSorter::CompareChildren(first, second), 0); // as good as level
    first.transform().setPosition({0, 0, -0.2f});
    EXPECT_GT(CardSorter::CompareChildren(first, second), 0);
}

TEST_F(PlayingCardTest, TheCatalogueMakesWhatItHas)
{
    auto& catalogue = table->add("Catalogue").add<VisibleCards>();
    catalogue.cardsHeart = {card("1H").object(), card("2H").object()};
    engine::SceneObject* made = catalogue.getCard(named("2H"), &table->transform());
    ASSERT_TRUE(made);
    EXPECT_EQ(made->get<PlayingCard>()->model, named("2H"));
    EXPECT_EQ(catalogue.getCard(named("3H")), nullptr);
    // No spades were put into the catalogue, so the search must cope with an empty list as well as
    // with a missing value.
    EXPECT_EQ(catalogue.getCard(named("1S")), nullptr);
}

TEST_F(PlayingCardTest, TheHudCountsFinishedStacks)
{
    auto& hud = table->add("Layer").add("Hud").add<SpiderGameTimerView>();
    hud.stackLabel = table->add("Label").add<engine::Label>();
    hud.score = table->add("Score").add<engine::Label>();
    hud.scoreAddTemplate = table->add("Template");
    hud.scoreAddTemplate->add<engine::Label>();
    wait(0.1f);
    EXPECT_EQ(hud.stackLabel->text, "-");
    hud.setMaxStacks(8);
    EXPECT_EQ(hud.stackLabel->text, "0 / 8");
    hud.setStacks(2);
    // A plain change of the number shows no "+1"; the next call asks for it and says where it
    // appears.
    EXPECT_FALSE(waitFor("+1", 0.5f));
    hud.setStacks(3, true, {10, 10, 0});
    EXPECT_EQ(hud.stackLabel->text, "3 / 8");
    EXPECT_TRUE(waitFor("+1", 1));
}
