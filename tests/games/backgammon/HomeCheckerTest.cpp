/*
 * Flies one home checker over the stacks of a real board, on a panel of its own beside the game's
 * checkers. It takes its first place at once, then follows a path to each of three stacks, and at
 * last slides within the third; each time the state has to return to Static.
 */
#include "core/helpers/BezierSpline.hpp"
#include "games/backgammon/home/HomeBackgammonChecker.hpp"
#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <gtest/gtest.h>

using enum HomeBackgammonChecker::State;

TEST(HomeBackgammonCheckerTest, FliesFromStackToStackAndSlidesOnTheLast)
{
    BackgammonPlayer player(1);
    player.awaitTurn();
    engine::SceneObject& panel = player.board->object().add("Flights");
    // Shared by the whole class, and set before the first checker is added.
    HomeBackgammonChecker::AnimationPanel = panel.transform();
    auto& checker = panel.add("Checker").add<HomeBackgammonChecker>();
    const auto isAt = [&](engine::Vec3 place) { return engine::length(checker.getPosition() - place) < 0.1f; };

    checker.addToStack(player.at(0)); // from nowhere: it stays where it is
    EXPECT_EQ(checker.state, Static);
    for (const int index : {11, 7, 1}) {
        CheckerStack& stack = player.at(index);
        checker.addToStack(stack);
        EXPECT_EQ(checker.state, MovingAlongPath);
        player.wait(1.5f);
        EXPECT_EQ(checker.state, Static);
        EXPECT_TRUE(isAt(checker.targetPos));
        EXPECT_EQ(checker.transform().parent(), stack.stackParent.get());
    }
    EXPECT_FALSE(engine::findComponent<BezierSpline>()) << "a path that nobody flies along";

    checker.shiftOnStack({0, 40, 0});
    EXPECT_EQ(checker.state, Shifting);
    player.wait(2);
    EXPECT_EQ(checker.state, Static);
    // The shift is given in the stack's own coordinates, so it is converted before comparing.
    EXPECT_TRUE(isAt(player.at(1).transform().toWorld({0, 40, 0})));
}
