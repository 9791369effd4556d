/*
 * Plays through the lobby and the result screen as people would, with taps, typed text and the
 * back button, and reads what the labels say. The fixture registers both scenes and launches the
 * tournament, with Player writing down what the game is told. Tests then work through the screens
 * or go straight to MatchDesk, which holds the names, code and rules that both screens show. Time
 * passes only in frames(), so a test must let enough of them go by before it taps or looks.
 */
#include "core/titles/AppModel.hpp"
#include "engine/play/State.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/ui/Input.hpp"
#include "shell/MatchLobby.hpp"
#include "shell/MatchResult.hpp"
#include "shell/Wording.hpp"
#include "tests/sdk/Fixture.hpp"

using engine::InputFeed;
using engine::Vec2;
using sdk::MatchDesk;
using sdk::Tournament;

namespace {

struct Player : Tournament::MatchDelegate {
    std::vector<std::string> heard;
    void OnMatchWillBegin(const Tournament::Match& match) override
    {
        // Cash is asked first, so a match that has both cash and entry points is heard as "cash".
        heard.push_back(match.IsCash.value() ? "cash" : match.EntryPoints ? "points" : "free");
    }
    void OnTourneyWillExit() override { heard.push_back("exit"); }
};

class MatchScreensTest : public SdkTest {
protected:
    Player player;
    MatchDesk& desk() { return MatchDesk::instance(); }

