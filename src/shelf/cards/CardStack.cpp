/*
 * Keeps a list of cards from the bottom up, decides by its rule which may join or leave, and
 * derives each card's place from its index. A change to the list usually leads to
 * `updateStackOffsets`, which sets the spacing of a column, and then to `updateCards`, which sends
 * the cards to their `nthPosition`. That order matters, because the positions read the spacing.
 * Callers that change several cards can skip this and request it instead; `late` then does the
 * work once, layering before positions.
 */
#include "shelf/cards/CardStack.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Log.hpp"
#include "shelf/cards/PlayingCard.hpp"
#include <algorithm>

using engine::clamp01;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

// ---- the rules

bool CardStack::canAdd(const PlayingCard& card) const
{
    if (locked) return false;
    const Card& model = card.model;
    const PlayingCard* top = topCard();
    switch (rule) {
    case Rule::SuitInOrderAK:
        if (!top) return allowAnyRoot || model.val == Card::Value::Ace;
        // On the five of hearts only the six of hearts fits; the descending rule below would want
        // the four.
        return model.suit == top->model.suit && model.isNextAfter(top->model);
    case Rule::SuitInOrderKA:
        if (!top) return allowAnyRoot || model.val == Card::Value::King;
        return model.suit == top->model.suit && top->model.isNextAfter(model);
    case Rule::AlternatingColors:
        if (!top) return allowAnyRoot || model.val == Card::Value::King;
        if (!top->faceUp) {
            engine::Log::warning("BADBAD FACEDOWN!!! ");
            return false;
        }
        return model.suitColor() != top->model.suitColor() && top->model.isNextAfter(model);
    case Rule::OnlyOne:
        return !top;
    case Rule::Random:
        return true;
    }
    return false;
}

bool CardStack::canPickup(const PlayingCard& card) const
{
    const int index = indexOf(card);
    if (!moveable || index < 0) return false;
    // The top card needs no run, whatever the rule; one further down comes only with a proper run
    // above it.
    return index == numCards() - 1 || isRun(index);
}

// Whether the cards from there on hang together and can be taken as one.
bool CardStack::isRun(int from) const
{
    if (rule != Rule::AlternatingColors && rule != Rule::SuitInOrderKA) return false;
    // Checks neighbours in pairs: a red nine, black eight and red seven pass under alternating
    // colours. From the last card on there is no pair, and the answer is yes.
    for (std::size_t i = std::size_t(from) + 1; i < cards.size(); i++) {
        const Card &lower = cards[i - 1]->model, &upper = cards[i]->model;
        const bool fits =
            rule == Rule::SuitInOrderKA ? upper.suit == lower.suit : upper.suitColor() != lower.suitColor();
        if (!fits || !lower.isNextAfter(upper)) return false;
    }
    return true;
}

// ---- what lies here

PlayingCard* CardStack::topCard() const { return cards.empty() ? nullptr : cards.back().get(); }

PlayingCard* CardStack::topCard(bool rem)
{
    PlayingCard* top = topCard();
    if (!top || !rem) return top;
    // Only the entry goes; the card itself lives on, so the pointer stays good for the caller.
    cards.pop_back();
    if (updateStackOffsets()) updateCards(false, true);
    return top;
}

PlayingCard* CardStack::findCard(Card::Suit suit, Card::Value val) const
{
    const auto found = std::ranges::find_if(cards, [&](const auto& card) { return card->model == Card{val, suit}; });
    return found == cards.end() ? nullptr : found->get();
}

int CardStack::indexOf(const PlayingCard& card) const
{
    // Compares the objects, not suit and value, so that equal cards from two decks are told apart.
    const auto found = std::ranges::find_if(cards, [&](const auto& each) { return each == &card; });
    return found == cards.end() ? -1 : int(found - cards.begin());
}

bool CardStack::isTop(const PlayingCard& card) const { return topCard() == &card; }
bool CardStack::isBot(const PlayingCard& card) const { return !cards.empty() && cards.front() == &card; }

int CardStack::numCardsUp() const
{
    return int(std::ranges::count_if(cards, [](const auto& card) { return card->faceUp; }));
}

bool CardStack::addCard(PlayingCard& newCard, bool forced, bool ignoreUpdate)
{
    if (!forced && !canAdd(newCard)) return false;
    // A card that is here already counts as added and gets no second entry. The rule comes first,
    // though, so without `forced` such a card may still be refused.
    if (indexOf(newCard) >= 0) return true;
    cards.emplace_back(newCard);
    if (!ignoreUpdate) {
        updateStackOffsets();
        // Leaves out the new card on top: it flies to its place by its own drop.
        updateCards(true, true);
    }
    return true;
}

