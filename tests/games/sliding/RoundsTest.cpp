/*
 * Plays the sliding titles through SlidingPlayer and compares the resulting boards with each other
 * or with fixed fingerprints. A player is made for a title and a seed, time is stepped until the
 * tiles lie, then drags are fed in and the board is read back as text. Several tests keep the
 * board as it was dealt and ask whether a gesture changed it. Pauses, the end of time and lost
 * focus are brought on while a drag is still held.
 */
#include "tests/games/Fairness.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include <gtest/gtest.h>

namespace {

const char* const titles[] = {"HalvekGame", "MorrinGame"};

// Of a board that has been dealt and moved sixteen times.
std::uint32_t fingerprint(const char* title, std::uint32_t seed, float frameTime = 0.25f)
{
    SlidingPlayer player(title, seed);
    player.frameTime = frameTime;
    // Four seconds pass whatever the frame time, 16 steps of 0.25 or about 240 of 1/60, so that
    // the drags start from the same moment of the round.
    for (float time = 0; time < 4; time += frameTime) engine::step(frameTime);
    for (int i = 0; i < 16; i++) player.drag(SlidingPlayer::sides[i % 4], 100);
    return fingerprintOf(player.board());
}

TEST(RoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    expectBoards([](std::uint32_t seed) { return fingerprint("HalvekGame", seed); },
                 "WRSEHNFJICHSEARKDOHHRWBUWYLIWMRCULCWCBJSVIXPLNHCTVDAJWCHBFDVHVWIOHTQWYXSIXKUNSKGYRQLAVIRUBWDELMBQNFRH"
                 "PJWYSVGEPNWVUBNUOVR");
    expectBoards([](std::uint32_t seed) { return fingerprint("MorrinGame", seed); },
                 "QJFJNRPRXIQALFCQXRUUOCBDCKJKGALGITLKWISBQTSRIWTNXTKTJOVEFIWMDWJUPTPYRWFLPMUISSOFMKNQHQLJLXVFCGCCQKSLU"
                 "PDNEBNRDRTJQUJMDNBK");
}

TEST(RoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    for (const char* title : titles)
        for (std::uint32_t seed = 1; seed <= 5; seed++)
            EXPECT_EQ(fingerprint(title, seed, 1 / 60.f), fingerprint(title, seed));
}

// A quick hand, or a slow machine: press, way and release come between two frames.
TEST(RoundsTest, AFlickWithinAFrameMovesTheBoard)
{
    SlidingPlayer player("HalvekGame", 1);
    for (int i = 0; i < 20; i++) engine::step(0.25f);
    const std::string dealt = player.board();
    // No step lies between the three events of a flick, so the round gets them together in the
    // next frame. The board is compared only after all four sides, as a single side may have
    // nothing to move.
    for (const engine::Vec2 side : SlidingPlayer::sides) {
        const engine::Vec2 from = engine::Screen::size() / 2.f;
        engine::InputFeed::press(engine::mousePointer, from);
        engine::InputFeed::move(engine::mousePointer, from + side * 30.f);
        engine::InputFeed::release(engine::mousePointer, from + side * 60.f);
        engine::step(1 / 60.f);
        engine::step(1 / 60.f);
    }
    EXPECT_NE(player.board(), dealt);
}

TEST(RoundsTest, NothingMovesBehindAQuestion)
{
    for (const char* title : titles) {
        SlidingPlayer player(title, 1);
        player.wait(5);
        const std::string dealt = player.board();
        const engine::Vec2 from = engine::Screen::size() / 2.f;
        for (const engine::Vec2 side : SlidingPlayer::sides) {
            player.press(from);
            // The call names TitlePlayer because SlidingPlayer::move() without arguments hides the
            // one that takes a place.
            for (const float far : {12.f, 90.f}) player.TitlePlayer::move(from + side * far);
            player.round->requestPauseGame();
            player.wait(0.5f);
            EXPECT_FALSE(player.round->isInputActive());
            player.release(from + side * 90.f);
            player.round->requestUnpauseGame();
            player.wait(1);
            EXPECT_TRUE(player.round->isInputActive());
            EXPECT_EQ(player.board(), dealt) << title;
        }
        // An equal board text doesn't show where the tiles are drawn, so each must also lie within
        // one unit of its cell.
        for (const auto& slot : player.grid->slots) {
            if (!slot->heldShape) continue;
            EXPECT_LT(engine::length(slot->heldShape->transform().position() - slot->transform().position()), 1);
        }
    }
}

TEST(RoundsTest, ADragBegunInTimeCountsUntilTheSummary)
{
    enum class End { LetGo, LetGoLate, FocusLost };
    for (const char* title : titles)
        for (const End end : {End::LetGo, End::LetGoLate, End::FocusLost}) {
            SlidingPlayer player(title, 1);
            player.wait(5);
            const std::string dealt = player.board();
            const engine::Vec2 from = engine::Screen::size() / 2.f, side(0, -1);
            player.press(from);
            for (const float far : {12.f, 90.f}) player.TitlePlayer::move(from + side * far);
            // A tenth of a second is left, so time runs out while the drag is held. After one
            // second the summary isn't up yet and a release still moves the board; after three it
            // is up and the release comes too late. Lost focus never counts as a release.
            player.round->timeNow = 0.1f;
            player.wait(end == End::LetGoLate ? 3 : 1);
            EXPECT_EQ(player.isShowingSummary(), end == End::LetGoLate);
            if (end == End::FocusLost)
                engine::InputFeed::letGo();
            else
                player.release(from + side * 90.f);
            player.wait(3);
            EXPECT_EQ(player.board() == dealt, end != End::LetGo) << title;
        }
}

TEST(RoundsTest, RandomDragsAlwaysComeToAnEnd)
{
    for (const char* title : titles) {
        SlidingPlayer player(title, 5);
        while (player.rounds < roundsToPlay(40)) player.playRound();
        // Shows that the drags really joined tiles, rather than the rounds merely running out.
        EXPECT_GT(player.highest, 12);
    }
}

} // namespace
