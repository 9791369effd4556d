// What comes before a round: the gems of the home screen, cards, tips and lessons.
#include "engine/scene/Animator.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalTipView.hpp"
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
    // With 60 frames a second, 3600 adds 60 to the speed in each frame, and that is one unit of
    // way.
    gem.gravity = -3600; // a unit more each frame
    gem.bounceVel = 600;
    gem.bounceDelayFrames3 = 3;
    // Rounded, so that sums of small steps can be compared as whole numbers.
    const auto height = [&] { return std::lround(gem.transform().localPosition().y); };
    const auto next = [&](int frames) {
        std::vector<long> heights;
        for (int i = 0; i < frames; i++) player.step(), heights.push_back(height());
        return heights;
    };
    EXPECT_THAT(next(5), testing::Each(0));
    ASSERT_TRUE(player.until([&] { return height() == -91; }, 1));
    // The fall goes 1 + 2 + ... + 13 = 91 units, and 14 more would pass the ground. There the gem
    // waits the three frames of bounceDelayFrames3, then touches -100. A speed of 600 is 10 units
    // a frame, less 1 for gravity, so the hop begins with 9 and is at -91 again.
    EXPECT_THAT(next(5), testing::ElementsAre(-91, -91, -91, -100, -91)) << "the ground is at -100";
}

TEST(MatchPregameTest, ALessonMayComeAndGoWithAnAnimationOfItsOwn)
{
    MatchPlayer player(3);
    player.awaitTurn();
    MatchPregameMechanicExplainerView& lessons = *player.controller->pregameView->explainerView;
    auto& animator = lessons.panel->object().add<engine::Animator>();
    // Three bare states and one way between them: the trigger "Leave" leads from "In" to "Out".
    // The two names set on the view below must be spelled as they are here, or the lesson would
    // find neither its start nor its end.
    animator.states = {{.name = "Off"}, {.name = "In"}, {.name = "Out"}};
    animator.transitions = {{"In", "Leave", "Out"}};
    lessons.animStartState = "In";
    lessons.animEndTrigger = "Leave";
    // Drops the lessons registered for the player's own board, so that the two added next are the
    // first and the second to come.
    lessons.clearViews();
    for (const char* tile : {"Balloon", "Fire"})
        lessons.registerGoal(MatchGoalModel::Type::CollectSpecificTile, MatchShapeModel::PowerupType::None,
                             &player.controller->boards->tile(tile));
    player.controller->goalView->showTip();
    for (const bool isSecond : {false, true}) {
        EXPECT_TRUE(player.until([&] { return animator.state() == "In"; }, 2));
        // Lessons take turns: the flag is off for the first and on for the second, so an animator
        // can tell two in a row apart.
        EXPECT_EQ(animator.getBool("isAlternate"), isSecond);
        lessons.skip();
        // Waiting for "Out" matters for the next pass, which would otherwise find the animator
        // still "In" from the lesson before.
        EXPECT_TRUE(player.until([&] { return animator.state() == "Out"; }, 2));
    }
}

TEST(MatchPregameTest, ASkippedCardLeavesFromWhereItIs)
{
    MatchPlayer player(3);
    MatchPregameGoalView& cards = *player.controller->pregameView;
    const engine::Transform& card = cards.cardViews.front()->transform();
    // More than a question: it is asked again and again while waiting, and each time it skips the
    // lesson that would hold the cards back. It holds as soon as the card has passed half its
    // size, which is while it is still coming in.
    const auto isOnItsWay = [&] {
        cards.explainerView->skip();
        return card.localScale().x > 0.5f;
    };
    ASSERT_TRUE(player.until(isOnItsWay, 10));
    // A copy, since `card` refers to the living transform and will have moved by the time the two
    // are compared.
    const engine::Vec3 before = card.position();
    cards.skip();
    player.step();
    // One frame after the skip the card may have gone less than 20 units. A way out that began
    // from a fixed place would show as a jump.
    EXPECT_LT(engine::length(card.position() - before), 20);
}

TEST(MatchPregameTest, WhoReadsTheTipsSeesThatTimeIsUp)
{
    MatchPlayer player(3);
    player.awaitTurn();
    player.slide({0, 0}, {0, 0});
    player.controller->showTips();
    player.step(60);
    // If the tips weren't open, the wait below would be over at once and prove nothing.
    ASSERT_TRUE(player.controller->pregameView->isOpen());
    // A tenth of a second is left, so time runs out while the tips are being read, and they must
    // close without a touch.
    player.controller->timeNow = 0.1f;
    EXPECT_TRUE(player.until([&] { return !player.controller->pregameView->isOpen(); }, 1));
    // After the end of time the tips must stay shut, even though the summary isn't there yet to
    // cover the board.
    player.controller->showTips(); // he taps once more
    player.step();
    EXPECT_FALSE(player.controller->pregameView->isOpen());
    EXPECT_FALSE(player.isShowingSummary());
}

