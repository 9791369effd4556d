// Lessons about what a board holds: those that the player hasn't seen yet come before the round, all of them when
// asked.
#pragma once
#include "games/match3/pregame/MatchLessons.hpp"
#include "presentation/motion/Anims.hpp"

class MatchLessonView; // the panel

class MatchPregameMechanicExplainerView : public engine::Component {
public:
    engine::Ref<MatchLessonView> panel;
    float fadeInTime = 0.333f, fadeOutTime = 0.2f;
    float showDelay = 10; // of a lesson before the round; when asked it stays until it is closed
    int timesToShow = 1;
    // Optional, of the panel's animator: the state that a lesson begins in, with "isAlternate" for every other one, and
    // the trigger that it leaves with.
    std::string animStartState, animEndTrigger;
    std::string_view activeMechanicLabel; // of the last one noted

    // Notes a subgoal's lesson. This counts as having come up, shown or not.
    void registerGoal(MatchGoalModel::Type type, MatchShapeModel::PowerupType powerup, const MatchShapeModel* tile);
    void clearViews();
    void resetViews() { currentView = 0; }
    bool shouldShow(bool activeOnly) const { return currentView < lessons(activeOnly).size(); }
    engine::Routine showNext(bool activeOnly);
    void skip();
    void skipAll();
    void panelClicked(); // skips what was seen

private:
    const std::vector<const MatchLesson*>& lessons(bool activeOnly) const
    {
        return activeOnly ? activeViews : allViews;
    }
    bool shouldShowTimes(std::string_view label) const; // and counts

    void playStart(const MatchLesson& lesson);
    void playEnd();

    std::vector<const MatchLesson*> activeViews, allViews;
    std::size_t currentView = 0;
    float showDelayRemain = 1;
    bool skipRequested = false;
};
