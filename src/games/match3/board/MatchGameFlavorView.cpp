#include "games/match3/board/MatchGameFlavorView.hpp"
#include "engine/scene/Animator.hpp"

void MatchGameFlavorView::triggerEvent(Event event)
{
    engine::Animator& animator = *Instance->get()->animator;
    switch (event) {
    case Event::Reset:
        return animator.play("Idle");
    case Event::Match3: // too many to cheer at
        return;
    case Event::BoardLocked:
    case Event::OutOfTime:
    case Event::OutOfMoves:
        return animator.trigger("Worry");
    case Event::GameCompleted:
        return animator.trigger("Win");
    default:
        return animator.trigger("Cheer");
    }
}
