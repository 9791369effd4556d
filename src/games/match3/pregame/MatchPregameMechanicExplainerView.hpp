// Lessons about what a board holds: those that the player hasn't seen yet come before the round, all of them when
// asked.
#pragma once
#include "games/match3/pregame/MatchLessons.hpp"
#include "presentation/motion/Anims.hpp"

class MatchLessonView; // the panel

class MatchPregameMechanicExplainerView : public engine::Component {
public:
    engine::Ref<MatchLessonView> panel;

    void registerGoal(const MatchLesson& lesson); // this counts as having come up, shown or not
    void clearViews();
    void resetViews() { currentView = 0; }
    bool shouldShow(bool activeOnly) const { return currentView < lessons(activeOnly).size(); }
    engine::Routine showNext(bool activeOnly);
    void skip();

private:
    const std::vector<const MatchLesson*>& lessons(bool activeOnly) const { return activeOnly ? active : all; }
    static bool isNew(const MatchLesson& lesson); // and counts

    std::vector<const MatchLesson*> active, all;
    std::size_t currentView = 0;
    float showDelayRemain = 1;
    bool skipRequested = false;
};
