#include "games/backgammon/board/CheckerGoalHighlight.hpp"
#include "engine/draw/Graphics.hpp"

void CheckerGoalHighlight::hide()
{
    top.parent->setActive(false);
    bottom.parent->setActive(false);
}

void CheckerGoalHighlight::applyBoardLayout(BoardLayout layout)
{
    hide(); // the old corner's would stay
    const bool isTop = layout == BoardLayout::TopRight || layout == BoardLayout::TopLeft;
    const bool isLeft = layout == BoardLayout::TopLeft || layout == BoardLayout::BottomLeft;
    const Marks& marks = isTop ? top : bottom;
    const engine::Vec3 scale{isLeft ? -1 : 1, 1, 1};
    marks.parent->transform().setLocalScale(scale);
    marks.label->transform().setLocalScale(scale); // mirrored twice, it can be read
    goalCheckerStack->stackHighlight = marks.parent;
    goalCheckerStack->stackMoveBubbleSingle = marks.moveBubbleSingle;
    goalCheckerStack->stackMoveBubbleDouble = marks.moveBubble;
    goalCheckerStack->stackMoveLabel = marks.label;
}