TEST(MatchPregameTest, TheHostLeavesHisWorriesToTheLastRound)
{
    MatchPlayer player(3);
    player.awaitTurn();
    player.slide({0, 0}, {0, 0});
    player.controller->timeNow = 0.1f;
    player.step(30);
    player.awaitTurn();
    // The same host is looked at before and after the new round, so his state has to be set back;
    // a new animator doesn't do it for him.
    const auto& host = *MatchGameFlavorView::Instance->get()->animator;
    EXPECT_EQ(host.state(), "Worried");
    player.step(300);
    player.controller->scoreSummaryView->newGame();
    player.step(60);
    player.awaitTurn();
    EXPECT_EQ(host.state(), "Idle");
}

TEST(MatchPregameTest, EveryKindOfTileHasItsLessonAndItsTip)
{
    // Lessons are finer than tips: Microphone, Amplifier, BoomBox and Console each have a lesson
    // of their own but share the words "Get to the bottom". The tip is a part of the sentence, not
    // the whole.
    const struct {
        const char *tile, *lesson, *tip;
    } cases[] = {{"Basic1", "Match3", "matching them together"},
                 {"Balloon", "Pop1", "matching other tiles next to them"},
                 {"TwinBalloons", "Pop2", "matching other tiles next to them"},
                 {"Crate", "Ghost", "matching other tiles next to them"},
                 {"SmallTray", "5Cupcakes", "matching other tiles next to them"},
                 {"LargeTray", "9Cupcakes", "matching other tiles next to them"},
                 {"Fire", "Fire", "before they spread"},
                 {"Microphone", "MicDrop", "Get to the bottom"},
                 {"Amplifier", "Amplifier", "Get to the bottom"},
                 {"BoomBox", "BoomBox", "Get to the bottom"},
                 {"Console", "EntertainmentConsole", "Get to the bottom"},
                 {"CoinPurse", "Spawn", "Activate these"},
                 {"Strongbox", "Pupd", "Hit these with powerups"},
                 {"SealedBox", "Pupop", "to open, then match"}};
    constexpr auto kind = MatchGoalModel::Type::CollectSpecificTile;
    constexpr auto none = MatchShapeModel::PowerupType::None;
    MatchPlayer player(3);
    // The board hardly matters here. The round is started to get a card whose icon and labels can
    // be lent to the tip.
    player.playBoard(Board(8, "........"), onlyGoal({.type = kind}));
    const MatchSubgoalCardView& card = *player.controller->pregameView->cardViews.front();
    // Made by hand and without parts of its own, so it writes into the labels of the card. Each
    // show() replaces the text of the one before, which is why it is read within the same pass.
    auto& tip = player.controller->object().add("Tip").add<MatchSubgoalTipView>();
    tip.goalIcon = card.image;
    tip.labelGoal = card.labelTitle;
    tip.labelDesc = card.labelBody;
    for (const auto& each : cases) {
        const MatchShapeModel& tile = player.controller->boards->tile(each.tile);
        EXPECT_EQ(MatchLessons::lessonFor(kind, none, &tile)->label, each.lesson);
        tip.show(player.controller->currentGoal, 0, &tile, none, nullptr);
        EXPECT_THAT(tip.labelDesc->text, testing::HasSubstr(each.tip)) << each.tile;
    }
}

TEST(MatchPregameTest, TheWordsOfACardKeepOffItsEdges)
{
    constexpr float room = 96; // of 104 between the edges; a long title shrinks
    // The style isn't handed to cardFor. It is set by making the player, so each style needs a new
    // one before its words are measured.
    for (const bool isTapStyle : {false, true}) {
        MatchPlayer player(3, isTapStyle);
        const MatchSubgoalCardView& card = *player.controller->pregameView->cardViews.front();
        for (const MatchShapeModel& tile : player.controller->boards->tiles()) {
            const auto text = MatchLessons::cardFor(tile.isPowerup() ? MatchGoalModel::Type::Powerup
                                                                     : MatchGoalModel::Type::CollectSpecificTile,
                                                    tile.powerup, &tile);
            card.labelBody->text = text->message;
            // The width the text asks for, not the one it was given. Measuring the real label
            // brings in its own font and size.
            EXPECT_LE(card.labelBody->preferredSize().x, room) << text->message;
        }
    }
}

} // namespace
