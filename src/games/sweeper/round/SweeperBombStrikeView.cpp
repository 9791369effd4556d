/*
 * Shows the strikes so far for a moment: show sets up the row, then pop fades it in, enlarges the
 * newest and fades it out.
 */
#include "games/sweeper/round/SweeperBombStrikeView.hpp"
#include "engine/scene/SceneObject.hpp"

void SweeperBombStrikeView::setup()
{
    stopRoutines();
    viewParent->setActive(false);
}

void SweeperBombStrikeView::show(int num)
{
    if (num < 1 || num > int(strikeParent.size())) return;
    // A hit during the show stops the old pop, whose ending would otherwise switch off the new
    // one.
    stopRoutines();
    viewParent->setActive(true);
    for (int i = 0; i < int(strikeParent.size()); i++) {
        const Object& strike = strikeParent[std::size_t(i)];
        strike->setActive(i < num);
        // With num 2, the first strike stands at full size and the second waits at 0.
        strike->transform().setLocalScale(i < num - 1 ? 1.f : 0.f);
    }
    start(pop(strikeParent[std::size_t(num - 1)]->transform()));
}

engine::Routine SweeperBombStrikeView::pop(engine::Ref<engine::Transform> newest)
{
    co_await Anims::fadeIn(viewParent, fadeInTime);
    start(Anims::scale(newest, scaleRange.x, scaleRange.y, scaleInTime, scaleInDelayStart, scaleInMode, {},
                       scaleInCurve));
    co_await engine::seconds(scaleInDelayStart + fadeOutDelay);
    co_await Anims::fadeOut(viewParent, fadeOutTime);
    viewParent->setActive(false);
}
