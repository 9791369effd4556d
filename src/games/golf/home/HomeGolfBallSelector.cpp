#include "games/golf/home/HomeGolfBallSelector.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfBallColors.hpp"

using engine::Time;

void HomeGolfBallSelector::created()
{
    selectedBall = chosenGolfBall();
    setSelectedIcon();
    object().setActive(false);
}

// The next scene must not go slowly, too.
void HomeGolfBallSelector::disabled()
{
    if (std::exchange(shown, false)) Time::setScale(1);
}

void HomeGolfBallSelector::setSelectedIcon()
{
    const engine::Vec3 place = selectIcon->localPosition();
    selectIcon->setParent(ballSelections.at(std::size_t(selectedBall)).get(), false);
    selectIcon->setLocalPosition(place);
}

void HomeGolfBallSelector::selectBall(int index)
{
    if (index < 0 || index >= golfBallCount) return;
    selectedBall = index;
    setSelectedIcon();
    chooseGolfBall(index);
    hidePanel();
}

void HomeGolfBallSelector::showPanel()
{
    Time::setScale(0.25f);
    shown = true;
    object().setActive(true);
}

void HomeGolfBallSelector::hidePanel() { object().setActive(false); }
