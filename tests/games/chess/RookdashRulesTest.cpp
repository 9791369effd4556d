#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "tests/games/chess/ChessPlayer.hpp"
#include <gmock/gmock.h>
#include <set>

using namespace Rookdash;
using enum ChessTeamEnum;

namespace {

class RookdashRulesTest : public testing::Test {
protected:
    void set(std::string_view board) { player.setBoard(board); }
    std::string targets(const char* from)
    {
        std::string all;
        ChessPiece& piece = *player.grid->GetChessPieceAt(square(from));
        for (const ChessMove& move : player.grid->GetValidMoves(piece, false))
            all += (all.empty() ? "" : " ") + nameOf(move.ToPosition);
        return all;
    }
    ChessPiece& at(const char* cell) { return *player.grid->GetChessPieceAt(square(cell)); }

    DuelPlayer player{1};
    RookdashOpponent& judge = *player.controller->opponent;
};

TEST_F(RookdashRulesTest, MenMoveAsInChess)
{
    const struct {
        const char *board, *from, *to;
    } cases[] = {
        {"8/8/8/8/8/8/4P3/8", "e2", "e3 e4"},
        {"8/8/8/8/8/4P3/8/8", "e3", "e4"},                // no longer on its first row
        {"8/8/8/8/4p3/8/4P3/8", "e2", "e3"},              // the second square is taken
        {"8/8/8/8/8/4p3/4P3/8", "e2", ""},                // nobody jumps
        {"8/8/8/8/8/3p1P2/4P3/8", "e2", "d3 e3 e4"},      // strikes aslant, but not his own
        {"8/4p3/8/8/8/8/8/8", "e7", "e5 e6"},             // violet ones go down
        {"4p3/8/8/8/8/8/8/8", "e8", "e7"},                // and have one first row only
        {"8/8/8/8/8/8/1PPP4/1PNP4", "c1", "a2 e2 b3 d3"}, // knights do jump
        {"8/8/8/8/1p3p2/8/3B4/8", "d2", "c1 e1 c3 e3 b4 f4"},
        {"8/8/8/8/3p4/8/P2R2P1/8", "d2", "d1 b2 c2 e2 f2 d3 d4"},
        {"8/8/8/8/8/ppp5/pQP5/PpP5", "b2", "b1 a2 a3 b3 c3"},
        {"8/8/8/8/8/8/PP6/Kn6", "a1", "b1"}, // whether he is safe there is not asked here
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.board);
        set(each.board);
        EXPECT_EQ(targets(each.from), each.to);
    }
}

TEST_F(RookdashRulesTest, KingsGetOutOfCheckByCaptureThenBlockThenMove)
{
    const struct {
        const char *board, *means, *way; // of the violet king; no means: he stands well or is mated
        CheckState state;
    } cases[] = {
        {"4k3/8/8/8/8/8/8/R3K3", "", "", CheckState::NoCheck},
        {"4k3/8/8/8/8/8/4R3/4K3", "Move", "e8d7", CheckState::Check},
        {"4k3/3n4/8/8/8/8/4R3/4K3", "Block", "d7e5", CheckState::Check},
        {"4k3/3n4/8/8/b7/8/4R3/3K4", "Block", "d7e5", CheckState::Check},
        {"4k3/3n4/8/8/1b6/8/4R3/4K3", "Block", "d7e5", CheckState::Check}, // knights before bishops
        {"4k3/3q4/8/8/1b6/8/4R3/4K3", "Block", "b4e7", CheckState::Check}, // and bishops before queens
        {"4k3/8/3N4/8/8/8/8/r3K3", "Move", "e8d7", CheckState::Check},     // nobody blocks a knight
        {"4k3/3pRp2/8/8/8/8/8/4K3", "Capture", "e8e7", CheckState::Check}, // the king himself
        {"4k3/3pRp2/8/8/4R3/8/8/4K3", "Move", "e8d8", CheckState::Check},  // but not into another check
        {"4k3/8/3N4/8/8/8/3bR3/4K3", "Move", "e8d7", CheckState::Check},   // two at once: only the king helps
        {"R5k1/5ppp/8/8/8/8/8/4K3", "", "", CheckState::CheckMate},
        {"R5k1/5ppp/8/8/8/8/8/b3K3", "", "", CheckState::CheckMate},
        {"r5k1/5ppp/8/8/8/8/8/R3K3", "", "", CheckState::NoCheck},
        {"8/8/8/8/8/8/8/4K3", "", "", CheckState::CheckMate}, // he was taken
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.board);
        set(each.board);
        const Standing standing = judge.GetStanding(Computer);
        EXPECT_EQ(standing.state, each.state);
        EXPECT_STREQ(standing.means, each.means);
        const auto& way = standing.wayOut;
        EXPECT_EQ(way ? nameOf(way->FromPosition) + nameOf(way->ToPosition) : "", each.way);
    }
}

