#include "games/match3/goals/MatchSubgoalView.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using Modes = Anims::Modes;

engine::Image& MatchSubgoalView::mainIcon() const { return icon3 ? *icon3 : *icon1; }

MatchSubgoalView::Sprite MatchSubgoalView::getSprite() const { return mainIcon().sprite; }
engine::Vec3 MatchSubgoalView::getGoalPosition() const { return mainIcon().transform().position(); }

void MatchSubgoalView::write(int count)
{
    labelCount = count;
    countLabel->text = Formatter::commaSep(count);
}

void MatchSubgoalView::show(Sprite first, Sprite second, Sprite third, int count)
{
    icon1->sprite = first;
    if (icon2) icon2->sprite = second;
    if (icon3) icon3->sprite = third;
    object().setActive(true);
    write(targetCount = count);
    countLabel->object().setActive(true);
    countLabel->transform().setLocalScale(1);
    isDone = false;
    doneParent->setActive(false);
}

// A long way is counted in about half a second, else at an easy pace.
void MatchSubgoalView::update()
{
    constexpr float longestStep = 0.2f, wholeTime = 0.5f;
    deltaTime += engine::Time::delta();
    const int way = std::abs(targetCount - labelCount);
    if (way == 0) {
        changeThreshold = longestStep;
        return;
    }
    changeThreshold = std::min(changeThreshold, wholeTime / float(way));
    if (deltaTime <= changeThreshold) return;
    deltaTime = 0;
    write(labelCount + (targetCount > labelCount ? 1 : -1));
    if (isDone) return;
    countLabel->stopRoutines();
    countLabel->start(Anims::scale(countLabel->transform(), 1.25f, 1, changeThreshold, 0, Modes::Linear));
}

void MatchSubgoalView::setDone(bool isNowDone)
{
    if (std::exchange(isDone, isNowDone) == isNowDone) return;
    doneParent->setActive(isDone);
    if (!isDone) return countLabel->object().setActive(true);
    start(Anims::scale(doneParent->transform(), 0, 1, 1, 0, Modes::Spring));
    countLabel->stopRoutines();
    start(Anims::scale(countLabel->transform(), 1, 0, 0.6f, 0, Modes::EaseIn, [label = countLabel] {
        if (label) label->object().setActive(false);
    }));
}

void MatchSubgoalView::animateBump()
{
    bumpAnimTime = 0;
    if (!bumping.isRunning()) bumping = start(bump());
}
engine::Routine MatchSubgoalView::bump()
{
    constexpr float length = 0.25f;
    static const engine::Curve swell = engine::Curve::smooth({{0, 1}, {0.4f, 1.25f}, {1, 1}});
    while (bumpAnimTime < length) {
        bumpAnimTime += engine::Time::delta();
        mainIcon().transform().setLocalScale(Anims::getPct(bumpAnimTime, length, Modes::CustomCurve, swell));
        co_await engine::frame();
    }
}

bool MatchSubgoalView::tryToShowBumpFX()
{
    constexpr float pause = 0.5f;
    const float now = engine::Time::scene();
    if (now - bumpFXTime < pause) return false;
    bumpFXTime = now;
    return true;
}

void MatchSubgoalView::describe(engine::Description& values) const
{
    values("wanted", targetCount);
    values("isDone", isDone);
}
