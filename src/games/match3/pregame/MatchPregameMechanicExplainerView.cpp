/*
 * Collects the lessons that belong to a round's goals and shows them one after another on a single
 * panel. registerGoal() fills two lists: allViews for the tips, and activeViews for those not yet
 * seen often enough. The owner calls showNext() repeatedly, and currentView moves through
 * whichever list was asked for.
 */
#include "games/match3/pregame/MatchPregameMechanicExplainerView.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "games/match3/pregame/MatchLessonView.hpp"
#include <algorithm>

using engine::Ref;

void MatchPregameMechanicExplainerView::clearViews()
{
    activeViews.clear();
    allViews.clear();
    currentView = 0;
    panel->object().setActive(false);
}

void MatchPregameMechanicExplainerView::registerGoal(MatchGoalModel::Type type, MatchShapeModel::PowerupType powerup,
                                                     const MatchShapeModel* tile)
{
    const MatchLesson* lesson = MatchLessons::lessonFor(type, powerup, tile);
    activeMechanicLabel = lesson ? lesson->label : "";
    if (!lesson) return;
    const bool isBasic = lesson->label == MatchLessons::basics;
    // The basics are a fallback: they are listed only when nothing came before them, and don't
    // enter activeViews.
    if (isBasic && !allViews.empty()) return;
    const bool isNew = !isBasic && shouldShowTimes(activeMechanicLabel);
    if (!allViews.empty() && allViews.back()->text == lesson->text) return; // trays of two sizes
    allViews.push_back(lesson);
    if (isNew) activeViews.push_back(lesson);
}

// Asking also counts, so call it once per registration. With timesToShow at 2, stored counts of 0
// and 1 give true, and 2 gives false.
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
    const MatchLesson& lesson = *lessons(activeOnly).at(currentView);
    panel->show(lesson);
    playStart(lesson);
    co_await Anims::fadeIn(Ref(panel->object()), fadeInTime);
    // A skip during the fade-in has already zeroed the countdown; setting it regardless would undo
    // that.
    if (!skipRequested) showDelayRemain = showDelay;
    while (showDelayRemain > 0) {
        // Lessons the player asked for don't run out: their countdown stands still until skip()
        // zeroes it.
        if (activeOnly) showDelayRemain -= engine::Time::delta();
        co_await engine::frame();
    }
    playEnd();
    co_await Anims::fadeOut(Ref(panel->object()), fadeOutTime);
    panel->object().setActive(false);
    currentView++;
}

void MatchPregameMechanicExplainerView::playStart(const MatchLesson& lesson)
{
    auto* animator = panel->object().get<engine::Animator>();
    if (!animator || animStartState.empty()) return;
    if (!animEndTrigger.empty()) {
        animator->resetTrigger(animEndTrigger);
        // Odd positions in allViews play the alternate variant, so neighbouring lessons differ.
        animator->setBool("isAlternate", (std::ranges::find(allViews, &lesson) - allViews.begin()) % 2 == 1);
    }
    animator->play(animStartState);
}

void MatchPregameMechanicExplainerView::playEnd()
{
    if (auto* animator = panel->object().get<engine::Animator>()) animator->trigger(animEndTrigger);
}

// People click twice. The second click was meant for the panel before this one.
void MatchPregameMechanicExplainerView::panelClicked()
{
    // Below full alpha the panel is still fading in or out.
    if (panel->object().get<engine::CanvasGroup>()->alpha >= 1) skip();
}

void MatchPregameMechanicExplainerView::skip()
{
    showDelayRemain = 0;
    skipRequested = true;
}
void MatchPregameMechanicExplainerView::skipAll()
{
    // Lies past the end of both lists, since activeViews holds no more than allViews.
    currentView = allViews.size();
    skip();
}
