// Plays the chess titles, with taps on squares.
#pragma once
#include "games/chess/pawnik/PawnikGameController.hpp"
#include "games/chess/pawnik/PawnikGameGrid.hpp"
#include "games/chess/rookdash/RookdashGameController.hpp"
#include "games/chess/rookdash/RookdashGameGrid.hpp"
#include "tests/games/TitlePlayer.hpp"
#include <deque>
#include <map>

struct Move {
    GridPosition from, to;
    bool operator==(const Move&) const = default;
};

// As in chess: the player's corner is a1.
inline GridPosition square(std::string_view name) { return {name[0] - 'a', name[1] - '1'}; }
// The reverse of square: column 4, row 1 gives "e2".
inline std::string nameOf(GridPosition cell) { return {char('a' + cell.col), char('1' + cell.row)}; }

// What both titles share: finding the running controller and grid, tapping squares and listing
// moves. The derived players add how a move is chosen and when the next one may be made.
template <class Controller, class Grid> class ChessPlayer : public TitlePlayer {
public:
    ChessPlayer(const std::string& scene, std::uint32_t seed)
        : TitlePlayer(scene, seed, 0.05f, {.settings = {{"FTUE_seen_rookdash", 1}, {"FTUE_seen_pawnik", 1}}})
    {
        join();
        step();
    }
    ChessPlayer() : TitlePlayer(0.05f) { join(); } // sits down at the game that is running

    void tap(GridPosition cell) { TitlePlayer::tap(onScreen(grid->GetWorldPosition(cell))); }
    // square reads just the first two letters, so the whole text serves for the start and the rest
    // for the goal.
    void play(std::string_view move) { play(Move{square(move), square(move.substr(2))}); } // "e2e4"
    // Writes the move down whether or not the game accepted it.
    void play(Move move)
    {
        tap(move.from);
        tap(move.to);
        played.push_back(move);
    }
    // Tries each piece that isMine accepts against every cell and lets the grid decide. Nothing is
    // moved, and steps is only there because the grid wants somewhere to put the way.
    std::vector<Move> allMoves(const std::function<bool(const ChessPiece&)>& isMine) const
    {
        std::vector<Move> moves;
        std::vector<GridPosition> steps;
        for (int i = 0; i < grid->cols * grid->rows; i++) {
            const GridPosition from{i % grid->cols, i / grid->cols};
            const ChessPiece* const piece = grid->GetChessPieceAt(from);
            if (!piece || !isMine(*piece)) continue;
            for (int j = 0; j < grid->cols * grid->rows; j++) {
                const GridPosition to{j % grid->cols, j / grid->cols};
                if (static_cast<const ChessGameGrid&>(*grid).CanMoveToCell(piece, to, steps))
                    moves.push_back({from, to});
            }
        }
        return moves;
    }

    void join()
    {
        controller = engine::findComponent<Controller>();
        grid = engine::findComponent<Grid>();
    }

    engine::Ref<Controller> controller;
    engine::Ref<Grid> grid;
    std::vector<Move> played;
};

// Mates if it can, strikes where it costs nothing, and otherwise gives check or moves by chance.
class DuelPlayer : public ChessPlayer<Rookdash::RookdashGameController, Rookdash::RookdashGameGrid> {
public:
    DuelPlayer() = default;
    explicit DuelPlayer(std::uint32_t seed) : ChessPlayer("RookdashGame", seed) {}

