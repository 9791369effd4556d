// What play-testers think of a round: a thumb, then how it felt, what was wrong with it, and notes. Sent when the
// results are left, together with the facts of the round; only where the settings name an address for it.
#pragma once
#include "core/helpers/Colors.hpp"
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
    std::array<std::vector<engine::Ref<engine::Graphic>>, MarkCount> graphics; // of the buttons
    engine::Color colorOff = Colors::white(), colorOn = Colors::green();
    engine::Vec2 panelSize{170, 420}; // height before and after the first vote
    std::string reportUrl = "reportMatchRating";
    std::string baseUrl; // of the report endpoint, https only; empty: nothing is sent
    engine::Ref<engine::RectTransform> windowTransform;
    engine::Ref<engine::SceneObject> parentDetail;

    void show();
    void hide() { object().setActive(false); }
    void submitRatings();
    void showComplete() {}

    // Its controls.
    void rateUpDown(bool isUp);
    void setFeelRating(int rating); // 1 to 5; the same again clears it
    void toggleNoteBtn(int which);  // 0 bug, 1 too hard, 2 too easy, 3 not fun, 4 very fun
    void notesUpdated(const std::string& notes) { ratingNotes = notes; }

    bool isRated() const;
    engine::FormFields formFields() const;

private:
    void collectFacts();
    void paint(int mark, bool isOn) const;
    void set(int mark, bool isOn);
    void track() const;

    std::array<bool, MarkCount> marks{};
    int feelValue() const; // 0: none
    bool detailShown = false;
    std::string ratingNotes, strPlayerName, strGoalName, strBoardName;
    MatchRoundController::Facts facts;
    int gameTime = 0, boardColors = 0;
};

// The form over a results screen, switched off.
MatchScoreSummaryRatingView& buildRatingForm(engine::SceneObject& parent, const struct Look& look);
