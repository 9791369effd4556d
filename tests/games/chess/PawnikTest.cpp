/*
 * Plays a chess game in which a king walks a path over a board of six by six, and checks what his
 * steps pay, how runs, undo and the clock cut across each other, and what the hud shows. The
 * fixture holds a scripted player with a fixed seed and the session of his game. A test opens the
 * way with clear(), plays, lets time pass and then reads session, grid and hud; since moves take
 * time, many checks depend on how long it waited. The last two tests need no fixture: one deals
 * sixty boards, the other scores on a bare session.
 */
#include "engine/draw/Graphics.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "games/chess/pawnik/ChessTimerView.hpp"
#include "games/chess/pawnik/PathRibbon.hpp"
#include "games/chess/pawnik/PawnikCallouts.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/chess/ChessPlayer.hpp"
#include <gmock/gmock.h>
#include <set>

using namespace Pawnik;

namespace {

class PawnikTest : public testing::Test {
protected:
    void SetUp() override { player.awaitTurn(); }
    // Lets a run of so many squares lie open before the king.
    void clear(int squares)
    {
        // Men are shifted through the grid and not through player.play(), so the session doesn't
        // count these moves, and tests rely on that. The wait lets one man land before the next
        // empty square is looked for.
        for (int i = 1; i <= squares; i++) {
            const GridPosition cell = player.grid->path()[std::size_t(player.grid->kingsPathIndex + i)];
            const engine::Ref<ChessPiece> piece = player.grid->GetChessPieceAt(cell);
            if (!piece) continue;
            player.grid->start(player.grid->MoveToGridPos(piece, emptyCellOffPath(), 0, {}));
            player.wait(0.1f);
        }
    }
    GridPosition emptyCellOffPath() const
    {
        for (int i = 0; i < 36; i++) {
            const GridPosition cell{i % 6, i / 6};
            const auto& path = player.grid->path();
            // A square off the path gives path.size(), 21, which lies beyond the three squares
            // ahead as long as the king's index is below 18.
            const auto at = std::ranges::find(path, cell) - path.begin();
            const bool isAhead = at > player.grid->kingsPathIndex && at <= player.grid->kingsPathIndex + 3;
            if (player.grid->IsCellEmpty(cell.col, cell.row) && !isAhead) return cell;
        }
        throw std::runtime_error("no square is empty");
    }
    GridPosition cellAhead(int steps) const
    {
        return player.grid->path()[std::size_t(player.grid->kingsPathIndex + steps)];
    }

