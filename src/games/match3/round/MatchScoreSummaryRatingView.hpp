// What play-testers think of a round: a thumb, then how it felt, what was wrong with it, and notes. Sent when the
// results are left, together with the facts of the round; only where the settings name an address for it.
#pragma once
#include "engine/base/Event.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"
#include "engine/system/Net.hpp"
#include "games/match3/round/MatchRoundController.hpp"
#include <array>

namespace engine {
class TextField;
}

class MatchScoreSummaryRatingView : public engine::Component {
public:
    enum Mark { ThumbUp, ThumbDown, Feel1, Feel5 = Feel1 + 4, Bug, TooHard, TooEasy, NotFun, VeryFun, MarkCount };

    engine::Event<> began; // with the first vote: nothing may leave by itself from now on
    engine::Ref<engine::Label> boardName, goalName;
    engine::Ref<engine::TextField> noteField;
    std::array<engine::Ref<engine::Graphic>, MarkCount> graphics; // of the buttons
    engine::Color colorOff, colorOn;
    std::string baseUrl; // of the report endpoint, https only; empty: nothing is sent
    engine::Ref<engine::SceneObject> parentDetail;

    void show();
    void hide() { object().setActive(false); }
    void submitRatings();

    // Its controls.
    void rateUpDown(bool isUp);
    void setFeelRating(int rating); // 1 to 5; the same again clears it
    void toggle(Mark mark) { set(mark, !marks.at(mark)); }

private:
    void set(int mark, bool isOn);
    int feelValue() const; // 0: none
    void track() const;
    engine::FormFields formFields() const;

    std::array<bool, MarkCount> marks{};
    bool isOpen = false; // since the first vote
    std::string board, goal;
    MatchRoundController::Facts facts;
    int gameTime = 0, boardColors = 0;
};

// The form over a results screen, switched off.
MatchScoreSummaryRatingView& buildRatingForm(engine::SceneObject& parent, const struct Look& look);
