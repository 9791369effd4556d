// What moves before a round: the gems of the home screen, and the lessons.
#include "engine/scene/Animator.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/matchgame/MatchHomeBouncyMover.hpp"
#include "games/match3/pregame/MatchLessonView.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

TEST(MatchPregameTest, AGemRestsBeforeItHopsAgain)
{
    MatchPlayer player(3);
    auto& gem = player.controller->object().add("Gem").add<MatchHomeBouncyMover>();
    gem.gravity = -3600; // a unit more each frame
    gem.bounceVel = 600;
    gem.bounceDelayFrames3 = 3;
    const auto height = [&] { return std::lround(gem.transform().localPosition().y); };
    const auto next = [&](int frames) {
        std::vector<long> heights;
        for (int i = 0; i < frames; i++) player.step(), heights.push_back(height());
        return heights;
    };
    EXPECT_THAT(next(5), testing::Each(0));
    ASSERT_TRUE(player.until([&] { return height() == -91; }, 1));
    EXPECT_THAT(next(5), testing::ElementsAre(-91, -91, -91, -100, -91)) << "the ground is at -100";
}

TEST(MatchPregameTest, ALessonMayComeAndGoWithAnAnimationOfItsOwn)
{
    MatchPlayer player(3);
    player.awaitTurn();
    MatchPregameMechanicExplainerView& lessons = *player.controller->pregameView->explainerView;
    auto& animator = lessons.panel->object().add<engine::Animator>();
    animator.states = {{.name = "Off"}, {.name = "In"}, {.name = "Out"}};
    animator.transitions = {{"In", "Leave", "Out"}};
    lessons.animStartState = "In";
    lessons.animEndTrigger = "Leave";
    lessons.clearViews();
    for (const char* tile : {"Balloon", "Fire"})
        lessons.registerGoal(MatchGoalModel::Type::CollectSpecificTile, MatchShapeModel::PowerupType::None,
                             &player.controller->boards->tile(tile));
    player.controller->goalView->showTip();
    for (const bool isSecond : {false, true}) {
        EXPECT_TRUE(player.until([&] { return animator.state() == "In"; }, 2));
        EXPECT_EQ(animator.getBool("isAlternate"), isSecond);
        lessons.skip();
        EXPECT_TRUE(player.until([&] { return animator.state() == "Out"; }, 2));
    }
}

} // namespace
