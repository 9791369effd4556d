/*
 * Marks the chosen ball and passes a new choice on to the stored setting and to the shooter. While
 * the panel is open time runs slowly; hiding it, or having it disabled while open, brings back
 * normal speed.
 */
#include "games/golf/home/HomeGolfBallSelector.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfBallColors.hpp"
#include "games/golf/home/GolfHomeShooter.hpp"

using namespace engine;

void HomeGolfBallSelector::created()
{
    updateFromModel();
    if (startedAwake) object().setActive(false);
}

// The next scene must not go slowly, too.
void HomeGolfBallSelector::disabled()
{
    if (std::exchange(shown, false)) Time::setScale(1);
}

void HomeGolfBallSelector::updateFromModel()
{
    selectedBall = chosenGolfBall();
    setSelectedIcon();
    if (shooter) shooter->setColorIndex(selectedBall);
}

void HomeGolfBallSelector::setSelectedIcon()
{
    const Vec3 place = selectIcon->localPosition();
    selectIcon->setParent(ballSelections.at(std::size_t(selectedBall)).get(), false);
    selectIcon->setLocalPosition(place);
}

void HomeGolfBallSelector::selectBall(int index)
{
    // The maximum is included: with 6 there are seven balls, and ballSelections needs a slot for
    // each.
    if (index < 0 || index > ballIndexMax) return;
    selectedBall = index;
    setSelectedIcon();
    chooseGolfBall(selectedBall);
    if (shooter) shooter->setColorIndex(selectedBall);
    hidePanel();
}

void HomeGolfBallSelector::showPanel(bool)
{
    Time::setScale(panelTimeScale);
    shown = true;
    object().setActive(true);
}

void HomeGolfBallSelector::hidePanel(bool)
{
    Time::setScale(1);
    // Cleared before setActive(), so that disabled() finds nothing left to do.
    shown = false;
    object().setActive(false);
}

void HomeGolfBallSelector::togglePanel(bool animated) { shown ? hidePanel(animated) : showPanel(animated); }
