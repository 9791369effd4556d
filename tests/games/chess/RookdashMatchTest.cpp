/*
 * Plays turns of a chess duel against the computer and checks score, undo, clock, pause and mate.
 * The fixture waits for the player's turn; begin() then shuts out newcomers and lays a board given
 * as text. Its play() makes a move and waits out the answer, while player.play() leaves a test
 * room to cut in with an undo, a pause or the end of time. Two listeners write down the signals
 * they hear, in order. The session reference is used across new games within a test, so a new game
 * has to keep the same session object.
 */
#include "core/signals/SignalContextCommon.hpp"
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/scene/Screen.hpp"
#include "games/chess/rookdash/IndexedCalloutView.hpp"
#include "games/chess/rookdash/MovesBonusBarView.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/chess/ChessPlayer.hpp"
#include <gtest/gtest.h>

using namespace Rookdash;

namespace {

class PauseEar : public SignalListenerComponent {
public:
    // Declared before the listeners, so it is built before them and destroyed after them, and a
    // signal always finds it alive.
    std::string heard;
    void paused() { heard += 'P'; }
    void resumed() { heard += 'R'; }

private:
    ListenTo<PauseGameSignal, &PauseEar::paused> pause{this};
    ListenTo<ResumeGameSignal, &PauseEar::resumed> resume{this};
};

class MoveEar : public SignalListenerComponent {
public:
    std::string heard;
    void moved(const ChessCaptureMove& move)
    {
        // An entry is from, to and the captured type, closed by a space; the expected text
        // therefore ends in one.
        heard += nameOf(move.FromPosition) + nameOf(move.ToPosition) + " " + nameOf(move.CapturedPieceType) + " ";
    }

private:
    ListenTo<RookdashPieceMovedSignal, &MoveEar::moved> all{this};
};

class RookdashMatchTest : public testing::Test {
protected:
    void SetUp() override { player.awaitTurn(); }
    void begin(std::string_view board)
    {
        // A newcomer would make the board after an answer depend on chance, so tests that are
        // about newcomers do without begin().
        player.controller->opponent->maxSpawners = 0; // nobody comes in
        player.setBoard(board);
    }
    // A move, and the computer's answer.
    void play(std::string_view move)
    {
        player.play(move);
        player.awaitTurn();
    }
    std::string row(int number) const
    {
        const std::string board = player.grid->text();
        // The text starts with row 8 and gives each row eight characters and a separator, nine in
        // all: row 3 starts at 9 * (8 - 3) = 45.
        return board.substr(std::size_t(9 * (8 - number)), 8);
    }
    const std::string& title() const { return player.controller->scoreSummaryView->windowTitle->text; }

