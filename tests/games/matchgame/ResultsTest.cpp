// The results of a round: what they are made of, and what play-testers tell there.
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/match3/round/MatchScoreSummaryRatingView.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using Reason = GameSession::EndGameReason;

// Gives each test a player with its summary, and a second, older kind of panel beside the one in
// use. That panel is added by hand and borrows the parts of the bonus panel, so both color the
// same pips and only the one prepared last can be read.
class MatchResultsTest : public testing::Test {
protected:
    // `stats` is made from `summary`, which is made from `player`. Members are set up in the order
    // of their declaration, so that order has to stay.
    MatchResultsTest() : stats(summary.object().add<MatchScoreSummaryStatView>())
    {
        stats.audioModel = bonus.audioModel;
        stats.statsWindow = bonus.statsWindow;
        stats.parentGoals = bonus.parentGoals;
        stats.parentMovePips = bonus.parentMovePips;
        stats.colorPipUsed = bonus.colorPipUsed;
    }

    static int usedPips(const MatchScoreSummaryPanel& panel)
    {
        return int(std::ranges::count_if(panel.parentMovePips,
                                         [&](const auto& pip) { return pip->color == panel.colorPipUsed; }));
    }
    int marks() const { return int(std::ranges::count_if(bonus.parentGoals, &engine::SceneObject::isActive)); }

    MatchPlayer player{3};
    MatchScoreSummaryView& summary = *player.controller->matchSummaryView;
    MatchScoreSummaryBonusView& bonus = *summary.bonusView;
    MatchScoreSummaryStatView& stats;
};

TEST_F(MatchResultsTest, APipIsTwoMoves)
{
    // An odd move leaves a pip half used, and the panels round it differently: the bonus panel
    // down, the older one up. Three moves are thus 1 pip and 2 pips, while 50 are 25 on both.
    const struct {
        int moves, ofBonus, ofStats;
    } cases[] = {{0, 0, 0}, {1, 0, 1}, {3, 1, 2}, {50, 25, 25}};
    MatchGameSession game;
    for (const auto& each : cases) {
        // The session keeps what is left and not what was used, so the moves are taken off the
        // full number.
        game.movesRemain = game.stageMax - each.moves;
        bonus.prepareView(game, Reason::Timeout);
        // Counted before the other panel is prepared, which paints over the same pips.
        EXPECT_EQ(usedPips(bonus), each.ofBonus) << each.moves;
        stats.prepareView(game, Reason::Timeout);
        EXPECT_EQ(usedPips(stats), each.ofStats) << each.moves;
    }
}

TEST_F(MatchResultsTest, MarksAreForGoalsThatWereMet)
{
    MatchGameSession game;
    // The comma prepares the panel first and then counts the marks that are left active.
    const auto marksFor = [&](Reason reason) { return bonus.prepareView(game, reason), marks(); };
    EXPECT_EQ(marksFor(Reason::Timeout), 1);
    game.goalScored2 = true;
    EXPECT_EQ(marksFor(Reason::Timeout), 2);
    EXPECT_EQ(marksFor(Reason::Complete), 3);
    // A round that was given up shows no marks, even though goalScored2 is still set from above.
    EXPECT_EQ(marksFor(Reason::Manual), 0);
}

TEST_F(MatchResultsTest, AnOlderPanelCanStandInForTheOneInUse)
{
    // Without a bonus panel the summary has to fall back to statsView.
    summary.bonusView = nullptr;
    summary.statsView = stats;
    player.awaitTurn();
    player.controller->confirmEndGame(int(Reason::Manual));
    EXPECT_TRUE(player.until([&] { return player.isShowingSummary(); }, 10));
    // The last of the 25 pips. Once it has its full size, the older panel has played its whole
    // entrance.
    const engine::Transform& lastPip = stats.parentMovePips[24]->transform();
    EXPECT_TRUE(player.until([&] { return lastPip.localScale().x == 1; }, 10));
}

TEST_F(MatchResultsTest, TheBestsFollowEachOtherQuickly)
{
    player.awaitTurn();
    player.controller->confirmEndGame(int(Reason::Manual));
    // Returns the time from the call until the row begins to show. As the calls follow each other,
    // each time is counted from the row before.
    const auto timeTo = [&](const engine::Graphic& row) {
        return player.waitFor([&] { return row.color.a > 0; }, "a row");
    };
    timeTo(*summary.finalLabel);
    // The leeway of 0.02 is a little more than one frame at 60 a second, as a row can be seen only
    // when a frame is done.
    EXPECT_NEAR(timeTo(*summary.dayScoreLabel), 0.3f, 0.02f);
    EXPECT_NEAR(timeTo(*summary.highScoreLabel), 0.1f, 0.02f);
}

TEST_F(MatchResultsTest, RatingsGoToWhateverAddressIsSet)
{
    MatchScoreSummaryRatingView& form = *summary.ratingView;
    player.awaitTurn();
    player.controller->confirmEndGame(int(Reason::Manual));
    ASSERT_TRUE(player.until([&] { return player.isShowingSummary(); }, 10));
    bool isRecorded = false;
    const int listener = engine::Log::message().add([&](const std::string& text, const std::string&, engine::LogType) {
        // Once true it stays true, whatever else is logged afterwards.
        isRecorded = isRecorded || text == "Recorded feedback, goodreportMatchRating";
    });
    form.baseUrl = "standin:playtest";
    form.show();
    form.rateUpDown(true);
    form.submitRatings();
    EXPECT_TRUE(player.until([&] { return isRecorded; }, 2));
    // The listener refers to a local variable, so it has to go before the test ends.
    engine::Log::message().remove(listener);
}

TEST_F(MatchResultsTest, ARatingIsToldAsItStandsInTheEnd)
{
    MatchScoreSummaryRatingView& form = *summary.ratingView;
    const auto marks = [&] { // all that follow the facts
        const engine::FormFields fields = form.formFields();
        // The facts about the round come first and boardColors is the last of them, so what
        // follows it is what the player chose.
        const auto facts = std::ranges::find(fields, "boardColors", &engine::FormFields::value_type::first);
        return engine::FormFields(facts + 1, fields.end());
    };
    using testing::ElementsAre;
    using testing::Pair;
    form.show();
    // The same choice made twice takes itself back, for the thumb as for the feeling, so the form
    // counts as not rated.
    form.rateUpDown(true), form.rateUpDown(true);
    form.setFeelRating(3), form.setFeelRating(3);
    EXPECT_FALSE(form.isRated());
    // A different choice replaces the one before. What is left is thumbsDown and a feeling of 5,
    // with no trace of the thumb up or the 3.
    form.rateUpDown(true), form.rateUpDown(false);
    form.setFeelRating(3), form.setFeelRating(5);
    form.toggleNoteBtn(1);
    EXPECT_THAT(marks(), ElementsAre(Pair("thumbsDown", "1"), Pair("feel", "5"), Pair("tooHard", "1")));
    form.show(); // the next round's
    EXPECT_FALSE(form.isRated());
}

} // namespace
