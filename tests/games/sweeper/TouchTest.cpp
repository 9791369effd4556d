// Fingers on the real board. Its lowest rows, the rest is hidden and empty:
//
//   * . * .
//   . 2 1 .
#include "core/signals/GlobalContext.hpp"
#include "core/signals/SignalContextCommon.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/ui/Widgets.hpp"
#include "games/sweeper/board/SweeperAudioModel.hpp"
#include "games/sweeper/round/SweeperTimerView.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/sweeper/SweeperPlayer.hpp"
#include <gtest/gtest.h>

namespace {

// gtest builds the fixture anew for each test, so each one starts from the same deal. Tiles are
// named by column and row, followed by a pointer id where two fingers play.
class TouchTest : public testing::Test {
protected:
    // The upper row comes first, and an "o" is a tile that starts open. With mines at (0,1) and
    // (2,1), the tile (1,0) shows 2, and (2,0), which touches the second mine alone, shows 1.
    TouchTest() { player.deal("*.*..... .oo....."); }

    // "." hidden, "P" flagged, figures and "*" open; the first `count` columns of the lowest two rows.
    std::string board(int count = 4) const
    {
        std::string all;
        for (int row = 1; row >= 0; row--) {
            for (int col = 0; col < count; col++) {
                const SweeperTile& tile = player.tile(col, row);
                // IsHidden() is false for a flagged tile, or no "P" could appear. The bomb is
                // asked for before the count, so that an opened mine shows as "*".
                all += tile.IsHidden()    ? '.'
                       : tile.IsFlagged() ? 'P'
                       : tile.IsBomb()    ? '*'
                                          : char('0' + tile.BombCount());
            }
            if (row) all += ' ';
        }
        return all;
    }
    int pressed() const
    {
        // Looks at the whole board, not just the two rows of board(), so a tile left pressed
        // higher up is noticed too.
        int count = 0;
        for (int row = 0; row < CellSet::rows; row++)
            for (int col = 0; col < CellSet::cols; col++) count += player.tile(col, row).IsPressed();
        return count;
    }
    // A place on the screen, not a cell. While it is held, isFlagPressed() is true and taps flag
    // instead of opening.
    engine::Vec2 band() const { return {255, 60}; }

