// Before a round: what is new is explained, then the goals come as cards and fly into the goal panel. The panel's tips
// show the lessons again.
#pragma once
#include "engine/ui/Pointer.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/pregame/MatchPregameMechanicExplainerView.hpp"
#include "games/match3/pregame/MatchSubgoalCardView.hpp"

namespace engine {
class CanvasGroup;
}
class BackdropBlur;
class MatchGoalView;

class MatchPregameGoalView : public engine::Component, public engine::ClickHandler {
public:
    engine::Ref<MatchGoalView> mainGoalView;
    engine::Ref<MatchPregameMechanicExplainerView> explainerView;
    std::vector<engine::Ref<MatchSubgoalCardView>> cardViews; // each in a place of its own
    Anims::Item cardsParent;                                  // title, cards and moves
    Anims::Item veil, heading;                                // over the game, over the cards: both go before these
    engine::Ref<BackdropBlur> blur;
    engine::Ref<engine::Label> movesLabel; // optional

    // The goal panel fills the cards.
    void hideAll();
    void show(int slot, const MatchGoalInstance::Subgoal& subgoal, MatchShapeModel::Sprite sprite);

    void showMoves(int limit); // 0: none

    bool readyToShow() const { return shouldShow; }
    bool isOpen() const; // covers the game
    void beginAnimation();
    void showTips();
    void skip();
    void pointerClicked(const engine::PointerEvent&) override { skip(); }
    engine::Event<> closed;

protected:
    void created() override;

private:
    std::vector<int> activeCards() const;
    void setBlocking(bool isOn);
    void close();
    void cover();
    void uncover();
    engine::Routine animate();
    engine::Routine animateTips();
    engine::Routine showLessons(bool onlyNew);
    engine::Routine waitForDelay();

    engine::Ref<engine::CanvasGroup> group;
    float showDelayRemain = 1;
    bool skipRequested = false, shouldShow = true, isBlocking = false;
};