    // Row by row from the top, as in "k7/8/8/..."; missing rows are empty.
    void setBoard(std::string_view board)
    {
        // The old men and those still announced by the opponent go first, so that only the men in
        // the text are on the board.
        grid->Reset();
        controller->opponent->RemoveAllSpawningStates();
        GridPosition cell{0, 7};
        for (const char letter : board) {
            // The place in this list gives both kind and team: 'n' is at 7, so 7 % 6 = 1 is its
            // kind and 7 / 6 = 1 its team. Letters that aren't in it are skipped.
            constexpr std::string_view men = "PNBRQKpnbrqk";
            if (letter == '/')
                cell = {0, cell.row - 1};
            else if (std::isdigit(letter))
                cell.col += letter - '0';
            else if (const auto man = men.find(letter); man != men.npos)
                grid->AddChessPieceToBoard({cell.col++, cell.row}, ChessPieceEnum(man % 6), ChessTeamEnum(man / 6));
        }
    }
    // Waits for the end of the round as well as for the turn, or the last move would leave it
    // waiting for good. False ends playRound.
    bool awaitTurn()
    {
        waitFor([this] { return isShowingSummary() || controller->awaitsMove(); }, "the player's turn");
        return !isShowingSummary();
    }
    // Values a move by trying it on the real grid. A mate is worth 1000 and a move that leaves the
    // own king in check -1000. Others count ten for each point won or lost, so the 8 for a check
    // only decides between equal trades.
    int worth(Move move)
    {
        using enum ChessTeamEnum;
        ChessPiece& piece = *grid->GetChessPieceAt(move.from);
        const ChessPiece* const target = grid->GetChessPieceAt(move.to);
        // Has to be read before the trial, which puts the moving piece on this cell.
        const int gain = target ? target->Value : 0;
        const Rookdash::RookdashGameGrid::Trial trial(*grid, piece, move.to);
        const Rookdash::RookdashOpponent& judge = *controller->opponent;
        if (judge.GetStanding(Player).state != Rookdash::CheckState::NoCheck) return -1000;
        const Rookdash::Standing king = judge.GetStanding(Computer);
        if (king.state == Rookdash::CheckState::CheckMate) return 1000;
        // Asked while the trial stands, so the piece is judged on its new cell. A piece of value 3
        // that takes one of value 1 and can be taken itself gives 10 * (1 - 3) = -20.
        const int loss = grid->IsAttacked(move.to, Computer) ? piece.Value : 0;
        return 10 * (gain - loss) + (king.state == Rookdash::CheckState::Check ? 8 : 0);
    }
    void playMove() { play(bestMove()); }
    Move bestMove()
    {
        return bestBy([this](Move move) { return worth(move); });
    }
    // Gathers all moves that share the highest value and lets the dice choose, so that a seed
    // repeats its game. A better move empties the list before it is added.
    Move bestBy(const std::function<int(Move)>& valueOf)
    {
        std::vector<Move> best;
        // Below the -1000 of the worst move, so that even a move into check is found if there is
        // no other.
        int most = -2000;
        for (const Move move :
             allMoves([](const ChessPiece& piece) { return piece.Team() == ChessTeamEnum::Player; })) {
            const int value = valueOf(move);
            if (value > most) best.clear();
            if (value >= most) best.push_back(move), most = value;
        }
        if (best.empty()) throw std::runtime_error("nobody can move");
        return best[std::size_t(dice.range(0, int(best.size())))];
    }
    void playRound()
    {
        while (awaitTurn()) playMove();
    }
};

// Looks for the fewest moves that clear the king's next square, and walks him on.
class WalkPlayer : public ChessPlayer<Pawnik::PawnikGameController, Pawnik::PawnikGameGrid> {
public:
    WalkPlayer() = default;
    explicit WalkPlayer(std::uint32_t seed) : ChessPlayer("PawnikGame", seed) {}

    bool awaitTurn()
    {
        waitFor([this] { return isShowingSummary() || (controller->isInputActive() && !grid->isBusy()); }, "play");
        return !isShowingSummary();
    }
    void playRound()
    {
        while (awaitTurn()) playMove();
    }
    void playMove() { play(nextMove()); }
    // Walks the king if he stands at his farthest point and the way to the target is free.
    // Otherwise it gives the first move of the shortest plan that gets there, and plans anew on
    // the next turn.
    Move nextMove()
    {
        const int king = grid->kingsPathIndex;
        // The king may have stepped back to make room, so the farthest index is kept and the goal
        // doesn't move back with him.
        reached = std::max(reached, king);
        // pathLength is itself the index of the last cell. With reached at 3 and a runLength of 2
        // the target is 5, unless the path ends sooner.
        const int target = std::min(reached + runLength, grid->pathLength);
        std::vector<GridPosition> steps;
        if (king == reached && grid->CanMoveToCell(grid->GetChessPieceAt(cellAt(king)), cellAt(target), steps))
            return {cellAt(king), cellAt(target)};
        return firstOfFewest(target);
    }

