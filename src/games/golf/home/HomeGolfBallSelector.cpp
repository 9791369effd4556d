#include "games/golf/home/HomeGolfBallSelector.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "games/golf/home/GolfHomeShooter.hpp"

using namespace engine;

static constexpr const char* ballKey = "GOLF_custom_ball_index";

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
    selectedBall = Store::getInt(ballKey, -1);
    if (selectedBall < 0 || selectedBall > ballIndexMax) selectedBall = 0;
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
    if (index < 0 || index > ballIndexMax) return;
    selectedBall = index;
    setSelectedIcon();
    Store::setInt(ballKey, selectedBall);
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
    shown = false;
    object().setActive(false);
}

void HomeGolfBallSelector::togglePanel(bool animated) { shown ? hidePanel(animated) : showPanel(animated); }
