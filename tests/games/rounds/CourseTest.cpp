// What every title owes its players: who is called away neither wins nor loses by it, and what was played counts.
#include "core/helpers/Formatter.hpp"
#include "engine/base/Random.hpp"
#include "engine/play/State.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "frame/round/RoundController.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "sdk/MatchDesk.hpp"
#include "sdk/StandIn.hpp"
#include "tests/Titles.hpp"
#include "tests/frame/MatchTesting.hpp"
#include <gmock/gmock.h>

using namespace engine;
using Title = AppModel::GameConfig;

// Each test runs once per title. begin() brings the chosen title to the point where input is open
// and sets round, which play(true), leave() and most tests then dereference, so it has to come
// first. Tests that compare several runs call begin() again for each of them.
class CourseTest : public MatchTest, public testing::WithParamInterface<Title> {
protected:
    // The same match each time, up to the moment when the player may move.
    void begin()
    {
        resetWorld();
        std::filesystem::remove_all(folder);
        // All three generators and hand start from fixed seeds at each begin(), since several
        // tests compare one run with another within the same test and would otherwise compare
        // different boards.
        for (Random* chance : {&Random::match(), &Random::local(), &Random::cosmetic()}) chance->setSeed(1);
        hand.setSeed(5);
        AppModel::setActiveConfig(GetParam());
        sdk::MatchDesk::instance().open(AppModel::AppTitle(GetParam()));
        load([](Scene& scene) { scene.add("Platform").add<VarnelTourneyDelegateCommon>(); });
        sdk::MatchDesk::instance().prepare("seed=7");
        MultiplayerModel::Launch();
        const auto mayMove = [] { return reportedValue("inputActive") == "true"; };
        // Up to twenty seconds are granted, one at a time. Instructions and opening cards are
        // cleared again after each second, because a card may only appear once the one before it
        // has gone.
        for (int second = 0; second < 20 && !mayMove(); second++) {
            wait(1);
            if (auto* help = findComponent<InstructionsView>()) help->hideInstructions();
            for (const char* opener : {"Start", "Got it"}) // of the cards before a round
                if (seen(opener)) tap(opener);
        }
        // A failed ASSERT leaves only begin(), not the test that called it. The callers therefore
        // wrap begin() in ASSERT_NO_FATAL_FAILURE, else they would go on with a round that was
        // never found.
        ASSERT_TRUE(mayMove());
        round = findComponent<TimedGameController>();
    }

    // Drags and taps at random on the board. After some of them, whatever moves then, the player may be called away.
    void play(bool isCalledAway, int moves = 40)
    {
        const auto somewhere = [this] {
            const float x = hand.range(0.1f, 0.9f), y = hand.range(0.3f, 0.7f);
            return Vec2(x, y) * Screen::size();
        };
        for (int move = 0; move < moves && !findComponent<ScoreSummaryView>(); move++) {
            // Both points are drawn before anything happens, and leave() draws nothing from hand.
            // A run with interruptions thus makes the same gestures as one without.
            const Vec2 from = somewhere(), to = somewhere();
            InputFeed::press(mousePointer, from);
            step(frame);
            // In about half of the gestures no move is fed, so the release arrives at a place the
            // pointer was never seen to travel to.
            if (hand.value() < 0.5f) InputFeed::move(mousePointer, to);
            wait(0.1f);
            InputFeed::release(mousePointer, to);
            wait(hand.range(0.f, 1.f));
            // Moves 3, 7, 11 and so on are followed by an interruption, which makes ten of them in
            // a full run of forty.
            if (move % 4 == 3 && isCalledAway) leave();
            // Only frames in which time advances are counted. Frames spent at a standstill after
            // an interruption don't shorten the thirty, so both kinds of run get the same amount
            // of play.
            for (int frames = 30; frames > 0; frames -= Time::delta() > 0) step(frame); // of play
        }
    }

    void leave() const
    {
        setAppPaused(true);
        if (round->allowTimePause) addRealTime(60); // else it is charged
        setAppPaused(false);
        // The cast gives null for a title without this kind of pause. Where the pause dialog did
        // come up, it has to be answered, or the moves that follow would fall on a halted round.
        if (auto* other = dynamic_cast<PausableGameController*>(round.get()); other && other->pauseGameDialog->shown) {
            wait(2);
            other->requestUnpauseGame();
        }
    }

    static void closeTwice()
    {
        // The end is announced twice because a second call must not report anything more: the
        // tests expect a single score or a single abort afterwards.
        for (int i = 0; i < 2; i++) TimedGameController::programEnds();
        sdk::recordRest();
    }
    std::ptrdiff_t timesLeft() const
    {
        return std::ranges::count_if(linesOf("tournament.jsonl"),
                                     [](const auto& line) { return line["call"] == "abort"; });
    }