    void SetUp() override
    {
        SdkTest::SetUp();
        // Both scenes must be known before launch() opens the lobby.
        engine::registerScene(MatchDesk::lobbyScene, buildMatchLobby);
        engine::registerScene(MatchDesk::resultScene, buildMatchResult);
        AppModel::setActiveConfig(AppModel::GameConfig::Halvek);
        Tournament::launch(&player);
        frames(30); // until all have popped in
    }
    // From the middle of the screen.
    void tap(float x, float y)
    {
        const Vec2 at = engine::Screen::size() / 2.f + Vec2(x, y);
        InputFeed::press(engine::mousePointer, at);
        // Press and release come without a frame between them, so a tap has to work even if it is
        // over before the next frame.
        InputFeed::release(engine::mousePointer, at);
        frames(4);
    }
    void type(const char* text)
    {
        InputFeed::type(text);
        frames(2);
    }
    void back()
    {
        InputFeed::pressBack();
        frames(2);
    }
    static bool shows(const std::string& text)
    {
        for (const auto& root : engine::rootObjects())
            for (const auto* label : root->allBelow<engine::Label>())
                if (label->text == text) return true;
        return false;
    }
    void play(const char* name, int score)
    {
        // The name is set before the match begins, so that the score is counted for this player.
        desk().setPlayerName(name);
        desk().begin();
        Tournament::reportScore(score);
        frames(120);
    }
};

TEST_F(MatchScreensTest, WhatIsTappedAndTypedIsPlayed)
{
    EXPECT_TRUE(shows("Player"));
    tap(0, 185);
    type("mira");
    tap(118, 40);   // cash
    tap(-8, -67);   // one minute
    tap(-80, -157); // the code
    // The x is left out and the digits are grouped by three. Of "177" only two digits still fit,
    // which makes 482917.
    type("48x29");
    EXPECT_TRUE(shows("482 9"));
    type("177"); // one too many
    EXPECT_TRUE(shows("482 917"));
    tap(0, -286);
    EXPECT_TRUE(shows("3"));
    tap(-118, 40); // covered by now
    // The countdown starts at "3"; after 180 frames it is over and the match has begun.
    frames(60 * 3);
    EXPECT_THAT(player.heard, testing::ElementsAre("cash"));
    EXPECT_EQ(desk().playerName(), "mira");
    EXPECT_EQ(desk().code(), 482917u);
    EXPECT_EQ(Tournament::matchRules()["RoundTime"], "60");
}

TEST_F(MatchScreensTest, BackFirstEndsTypingThenLeaves)
{
    // Typing hides the old code, but leaving the field empty must bring it back. That first press
    // of back may not close the lobby as well.
    const std::string code = desk().codeText();
    tap(-80, -157);
    EXPECT_FALSE(shows(code));
    back();
    EXPECT_TRUE(shows(code)) << "nothing was typed";
    EXPECT_TRUE(player.heard.empty());
    back();
    EXPECT_THAT(player.heard, testing::ElementsAre("exit"));
}

TEST_F(MatchScreensTest, ShowsAMatchThatAScriptHasSetAndAddsNoRules)
{
    // The seed becomes the code, filled up with zeros. No length of round was named, so none is
    // marked, and starting from the lobby must not add one to the rules.
    desk().prepare("seed=7 cash=0.6 TileRank=2");
    frames(20);
    EXPECT_TRUE(shows("000 007"));
    EXPECT_FALSE(engine::findObject("RoundTime/Chip")->isActive());
    tap(0, -286);
    frames(60 * 3);
    EXPECT_THAT(Tournament::matchRules(), testing::ElementsAre(testing::Pair("TileRank", "2")));
}

TEST_F(MatchScreensTest, AHalfTypedCodeCounts)
{
    tap(-80, -157);
    type("1234");
    // Starting ends the typing too: four digits are filled up to six from the left.
    tap(0, -286);
    EXPECT_EQ(desk().codeText(), "001 234");
}

TEST_F(MatchScreensTest, TheResultTellsHowItWent)
{
    desk().prepare("seed=7 RoundTime=77"); // which no house player knows
    play("Ben", 1048);
    EXPECT_TRUE(shows("Score sent") && shows("1,048") && shows("..."));
    play("Mira", 1284);
    // 1,284 less 1,048 is 236. Those who come later are measured against the best score so far, so
    // Ada with 1,283 is 1 point behind Mira, not ahead of Ben.
    EXPECT_TRUE(shows("You win!") && shows("1,284") && shows("1,048") && shows("236 points ahead"));
    play("Ada", 1283);
    EXPECT_TRUE(shows("So close!") && shows("1 point behind"));
    play("Zoë", 1284);
    EXPECT_TRUE(shows("A draw!"));

    tap(90, 115 - 333.5f); // the next player sits down
    // The second tap lands after the screen has changed and must not set off something in the
    // lobby.
    tap(90, 115 - 333.5f); // and has clicked twice
    EXPECT_TRUE(shows("Same boards. Mira has 1,284. Beat that!"));
    frames(30);
    type("Tom");
    tap(42, -88);
    // Kept to prove that the guest plays the same boards: the code may not change when the match
    // starts.
    const auto code = desk().code();
    frames(60 * 3);
    EXPECT_TRUE(Tournament::isMatchInProgress());
    EXPECT_EQ(desk().playerName(), "Tom");
    EXPECT_EQ(desk().code(), code);
    Tournament::reportScore(0);
    frames(120);
    EXPECT_TRUE(shows("Nice try!")) << "that wasn't close";
    tap(-110, 115 - 333.5f);
    EXPECT_EQ(player.heard.back(), "exit");
    Tournament::launch(&player);
    EXPECT_EQ(desk().playerName(), "Zoë") << "Tom was a guest";
}

// It is the owner's, who pays for it, also where the guest taps.
TEST_F(MatchScreensTest, ANewMatchAfterAGuestTellsWhoseTurnItIs)
{
    play("Ben", 1048);
    desk().handOver("Mira");
    desk().begin();
    // The first round ends with the guest's score, so the new match names Ben as the one to play.
    // In the second Ben himself has played, and only the rival is shown.
    for (const bool isGuest : {true, false}) {
        Tournament::reportScore(1284);
        frames(120);
        tap(0, 47 - 333.5f); // a new match
        const std::string rival = "Your rival: " + nameOf(*desk().rival());
        EXPECT_TRUE(shows(isGuest ? "Ben's turn\n" + rival : rival));
        // The countdown has to run out, as the next round reports a score for the match that
        // starts here.
        frames(60 * 3);
    }
}

TEST_F(MatchScreensTest, TheLobbyTellsWhatLeavingAMatchHasCost)
{
    desk().entry.points = 50;
    desk().begin();
    const std::string sentence = "You left your last match, which cost 50 points.";
    // Launching while a match is still open counts as leaving it. The lobby tells so once, and the
    // second launch must be silent.
    for (const bool isFirst : {true, false}) {
        Tournament::launch(&player);
        frames(2);
        EXPECT_EQ(shows(sentence), isFirst);
    }
}

// Across a tablet there is less room beside each other than on a phone.
TEST_F(MatchScreensTest, EveryButtonIsWithinReachAcrossATablet)
{
    AppModel::setActiveConfig(AppModel::GameConfig::Golf);
    engine::Screen::fixSize({500, 375});
    const auto expectAllInside = [] {
        const engine::Rect screen{0, 0, 500, 375};
        for (const auto& root : engine::rootObjects())
            for (const engine::Button* button : root->allBelow<engine::Button>()) {
                const engine::Rect at = engine::screenRect(button->object());
                // With both opposite corners inside, the whole button is. The path in the message
                // tells which one sticks out.
                EXPECT_TRUE(screen.contains(at.min()) && screen.contains(at.max())) << engine::pathOf(button->object());
            }
    };
    Tournament::launch(&player);
    frames(60);
    expectAllInside();
    play("Ben", 1048);
    expectAllInside();
}

TEST_F(MatchScreensTest, ASecondTapOnTheWayToTheLobbyChoosesNothing)
{
    Tournament::launch(&player);
    // The lobby opens anew here, and after 10 frames it isn't ready. The three taps take 12 more
    // frames and must leave the rules alone; 20 frames later the same kind of tap works.
    frames(10);
    const Tournament::Rules rules = desk().rules;
    for (const float x : {-8.f, 60.f, 130.f}) tap(x, -67); // the length of the round
    EXPECT_EQ(desk().rules, rules);
    frames(20);
    tap(60, -67);
    EXPECT_NE(desk().rules, rules);
}

// Who was about to send the score, or to tap twice, starts and copies nothing.
TEST_F(MatchScreensTest, ALateTapStartsNoMatch)
{
    desk().begin();
    Tournament::reportScore(5);
    // Eighteen taps of 4 frames each, 72 frames in all, on three buttons that must not react yet.
    // After a quiet pause the last tap shows that the button does work.
    for (int i = 0; i < 6; i++) {
        tap(0, -154);          // the code
        tap(90, 115 - 333.5f); // the next player
        tap(0, 47 - 333.5f);   // a new match
    }
    EXPECT_FALSE(shows("Copied: send it to a friend."));
    EXPECT_FALSE(shows("YOUR NAME"));
    EXPECT_FALSE(Tournament::isMatchInProgress());
    EXPECT_FALSE(shows("3"));
    frames(60);
    tap(0, 47 - 333.5f);
    EXPECT_TRUE(shows("3"));
}

TEST_F(MatchScreensTest, WhoTriesAgainReadsThatOnlyTheFirstTryCounts)
{
    play("Mira", 1284);
    const std::string code = desk().codeText();
    Tournament::launch(&player);
    frames(30);
    tap(-80, -157);
    // The code is typed as it is shown, with the space in the middle.
    type(code.c_str());
    back();
    EXPECT_TRUE(shows("It sets Round to 1:00.\nOnly your first try counts: 1,284."));
    tap(0, 185);
    // This changes the name, so the code no longer belongs to someone who has played it, and the
    // hint turns into a challenge.
    type(" B");
    tap(0, -286);
    EXPECT_TRUE(shows("It sets Round to 1:00.\nMira has 1,284. Beat that!")) << "another player";
    EXPECT_TRUE(shows("Mira has 1,284. Beat that!"));
}

TEST_F(MatchScreensTest, AFriendsWholeMessageIsACode)
{
    play("Ben", 1048);
    const std::string message = invitation(), sent = desk().sentCode();
    Tournament::launch(&player);
    desk().setPlayerName("Mira");
    frames(30);
    tap(-80, -157);
    type(message.c_str());
    EXPECT_TRUE(shows(sent));
    back();
    // The first 7 characters are the six digits and their space; what follows them in the sent
    // code carries the friend's name and score.
    EXPECT_TRUE(shows(sent.substr(0, 7)) && shows("It sets Round to 1:00.\nBen has 1,048. Beat that!"));

    tap(-80, -157);
    // The fixture has chosen another game, so this message is refused and the code from before
    // stays.
    type("Can you beat me in Golf? Choose \"Play match\" and type this code: 482 917 Ben 2205");
    EXPECT_TRUE(shows("This code is for Golf."));
    back();
    EXPECT_TRUE(shows(sent.substr(0, 7))) << "nothing was typed";
}

} // namespace