    // Must stand before session: members are built in this order, and session is looked up from
    // the game this player sets up.
    WalkPlayer player{4};
    PawnikGameSession& session = *GameSession::ActiveGame<PawnikGameSession>();
};

TEST_F(PawnikTest, EachStepOfARunPaysInFullAndNobodyElseMovesMeanwhile)
{
    clear(2);
    const GridPosition king = cellAhead(0), target = cellAhead(2);
    player.play({king, target});
    // By now the first of two steps has been paid and the second is still to come, so the tap at
    // {5, 5} must select nobody.
    player.wait(0.1f);
    EXPECT_EQ(session.score, 800);
    EXPECT_TRUE(player.grid->isBusy());
    const std::string board = player.grid->text();
    player.tap({5, 5});
    EXPECT_FALSE(player.grid->selectedPiece);
    player.awaitTurn();
    EXPECT_EQ(session.score, 1600);
    EXPECT_EQ(player.grid->kingsPathIndex, 2);
    EXPECT_EQ(session.totalMoves, 0) << "only other steps count";
}

TEST_F(PawnikTest, TheKingKeepsToHisPath)
{
    std::vector<GridPosition> steps;
    const auto can = [&](int ahead) {
        const ChessPiece* king = player.grid->GetChessPieceAt(cellAhead(0));
        return player.grid->CanMoveToCell(king, cellAhead(ahead), steps);
    };
    EXPECT_FALSE(can(1)) << "somebody stands there";
    clear(2);
    EXPECT_TRUE(can(1));
    EXPECT_TRUE(can(2));
    // The vector is shared by all calls of can(), yet holds two squares and not three after can(1)
    // and can(2): each route starts anew.
    EXPECT_EQ(steps.size(), 2u);
    EXPECT_FALSE(can(3)) << "three at once only reach the star";
    player.play({cellAhead(0), cellAhead(1)});
    player.awaitTurn();
    EXPECT_TRUE(can(-1));
}

TEST_F(PawnikTest, TheGoldenPathEndsWhereTheKingStands)
{
    const auto goldenStones = [&] {
        const PathRibbon& ribbon = *player.grid->ribbon;
        // The king's own square is golden too, so the count is his index plus one: 2 after a step,
        // 1 back home, 2 once the way home is undone.
        return std::ranges::count(ribbon.stones, ribbon.filledColor, [](const auto& stone) { return stone->color; });
    };
    clear(1);
    const GridPosition home = cellAhead(0), next = cellAhead(1);
    player.play({home, next});
    player.awaitTurn();
    EXPECT_EQ(goldenStones(), 2);
    player.play({next, home});
    player.awaitTurn();
    EXPECT_EQ(goldenStones(), 1);
    player.controller->UndoLastMove();
    player.awaitTurn();
    EXPECT_EQ(goldenStones(), 2);
}

TEST_F(PawnikTest, AStepBackAndForthPaysNothing)
{
    clear(1);
    const GridPosition home = cellAhead(0), next = cellAhead(1);
    // Only the first step reaches new ground. The other two leave the score alone but count as
    // moves since the last paid step, which is why the next new square pays 300, the rate for two
    // moves between, and not 800.
    const std::pair<Move, float> moves[] = {{{home, next}, 800}, {{next, home}, 800}, {{home, next}, 800}};
    for (const auto& [move, score] : moves) {
        player.play(move);
        player.awaitTurn();
        EXPECT_EQ(session.score, score);
    }
    EXPECT_EQ(session.movesSinceLastKingMove, 2);
    clear(1);
    player.play({next, cellAhead(1)});
    player.awaitTurn();
    EXPECT_EQ(session.score, 800 + 300);
}

TEST_F(PawnikTest, UndoGivesTheMoveBack)
{
    const std::string before = player.grid->text();
    const std::vector<Move> moves =
        player.allMoves([](const ChessPiece& piece) { return piece.Team() == ChessTeamEnum::Computer; });
    player.play(moves.front());
    player.awaitTurn();
    EXPECT_NE(player.grid->text(), before);
    player.controller->UndoLastMove();
    player.controller->UndoLastMove(); // while the first is under way
    player.awaitTurn();
    EXPECT_EQ(player.grid->text(), before);
    EXPECT_EQ(session.movesSinceLastKingMove, 0);
    // Undo takes the move off the count that sets the king's next pay, but not off the total.
    EXPECT_EQ(session.totalMoves, 1);
}

TEST_F(PawnikTest, CheersComeOneAfterTheOther)
{
    auto& hud = static_cast<ChessTimerView&>(*player.controller->timerView);
    EXPECT_EQ(hud.SetScoreForKingMove(800, {}, 0), 0);
    EXPECT_NEAR(hud.SetScoreForKingMove(1600, {}, 0), 1, 0.001f);
    player.wait(0.5f);
    // The result is how long a cheer has to wait. Two cheers of a second each fill 2 seconds, and
    // 0.5 have passed, which leaves 1.5. The true score is 2100 at once, whatever is still
    // waiting.
    EXPECT_NEAR(hud.SetScoreForKingMove(2100, {}, 1), 1.5f, 0.06f);
    EXPECT_EQ(hud.trueScore(), 2100);
}

// On the upper rows a cheer stands below the king.
TEST_F(PawnikTest, CheersLeaveTheMovesLeftInSight)
{
    auto& hud = static_cast<ChessTimerView&>(*player.controller->timerView);
    const engine::Vec3 figures = hud.movesValue->transform().position();
    for (const float below : {120.f, 400.f}) {
        hud.SetScoreForKingMove(hud.trueScore() + 800, figures - engine::Vec3(0, below, 0), 0);
        player.wait(1.4f);
        const auto* cheer = engine::findComponent<BackgammonStreakView>();
        ASSERT_TRUE(cheer);
        // Compares two booleans: 120 under the figures the cheer must stand lower than the king,
        // 400 under them it stands above him. The 200 merely tells the two cases apart.
        EXPECT_EQ(cheer->transform().position().y > figures.y - below, below > 200) << below;
        player.wait(2);
    }
}

// The callout hears the points of two steps together; the second one was perfect.
TEST_F(PawnikTest, CalloutsKnowTheirTextByThePoints)
{
    auto& cheer = *engine::findComponent<MoveCalloutView>();
    auto& sigh = *engine::findComponent<PenaltyCalloutView>();
    for (PawnikCallout* callout : {static_cast<PawnikCallout*>(&cheer), static_cast<PawnikCallout*>(&sigh)})
        callout->OnSessionInitializedSignal(GameSession::ActiveGame<PawnikGameSession>());
    // With a perfect second step, two steps pay 800 + 800, 500 + 800 or, at the least, 50 + 800.
    // The order matters: 800 leaves the text alone, so number 5 is still there from 850.
    const std::pair<int, std::size_t> cases[] = {{1600, 0}, {1300, 1}, {850, 5}, {800, 5}}; // the last one has no text
    for (const auto& [points, text] : cases) {
        cheer.OnShowMoveCalloutSignal(points);
        EXPECT_EQ(cheer.FlavorLabel->text, cheer.TextStrings[text]) << points;
    }
    sigh.OnShowPenaltyCalloutSignal(-50);
    EXPECT_EQ(sigh.FlavorLabel->text, sigh.TextStrings[0]) << "the table in force costs nothing";
}

TEST_F(PawnikTest, ARunThatTheClockOvertakesIsPaidToItsEnd)
{
    clear(2);
    // Set after clear(), whose waits can last 0.2 seconds. The run outlasts the 0.3 seconds given
    // here, and the summary may only come once the second step is paid.
    player.controller->timeNow = 0.3f;
    player.controller->timeBuffer = 0;
    player.play({cellAhead(0), cellAhead(2)});
    player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
    EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Time's Up");
    EXPECT_EQ(player.grid->kingsPathIndex, 2);
    EXPECT_EQ(session.score, 1600);
}

TEST_F(PawnikTest, TheQuestionWhetherToEndWaitsForARun)
{
    clear(2);
    player.play({cellAhead(0), cellAhead(2)});
    player.controller->requestEndGame();
    player.waitFor([&] { return player.controller->endGameDialog->shown; }, "the question");
    // Had the question come in the middle of the run, this would be the 800 of the first step
    // alone.
    EXPECT_EQ(player.controller->scoreIfEnded(), 1600);
}

TEST_F(PawnikTest, WhoPausesInsteadIsNotAskedWhetherToEnd)
{
    clear(2);
    player.play({cellAhead(0), cellAhead(2)});
    player.controller->requestEndGame();
    // The pause drops the question that is still waiting for the run; otherwise it would turn up
    // once the game goes on.
    player.controller->requestPauseGame();
    player.wait(1);
    player.controller->requestUnpauseGame();
    player.wait(1);
    EXPECT_FALSE(player.controller->endGameDialog->shown);
}

TEST_F(PawnikTest, AManWhoMovesBeforeHeIsAwakeWakes)
{
    player.play(
        player.allMoves([](const ChessPiece& piece) { return piece.Team() == ChessTeamEnum::Computer; }).back());
    player.wait(8);
    for (int i = 0; i < 36; i++) {
        const ChessPiece* piece = player.grid->GetChessPieceAt({i % 6, i / 6});
        EXPECT_TRUE(!piece || piece->canvasGroup->alpha == 1) << i;
    }
}

TEST(PawnikBoardTest, ThePathWindsFromTheLeftOverTwentySteps)
{
    for (std::uint32_t seed = 1; seed <= 60; seed++) {
        SCOPED_TRACE(seed);
        WalkPlayer player(seed);
        const auto& path = player.grid->path();
        ASSERT_EQ(path.size(), 21u);
        EXPECT_EQ(path.front().col, 0);
        std::set<std::pair<int, int>> seen;
        for (std::size_t i = 0; i < path.size(); i++) {
            EXPECT_TRUE(seen.emplace(path[i].col, path[i].row).second);
            // The first square is compared with itself, a distance of 0. Later ones may differ by
            // one in column and row, so diagonal steps are allowed.
            const GridPosition last = path[i ? i - 1 : 0];
            EXPECT_LE(std::max(std::abs(path[i].col - last.col), std::abs(path[i].row - last.row)), 1);
        }
        EXPECT_EQ(std::ranges::count(player.grid->text(), '.'), 2);
        const GridPosition goal = path.back();
        const auto isInner = [](int at) { return at == 1 || at == 4; };
        if (!isInner(goal.col) || !isInner(goal.row)) continue;
        // A corner has a single diagonal neighbour, the inner square beside it. For a goal at
        // column 1, row 4, the corner is column 0, row 5.
        const ChessPiece* corner = player.grid->GetChessPieceAt({goal.col == 1 ? 0 : 5, goal.row == 1 ? 0 : 5});
        EXPECT_NE(corner->Type(), ChessPieceEnum::Bishop) << "he could never leave";
    }
}

TEST(PawnikSessionTest, TheKingsStepsPayByTheMovesBetween)
{
    PawnikGameSession session;
    session.InitializeMoveTiers(0);
    const std::pair<int, float> steps[] = {{0, 800}, {1, 500}, {2, 300}, {3, 200}, {4, 100}, {5, 50}, {9, 50}};
    for (const auto& [moves, points] : steps) {
        session.resetScore();
        session.countMoves(moves);
        session.ScoreKingAdvanced();
        EXPECT_EQ(session.score, points) << moves;
        EXPECT_EQ(session.movesSinceLastKingMove, 0);
    }
    session.resetScore();
    session.ScoreTimeBonus(12.4f);
    session.ScoreMovesBonus(-5);
    // 12.4 seconds at 15 points make 186, so fractions of a second count, and -5 moves at 100 make
    // -500. The sum, -314, shows that a score may fall below zero.
    EXPECT_EQ(session.roundedScore(), 186 - 500);
}

} // namespace
