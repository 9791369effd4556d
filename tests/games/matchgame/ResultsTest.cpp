// The results of a round: what they are made of, and what play-testers tell there.
#include "engine/draw/Graphics.hpp"
#include "games/match3/round/MatchScoreSummaryRatingView.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

int usedPips(const MatchScoreSummaryPanel& panel)
{
    return int(
        std::ranges::count_if(panel.parentMovePips, [&](const auto& pip) { return pip->color == panel.colorPipUsed; }));
}

TEST(MatchResultsTest, AnOlderPanelCanStandInForTheResults)
{
    MatchPlayer player(3);
    MatchScoreSummaryView& summary = *player.controller->matchSummaryView;
    MatchScoreSummaryBonusView& bonus = *summary.bonusView;
    auto& stats = bonus.object().add<MatchScoreSummaryStatView>();
    stats.parentGoals = bonus.parentGoals;
    stats.parentMovePips = bonus.parentMovePips;
    stats.colorPipUsed = bonus.colorPipUsed;
    const struct {
        int moves, ofBonus, ofStats; // pips, of two moves each
    } cases[] = {{0, 0, 0}, {1, 0, 1}, {3, 1, 2}, {50, 25, 25}};
    MatchGameSession game;
    for (const auto& each : cases) {
        game.stage = each.moves;
        bonus.prepareView(game, GameSession::EndGameReason::Timeout);
        EXPECT_EQ(usedPips(bonus), each.ofBonus) << each.moves;
        stats.prepareView(game, GameSession::EndGameReason::Timeout);
        EXPECT_EQ(usedPips(stats), each.ofStats) << each.moves;
    }
}

TEST(MatchResultsTest, ARatingIsToldAsItStandsInTheEnd)
{
    MatchPlayer player(3);
    MatchScoreSummaryRatingView& form = *player.controller->matchSummaryView->ratingView;
    const auto marks = [&] { // all that follow the facts
        const engine::FormFields fields = form.formFields();
        const auto facts = std::ranges::find(fields, "boardColors", &engine::FormFields::value_type::first);
        return engine::FormFields(facts + 1, fields.end());
    };
    using testing::ElementsAre;
    using testing::Pair;
    form.show();
    form.rateUpDown(true), form.rateUpDown(true);
    form.setFeelRating(3), form.setFeelRating(3);
    EXPECT_FALSE(form.isRated());
    form.rateUpDown(true), form.rateUpDown(false);
    form.setFeelRating(3), form.setFeelRating(5);
    form.toggleNoteBtn(1);
    EXPECT_THAT(marks(), ElementsAre(Pair("thumbsDown", "1"), Pair("feel", "5"), Pair("tooHard", "1")));
    form.show(); // the next round's
    EXPECT_FALSE(form.isRated());
}

} // namespace