    SweeperPlayer player;
};

TEST_F(TouchTest, ATapOpensAndAHeldTileGetsItsFlag)
{
    EXPECT_EQ(board(), ".... .21.");
    player.tap(0, 0);
    EXPECT_EQ(board(), ".... 121.");
    player.hold(0, 1);
    EXPECT_EQ(board(), "P... 121.");
    player.tap(0, 1);
    EXPECT_EQ(board(), ".... 121.") << "a tap takes the flag away";
}

TEST_F(TouchTest, WhoeverHesitatesOpensNothing)
{
    // 0.35 s is too long for a tap and the finger lifts before a flag is set, so the release does
    // nothing.
    player.press(1, 1);
    player.wait(0.35f); // the ring fills
    EXPECT_EQ(pressed(), 1);
    player.release(1, 1);
    EXPECT_EQ(board(), ".... .21.");
    player.press(1, 1);
    player.wait(0.2f);
    // The finger lifts over another tile: the pressed one stays closed, and none remains pressed.
    player.release(3, 3);
    EXPECT_EQ(board(), ".... .21.");
    EXPECT_EQ(pressed(), 0);
}

TEST_F(TouchTest, ASlowTapIsATap)
{
    player.press(0, 0);
    player.wait(0.15f);
    player.release(0, 0);
    EXPECT_EQ(board(), ".... 121.");
}

TEST_F(TouchTest, WhileTheBandIsHeldTapsPlaceFlags)
{
    player.press(band(), 0);
    EXPECT_TRUE(player.grid->isFlagPressed());
    player.tap(0, 1, 1);
    player.tap(2, 1, 1);
    EXPECT_EQ(board(), "P.P. .21.");
    engine::InputFeed::release(0, band());
    // The raw release only goes into InputFeed; the grid needs a few frames to notice it.
    player.wait(0.1f);
    EXPECT_FALSE(player.grid->isFlagPressed());
    player.tap(0, 0, 1);
    EXPECT_EQ(board(), "P.P. 121.");
}

TEST_F(TouchTest, ATapThatBeganInFlagModeNeverOpensATile)
{
    player.press(band(), 0);
    // What counts is the mode at the moment the finger came down. (0,1) is a mine, so treating the
    // late release as an ordinary tap would cost a strike.
    player.press(0, 1, 1);
    engine::InputFeed::release(0, band()); // the thumb on the band lifts first
    player.wait(0.1f);
    player.release(0, 1, 1);
    EXPECT_EQ(board(), "P... .21.");
    EXPECT_EQ(player.session->bombsHit, 0);
}

TEST_F(TouchTest, WithAMouseTheRightButtonHoldsTheBand)
{
    player.press(band(), engine::secondPointerId);
    player.tap(0, 1);
    EXPECT_EQ(board(), "P... .21.");
    // The mouse is still over (0,1). If this release counted as a right click of its own, it would
    // remove the flag just set.
    player.release(band(), engine::secondPointerId);
    EXPECT_EQ(board(), "P... .21.") << "a click takes flags back, but this was none";

    engine::registerScene("elsewhere", [](engine::Scene&) {});
    engine::loadScene("elsewhere");
    player.wait(0.1f);
    EXPECT_EQ(engine::Input::secondPointer(), std::nullopt) << "it would press what lies there in other scenes";
}

TEST_F(TouchTest, ARightClickFlagsWhatIsUnderTheMouse)
{
    // Presses the right button over one column, lets go over another in the same row and returns
    // the board. The check inside makes sure that no click leaves the flag mode on.
    const auto rightClick = [this](int col, int row, int colOfRelease, float duration) {
        player.move(col, row);
        player.press(band(), engine::secondPointerId);
        player.wait(duration);
        player.move(colOfRelease, row);
        player.release(band(), engine::secondPointerId);
        EXPECT_FALSE(player.grid->isFlagPressed());
        return board();
    };
    EXPECT_EQ(rightClick(0, 1, 0, 0), "P... .21.");
    EXPECT_EQ(rightClick(2, 1, 2, 1), "P.P. .21.") << "however long it takes";
    EXPECT_EQ(rightClick(0, 1, 0, 0), "..P. .21.") << "and takes the flag back";
    // One column of drift still flags the tile where the button went down; two columns, as in the
    // next case, cancel the click.
    EXPECT_EQ(rightClick(0, 1, 1, 0), "P.P. .21.") << "the mouse was already on its way";
    EXPECT_EQ(rightClick(1, 1, 3, 1), "P.P. .21.") << "thought better of it";
    EXPECT_EQ(rightClick(1, 0, 1, 0), "P.P. .21.") << "a number takes no flag";
}

TEST_F(TouchTest, WithTheLeftButtonAloneAClickOnTheBandIsEnough)
{
    // A click on the band with no tile tapped meanwhile latches the mode. The two taps on (1,1)
    // then set a flag and take it away again.
    player.tap(band());
    player.tap(0, 1);
    player.tap(1, 1);
    player.tap(1, 1);
    EXPECT_EQ(board(), "P... .21.");
    GlobalContext::Invoke<RequestEndGameSignal>();
    player.wait(1);
    GlobalContext::Invoke<ResumeGameSignal>();
    player.wait(1);
    player.tap(2, 1);
    EXPECT_EQ(board(), "P.P. .21.") << "the menu changes nothing";
    player.tap({0, 0}); // beside board and band
    // An open number still works in flag mode: the 2 has its two flags, so (0,0) and (1,1) open as
    // 1 and 2.
    player.tap(1, 0);
    EXPECT_EQ(board(), "P2P. 121.");
    EXPECT_TRUE(player.grid->isFlagPressed());
    player.tap(band());
    player.tap(3, 1);
    EXPECT_EQ(board(), "P2P1 121.");

    player.tap(band());
    player.controller->confirmEndGame(2);
    EXPECT_FALSE(player.grid->isFlagPressed()) << "the next round begins without";
}

TEST_F(TouchTest, ANumberOpensTheRestWhenItsMinesAreFlagged)
{
    // Of the five neighbours of (1,0), (2,0) is open already, which leaves (0,0), (0,1), (1,1) and
    // (2,1).
    player.press(1, 0);
    EXPECT_EQ(pressed(), 5) << "itself and four hidden neighbours";
    player.release(1, 0);
    EXPECT_EQ(board(), ".... .21.") << "flags are missing";
    EXPECT_EQ(pressed(), 0);

    player.hold(0, 1);
    player.hold(2, 1);
    player.press(1, 0);
    player.move(5, 5);
    EXPECT_EQ(pressed(), 0);
    const Sound refused = player.grid->audioModel->chordFailed;
    // Silenced first, so that isPlaying() below shows that the sound was started anew.
    refused->stop();
    player.wait(0.1f);
    player.move(5, 4);
    EXPECT_TRUE(refused->isPlaying()) << "as long as the finger moves beside it";
    player.release(5, 5);
    EXPECT_EQ(board(), "P.P. .21.") << "the finger has left the number";

    player.tap(1, 0);
    EXPECT_EQ(board(), "P2P. 121.");
    EXPECT_EQ(player.session->bombsHit, 0);
}

TEST_F(TouchTest, ANumberMayHaveARingOfItsOwn)
{
    engine::SceneObject& object = addBox(player.grid->object(), "Ring", {});
    auto& ring = object.add<ChordProgressView>();
    ring.barImage = object.add<engine::Image>();
    ring.fillDelaySeconds = 0.2f;
    ring.fillDurationSeconds = 0.4f;
    player.grid->chordProgressView = ring;
    player.press(1, 0);
    // Looked up after the press and below ringParent, which is where the grid shows it.
    const auto& shown = *player.grid->ringParent->object().getBelow<ChordProgressView>();
    EXPECT_FALSE(shown.IsProgressing());
    player.wait(0.4f);
    // 0.4 s after the press, less the delay of 0.2 s, the fill has run for 0.2 of its 0.4 s, hence
    // one half. The tolerance covers the length of a frame.
    EXPECT_NEAR(shown.barImage->fillAmount, 0.5f, 0.1f);
    player.wait(1);
    EXPECT_EQ(shown.barImage->fillAmount, 1);
    player.release(1, 0);
    EXPECT_FALSE(shown.object().isActive());
    EXPECT_EQ(board(), ".... .21.") << "it only shows";
}

TEST_F(TouchTest, AWrongFlagCostsAStrike)
{
    // This flag is wrong, but two flags are enough for the 2: the tap opens (0,0) and also the
    // unflagged mine at (0,1).
    player.hold(1, 1);
    player.hold(2, 1);
    player.tap(1, 0);
    EXPECT_EQ(board(), "*PP. 121.");
    EXPECT_EQ(player.session->bombsHit, 1);
    player.press(1, 0); // nothing is hidden around it any more
    EXPECT_EQ(pressed(), 1);
    player.release(1, 0);
    EXPECT_EQ(board(), "*PP. 121.");
}

// Two thumbs: what one of them does never falls to the other's tile.
TEST_F(TouchTest, EachFingerActsForItself)
{
    // Pointer 0 holds the mine at (0,1) while pointer 1 taps (0,0). The tap opens its own tile
    // alone, and the hold goes on until it has its flag.
    player.press(0, 1, 0);
    player.press(0, 0, 1);
    EXPECT_EQ(pressed(), 2);
    player.release(0, 0, 1);
    EXPECT_EQ(board(), ".... 121.");
    EXPECT_EQ(pressed(), 1);
    player.wait(0.5f);
    player.release(0, 1, 0);
    EXPECT_EQ(board(), "P... 121.");
    EXPECT_EQ(pressed(), 0);
}

TEST_F(TouchTest, ATileThatOpensUnderOneThumbLeavesTheOtherItsFlag)
{
    player.press(0, 0, 0);
    // The tile opens by itself under pointer 0. Lifting that finger later must not cancel the hold
    // that pointer 1 has begun on (0,1).
    player.tile(0, 0).Reveal(EnumRevealedBy::Game);
    player.wait(0.6f);
    player.press(0, 1, 1);
    player.release(0, 0, 0);
    player.wait(0.6f);
    player.release(0, 1, 1);
    EXPECT_EQ(board(), "P... 121.");
}

TEST_F(TouchTest, LeavingTheGameLetsGoOfEverything)
{
    player.press(band(), 0);
    player.press(1, 1, 1);
    // After the pause the grid has dropped both fingers. The releases that arrive later find
    // nothing to finish, so (1,1) gets no flag although its finger stayed down long enough for
    // one.
    engine::setAppPaused(true);
    engine::addRealTime(10);
    engine::setAppPaused(false);
    EXPECT_FALSE(player.grid->isFlagPressed());
    EXPECT_EQ(pressed(), 0);
    player.wait(1);
    player.release(1, 1, 1);
    engine::InputFeed::release(0, band());
    player.wait(0.1f);
    EXPECT_EQ(board(), ".... .21.");
}

// People tap twice. The menu's button lies over the menu and closes it, too; "Keep playing" is gone at once, and a mine
// may lie below it.
TEST_F(TouchTest, TheSecondOfTwoQuickTapsDoesNothing)
{
    const auto openTiles = [this] {
        int count = 0;
        for (int row = 0; row < CellSet::rows; row++)
            for (int col = 0; col < CellSet::cols; col++) count += !player.tile(col, row).IsHidden();
        return count;
    };
    const auto tap = [&](const engine::Button& button) {
        // Button positions count from the middle of the screen, pointers from its corner, hence
        // the half screen.
        const engine::Vec2 place = engine::Vec2(button.transform().position()) + engine::Screen::size() / 2.f;
        player.press(place);
        engine::InputFeed::release(engine::mousePointer, place);
        player.wait(0.1f);
    };
    const auto& menu = *player.controller->endGameDialog;
    const auto& menuButton = engine::findObject("Hud/icon-pause")->need<engine::Button>();
    const auto& keepPlaying = *menu.object().getBelow<engine::Button>(true);
    tap(menuButton);
    tap(menuButton);
    EXPECT_TRUE(menu.shown);
    player.wait(0.5f);
    tap(menuButton);
    EXPECT_FALSE(menu.shown);
    player.wait(0.5f);

    tap(menuButton);
    player.wait(0.5f);
    const int before = openTiles();
    // The first tap closes the menu; the second lands on the board at the same place and must open
    // nothing.
    tap(keepPlaying);
    EXPECT_FALSE(menu.shown);
    tap(keepPlaying);
    EXPECT_EQ(openTiles(), before);
    player.wait(0.2f);
    // After a short wait the same tap does open a tile. This proves that a hidden one lay there,
    // so the check before was not passed by an empty spot.
    tap(keepPlaying);
    EXPECT_GT(openTiles(), before);
}

// Signals come in an order that the round relies on.
TEST_F(TouchTest, AFlagGoesBeforeItsTileOpens)
{
    player.hold(1, 1);
    const auto left = [&] { return std::stoi(player.controller->sweeperTimerView->bombsCountLabel->text); };
    const int before = left();
    // No frame runs between this call and the checks, so the label has to change within Reveal
    // itself.
    player.tile(1, 1).Reveal(EnumRevealedBy::Player);
    EXPECT_EQ(left(), before + 1);
    EXPECT_EQ(board(), ".2.. .21.");
}

} // namespace
