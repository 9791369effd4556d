// A playing card, and the deck that it is dealt from.
#pragma once
#include <vector>

struct Card {
    enum class Value : int { Ace = 1, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King };
    enum class Suit : int { Clubs, Diamonds, Hearts, Spades };
    enum class SuitColor : int { Red, Black };

    Value val{};
    Suit suit{};

    SuitColor suitColor() const
    {
        return suit == Suit::Clubs || suit == Suit::Spades ? SuitColor::Black : SuitColor::Red;
    }
    bool isNextAfter(const Card& lower) const { return int(val) == int(lower.val) + 1; }
    bool operator==(const Card&) const = default;
};

class CardDeck {
public:
    void addSuit(Card::Suit suit); // ace to king
    void addDeck();
    // The same order for both players of a match. Another number of decks makes the cards anew; 0, or the same number,
    // shuffles those that are there from the order they have.
    void shuffle(int decks = 0);
    const Card* deal(); // the next one; none when all are dealt

    int numCards() const { return int(cards.size()); }
    const Card* cardAt(int index) const; // dealt or not; none beyond the end

private:
    std::vector<Card> cards;
    int decks = 0, dealt = 0;
};