    int runLength = 1; // that he clears before he walks

    // Some boards need the king to go far back, which takes more looking ahead than he has the patience for.
    struct TooHard : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

private:
    GridPosition cellAt(int index) const { return grid->path()[std::size_t(index)]; }
    // The number of a cell on the board of six by six, row by row: column 2, row 3 is 20. The
    // texts in the search use the same order.
    int squareAt(int index) const { return cellAt(index).col + 6 * cellAt(index).row; }

    // Boards as texts. Men only move into empty squares, so few moves are possible at any time. The king may have to
    // make room for a while.
    Move firstOfFewest(int target) const
    {
        std::string start(36, '.');
        for (int i = 0; i < 36; i++)
            if (const ChessPiece* piece = grid->GetChessPieceAt({i % 6, i / 6}))
                start[std::size_t(i)] = letterOf(*piece);
        // Keeps for each board the first move of the way to it, and also tells which boards have
        // been seen.
        std::map<std::string, Move> first{{start, {}}};
        std::deque<std::string> open{start};
        // Each board weighs on memory and time, so the search stops at 50000 of them and throws
        // TooHard.
        while (!open.empty() && first.size() < 50000) {
            const std::string board = open.front();
            open.pop_front();
            for (int to = 0; to < 36; to++) {
                if (board[std::size_t(to)] != '.') continue;
                for (int from = 0; from < 36; from++) {
                    if (board[std::size_t(from)] == 'K' ? !isKingsStep(from, to) : !canMove(board, from, to)) continue;
                    std::string next = board;
                    // The goal is known to be empty, so swapping moves the man and leaves an empty
                    // square behind him.
                    std::swap(next[std::size_t(from)], next[std::size_t(to)]);
                    // From the start the move is its own beginning. Later boards take over the one
                    // that led to the board they come from, since only that one is played.
                    const Move move = board == start ? Move{{from % 6, from / 6}, {to % 6, to / 6}} : first[board];
                    // A known board was reached in as few moves or fewer, so its entry stays.
                    if (!first.emplace(next, move).second) continue;
                    if (isOpen(next, target)) return move;
                    open.push_back(next);
                }
            }
        }
        throw TooHard("the way is too long");
    }
    // The king must be back on his farthest cell with the squares up to the target empty. The last
    // cell of the path isn't asked about.
    bool isOpen(const std::string& board, int target) const
    {
        if (board[std::size_t(squareAt(reached))] != 'K') return false;
        for (int i = reached + 1; i <= target; i++)
            if (i < grid->pathLength && board[std::size_t(squareAt(i))] != '.') return false;
        return true;
    }
    // The king is held to his path: he goes one cell forwards or backwards on it, even where
    // another square beside him is empty.
    bool isKingsStep(int from, int to) const
    {
        for (int i = 0; i < grid->pathLength; i++)
            if ((squareAt(i) == from && squareAt(i + 1) == to) || (squareAt(i) == to && squareAt(i + 1) == from))
                return true;
        return false;
    }
    int reached = 0; // by the king

    // Whether a man other than the king can get there. The caller has made sure that the goal is
    // empty, so only the squares between are looked at.
    static bool canMove(const std::string& board, int from, int to)
    {
        const int across = to % 6 - from % 6, up = to / 6 - from / 6;
        const char man = board[std::size_t(from)];
        // Across times up is 2 or -2 only for one step one way and two the other.
        if (man == 'n') return std::abs(across * up) == 2;
        const bool isStraight = !across != !up, isDiagonal = std::abs(across) == std::abs(up) && across;
        // Empty squares and men of any other letter end here and never move.
        if (!((isStraight && (man == 'r' || man == 'q')) || (isDiagonal && (man == 'b' || man == 'q')))) return false;
        // The distance between neighbouring squares in the text: up to the left is -1 + 6 = 5.
        const int step = (across > 0) - (across < 0) + 6 * ((up > 0) - (up < 0));
        for (int at = from + step; at != to; at += step)
            if (board[std::size_t(at)] != '.') return false;
        return true;
    }
};