    static constexpr float frame = 1 / 60.f;
    Random hand{5};
    Ref<TimedGameController> round;
};

TEST_P(CourseTest, WhoIsCalledAwayComesBackToTheSameMoment)
{
    // Indexed by the bool of the run: 0 holds the undisturbed one, 1 the one with interruptions.
    std::map<std::string, std::string> told[2];
    for (const bool isCalledAway : {false, true}) {
        ASSERT_NO_FATAL_FAILURE(begin());
        play(isCalledAway);
        for (const std::string& name : reportedNames())
            if (name != "GameTimerView.shownScore") // counts on behind a dialog
                told[isCalledAway][name] = reportedValue(name).value_or("");
    }
    // A name missing from the second run reads as an empty string here and so fails against any
    // value that isn't empty. Names reported only in the second run are not compared.
    for (const auto& [name, value] : told[false]) EXPECT_EQ(told[true][name], value) << name;
}

// All goes on as if nobody had heard the release.
TEST_P(CourseTest, WhatIsHeldWhenTheFocusIsLostMakesNoMove)
{
    constexpr int presses = 60;
    std::map<std::string, std::string> told[2];
    for (const bool isDeaf : {false, true}) {
        ASSERT_NO_FATAL_FAILURE(begin());
        const auto somewhere = [this] { return Vec2(hand.value(), hand.value()) * Screen::size(); };
        for (int i = 0; i < presses; i++) {
            InputFeed::press(mousePointer, somewhere());
            step(frame);
            InputFeed::move(mousePointer, somewhere());
            wait(0.2f);
            // Read before the pause, so that the test reopens input only where the round itself
            // had it open. Otherwise inputStart() would let the deaf run move at a time when the
            // other couldn't.
            const bool isHeard = round->isInputActive();
            // Input is closed before letGo(), so this run can't react to the release. The run that
            // does hear it must end with the same reported values.
            if (isDeaf) round->inputPause(true);
            InputFeed::letGo();
            step(frame);
            if (isDeaf && isHeard) round->inputStart();
            wait(0.5f);
        }
        for (const std::string& name : reportedNames()) told[isDeaf][name] = reportedValue(name).value_or("");
    }
    for (const auto& [name, value] : told[false]) EXPECT_EQ(told[true][name], value) << name;
}

TEST_P(CourseTest, WhoClosesTheProgramAfterTheLastMomentKeepsTheScore)
{
    constexpr float untilTheSummary = 100;
    std::vector<int> shown;
    // The run that waits for the summary has to come first, since it fills shown, against which
    // the runs closed after 0, 0.7 and 1.6 seconds are measured.
    for (const float closesAfter : {untilTheSummary, 0.f, 0.7f, 1.6f}) {
        ASSERT_NO_FATAL_FAILURE(begin());
        play(false);
        // Forty moves may not end the round, so its time is set to zero and timeout() is called
        // directly. A round that already shows its summary is left alone.
        if (!findComponent<ScoreSummaryView>()) round->timeNow = 0, round->timeout();
        for (float time = 0; time < closesAfter && !findComponent<ScoreSummaryView>(); time += frame) step(frame);
        closeTwice();
        if (closesAfter == untilTheSummary) shown = reportedScores();
        EXPECT_EQ(reportedScores(), shown) << closesAfter;
        EXPECT_EQ(timesLeft(), 0) << closesAfter;
    }
    // Without this, runs that all report no score would agree with each other and pass.
    EXPECT_EQ(shown.size(), 1u);
}

// Nothing has been played and input is open, so closing counts as leaving: no score, and one abort
// although the program ends twice.
TEST_P(CourseTest, WhoClosesTheProgramWhileHeMayMoveHasLeft)
{
    ASSERT_NO_FATAL_FAILURE(begin());
    closeTwice();
    EXPECT_TRUE(reportedScores().empty());
    EXPECT_EQ(timesLeft(), 1);
}

// People tap while a scene loads, and switch to another window.
TEST_P(CourseTest, NothingReachesARoundBeforeItHasStarted)
{
    AppModel::setActiveConfig(GetParam());
    const auto tapAtOnce = [](Vec2 place) {
        InputFeed::press(mousePointer, place * Screen::size());
        step(frame);
        InputFeed::release(mousePointer, place * Screen::size());
        step(frame);
    };
    EXPECT_EQ(exceptionsIn([&] {
                  for (int place = 0; place < 20; place++) {
                      // The scene is loaded afresh for each place, so each tap comes one frame
                      // after loading. begin() isn't used, as it would wait until the round is
                      // open.
                      loadScene(AppModel::GameScene(GetParam()));
                      step(frame);
                      if (place == 0) {
                          setAppPaused(true);
                          setAppPaused(false);
                      }
                      // The twenty places are the centres of a grid of four columns and five rows.
                      // Place 6 is column 2, row 1, which gives (0.625, 0.3) of the screen.
                      tapAtOnce({(0.5f + float(place % 4)) / 4, (0.5f + float(place / 4)) / 5});
                  }
              }),
              0);
}

