/*
 * Picks the upper or lower marks for the player's goal, mirrors them if it lies on the left, and
 * copies the references into the goal's stack, which shows and hides them from then on.
 */
#include "games/backgammon/board/CheckerGoalHighlight.hpp"
#include "engine/draw/Graphics.hpp"

void CheckerGoalHighlight::hide()
{
    top.stackHighlight->setActive(false);
    bottom.stackHighlight->setActive(false);
}

void CheckerGoalHighlight::applyBoardLayout(BoardLayout layout)
{
    hide(); // the old corner's would stay
    const bool isTop = layout == BoardLayout::TopRight || layout == BoardLayout::TopLeft;
    const bool isLeft = layout == BoardLayout::TopLeft || layout == BoardLayout::BottomLeft;
    const MoveMarks& marks = isTop ? top : bottom;
    const engine::Vec3 scale{isLeft ? -1 : 1, 1, 1};
    marks.stackHighlight->transform().setLocalScale(scale);
    marks.stackMoveLabel->transform().setLocalScale(scale); // mirrored twice, it can be read
    // Only the MoveMarks part is replaced; the stack keeps its pile and its other marks.
    static_cast<MoveMarks&>(*goalCheckerStack) = marks;
}
