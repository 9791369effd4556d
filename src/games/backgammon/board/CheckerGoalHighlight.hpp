// The player's goal lies in another corner in each layout: this hangs the marks for that corner on its stack.
#pragma once
#include "games/backgammon/board/CheckerStack.hpp"

enum class BoardLayout : int { TopRight, TopLeft, BottomLeft, BottomRight }; // where the player's goal is

class CheckerGoalHighlight : public engine::Component {
public:
    engine::Ref<CheckerStack> goalCheckerStack;
    MoveMarks top, bottom;

    void applyBoardLayout(BoardLayout layout);

protected:
    void created() override { hide(); }

private:
    void hide();
};