    DuelPlayer player{3};
    RookdashGameSession& session = *GameSession::ActiveGame<RookdashGameSession>();
};

TEST_F(RookdashMatchTest, AQuietMoveBreaksARunOfCaptures)
{
    begin("7k/p7/p7/p7/8/p7/8/R6K");
    // A pawn pays 25, and the second and third capture in a row add 100 and 200: 25, then 25 + 125
    // = 150, then 150 + 225 = 375. Two quiet moves break the run, so the last pawn adds a bare 25.
    const std::pair<const char*, float> moves[] = {{"a1a3", 25},  {"a3a5", 150}, {"a5a6", 375},
                                                   {"a6c6", 375}, {"c6c7", 375}, {"c7a7", 400}};
    for (const auto& [move, score] : moves) {
        play(move);
        EXPECT_EQ(session.score, score) << move;
    }
    EXPECT_EQ(session.totalMoves, 6);
}

TEST_F(RookdashMatchTest, MovesTellWhomTheyTook)
{
    auto& ear = engine::newObject("Ear").add<MoveEar>();
    begin("7k/8/8/1p6/N7/p7/1P6/7K");
    play("b2a3");
    // The computer has nothing to take after this, so it passes and leaves no entry.
    play("h1g1");
    EXPECT_EQ(ear.heard, "b2a3 Pawn b5a4 Knight h1g1 None ");
}

TEST_F(RookdashMatchTest, AMoveThatBaresTheKingIsTakenBackAndCostsTheTurn)
{
    begin("4r2k/8/8/8/8/8/4N3/R3K3"); // the rook is worth more than the knight
    play("a1b1");
    const std::string before = player.grid->text();
    player.play("e2c3");
    // An illegal move is shown for a moment before it is taken back. No other move may slip in
    // meanwhile, or the old board would not return.
    player.wait(0.1f);
    EXPECT_EQ(row(3), "..N.....");
    player.play("b1b8"); // not now
    player.waitFor([&] { return player.grid->text() == before; }, "the old board");
    EXPECT_EQ(session.currentTurnTeam, ChessTeamEnum::Computer);
    EXPECT_EQ(session.totalMoves, 1);
    player.awaitTurn();
    EXPECT_EQ(player.grid->text(), before);
    // The count chooses the multiplier, 4x up to nine moves. If this undo took a1b1 off it as
    // well, an illegal move and an undo would lower it time after time.
    player.controller->RequestUndoMove(); // of the computer's answer only
    player.wait(0.2f);
    EXPECT_EQ(session.totalMoves, 1) << "else a few illegal moves would win the highest multiplier";
}

// Who asked for the end a frame after his move kept what an illegal one had taken, and lost a mate.
TEST_F(RookdashMatchTest, AMoveIsJudgedBeforeTheRoundCanBeEnded)
{
    const auto moveAndAsk = [&](const char* board, const char* from, const char* to) {
        begin(board);
        player.tap(square(from));
        const engine::Vec2 target = player.onScreen(player.grid->GetWorldPosition(square(to)));
        // The back key goes down while the target is still held, so the request to end and the
        // move meet. The knight's capture opens the e-file to the rook and must lose its points
        // before the question appears; the mate ends the round itself, so no question may appear.
        player.press(target);
        player.step();
        engine::InputFeed::pressBack();
        player.release(target);
        player.wait(1);
    };
    moveAndAsk("4r2k/8/8/8/8/6q1/4N3/4K3", "e2", "g3");
    EXPECT_TRUE(player.controller->endGameDialog->shown);
    EXPECT_EQ(session.score, 0);
    player.controller->cancelEndGame();
    player.wait(1);
    moveAndAsk("7k/R7/8/8/8/8/1R6/K7", "b2", "b8");
    EXPECT_FALSE(player.controller->endGameDialog->shown);
    EXPECT_EQ(session.score, 2000);
}

TEST_F(RookdashMatchTest, AnIllegalMoveIsTakenBackThoughNothingElseCanBe)
{
    begin("4r2k/8/8/8/8/Q7/4N3/4K3");
    // The queen's check becomes the tenth move, so the undo requested during the answer may not
    // take it back. Reversing the illegal knight move afterwards must not depend on that limit.
    session.totalMoves = 9; // what was played in the first ten moves stays
    player.play("a3h3");
    player.wait(0.2f);
    player.controller->RequestUndoMove(); // while the computer gets out of check
    player.awaitTurn();
    player.wait(0.2f);
    const std::string before = player.grid->text();
    play("e2c3");
    EXPECT_EQ(player.grid->text(), before);
}

// The clock runs out while the move still stands, and while a new man hops.
TEST_F(RookdashMatchTest, TimeLeavesNothingHalfDone)
{
    const auto runOut = [&] {
        // With a hundredth of a second left and no reserve, the round ends within the wait. A
        // failing ASSERT leaves only this lambda, not the test.
        player.controller->timeNow = 0.01f;
        player.controller->timeBuffer = 0;
        player.wait(0.1f);
        ASSERT_FALSE(player.controller->isInputActive());
    };
    play("e2e4");
    // Listed before d2d4, so it holds the man who came in after e2e4 and wakes with the next move.
    // hopping() returns a position in this very list.
    const auto men = player.grid->GetChessPieces(ChessTeamEnum::Computer);
    const auto hopping = [&] { return std::ranges::find_if(men, [](auto* man) { return man->offset().y > 3; }); };
    player.play("d2d4");
    player.waitFor([&] { return hopping() != men.end(); }, "a man who wakes");
    runOut();
    EXPECT_EQ(hopping(), men.end());

    player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
    player.wait(6);
    player.controller->scoreSummaryView->newGame();
    player.wait(0.5f);
    player.awaitTurn();
    begin("4r2k/8/8/8/8/2p5/4N3/4K3");
    player.play("e2c3"); // bares the king
    player.wait(0.1f);
    // The pawn's 25 points are booked while the illegal move still stands; when time runs out,
    // they have to go together with the move.
    EXPECT_EQ(session.score, 25);
    runOut();
    EXPECT_EQ(session.score, 0);
}

TEST_F(RookdashMatchTest, ThePanelSaysWhatItCounts)
{
    const auto& panel = *engine::findComponent<MovesBonusBarView>();
    // The number is what is left of a band. 4x reaches to move 9, so 0 leaves 9 and 8 leaves 1; 2x
    // reaches to move 24, so 10 leaves 14.
    const std::pair<int, const char*> cases[] = {{0, "4.0x for 9 more moves"},
                                                 {8, "4.0x for 1 more move"},
                                                 {10, "2.0x for 14 more moves"},
                                                 {45, "1.0x for all that follow"}};
    for (const auto& [moves, text] : cases) {
        session.totalMoves = moves;
        // The count was written straight into the session, so the panel has to be told to read it
        // again.
        GlobalContext::Invoke<UpdateTurnIndicatorSignal>();
        player.wait(0.1f);
        EXPECT_EQ(panel.MultiplierLabel->text + " " + panel.MovesValueLabel->text + " " + panel.UnitLabel->text, text);
    }
}

TEST_F(RookdashMatchTest, UndoBringsBackChanceToo)
{
    const std::string before = player.grid->text();
    play("e2e4");
    const std::string after = player.grid->text();
    EXPECT_EQ(std::ranges::count(after, '.'), std::ranges::count(before, '.') - 1) << "a violet man has come in";
    player.controller->RequestUndoMove();
    player.wait(0.2f);
    EXPECT_EQ(player.grid->text(), before);
    EXPECT_EQ(session.totalMoves, 0);
    EXPECT_EQ(player.controller->opponent->maxSpawners, 1);
    // The same newcomer on the same square shows that undo has put the random sequence back, too:
    // undoing doesn't draw another one.
    play("e2e4");
    EXPECT_EQ(player.grid->text(), after);
}

// His rook gives check, and whoever wakes behind it does, too: the computer's way out is still to come.
TEST_F(RookdashMatchTest, UndoTakesBackWhatTheComputerMeantToAnswer)
{
    begin("4r2k/6p1/3r4/8/4R3/8/P7/4K3");
    // The rook on e8 sleeps through a2a3 and wakes after e4h4, which gives check along the h-file.
    player.controller->opponent->PutToSleep(*player.grid->GetChessPieceAt(square("e8")), 2);
    play("a2a3");
    play("e4h4");
    player.controller->RequestUndoMove();
    player.wait(0.2f);
    play("e1d1"); // bares the king, so it is the computer's turn
    // The rook from e8 stands on e4, where it took the rook that the undo had put back. A way out
    // planned against the check from h4 would have given another board.
    EXPECT_EQ(player.grid->text(), ".......k/......p./...r..../......../....r.../P......./......../....K...");
}

// Few moves multiply the score.
TEST_F(RookdashMatchTest, UndoTakesEachMoveThatIsGoneOffTheCount)
{
    begin("7k/p7/8/8/8/8/PPPPPPPP/7K");
    for (const char* move : {"b2b3", "c2c3", "d2d3"}) play(move);
    player.play("e2e3");
    player.waitFor([&] { return session.currentTurnTeam == ChessTeamEnum::Computer; }, "the computer");
    // During the computer's turn undo goes back two of the player's moves: e3 and d3 both vanish,
    // and the count falls from 4 to 2.
    player.controller->RequestUndoMove();
    player.awaitTurn();
    player.wait(0.2f);
    EXPECT_EQ(row(3), ".PP.....");
    EXPECT_EQ(session.totalMoves, 2);
}

TEST_F(RookdashMatchTest, UndoKeepsSleepersAsleepAndScoresAsTheyWere)
{
    play("e2e4"); // the computer brings somebody in, who wakes after the next move
    const std::string before = player.grid->text();
    const auto sleepers = [&] {
        int count = 0;
        for (const ChessPiece* piece : player.grid->GetChessPieces(ChessTeamEnum::Computer))
            count += player.controller->opponent->IsPieceSpawning(*piece);
        return count;
    };
    ASSERT_EQ(sleepers(), 1);
    // Written after the state to which the undo returns, so the score falls back to 0 and not to
    // 70.
    session.score = 70;
    play("d2d3");
    player.controller->RequestUndoMove();
    player.wait(0.2f);
    EXPECT_EQ(player.grid->text(), before);
    EXPECT_EQ(sleepers(), 1);
    EXPECT_EQ(session.score, 0) << "as it was when the move was made";
}

TEST_F(RookdashMatchTest, ATurnCanHaveTwoActions)
{
    player.controller->turnActionCount = 2;
    player.controller->startNewGame();
    player.wait(0.5f);
    const auto men = [&] { return player.grid->GetChessPieces(ChessTeamEnum::Computer).size(); };
    const std::size_t before = men();
    play("e2e4");
    EXPECT_EQ(session.currentTurnNumActions, 1);
    EXPECT_EQ(men(), before) << "still the player's turn";
    play("d2d4");
    EXPECT_EQ(session.currentTurnNumActions, 2);
    // The turn passes only after the second action, and then the computer brings in two men.
    EXPECT_EQ(men(), before + 2);
}

TEST_F(RookdashMatchTest, AMatchSaysHowTheComputerPlays)
{
    const RookdashOpponent& computer = *player.controller->opponent;
    // The cases build on each other, so their order matters: a spawnTime that is absent or no
    // number keeps the 3 of the first case, and spawners=0 from the second holds to the end.
    const struct {
        const char* rules;
        int sleep, sleepers;
        bool isConservative;
    } cases[] = {{"spawnTime=3 spawners=2 isConservative=False", 3, 2, false},
                 {"spawners=0", 3, 0, false}, // what a match doesn't say stays
                 {"spawnTime=soon isConservative=true", 3, 0, true},
                 {"spawnTime=0", 1, 0, true}}; // else nobody would ever wake
    for (const auto& each : cases) {
        SCOPED_TRACE(each.rules);
        sdk::MatchDesk::instance().prepare(each.rules);
        sdk::MatchDesk::instance().begin();
        player.controller->startNewGame();
        EXPECT_EQ(computer.numTurnActionsToSpawn, each.sleep);
        EXPECT_EQ(computer.maxSpawners, each.sleepers);
        EXPECT_EQ(computer.isComputerConservative, each.isConservative);
    }
}

TEST_F(RookdashMatchTest, APawnOnTheLastRowBecomesAQueen)
{
    begin("8/P6k/8/8/8/8/7p/K7");
    play("a7a8");
    EXPECT_EQ(row(8), "Q.......");
    EXPECT_EQ(session.score, 50);
    EXPECT_EQ(row(2), ".......p") << "violet pawns never do";
}

TEST_F(RookdashMatchTest, MateEndsTheMatch)
{
    // A mate pays 2000, and taking the king on e2 adds 25. On the third board the computer's rook
    // answers a8a1, and the player's own pawns shut his king in. baseScore is free of the
    // multiplier, which stands at 4x after a single move.
    const struct {
        const char *board, *move, *title;
        float score;
    } cases[] = {
        {"6k1/5ppp/8/8/8/8/8/R6K", "a1a8", "Game Complete", 2000},
        {"8/8/8/8/8/8/4k3/4R2K", "e1e2", "Game Complete", 2025}, // kings can be taken, too
        {"r3k3/8/8/8/8/8/1P4PP/R6K", "b2b3", "Out of Moves", 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.board);
        begin(each.board);
        player.play(each.move);
        player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
        EXPECT_EQ(title(), each.title);
        EXPECT_EQ(session.baseScore, each.score);
        player.wait(6);
        player.controller->scoreSummaryView->newGame();
        player.wait(0.5f);
        player.awaitTurn();
    }
}

TEST_F(RookdashMatchTest, AMateInTheLastMomentCounts)
{
    begin("6k1/5ppp/8/8/8/8/8/R6K");
    // The rook is chosen while there is time, so that only the second tap falls into the last
    // hundredth of a second. The title shows whether the mate or the clock has won.
    player.tap(square("a1"));
    player.controller->timeBuffer = 0;
    player.controller->timeNow = 0.01f;
    player.tap(square("a8"));
    player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
    EXPECT_EQ(title(), "Game Complete");
    EXPECT_EQ(session.baseScore, 2000);
}

TEST_F(RookdashMatchTest, AMateCountsThoughTheProgramIsClosedBeforeItIsSeen)
{
    for (const auto& [board, move] :
         {std::pair("6k1/5ppp/8/8/8/8/8/R6K", "a1a8"), {"r3k3/8/8/8/8/8/1P4PP/R6K", "b2b3"}}) {
        begin(board);
        player.play(move);
        EXPECT_FALSE(player.isShowingSummary()) << board;
        // No time passes between this call and the check, so the result must be settled inside it.
        // On the second board the mate is the computer's answer, a8a1.
        TimedGameController::programEnds();
        EXPECT_TRUE(player.isShowingSummary()) << board;
        player.wait(6);
        player.controller->scoreSummaryView->newGame();
        player.wait(0.5f);
        player.awaitTurn();
    }
}

TEST_F(RookdashMatchTest, AfterTheMateNothingPausesOrResumes)
{
    begin("6k1/5ppp/8/8/8/8/8/R6K");
    player.play("a1a8");
    player.waitFor([&] { return !player.controller->isInputActive(); }, "the mate");
    const float time = player.controller->getTimeNow();
    // A request that got through would open a dialog, or switch input and clock on again while the
    // match is ending; the checks below rule out each of these.
    GlobalContext::Invoke<RequestEndGameSignal>();
    engine::setAppPaused(true);
    engine::setAppPaused(false);
    GlobalContext::Invoke<ResumeGameSignal>();
    player.wait(0.5f);
    EXPECT_FALSE(player.controller->isInputActive());
    EXPECT_FALSE(player.controller->endGameDialog->shown);
    EXPECT_FALSE(player.controller->pauseGameDialog->shown);
    EXPECT_EQ(player.controller->getTimeNow(), time);
}

TEST_F(RookdashMatchTest, TheComputerWaitsWhileTheRoundIsPaused)
{
    player.play("e2e4");
    player.wait(0.2f);
    player.controller->requestPauseGame();
    // If the computer's thinking time ran on during the pause, its answer would fall into the next
    // five seconds and change this board.
    const std::string board = player.grid->text();
    player.wait(5);
    EXPECT_EQ(player.grid->text(), board);
    player.controller->requestUnpauseGame();
    player.awaitTurn();
    EXPECT_NE(player.grid->text(), board);
}

TEST_F(RookdashMatchTest, PauseAndResumeAreToldToWhoeverListens)
{
    auto& ear = engine::newObject("Ear").add<PauseEar>();
    player.wait(0.1f);
    player.controller->requestPauseGame();
    // A second request during a pause raises no second signal, hence the single P.
    player.controller->requestPauseGame();
    player.wait(0.5f);
    EXPECT_EQ(ear.heard, "P");
    player.controller->requestUnpauseGame();
    player.wait(0.5f);
    EXPECT_EQ(ear.heard, "PR");
    engine::setAppPaused(true);
    engine::setAppPaused(false);
    // Leaving the app pauses the round, but coming back doesn't resume it, so only a P is added.
    EXPECT_EQ(ear.heard, "PRP");
    GlobalContext::Invoke<ResumeGameSignal>(); // whoever raises it
    player.wait(0.5f);
    EXPECT_TRUE(player.controller->isInputActive());
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_TRUE(player.controller->pauseGameDialog->shown);
}

// The dialog still takes taps while it fades.
TEST_F(RookdashMatchTest, TheClockWaitsUntilTheDialogHasGone)
{
    player.wait(3); // the clock runs
    player.controller->requestPauseGame();
    player.wait(0.5f);
    const float time = player.controller->getTimeNow();
    player.controller->requestUnpauseGame();
    player.wait(0.1f);
    EXPECT_EQ(player.controller->getTimeNow(), time);
    // Now 0.4 seconds after the request, the clock runs down again; after 0.1 it still stood.
    player.wait(0.3f);
    EXPECT_LT(player.controller->getTimeNow(), time);
}

TEST_F(RookdashMatchTest, CalloutsStayOnTheScreen)
{
    auto& callout = *engine::findComponent<IndexedCalloutView>();
    GlobalContext::Invoke<ShowIndexedCalloutSignal>(7, 150.9f,
                                                    player.grid->GetWorldPosition({7, 3}) + engine::Vec3(90, 0, 0));
    player.wait(0.8f);
    // The world's origin is the middle of the screen, so the right edge lies at half the width.
    // The callout was asked for 90 beyond the last column and has to be moved in.
    EXPECT_LE(callout.rect().worldRect().xMax(), engine::Screen::width() / 2 + 0.01f);
    EXPECT_EQ(callout.FlavorLabel->text, "Unstoppable!") << "the last one for all that follow";
    // Fractions are cut off, not rounded: 150.9 becomes 150.
    EXPECT_EQ(callout.PointsLabel->text, "+150");
    GlobalContext::Invoke<ShowIndexedCalloutSignal>(0, 100.f, player.grid->GetWorldPosition({3, 7}));
    player.wait(0.8f);
    EXPECT_LT(callout.rect().worldRect().yMax(), player.grid->GetWorldPosition({3, 7}).y)
        << "over it stands whose turn";
}

TEST_F(RookdashMatchTest, ADragEndsWhereItMay)
{
    begin("7k/8/8/8/8/8/4P3/K7");
    const auto at = [&](const char* cell) {
        return engine::Camera::worldToScreen(player.grid->GetWorldPosition(square(cell)), engine::Camera::main());
    };
    const auto drag = [&](const char* from, const char* to) {
        engine::InputFeed::press(engine::mousePointer, at(from));
        engine::step(0.05f);
        engine::InputFeed::move(engine::mousePointer, at(to));
        engine::step(0.05f);
        engine::InputFeed::release(engine::mousePointer, at(to));
        player.wait(0.3f);
    };
    drag("e2", "e5"); // too far
    EXPECT_EQ(row(2), "....P...");
    drag("e2", "e4");
    EXPECT_EQ(row(4), "....P...");
    // The refused drag to e5 cost neither the turn nor a move, so only e2e4 counts.
    EXPECT_EQ(session.totalMoves, 1);
    player.awaitTurn();
    player.tap(square("a1"));
    // A press on a man who is already chosen must be able to start a drag, although a mere second
    // tap lets go of him, as the end of the test shows.
    drag("a1", "b1"); // whom a tap has chosen
    EXPECT_EQ(row(1), ".K......");
    player.awaitTurn();
    player.tap(square("b1"));
    EXPECT_TRUE(player.grid->selectedPiece);
    player.tap(square("b1"));
    EXPECT_FALSE(player.grid->selectedPiece);
}

} // namespace
