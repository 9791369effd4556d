#include "games/match3/pregame/MatchPregameMechanicExplainerView.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "games/match3/pregame/MatchLessonView.hpp"

using engine::Ref;

void MatchPregameMechanicExplainerView::clearViews()
{
    active.clear();
    all.clear();
    currentView = 0;
    panel->object().setActive(false);
}

void MatchPregameMechanicExplainerView::registerGoal(MatchGoalModel::Type type, MatchShapeModel::PowerupType powerup,
                                                     const MatchShapeModel* tile)
{
    const MatchLesson* lesson = MatchLessons::lessonFor(type, powerup, tile);
    if (!lesson) return;
    const bool isBasic = lesson->label == MatchLessons::basics;
    if (isBasic && !all.empty()) return;
    const bool isNew = !isBasic && shouldShowTimes(lesson->label);
    if (!all.empty() && all.back()->text == lesson->text) return; // trays of two sizes
    all.push_back(lesson);
    if (isNew) active.push_back(lesson);
}

bool MatchPregameMechanicExplainerView::shouldShowTimes(std::string_view label) const
{
    const std::string key = "ZUP_MEX_SEEN_" + std::string(label);
    const int seen = engine::Store::getInt(key.c_str());
    engine::Store::setInt(key.c_str(), seen + 1);
    return seen < timesToShow;
}

engine::Routine MatchPregameMechanicExplainerView::showNext(bool activeOnly)
{
    skipRequested = false;
    panel->show(*lessons(activeOnly).at(currentView));
    co_await Anims::fadeIn(Ref(panel->object()), fadeInTime);
    if (!skipRequested) showDelayRemain = showDelay;
    while (showDelayRemain > 0) {
        if (activeOnly) showDelayRemain -= engine::Time::delta();
        co_await engine::frame();
    }
    co_await Anims::fadeOut(Ref(panel->object()), fadeOutTime);
    panel->object().setActive(false);
    currentView++;
}

void MatchPregameMechanicExplainerView::skip()
{
    showDelayRemain = 0;
    skipRequested = true;
}
