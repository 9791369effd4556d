/*
 * Colours the ring and the arrow of one reachable square and turns the arrow, through its parent,
 * towards the place that is passed in. popUp() stops its last run first, so that two springs don't
 * drive one scale.
 */
#include "games/chess/board/ValidMoveFxView.hpp"
#include "engine/scene/SceneObject.hpp"
#include "games/chess/board/ChessMoveIndicatorArrow.hpp"
#include "presentation/motion/Anims.hpp"

void ValidMoveFxView::SetAsWarningFrom(engine::Vec3 worldPos)
{
    RingImage->color = DefaultColor;
    ArrowImage->color = WarningColor;
    ArrowImage->object().setActive(true);
    ArrowImage->transform().parent()->setAngles({0, 0, turnTowards(transform().position(), worldPos)});
}

void ValidMoveFxView::Reset()
{
    RingImage->color = DefaultColor;
    ArrowImage->object().setActive(false);
}

void ValidMoveFxView::popUp(float delay)
{
    constexpr float time = 0.2f;
    popping.stop();
    popping = start(Anims::scale(transform(), 0, 1, time, delay, Anims::Modes::Spring));
}
