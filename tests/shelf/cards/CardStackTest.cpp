/*
 * Checks the rules of card games on decks and stacks: how often a deck holds each card, what may
 * be laid down or picked up, where cards lie, and how runs are split off and joined again. Cards
 * are named by value and suit letter, from 1 for the ace to 13 for the king. The rule of a stack
 * decides about single cards and runs, its style about positions. Stacks are filled directly,
 * without asking canAdd, so a test can set up piles that no game would allow.
 */
#include "core/chance/MatchRandom.hpp"
#include "tests/shelf/cards/CardTesting.hpp"
#include <map>

TEST_F(CardTest, ADeckHoldsEveryCardAsOftenAsAsked)
{
    CardDeck deck;
    EXPECT_EQ(deck.deal(), nullptr);
    deck.shuffle(2);
    // Counting deals the deck out to its end, so the deck is used up afterwards.
    const auto count = [&] {
        std::map<std::pair<Card::Suit, Card::Value>, int> counts;
        while (const Card* card = deck.deal()) counts[{card->suit, card->val}]++;
        return counts;
    };
    const auto twice = count();
    EXPECT_EQ(twice.size(), 52u);
    for (const auto& [card, times] : twice) EXPECT_EQ(times, 2);
    EXPECT_EQ(deck.deal(), nullptr);
    EXPECT_EQ(deck.cardAt(104), nullptr);

    // The cards are copied, because a pointer into the deck would show whatever lies there after
    // the shuffle.
    const Card first = *deck.cardAt(0), second = *deck.cardAt(1);
    deck.shuffle();
    EXPECT_EQ(deck.numCards(), 104);
    // Two places are compared, since a single card may well come back to its place by chance.
    EXPECT_FALSE(*deck.cardAt(0) == first && *deck.cardAt(1) == second);
    EXPECT_EQ(deck.deal(), deck.cardAt(0));
    // Without a number the same cards are shuffled again and all can be dealt once more; with a
    // number the deck is built anew, here from 104 cards back to 52.
    deck.shuffle(1);
    EXPECT_EQ(deck.numCards(), 52);
}

TEST_F(CardTest, WhatMayBeLaidOnWhat)
{
    const struct {
        Rule rule;
        const char *top, *card;
        bool fits;
    } cases[] = {
        {Rule::SuitInOrderAK, "", "1C", true},        {Rule::SuitInOrderAK, "", "2C", false},
        {Rule::SuitInOrderAK, "1H", "2H", true},      {Rule::SuitInOrderAK, "1H", "2D", false},
        {Rule::SuitInOrderAK, "1H", "3H", false},     {Rule::SuitInOrderKA, "", "13S", true},
        {Rule::SuitInOrderKA, "", "1S", false},       {Rule::SuitInOrderKA, "10S", "9S", true},
        {Rule::SuitInOrderKA, "10S", "11S", false},   {Rule::AlternatingColors, "", "13D", true},
        {Rule::AlternatingColors, "", "12D", false},  {Rule::AlternatingColors, "7H", "6S", true},
        {Rule::AlternatingColors, "7H", "6C", true},  {Rule::AlternatingColors, "7H", "6D", false},
        {Rule::AlternatingColors, "7H", "5S", false}, {Rule::OnlyOne, "", "5S", true},
        {Rule::OnlyOne, "7H", "6S", false},           {Rule::Random, "7H", "7H", true},
    };
    for (const auto& [rule, top, name, fits] : cases) {
        CardStack& pile = stack(rule);
        if (*top) card(top, &pile);
        PlayingCard& laid = card(name);
        EXPECT_EQ(pile.canAdd(laid), fits) << name << " on " << top << ", rule " << int(rule);
        pile.setLocked();
        // A locked pile refuses every card, even one that its rule would take.
        EXPECT_FALSE(pile.canAdd(laid));
    }
    CardStack& any = stack(Rule::AlternatingColors);
    // An empty pile of this rule takes only a king; the flag lets any card begin it.
    any.allowAnyRoot = true;
    EXPECT_TRUE(any.canAdd(card("5H")));
    card("7H", &any, false);
    EXPECT_FALSE(any.canAdd(card("6S"))); // nobody knows what lies there
}

