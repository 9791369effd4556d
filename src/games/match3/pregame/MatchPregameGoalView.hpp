// Before a round: what is new is explained, then the goals come as cards and fly into the goal panel. The panel's tips
// show the lessons again.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "games/match3/pregame/MatchPregameMechanicExplainerView.hpp"
#include "games/match3/pregame/MatchSubgoalCardView.hpp"

namespace engine {
class CanvasGroup;
}
class BackdropBlur;

class MatchPregameGoalView : public engine::Component, public engine::ClickHandler {
public:
    using Sprite = MatchShapeModel::Sprite;
    using PowerupType = MatchShapeModel::PowerupType;

    engine::Ref<MatchGoalView> mainGoalView;
    engine::Ref<MatchPregameMechanicExplainerView> explainerView;
    std::vector<Anims::Item> cardParents;
    std::vector<engine::Ref<MatchSubgoalCardView>> cardViews; // one for each of them
    Anims::Item cardsParent;                                  // title, cards and moves
    Anims::Item veil, heading;                                // over the game, over the cards: both go before these
    engine::Ref<BackdropBlur> blur;
    engine::Ref<engine::Label> movesLabel;      // optional
    std::vector<std::vector<float>> cardPlaces; // by the number of cards
    float cardFitWidth = 90;                    // percent of the width, for all cards
    float fadeInTime = 0.333f, fadeOutTimeScaleStyle = 0.2f, fadeOutDelayScaleStyle = 1;
    engine::Vec3 showDelayScaleStyle{0}; // how long one, two and three cards stay
    float startDelay = 0.5f;

    // The goal panel fills the cards.
    void hideAll();
    void show(int slot, MatchGoalModel::Type type, PowerupType powerup, const MatchShapeModel* tile, int count,
              Sprite sprite, Sprite swapSprite);
    void showCombo(PowerupType type, Sprite result, int count);
    void hide(int slot) { cardParents.at(std::size_t(slot))->setActive(false); }
    void showMoves(int limit); // 0: none

    bool readyToShow() const { return shouldShow; }
    bool isSpinStyle() const { return false; } // the cards only grow
    void setupCardStyle();
    bool isOpen() const; // covers the game
    void beginAnimation();
    void showTips();
    void skip();
    void pointerClicked(const engine::PointerEvent&) override;
    engine::Event<> closed;

protected:
    void created() override;

private:
    int activeCards() const;
    void setBlocking(bool isOn);
    void cover();
    engine::Routine uncover();
    engine::Routine animate();
    engine::Routine animateTips();
    engine::Routine waitForDelay();

    engine::Ref<engine::CanvasGroup> group;
    float showDelayRemain = 1, cardsShownAt = 0;
    bool skipRequested = false, shouldShow = true, isBlocking = false;
};