TEST_P(CourseTest, TheBackKeyClosesWhatLiesOnTopElseAsksToEndTheRound)
{
    if (GetParam() == Title::Morrin) GTEST_SKIP() << "which has no use for it";
    ASSERT_NO_FATAL_FAILURE(begin());
    auto& common = dynamic_cast<RoundController&>(*round);
    const auto press = [] {
        InputFeed::pressBack();
        wait(0.5f);
    };
    // The audio panel is opened over the pause dialog. The first press may close only the panel,
    // and the second closes the dialog and gives input back.
    common.requestPauseGame();
    common.audioPanel->show();
    wait(0.5f);
    press();
    EXPECT_FALSE(common.audioPanel->isOpen());
    EXPECT_TRUE(common.pauseGameDialog->shown);
    press();
    EXPECT_FALSE(common.pauseGameDialog->shown);
    EXPECT_TRUE(common.isInputActive());

    common.viewHelp(true);
    wait(0.5f);
    press();
    EXPECT_FALSE(common.helpView->isVisible());
    EXPECT_TRUE(common.isInputActive());
    // With nothing left open, the same key asks about ending the round, and one more press takes
    // the question back.
    press();
    EXPECT_TRUE(common.endGameDialog->shown);
    press();
    EXPECT_FALSE(common.endGameDialog->shown);
    EXPECT_TRUE(common.isInputActive());
}

// Also while a shot of Bubble or a combo of Merge Game is still to score.
TEST_P(CourseTest, TheQuestionBeforeTheEndTellsWhatCounts)
{
    for (const std::uint32_t seed : {14, 87}) {
        ASSERT_NO_FATAL_FAILURE(begin());
        // Comes after begin(), which sets the seed of hand to 5 and would undo it.
        hand.setSeed(seed);
        play(false, 10);
        auto& common = dynamic_cast<RoundController&>(*round);
        common.requestEndGame();
        wait(1);
        std::string told; // some name no figure
        for (const Label* text : common.endGameDialog->object().allBelow<Label>())
            if (text->text.starts_with("Your score of")) told = text->text;
        common.confirmEndGame(2);
        for (float time = 0; time < 10 && !findComponent<ScoreSummaryView>(); time += frame) step(frame);
        closeTwice();
        ASSERT_EQ(reportedScores().size(), 1u);
        // Where no label has the sentence, told stays empty and only the number of reported scores
        // is checked.
        if (!told.empty()) {
            EXPECT_EQ(told, "Your score of " + Formatter::commaSep(reportedScores()[0]) + " will count.");
        }
    }
}

TEST_P(CourseTest, TheMusicPausesWithTheGame)
{
    if (GetParam() == Title::Sweeper) GTEST_SKIP() << "nothing stands still behind its menu";
    using Round = RoundController;
    const auto isOneOf = [](std::initializer_list<Title> titles) { return std::ranges::count(titles, GetParam()) > 0; };
    const bool playsOnInPause = isOneOf({Title::Marble, Title::Morrin}); // their music is the scene's
    const bool playsOnAtEnd =
        !isOneOf({Title::MatchGame, Title::MergeGame, Title::Oddwick, Title::Rookdash, Title::Pawnik});
    ASSERT_NO_FATAL_FAILURE(begin());
    auto& common = dynamic_cast<Round&>(*round);
    const auto isMusicOn = [] { return *AudioModel::activeMusic && (*AudioModel::activeMusic)->isPlaying(); };
    // Each row holds a question, its answer and whether the music plays on meanwhile, with the two
    // methods as member pointers. The check at the top of the second pass also shows that the
    // first answer brought the music back; the one after the loop does so for the last.
    for (const auto& [ask, answer, playsOn] :
         {std::tuple(&Round::requestPauseGame, &Round::requestUnpauseGame, playsOnInPause),
          std::tuple(&Round::requestEndGame, &Round::cancelEndGame, playsOnAtEnd)}) {
        EXPECT_TRUE(isMusicOn());
        (common.*ask)();
        wait(1);
        EXPECT_EQ(isMusicOn(), playsOn);
        (common.*answer)();
        wait(1);
    }
    EXPECT_TRUE(isMusicOn());
}

INSTANTIATE_TEST_SUITE_P(Titles, CourseTest, testing::ValuesIn(allTitles()),
                         [](const auto& info) { return AppModel::name(info.param); });