// Asks no rule. Only the other stack's bottom card is looked up, so its cards must be either all
// here or all absent. This check also keeps a stack from being inserted into itself.
bool CardStack::addStack(const CardStack& stack, bool forceUpdate)
{
    if (stack.cards.empty()) return false;
    if (indexOf(*stack.cards.front()) >= 0) return true;
    cards.insert(cards.end(), stack.cards.begin(), stack.cards.end());
    if (updateStackOffsets() || forceUpdate) updateCards(false, true);
    return true;
}

bool CardStack::removeCard(const PlayingCard& card, bool ignoreUpdate)
{
    const int index = indexOf(card);
    if (index < 0) return false;
    cards.erase(cards.begin() + index);
    // Moves the cards even if the spacing is unchanged, as one taken from the middle leaves a gap.
    if (!ignoreUpdate) reposition();
    return true;
}

void CardStack::removeAll()
{
    cards.clear();
    updateStackOffsets();
}

bool CardStack::removeStack(const CardStack& stack)
{
    const auto isThere = [&](const auto& card) { return stack.indexOf(*card) >= 0; };
    if (std::erase_if(cards, isThere) == 0) return false;
    reposition();
    return true;
}

bool CardStack::split(int index, CardStack* stack, bool removeCards)
{
    // Also catches a card that isn't here, for which the other overload passes -1.
    if (index < 0) return false;
    const auto first = cards.begin() + std::min(index, numCards());
    // Without a target nothing is moved or removed, even with `removeCards`.
    if (!stack) return true;
    // Forced, so that neither rule nor lock stops a run, and without updates, as the spacing is
    // worked out once afterwards.
    for (auto card = first; card != cards.end(); ++card) stack->addCard(**card, true, true);
    stack->updateStackOffsets();
    if (!removeCards) return true;
    cards.erase(first, cards.end());
    if (updateStackOffsets()) updateCards(false, true);
    return true;
}

bool CardStack::split(const PlayingCard& onCard, CardStack* stack, bool removeCards)
{
    return split(indexOf(onCard), stack, removeCards);
}

void CardStack::sortToDeck(const CardDeck& deck)
{
    for (int i = 0; i < std::min(deck.numCards(), numCards()); i++) {
        const auto isWanted = [wanted = deck.cardAt(i)](const auto& card) { return card->model == *wanted; };
        // Searches only from i on, so places already filled stay as they are. For a deck A, B, C,
        // the stack C, A, B becomes A, C, B and then A, B, C. A card that is missing leaves its
        // place to whatever lies there.
        const auto found = std::find_if(cards.begin() + i, cards.end(), isWanted);
        if (found != cards.end()) Tools::Swap(cards, i, int(found - cards.begin()));
    }
}

bool CardStack::flipTop()
{
    PlayingCard* top = topCard();
    if (!top || top->faceUp) return false;
    top->showFace(true, style == StackStyle::Vertical);
    return true;
}

bool CardStack::undoFlipTop()
{
    PlayingCard* top = topCard();
    if (!top || !top->faceUp) return false;
    top->hideFace(true, style == StackStyle::Vertical, true);
    return true;
}

bool CardStack::willFlipAfter(const PlayingCard& card) const
{
    // Works before and after the card is taken: if it is still here, the one below it counts,
    // otherwise the present top. Under the bottom card there is nothing to flip.
    const int index = indexOf(card), below = index < 0 ? numCards() - 1 : index - 1;
    return below >= 0 && !cards[std::size_t(below)]->faceUp;
}

// ---- where they lie

void CardStack::updateCardSize(Vec2 cardSize, bool layoutTall)
{
    const auto part = [](float length, float percent) { return length * clamp01(percent / 100); };
    cardOffsetUpH = part(cardSize.x, layoutTall ? offsetUpH : offsetUpWideH);
    cardOffsetDownH = part(cardSize.x, layoutTall ? offsetDownH : offsetDownWideH);
    // The current spacing starts again at full distance; `updateStackOffsets` has to run before a
    // long column closes up.
    cardOffsetUpV = cardOffsetUpVCur = part(cardSize.y, layoutTall ? offsetUpV : offsetUpWideV);
    cardOffsetDownV = part(cardSize.y, layoutTall ? offsetDownV : offsetDownWideV);
    baseOffset = layoutTall ? baseOffsetV : baseOffsetH;
}

void CardStack::updateCardSize(Vec2 cardSize, const engine::Rect& tableRect, bool layoutTall)
{
    updateCardSize(cardSize, layoutTall);
    // The last card lies there in full, so only the rest of the height is left for the steps: 1000
    // less a card of 150 gives 850.
    stackSizeMax = tableRect.height - cardSize.y;
}

