// The checker of the home screen flies from stack to stack as those of the race do.
#include "core/helpers/BezierSpline.hpp"
#include "games/backgammon/BackgammonBoard.hpp"
#include "games/backgammon/CheckerStack.hpp"
#include "games/backgammon/HomeBackgammonChecker.hpp"
#include "games/backgammon/Scenes.hpp"
#include "tests/frame/FrameTesting.hpp"

using namespace engine;

TEST_F(FrameTest, TheHomeCheckerArrivesWhereItIsSent)
{
    load(buildBackgammonGame);
    wait(1);
    auto& board = *findComponent<BackgammonBoard>(true);
    std::vector<CheckerStack*> points;
    for (CheckerStack* stack : board.object().allBelow<CheckerStack>(true))
        if (board.getStackIndex(stack) >= 0) points.push_back(stack);
    ASSERT_GE(points.size(), 2u);
    SceneObject& panel = board.object().add("Flights");
    HomeBackgammonChecker::AnimationPanel = panel.transform();
    auto& checker = panel.add("Checker").add<HomeBackgammonChecker>();
    using enum HomeBackgammonChecker::State;

    checker.addToStack(*points.front()); // from nowhere: it stays where it is
    EXPECT_EQ(checker.state, Static);
    for (CheckerStack* stack : {points.back(), points[points.size() / 2], points[1]}) {
        checker.addToStack(*stack);
        EXPECT_EQ(checker.state, MovingAlongPath);
        wait(1.5f);
        EXPECT_EQ(checker.state, Static);
        EXPECT_LT(glm::length(checker.getPosition() - checker.targetPos), 0.1f);
        EXPECT_EQ(checker.transform().parent(), stack->stackParent.get());
        EXPECT_FALSE(checker.movePath->object().isActive());
    }
    checker.shiftOnStack({0, 40, 0});
    EXPECT_EQ(checker.state, Shifting);
    wait(2);
    EXPECT_EQ(checker.state, Static);
    EXPECT_LT(glm::length(checker.getPosition() - points[1]->transform().toWorld({0, 40, 0})), 0.1f);
}
