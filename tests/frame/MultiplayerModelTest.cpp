/*
 * Checks what a match leaves in the analytics properties and in the stored counters, and that a
 * second delegate gives way to the first. The fixture's helper puts a match into the delegate's
 * static lastMatchInfo, lets TrackMatchInfo fill fresh properties and hands back the fee as text.
 * The counters add up over the calls within a test.
 */
#include "frame/session/MultiplayerModel.hpp"
#include "engine/system/Store.hpp"
#include "tests/frame/FrameTesting.hpp"

using engine::Store;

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
    EXPECT_FALSE(Store::has("played"));
    EXPECT_EQ(entryFee({{true, 0.6f, std::nullopt}}), "60");
    // 0.29f lies a little below 0.29, so its exact product with 100 is just under 29; it must not
    // be cut down to 28.
    EXPECT_EQ(entryFee({{true, 0.29f, std::nullopt}}), "29");
    EXPECT_EQ(entryFee({{true, std::nullopt, std::nullopt}}), "0");
}

TEST_F(MatchInfoTest, OnlyCashMatchesAreCounted)
{
    for (int i = 0; i < 2; i++) entryFee({{true, 0.6f, std::nullopt}});
    entryFee({{true, 1.f, std::nullopt}});
    entryFee({{false, std::nullopt, 50}});
    // The fee ends the counter's name: 0.6 twice makes played60 = 2, 1.0 once makes played100 = 1,
    // and "played" is their sum.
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
    wait(0.1f);
    EXPECT_EQ(VarnelTourneyDelegateCommon::instance(), delegate);
    EXPECT_EQ(engine::rootObjects().size(), 1u);
}
