#include "games/golf/round/GolfPauseAlertDialog.hpp"
#include "engine/scene/SceneObject.hpp"

void GolfPauseAlertDialog::setSkips(int skips)
{
    constexpr float halfWidth = 190, width = 386, right = 98;
    skipOption->setActive(skips > 0);
    endButton->setWidth(skips > 0 ? halfWidth : width);
    endButton->setAnchoredPosition({skips > 0 ? right : 0, endButton->anchoredPosition().y});
}