TEST_F(CardTest, OnlyARunCanBeTakenFromTheMiddle)
{
    const struct {
        Rule rule;
        std::vector<const char*> cards;
        int lowest; // that can be taken
    } cases[] = {
        {Rule::AlternatingColors, {"2H", "9C", "8H", "7S"}, 1},
        {Rule::AlternatingColors, {"9C", "8H", "7D"}, 2},
        {Rule::SuitInOrderKA, {"3S", "10S", "9S", "8S"}, 1},
        {Rule::SuitInOrderKA, {"10S", "9H", "8S"}, 2},
        {Rule::SuitInOrderAK, {"1S", "2S"}, 1},
        {Rule::Random, {"5S", "4H"}, 1},
    };
    // In the first case 9C, 8H and 7S form a run, but 9C doesn't belong on 2H, so the lowest is 1.
    // A pile built upwards from the ace gives only its top card, even where the cards are in
    // order, and so does one with the rule Random.
    for (const auto& [rule, names, lowest] : cases) {
        CardStack& pile = stack(rule);
        for (const char* name : names) card(name, &pile);
        // Until the pile is moveable, not even its top card can be taken.
        EXPECT_FALSE(pile.canPickup(*pile.topCard()));
        pile.moveable = true;
        for (int i = 0; i < pile.numCards(); i++)
            EXPECT_EQ(pile.canPickup(*pile.cards[std::size_t(i)]), i >= lowest) << names[std::size_t(i)];
        EXPECT_FALSE(pile.canPickup(card("5H")));
    }
}

TEST_F(CardTest, LongColumnsCloseUpAndSpreadAgain)
{
    CardStack& column = stack(Rule::Random, Style::Vertical);
    for (int i = 0; i < 2; i++) card("5C", &column, false);
    for (int i = 0; i < 6; i++) card("5H", &column);
    column.updateStackOffsets();
    // 10 after one that lies face down, 40 after the others; there is room for 500.
    EXPECT_FLOAT_EQ(column.nthPosition(7).position.y, -(2 * 10 + 5 * 40));
    for (int i = 0; i < 10; i++) card("5H", &column);
    column.updateStackOffsets();
    // At full distance the last of the 18 cards would lie at 20 + 15 * 40 = 620. The 16 open cards
    // share the 480 that remain, 30 each, the last one's own share included, so it lies at 470.
    const float closer = (500 - 2 * 10) / 16.f;
    EXPECT_NEAR(column.nthPosition(17).position.y, -(2 * 10 + 15 * closer), 0.01f);
    while (column.numCards() > 8) column.topCard(true);
    // The offsets aren't updated by the test this time: taking cards away has to spread the column
    // by itself.
    EXPECT_FLOAT_EQ(column.nthPosition(7).position.y, -(2 * 10 + 5 * 40));
}

TEST_F(CardTest, OfAWasteOnlyTheLastCardsAreSpread)
{
    CardStack& waste = stack(Rule::Random, Style::Horizontal);
    waste.maxVisibleCards = 3;
    for (int i = 0; i < 10; i++) card("5H", &waste);
    // Of ten cards the last three get 0, 15 and 30; the seven before them lie together at 0.
    const float expected[] = {0, 0, 0, 0, 0, 0, 0, 0, 15, 30};
    for (int i = 0; i < 10; i++) EXPECT_FLOAT_EQ(waste.nthPosition(i).position.x, expected[i]) << i;
    waste.stackReverse = true;
    EXPECT_FLOAT_EQ(waste.nthPosition(9).position.x, -30);
}

TEST_F(CardTest, ARunIsSplitOffAndAddedAgain)
{
    CardStack &column = stack(Rule::AlternatingColors), &run = stack(Rule::Random);
    card("2C", &column, false);
    fill(column, {"9C", "8H", "7S"});
    const PlayingCard& nine = *column.cards[1];
    // The card under the nine lies face down and would be turned over once the run is gone. Under
    // the lowest card there is nothing to turn.
    EXPECT_TRUE(column.willFlipAfter(nine));
    EXPECT_FALSE(column.willFlipAfter(*column.cards[0]));
    // A card that isn't in the column can't split it, and nothing may be moved by the attempt.
    EXPECT_FALSE(column.split(card("5D"), &run, true));
    EXPECT_TRUE(column.split(nine, &run, true));
    EXPECT_EQ(column.numCards(), 1);
    EXPECT_EQ(run.numCards(), 3);
    EXPECT_TRUE(run.isBot(nine));
    EXPECT_TRUE(column.addStack(run));
    // The run keeps its cards when it is added, which is why adding again must be harmless and why
    // the run can be removed again below.
    EXPECT_TRUE(column.addStack(run)); // and not twice
    EXPECT_EQ(column.numCards(), 4);
    EXPECT_TRUE(column.removeStack(run));
    EXPECT_FALSE(column.removeStack(run));
    EXPECT_EQ(column.numCards(), 1);
}

TEST_F(CardTest, AStackTakesTheOrderOfADeckAsFarAsItHasTheCards)
{
    CardDeck deck;
    deck.addSuit(Card::Suit::Hearts);
    CardStack& pile = stack(Rule::Random);
    fill(pile, {"3H", "2H", "1H"});
    // The deck goes on beyond the three cards of the pile, so sorting has to stop where the pile
    // ends; the order of the deck decides, not the rule of the stack.
    pile.sortToDeck(deck);
    for (int i = 0; i < 3; i++) EXPECT_EQ(pile.cards[std::size_t(i)]->model, *deck.cardAt(i));
}
