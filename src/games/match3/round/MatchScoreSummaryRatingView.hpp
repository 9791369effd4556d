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
    using Graphics = std::vector<engine::Ref<engine::Graphic>>;

    engine::Event<> began; // with the first vote: nothing may leave by itself from now on
    engine::Ref<engine::Label> boardName, goalName;
    engine::Ref<engine::TextField> noteField;
    // Of the buttons.
    Graphics graphicThumbUp, graphicThumbDown;
    std::array<Graphics, 5> graphicBtnRate;
    Graphics graphicBtnBug, graphicBtnHard, graphicBtnEasy, graphicBtnNotFun, graphicBtnVeryFun;
    engine::Color colorOff = Colors::white(), colorOn = Colors::green();
    engine::Vec2 panelSize{170, 420}; // height before and after the first vote
    std::string reportUrl = "reportMatchRating";
    std::string baseUrl; // of the report endpoint; empty: the form isn't shown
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

    struct Note;
    static const std::array<Note, 5> notes; // in the order of toggleNoteBtn

    bool isRated() const;
    engine::FormFields formFields() const;

private:
    void collectFacts();
    void paint(const Graphics& button, bool isOn) const;
    void paintAll() const;
    void track() const;

    bool detailShown = false;
    bool ratingUp = false, ratingDown = false;
    int ratingFeelValue = 0; // 0: none
    bool ratingBug = false, ratingTooHard = false, ratingTooEasy = false, ratingNotFun = false, ratingVeryFun = false;
    std::string ratingNotes, strPlayerName, strGoalName, strBoardName;
    MatchRoundController::Facts facts;
    int gameTime = 0, boardColors = 0;
};

// The form over a results screen, switched off.
MatchScoreSummaryRatingView& buildRatingForm(engine::SceneObject& parent, const struct Look& look);
