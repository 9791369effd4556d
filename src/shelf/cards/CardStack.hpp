// A pile of cards on the table: which card may be laid on it, which may be taken, and where each of them lies.
//
// It never makes or destroys cards. A game adds a card to a stack's list, and the card then flies to its place there:
//
//   if (column.canAdd(card)) {
//       column.addCard(card);
//       card.drop(&column);
//   }
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "shelf/cards/Card.hpp"
#include <vector>

namespace engine {
class Image;
}
class PlayingCard;

class CardStack : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    enum class Rule : int {
        SuitInOrderAK,     // up in one suit from the ace
        SuitInOrderKA,     // down in one suit from the king
        AlternatingColors, // down in alternating colours from the king
        OnlyOne,
        Random // takes anything
    };
    enum class StackStyle : int { Flat, Horizontal, Vertical, Fan }; // a fan lies like a flat one
    enum class StackType : int { Unknown, Hand, Waste, Foundation, Table, Free };
    struct Spot {
        Vec3 position{0}, angles{0}; // in the world
    };

    // What the scene says.
    Rule rule = Rule::SuitInOrderAK;
    bool allowAnyRoot = false; // any card may lie at the bottom
    StackStyle style = StackStyle::Flat;
    bool stackReverse = false;                           // spreads to the left, or upwards
    StackType type = StackType::Unknown;                 // for the game
    engine::Ref<engine::Image> backgroundH, backgroundV; // for the game: its place on a wide and on a tall table
    bool moveable = false;                               // its cards may be picked up
    Vec3 baseOffsetH{0}, baseOffsetV{0};                 // of the bottom card, on a wide and on a tall table
    // From one card to the next in percent of a card's width or height, after one that lies face up or face down.
    float offsetUpH = 30, offsetDownH = 10, offsetUpV = 40, offsetDownV = 10;
    float offsetUpWideH = 10, offsetDownWideH = 10, offsetUpWideV = 60, offsetDownWideV = 10;
    int maxVisibleCards = 0; // above 0: only so many are spread, the others lie below them
    float stackAngle = 0;    // tilt of cards that lie face up
    int freeStackCards = 6;  // so many of them lie at full distance; more close up if they have to
    int maxStackCards = 20;  // for the game

    std::vector<engine::Ref<PlayingCard>> cards; // the bottom card first

    // ---- the rules

    bool canAdd(const PlayingCard& card) const;
    bool canPickup(const PlayingCard& card) const; // with all that lie on it
    void setLocked() { locked = true; }            // nothing may be added, unless it is forced
    void setUnlocked() { locked = false; }

    // ---- what lies here. Where cards move up or close the gap, they glide.

    bool addCard(PlayingCard& newCard, bool forced = false, bool ignoreUpdate = false);
    bool addStack(const CardStack& stack, bool forceUpdate = false);
    bool removeCard(const PlayingCard& card, bool ignoreUpdate = false);
    void removeAll();
    bool removeStack(const CardStack& stack);
    // Adds the cards from there to the top to another stack, and takes them away here with `removeCards`.
    bool split(int index, CardStack* stack, bool removeCards);
    bool split(const PlayingCard& onCard, CardStack* stack, bool removeCards);
    void sortToDeck(const CardDeck& deck);

    PlayingCard* topCard() const;
    PlayingCard* topCard(bool rem); // `rem`: and it is taken away
    PlayingCard* findCard(Card::Suit suit, Card::Value val) const;
    int indexOf(const PlayingCard& card) const; // -1: not here
    bool isTop(const PlayingCard& card) const;
    bool isBot(const PlayingCard& card) const;
    int numCards() const { return int(cards.size()); }
    int numCardsUp() const;
    int numCardsDown() const { return numCards() - numCardsUp(); }

    bool flipTop();                                    // face up; false if there is nothing to turn
    bool undoFlipTop();                                // and down again
    bool willFlipAfter(const PlayingCard& card) const; // taking it away bares a card that lies face down

    // ---- where they lie

    // For the size that cards have in the world. The table's height limits how far a column reaches down.
    void updateCardSize(Vec2 cardSize, bool layoutTall);
    void updateCardSize(Vec2 cardSize, const engine::Rect& tableRect, bool layoutTall);
    void copyStackOffsets(const CardStack& other); // for a stack that carries a run of its cards
    Spot nthPosition(int posIndex) const;
    Spot topPosition() const { return nthPosition(numCards() - 1); }
    bool cardPosition(const PlayingCard& card, Spot& spot) const; // false, and where it is now, if it isn't here
    engine::Rect worldRect() const;
    bool updateStackOffsets(); // whether the cards have to close up or may spread again
    void updateCards(bool ignoreEnd, bool animated);

    // ---- at the end of the frame, when all cards have moved

    void requestPositionUpdate() { needsReposition = true; }
    void requestReorder() { needsReorder = true; }
    bool canTransition(const PlayingCard& card) const; // no: one that lies below it is still in the air

protected:
    void late() override;

private:
    bool isRun(int from) const;
    void reposition(); // all of them, after the distances
    void updateCardLayering();

    // In world units.
    float cardOffsetUpH = 10, cardOffsetDownH = 5, cardOffsetUpV = 30, cardOffsetDownV = 5;
    float cardOffsetUpVCur = 30; // closed up, perhaps
    float stackSizeMax = 500;    // of a column
    Vec3 baseOffset{0};
    bool needsReorder = false, needsReposition = false;
    bool locked = false;
};
