/*
 * Fits the end button to the skip button beside it: with that one 190 wide at x -98, the end
 * button is 190 wide at 98, or 386 at 0 once there is nothing to skip.
 */
#include "games/golf/round/GolfPauseAlertDialog.hpp"
#include "engine/scene/SceneObject.hpp"

void GolfPauseAlertDialog::setSkips(int skips)
{
    const bool canSkip = skips > 0;
    const engine::RectTransform& skip = skipOption->rect(); // the end button mirrors it
    const float width = skip.width(), aside = -skip.anchoredPosition().x;
    skipOption->setActive(canSkip);
    endButton->setWidth(canSkip ? width : width + 2 * aside);
    endButton->setAnchoredPosition({canSkip ? aside : 0, endButton->anchoredPosition().y});
}
