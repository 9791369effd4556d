/*
 * Covers what outlasts a single board: the running session, the best scores and the record of
 * matches. A session is found by its C++ type, and beginning one of another type ends the active
 * one. Best scores depend on the local date, which the test sets itself, and the match tests go
 * through the delegate's static state and the Store.
 */
#include "engine/scene/Time.hpp"
#include "engine/system/Store.hpp"
#include "frame/session/BestScores.hpp"
#include "frame/session/GameSession.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "tests/frame/FrameTesting.hpp"
#include <nlohmann/json.hpp>

using engine::Store;

using SessionTest = FrameTest;

TEST_F(SessionTest, ASessionBelongsToItsTitle)
{
    struct Golf : GameSession {};
    struct Pipe : GameSession {};
    auto golf = GameSession::continueOrBegin<Golf>();
    golf->score = 2.5f;
    EXPECT_EQ(GameSession::continueOrBegin<Golf>(), golf);
    // A half is not rounded up: 2.5 counts as 2.
    EXPECT_EQ(golf->roundedScore(), 2);
    EXPECT_FALSE(GameSession::ActiveGame<Pipe>());
    EXPECT_NE(GameSession::continueOrBegin<Pipe>()->score, golf->score);
    // Beginning Pipe's session took Golf's place. The test's own handle still works, as the lines
    // below need.
    EXPECT_FALSE(GameSession::ActiveGame<Golf>());

    // The player is a number where a text is expected: it is passed over without an error, and the
    // id stays empty.
    golf->updateFromJson({{"game", "g1"}, {"player", 5}});
    EXPECT_EQ(golf->gameId, "g1");
    EXPECT_EQ(golf->playerId, "");
}

TEST_F(SessionTest, TodaysBestStartsAnewEachDay)
{
    struct {
        // In the last round the date goes back from day 6 to day 5. Today's best starts anew at 10
        // all the same, so it is a different day that counts, not a later one; the all-time best
        // stays at 120.
        int dayOfYear, score, today, allTime;
    } rounds[] = {{5, 100, 100, 100}, {5, 80, 100, 100}, {6, 80, 80, 100}, {6, 120, 120, 120}, {5, 10, 10, 120}};
    for (const auto& [day, score, today, allTime] : rounds) {
        engine::Time::setLocalDate({2026, day});
        const BestScores best = BestScores::record(score, "best", "today");
        EXPECT_EQ(best.today, today);
        EXPECT_EQ(best.allTime, allTime);
    }
}

class MatchInfoTest : public FrameTest {
protected:
    static std::string entryFee(std::optional<sdk::Tournament::Match> match)
    {
        VarnelTourneyDelegateCommon::lastMatchInfo = match;
        Analytics::Properties props;
        VarnelTourneyDelegateCommon::TrackMatchInfo(props);
        EXPECT_EQ(std::get<bool>(*props.find("isCash")), match && match->IsCash.value_or(false));
        return std::get<std::string>(*props.find("entryFee"));
    }
};

TEST_F(MatchInfoTest, TheEntryFeeIsAWholeNumberOfHundredths)
{
    EXPECT_EQ(entryFee(std::nullopt), "0");
    EXPECT_EQ(entryFee({{false, std::nullopt, 50}}), "5000");
    EXPECT_EQ(entryFee({{std::nullopt, 0.6f, 50}}), "5000"); // not known to be for cash
    // None of the three calls above was for cash, so the counter has not even been created.
    EXPECT_FALSE(Store::has("played"));
    EXPECT_EQ(entryFee({{true, 0.6f, std::nullopt}}), "60");
    EXPECT_EQ(entryFee({{true, 0.29f, std::nullopt}}), "29");
    EXPECT_EQ(entryFee({{true, std::nullopt, std::nullopt}}), "0");
}

TEST_F(MatchInfoTest, OnlyCashMatchesAreCounted)
{
    for (int i = 0; i < 2; i++) entryFee({{true, 0.6f, std::nullopt}});
    entryFee({{true, 1.f, std::nullopt}});
    // A fee of 50 without cash is left out, so the total below stays at 3.
    entryFee({{false, std::nullopt, 50}});
    EXPECT_EQ(Store::getInt("played60"), 2);
    EXPECT_EQ(Store::getInt("played100"), 1);
    EXPECT_EQ(Store::getInt("played"), 3);
}

TEST_F(MatchInfoTest, ASecondHolderGoesAndLeavesTheFirstInCharge)
{
    const auto build = [](engine::Scene& scene) { scene.add("Tournament").add<VarnelTourneyDelegateCommon>(); };
    load(build);
    auto* delegate = VarnelTourneyDelegateCommon::instance();
    ASSERT_TRUE(delegate);
    load(build);
    // Gives the second holder time to go; the one root object left is the first, which outlived
    // the loading of the second scene.
    wait(0.1f);
    EXPECT_EQ(VarnelTourneyDelegateCommon::instance(), delegate);
    EXPECT_EQ(engine::rootObjects().size(), 1u);
}