// The base offset, direction and rules remain those of this stack.
void CardStack::copyStackOffsets(const CardStack& other)
{
    cardOffsetUpVCur = other.cardOffsetUpVCur;
    cardOffsetUpH = other.cardOffsetUpH, cardOffsetUpV = other.cardOffsetUpV;
    cardOffsetDownH = other.cardOffsetDownH, cardOffsetDownV = other.cardOffsetDownV;
    stackSizeMax = other.stackSizeMax;
    freeStackCards = other.freeStackCards;
    style = other.style;
    stackAngle = other.stackAngle;
    maxVisibleCards = other.maxVisibleCards;
}

CardStack::Spot CardStack::nthPosition(int posIndex) const
{
    Spot spot{transform().toWorld(baseOffset), Vec3(0)};
    const bool isVertical = style == StackStyle::Vertical;
    // Flat and fanned stacks put all cards on one spot, and so does index -1, which `topPosition`
    // passes for an empty stack.
    if (posIndex < 0 || (!isVertical && style != StackStyle::Horizontal)) return spot;

    // With five cards and three visible, two are hidden: indexes 0 to 2 share the base, 3 lies one
    // step on and 4 two.
    const int hidden = maxVisibleCards > 0 ? std::max(numCards() - maxVisibleCards, 0) : 0;
    const float afterUp = isVertical ? cardOffsetUpVCur : cardOffsetUpH;
    const float afterDown = isVertical ? cardOffsetDownV : cardOffsetDownH;
    float way = 0;
    // A step depends on the card beneath, not on the one being placed. An index equal to the
    // number of cards gives the next free place; a higher one would read past the end.
    for (int i = hidden + 1; i <= posIndex; i++) way += cards[std::size_t(i) - 1]->faceUp ? afterUp : afterDown;
    if (stackReverse) way = -way;
    const bool isTilted = posIndex < numCards() && cards[std::size_t(posIndex)]->faceUp;
    const float tilt = isTilted ? -stackAngle : 0;
    spot.position += isVertical ? Vec3(0, -way, 0) : Vec3(way, 0, 0);
    spot.angles = isVertical ? Vec3(tilt, 0, 0) : Vec3(0, tilt, 0);
    return spot;
}

bool CardStack::cardPosition(const PlayingCard& card, Spot& spot) const
{
    const int index = indexOf(card);
    spot = index >= 0 ? nthPosition(index) : Spot{card.transform().position(), card.transform().angles()};
    return index >= 0;
}

engine::Rect CardStack::worldRect() const
{
    if (cards.empty()) return Extensions::worldRect(transform());
    // The cards spread in one direction, so at rest the first and the last bound those between.
    const engine::Rect bottom = Extensions::worldRect(cards.front()->transform());
    const engine::Rect top = Extensions::worldRect(cards.back()->transform());
    const Vec2 low = glm::min(bottom.min(), top.min()), high = glm::max(bottom.max(), top.max());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool CardStack::updateStackOffsets()
{
    if (style != StackStyle::Vertical) return false;
    const int up = numCardsUp();
    float offset = cardOffsetUpV;
    if (up > 0 && up > freeStackCards)
        offset = std::min(offset, (stackSizeMax - cardOffsetDownV * float(numCards() - up)) / float(up));
    // The exchange stores the new spacing and returns the old one, so the result says whether
    // cards have to move.
    return std::exchange(cardOffsetUpVCur, offset) != offset;
}

void CardStack::updateCards(bool ignoreEnd, bool animated)
{
    // `ignoreEnd` counts as 1 here and leaves out the top card.
    for (int i = 0; i < numCards() - ignoreEnd; i++) {
        const Spot spot = nthPosition(i);
        cards[std::size_t(i)]->updateStackPosition(spot.position, spot.angles, animated);
    }
}

void CardStack::reposition()
{
    updateStackOffsets();
    updateCards(false, true);
}

// ---- at the end of the frame

void CardStack::late()
{
    // The flags are cleared before the work, so a request made during it isn't lost.
    if (std::exchange(needsReorder, false)) updateCardLayering();
    if (std::exchange(needsReposition, false)) reposition();
}

bool CardStack::canTransition(const PlayingCard& card) const
{
    const int index = indexOf(card);
    if (index <= 0) return true;
    // The range includes the card itself, so above the bottom it must have landed too.
    return std::none_of(cards.begin(), cards.begin() + index + 1, [](const auto& each) { return each->isInAir(); });
}

void CardStack::updateCardLayering()
{
    for (const auto& card : cards)
        if (card->hasArrived() && canTransition(*card)) card->finishDrop();
    for (const auto& card : cards)
        if (card->transform().parent() == &transform()) card->transform().setLastSibling();
}
