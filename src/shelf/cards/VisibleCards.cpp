/*
 * Makes cards by copying the template for a suit and value and writing the model into the copy.
 */
#include "shelf/cards/VisibleCards.hpp"
#include "core/helpers/Extensions.hpp"

const VisibleCards::Templates* VisibleCards::templatesOf(Card::Suit suit) const
{
    switch (suit) {
    case Card::Suit::Clubs:
        return &cardsClub;
    case Card::Suit::Diamonds:
        return &cardsDiamond;
    case Card::Suit::Hearts:
        return &cardsHeart;
    case Card::Suit::Spades:
        return &cardsSpade;
    }
    return nullptr;
}

engine::SceneObject* VisibleCards::getCard(const Card& card, engine::Transform* parent) const
{
    const Templates* templates = templatesOf(card.suit);
    // Values count from 1 and templates from 0, so 13 takes index 12. A value without a template
    // gives null, which callers must expect.
    const int index = int(card.val) - 1;
    if (!templates || !Extensions::isValidIndex(*templates, index)) return nullptr;
    engine::SceneObject& made = engine::copy(*(*templates)[std::size_t(index)], parent);
    if (auto* view = made.get<PlayingCard>()) view->model = card;
    return &made;
}
