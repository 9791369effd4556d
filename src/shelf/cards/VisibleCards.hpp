// The catalogue of a scene's cards: it makes the card that a game asks for.
#pragma once
#include "engine/scene/World.hpp"
#include "shelf/cards/PlayingCard.hpp"

class VisibleCards : public engine::Component {
public:
    using Templates = std::vector<engine::Ref<engine::SceneObject>>; // each with a PlayingCard; the ace first

    static constexpr float DefaultAspect = 0.7142857f;                // width / height
    static inline engine::Static<engine::Ref<VisibleCards>> instance; // of the scene

    Templates cardsClub, cardsDiamond, cardsHeart, cardsSpade;
    engine::Ref<engine::SceneObject> cardHighlight; // shown behind a card

    // A new one, still without a game to answer to; none if there is no template for it.
    engine::SceneObject* getCard(const Card& card, engine::Transform* parent = nullptr) const;

protected:
    void created() override { instance = engine::Ref(*this); }

private:
    const Templates* templatesOf(Card::Suit suit) const;
};