TEST_F(RookdashRulesTest, TheComputerTakesTheBestTrade)
{
    const struct {
        const char *board, *calm, *bold; // what it takes when it is conservative, and when it isn't
    } cases[] = {
        {"4k3/8/8/8/4q3/3P4/8/K7", "", "e4d3"},        // a bold queen takes a pawn who threatens her ...
        {"4k3/8/8/8/4q3/3P4/2P5/K7", "", ""},          // ... if nobody stands by him
        {"4k3/8/8/3r4/8/3P4/8/4K3", "", ""},           // and leaves a harmless one alone
        {"4k3/8/8/1p1p4/2R5/8/8/4K3", "b5c4", "b5c4"}, // equal trades: whoever stands further left
        {"4k3/8/2n5/3p4/4N3/8/8/4K3", "d5e4", "d5e4"}, {"4k3/8/3n4/1p6/2Q5/8/8/4K3", "b5c4", "b5c4"}, // the cheaper man
        {"4k3/4p3/3P4/8/8/8/8/4RK2", "", ""}, // he would bare his king
        {"4k3/8/8/8/8/8/3q4/3K4", "d2d1", "d2d1"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.board);
        set(each.board);
        for (const bool isCalm : {true, false}) {
            judge.isComputerConservative = isCalm;
            const auto best = judge.TryGetCaptureMove(false);
            EXPECT_EQ(best ? nameOf(best->FromPosition) + nameOf(best->ToPosition) : "",
                      isCalm ? each.calm : each.bold);
        }
    }
}

TEST_F(RookdashRulesTest, SleepingMenOnlyStandInTheWay)
{
    set("4k3/8/8/1p6/2N5/8/8/4K3");
    judge.PutToSleep(at("b5"), 1);
    EXPECT_FALSE(judge.TryGetCaptureMove(false));
    EXPECT_TRUE(judge.TryGetCaptureMove(true)) << "he wakes before the computer's next action";
    set("4k3/8/8/4r3/8/8/8/4K3");
    EXPECT_EQ(judge.GetStanding(Player).state, CheckState::Check);
    judge.PutToSleep(at("e5"), 2);
    EXPECT_EQ(judge.GetStanding(Player).state, CheckState::NoCheck);
    EXPECT_FALSE(judge.TryGetCaptureMove(true));
}

TEST_F(RookdashRulesTest, NewMenStandOnTheLastRowsButNeverOnTheLastFreeSquare)
{
    ChessPieceEnum type;
    GridPosition cell;
    std::set<std::string> seen;
    for (int seed = 0; seed < 400; seed++) {
        player.grid->Reset();
        player.grid->SetupGrid(); // with everybody still to come
        set("8/8/8/8/8/8/8/8");
        RandomSequence::SetSeed(seed);
        player.grid->TryGetNextSpawn(type, cell);
        seen.insert(nameOf(cell));
    }
    EXPECT_EQ(seen.size(), 23u);
    EXPECT_FALSE(seen.contains("h8"));
    set("rrrrrrrr/rrrrrrrr/rrrrrr1r/8/8/8/8/8");
    player.grid->TryGetNextSpawn(type, cell);
    EXPECT_EQ(nameOf(cell), "g6");
    set("rrrrrrrr/rrrrrrrr/rrrrrrrr/8/8/8/8/8");
    EXPECT_FALSE(player.grid->TryGetNextSpawn(type, cell));
}

TEST(RookdashSessionTest, CapturesInARowPayMoreAndMore)
{
    RookdashGameSession session;
    int which = 0;
    float bonus = 0;
    EXPECT_FALSE(session.TryScoreCaptureChain(which, bonus));
    for (const int expected : {1, 2, 3}) {
        EXPECT_TRUE(session.TryScoreCaptureChain(which, bonus));
        EXPECT_EQ(which, expected);
        EXPECT_EQ(bonus, 100.f * float(expected));
    }
    session.BreakCaptureChain();
    EXPECT_FALSE(session.TryScoreCaptureChain(which, bonus));
    EXPECT_EQ(session.score, 600);
}

TEST(RookdashSessionTest, FewMovesMultiplyTheScore)
{
    RookdashGameSession session;
    const std::pair<int, float> bands[] = {{0, 4}, {9, 4}, {10, 2}, {24, 2}, {25, 1.5f}, {44, 1.5f}, {45, 1}, {300, 1}};
    for (const auto& [moves, multiplier] : bands) {
        session.totalMoves = moves;
        EXPECT_EQ(session.GetScoreMultiplier(), multiplier) << moves;
    }
    // Four captures, three of them in a row, a promotion, and a mate on move 30 with a minute left.
    session.score = 100 + 300 + 50 + 2000;
    session.totalMoves = 30;
    session.ScoreTimeBonus(60);
    session.ScoreMultiplierBonus();
    EXPECT_EQ(session.roundedScore(), 5475);
}

} // namespace
