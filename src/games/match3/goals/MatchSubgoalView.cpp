/*
 * Runs one goal counter: its icons, a number that steps towards its target, the bump on arrival
 * and the tick at the end. show() or showCombo() resets it for a round; after that updateCount
 * sets a target and update() moves the label to it frame by frame. setDone and the stepping both
 * scale the label, so each stops the label's routines before it starts its own.
 */
#include "games/match3/goals/MatchSubgoalView.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using Modes = Anims::Modes;

// The third icon, where there is one, is the one that bumps, is copied for flights and marks where
// they end.
engine::Image& MatchSubgoalView::mainIcon() const { return icon3 ? *icon3 : *icon1; }

MatchSubgoalView::Sprite MatchSubgoalView::getSprite() const { return mainIcon().sprite; }
engine::Vec3 MatchSubgoalView::getGoalPosition() const { return (icon3 ? icon3->transform() : transform()).position(); }

void MatchSubgoalView::write(int count) { countLabel->text = Formatter::commaSep(count); }

// Undoes what setDone(true) leaves behind: a hidden label at scale zero and a visible tick.
void MatchSubgoalView::begin(int count)
{
    object().setActive(true);
    updateCount(count, false);
    countLabel->object().setActive(true);
    countLabel->transform().setLocalScale(1);
    isDone = false;
    doneParent->setActive(false);
}

void MatchSubgoalView::show(Sprite sprite, Sprite swapSprite, int count)
{
    changeThreshold = defaultLabelChangeThreshold;
    updateSprite(sprite, swapSprite);
    begin(count);
}

void MatchSubgoalView::showCombo(Sprite first, Sprite second, Sprite result, int count)
{
    icon1->sprite = first;
    icon2->sprite = second;
    icon3->sprite = result;
    begin(count);
}

void MatchSubgoalView::showDescription(const std::string& title, const std::string& text)
{
    if (titleLabel) titleLabel->text = title;
    if (descLabel) descLabel->text = text;
}

void MatchSubgoalView::updateSprite(Sprite sprite, Sprite swapSprite)
{
    icon1->sprite = sprite;
    if (icon3) icon3->sprite = swapSprite;
}

void MatchSubgoalView::updateCount(int count, bool animated)
{
    targetCount = count;
    // update() does the rest for an animated change; otherwise label and target are made equal
    // here, so nothing is left to step.
    if (animated) return;
    labelCount = count;
    write(count);
}

// A long way is counted in about half a second, else at an easy pace.
void MatchSubgoalView::update()
{
    deltaTime += engine::Time::delta();
    const int way = std::abs(targetCount - labelCount);
    if (way == 0) {
        changeThreshold = defaultLabelChangeThreshold;
        return;
    }
    // A way of 10 gives min(0.2, 0.5 / 10) = 0.05 seconds a step. The minimum keeps that pace as
    // the way shrinks, until the target is reached and the default returns.
    changeThreshold = std::min(changeThreshold, maxUpdateLabelSeconds / float(way));
    if (deltaTime <= changeThreshold) return;
    deltaTime = 0;
    labelCount += targetCount > labelCount ? 1 : -1;
    write(labelCount);
    // A finished label is shrinking away, and stopping its routines here would leave it half
    // visible.
    if (isDone) return;
    countLabel->stopRoutines();
    countLabel->start(Anims::scale(countLabel->transform(), 1.25f, 1, changeThreshold, 0, Modes::Linear));
}

void MatchSubgoalView::setDone(bool isNowDone)
{
    // A repeated call with the same state ends here, so the tick does not spring up again after
    // each turn.
    if (std::exchange(isDone, isNowDone) == isNowDone) return;
    doneParent->setActive(isDone);
    // On reopening, a shrink still under way must not reach its end, which would hide the label
    // again.
    countLabel->stopRoutines();
    if (!isDone) { // more has spread
        countLabel->object().setActive(true);
        return countLabel->transform().setLocalScale(1);
    }
    start(Anims::scale(doneParent->transform(), 0, 1, 1, 0, Modes::Spring));
    countLabel->start(Anims::scale(countLabel->transform(), 1, 0, 0.6f, 0, Modes::EaseIn,
                                   [label = countLabel] { label->object().setActive(false); }));
}

void MatchSubgoalView::animateBump()
{
    // An arrival during a bump rewinds the running one, so two routines never fight over the
    // scale.
    bumpAnimTime = 0;
    if (!bumpAnimCO.isRunning()) bumpAnimCO = start(bump());
}
engine::Routine MatchSubgoalView::bump()
{
    while (bumpAnimTime < bumpAnimTimeMax) {
        bumpAnimTime += engine::Time::delta();
        mainIcon().transform().setLocalScale(Anims::getPct(bumpAnimTime, bumpAnimTimeMax, bumpAnimMode, bumpAnimCurve));
        co_await engine::frame();
    }
}

bool MatchSubgoalView::tryToShowBumpFX()
{
    const float now = engine::Time::scene();
    // With 0.5 seconds as the minimum, a burst at 10.0 refuses one at 10.3 and allows one at 10.5.
    // A refusal does not move the time.
    if (now - bumpFXTime < bumpFXTimeMin) return false;
    bumpFXTime = now;
    return true;
}

void MatchSubgoalView::describe(engine::Description& values) const
{
    values("wanted", targetCount);
    values("isDone", isDone);
}
