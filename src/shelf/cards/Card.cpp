/*
 * Fills, shuffles and deals a deck kept as one flat list. Dealing takes nothing out: an index
 * moves along the list, and a shuffle sets it back, so that every card can be dealt again.
 */
#include "shelf/cards/Card.hpp"
#include "core/helpers/Extensions.hpp"

void CardDeck::addSuit(Card::Suit suit)
{
    for (int value = int(Card::Value::Ace); value <= int(Card::Value::King); value++)
        cards.push_back({Card::Value(value), suit});
}

void CardDeck::addDeck()
{
    for (const auto suit : {Card::Suit::Clubs, Card::Suit::Diamonds, Card::Suit::Hearts, Card::Suit::Spades})
        addSuit(suit);
}

void CardDeck::shuffle(int decks)
{
    if (decks > 0 && decks != this->decks) {
        this->decks = decks;
        cards.clear();
        for (int i = 0; i < decks; i++) addDeck();
    }
    dealt = 0;
    Tools::ShuffleList(cards);
}

const Card* CardDeck::deal()
{
    // The pointer leads into the list, so after a shuffle it may show another card or none.
    const Card* next = cardAt(dealt);
    if (next) dealt++;
    return next;
}

const Card* CardDeck::cardAt(int index) const
{
    return Extensions::isValidIndex(cards, index) ? &cards[std::size_t(index)] : nullptr;
}
