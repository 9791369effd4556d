// Plays matches as somebody does who sees the title for the first time: one sensible move after another, with time to
// think, and now and then a wrong one. tools/house-scores makes the house players' table of what comes of them.
//
//   house_scores TITLE ROUNDS [RULE=VALUE...]       prints the score that each match reports
#include "bench/games/MergeTaps.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Files.hpp"
#include "sdk/MatchDesk.hpp"
#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include "tests/games/bubble/BubblePlayer.hpp"
#include "tests/games/chess/ChessPlayer.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include "tests/games/marble/MarblePlayer.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include "tests/games/oddwick/OddwickPlayer.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include "tests/games/sweeper/SweeperPlayer.hpp"
#include "tests/games/tumbro/TumbroPlayer.hpp"
#include <cstdio>
#include <unistd.h>

namespace {

// How long they think, as a part of the usual time: from slow and careful to quick.
constexpr float paces[] = {1.5f, 1.2f, 1, 0.8f, 0.6f};
float pace = 1;

// The players open a world of their own: each begins in the middle of a match.
std::uint32_t code = 0;
std::string rules;
void beginMatch()
{
    sdk::MatchDesk::instance().prepare("seed=" + std::to_string(code) + rules);
    sdk::MatchDesk::instance().begin();
}

template <class Player> void rest(const Player& player, float seconds)
{
    for (; seconds > 0; seconds -= player.frameTime) engine::step(player.frameTime);
}
template <class Player> void think(Player& player, float seconds)
{
    rest(player, pace * seconds * player.dice.range(0.6f, 1.4f));
}
template <class Player> bool isOneIn(Player& player, int count) { return player.dice.range(0, count) == 0; }
// The slowest see one move in sixteen, the quickest more than half.
template <class Player> bool overlooks(Player& player) { return player.dice.range(0.f, 1.6f) < pace; }

// Until the summary has sent the score, as it does by itself.
template <class Player, class Move> void playOn(Player& player, float seconds, const Move& move)
{
    constexpr int most = 5000;
    for (int moves = 0; sdk::Tournament::isMatchInProgress(); moves++) {
        if (moves > most) throw std::runtime_error("the round doesn't end");
        if (!player.isShowingSummary()) move();
        think(player, seconds);
    }
    std::printf("%g\n", sdk::MatchDesk::instance().result().own.score);
}

// ---- the titles

// Joins as many as it can, mostly toward one corner.
void slide(SlidingPlayer& player)
{
    const SlidingGameGrid& grid = *player.grid;
    const auto pairs = [&](int right, int down) {
        int count = 0;
        for (int row = 0; row < grid.rows; row++)
            for (int col = 0; col < grid.cols; col++) {
                const SlidingShape* const shape = grid.shapeAt(col, row);
                count += shape && shape->canMerge(grid.shapeAt(col + right, row + down), false);
            }
        return count;
    };
    const int across = pairs(1, 0), upright = pairs(0, 1);
    const bool isAcross = across == upright ? isOneIn(player, 2) : across > upright;
    const std::size_t side = (isAcross ? 0 : 2) + std::size_t(isOneIn(player, 4));
    player.drag(SlidingPlayer::sides[isOneIn(player, 8) ? std::size_t(player.dice.range(0, 4)) : side], 100);
}
template <class Player> void playSliding(Player&& player)
{
    player.frameTime = 1 / 30.f;
    playOn(player, 1, [&] { slide(player); });
}
void halvek(std::uint32_t seed) { playSliding(SlidingPlayer("HalvekGame", seed)); }
void morrin(std::uint32_t seed) { playSliding(SlidingPlayer("MorrinGame", seed)); }

void tumbro(std::uint32_t seed)
{
    TumbroPlayer player(seed);
    player.frameTime = 1 / 30.f;
    playOn(player, 2.5f, [&] {
        player.isCareless = isOneIn(player, 6);
        player.move();
    });
}

// Sees where a shot will hang, and what of its colour it touches there. Without a match it makes a pair, high up.
float wisestAngle(BubblePlayer& player)
{
    const BubbleGameGrid& grid = *player.grid;
    float best = 0, most = -1e3f;
    for (float degrees = -78; degrees <= 78; degrees++) {
        if (overlooks(player)) continue;
        engine::Vec2 hit{0};
        player.target(degrees, &hit);
        const auto [col, row] = grid.getGridOffset(engine::Vec3(hit, 0), true);
        const engine::Vec2 place(grid.getGridPosition(col, row));
        const std::size_t size = player.groupAt(place, player.loaded()->colorIndex);
        const float worth = (size >= 2 ? 1000 : 100) * float(size) + place.y / 10;
        if (worth > most) most = worth, best = degrees;
    }
    return best;
}

void bubble(std::uint32_t seed)
{
    BubblePlayer player(seed);
    const float tremor = 2 * pace - 1; // degrees: the quickest have the steadiest hand
    playOn(player, 2, [&] {
        if (!player.waitForShot()) return;
        const float angle = wisestAngle(player);
        player.shoot(angle + player.dice.range(-tremor, tremor));
    });
}

void golf(std::uint32_t seed)
{
    GolfPlayer player(seed);
    playOn(player, 2.5f, [&] {
        player.waitToShoot();
        if (!player.isShowingSummary()) player.shootAtHole();
    });
}

void pipe(std::uint32_t seed)
{
    PipePlayer player(seed);
    player.leastPipes = 8; // long ways pay more, the help says
    playOn(player, 1.05f, [&] {
        if (auto* card = engine::findComponent<PipeIntroCard>()) card->hide();
        if (player.isPathClosed())
            player.finishStage();
        else
            player.layPiece();
    });
}

// Hits, builds blocks and leaves nobody alone, as far as one move shows it.
int worthOfMove(const BackgammonPlayer& player, int from, int to)
{
    using enum Checker::Team;
    constexpr int hit = 10, block = 4, alone = 3;
    const int left = from < 0 ? 0 : player.at(from).countTeam(Player) - 1;
    const int worth = from < 0 || left > 1 ? 0 : left == 1 ? -alone : alone;
    if (to >= 12) return worth + block;
    if (player.at(to).hasTeam(Computer)) return worth + hit;
    const int there = player.at(to).countTeam(Player);
    return worth + (there == 0 ? -alone : there == 1 ? block : 1);
}

void race(BackgammonPlayer& player)
{
    const BackgammonBoard& board = *player.board;
    if (!player.controller->awaitsMove()) return player.roll();
    int best = -1000, stack = -1;
    for (int from = 0; !board.activeStack && from < 12; from++)
        for (std::size_t i = 0; i < 2 && board.canMove(from, board.isGoalOpen()); i++)
            if (const int worth = worthOfMove(player, from, from + player.controller->dice[i]);
                worth > best && (!player.controller->moveTaken[i] || player.controller->dicePaired))
                best = worth, stack = from;
    if (stack >= 0) player.tap(stack);
    const int from = board.getStackIndex(board.activeStack.get());
    const std::vector<int> lit = player.litStacks();
    if (lit.empty()) return player.move(); // puts it down, or takes another
    player.tap(*std::ranges::max_element(lit, {}, [&](int to) { return worthOfMove(player, from, to); }));
}

void backgammon(std::uint32_t seed)
{
    BackgammonPlayer player(seed);
    playOn(player, 1.2f, [&] {
        if (player.awaitTurn()) isOneIn(player, 2) ? player.move() : race(player);
    });
}

// What the goals get when a cell is cleared: itself, what is hit beside it, and what comes nearer to the floor.
int wantedAt(const MatchPlayer& player, MatchCell cell)
{
    const MatchGameGrid& grid = *player.grid;
    int count = grid.getOverlay(cell) != nullptr;
    for (const MatchCell step : {MatchCell(0), {1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const MatchTile* const tile = grid.getTile(cell + step);
        if (!tile) continue;
        const MatchShapeModel& model = *tile->model;
        const bool isHit = step == MatchCell(0) || (model.canDamage && !model.powerupDamageOnly);
        count += isHit && (model.spawnOnDamage || player.controller->currentGoal.isActiveGoalTile(model));
    }
    for (int row = cell.y + 1; row < grid.rows; row++) {
        const MatchTile* const tile = grid.getTile({cell.x, row});
        count += tile && tile->model->popAtBottom;
    }
    return count;
}

// What comes of a block where a swap takes it: a special's reach, or the lines that it makes. Long ones leave specials.
int worthOfSwap(const MatchPlayer& player, MatchCell from, MatchCell to)
{
    using enum MatchShapeModel::PowerupType;
    const auto modelAt = [&](MatchCell cell) {
        const MatchTile* const tile = player.grid->getTile(cell);
        return tile ? tile->model : nullptr;
    };
    const MatchShapeModel *const moved = modelAt(from), *const other = modelAt(to);
    int worth = 0;
    if (moved->isPowerup()) {
        for (const MatchCell cell : player.grid->allCells()) {
            const MatchCell way = abs(cell - to);
            const bool isHit = moved->powerup == RocketX   ? way.y == 0
                               : moved->powerup == RocketY ? way.x == 0
                               : moved->powerup == Bomb    ? std::max(way.x, way.y) <= 1
                                                           : modelAt(cell) == other;
            if (isHit) worth += 1 + 2 * wantedAt(player, cell);
        }
        return worth;
    }
    for (const MatchCell way : {MatchCell(1, 0), {0, 1}}) {
        int length = 1, wanted = wantedAt(player, from);
        for (const MatchCell step : {way, -way})
            for (MatchCell cell = to + step; cell != from && modelAt(cell) == moved; cell += step)
                length++, wanted += wantedAt(player, cell);
        if (length >= 3) worth += length * length + 2 * wanted;
    }
    return worth;
}

void swapWell(MatchPlayer& player)
{
    int most = 0;
    MatchCell best(0), to(0);
    for (const MatchCell cell : player.grid->allCells())
        for (const MatchCell next : {cell + MatchCell(1, 0), cell + MatchCell(0, 1)}) {
            if (!player.grid->canSwap(cell, next) || overlooks(player)) continue;
            const int worth = worthOfSwap(player, cell, next) + worthOfSwap(player, next, cell);
            if (worth > most) most = worth, best = cell, to = next;
        }
    if (most > 0) player.slide(best, to);
}

void matchGame(std::uint32_t seed)
{
    MatchPlayer player(seed);
    playOn(player, 2.2f, [&] {
        player.awaitTurn();
        if (!player.isShowingSummary()) swapWell(player);
    });
}

// Who overlooks the best tap takes the first one.
void mergeGame(std::uint32_t seed)
{
    MergePlayer player(seed);
    playOn(player, 1.6f, [&] {
        player.awaitTurn();
        if (!player.isShowingSummary()) player.touch(overlooks(player) ? player.hint() : MergeTaps::careful(player));
    });
}

void marble(std::uint32_t seed)
{
    MarblePlayer player(seed);
    playOn(player, 2.2f, [&] {
        if (player.round->isInputActive()) isOneIn(player, 3) ? player.shootAnywhere() : player.shootWell();
    });
}

void sweeper(std::uint32_t seed)
{
    SweeperPlayer player(seed);
    player.untilPlay();
    playOn(player, 1.8f, [&] {
        const int col = player.dice.range(0, player.grid->cols), row = player.dice.range(0, player.grid->rows);
        if (player.dice.range(0, 4) == 0 && !player.tile(col, row).IsRevealed()) // it hopes for the best
            player.tap(col, row);
        else
            player.playOn();
    });
}

// Goes where a man could strike next, too.
int worthOfHunt(DuelPlayer& player, Move move)
{
    constexpr int most = 90; // a queen
    const int worth = player.worth(move);
    ChessPiece& hunter = *player.grid->GetChessPieceAt(move.from);
    const Rookdash::RookdashGameGrid::Trial trial(*player.grid, hunter, move.to);
    int next = 0;
    for (const Move strike : player.allMoves([&](const ChessPiece& piece) { return &piece == &hunter; }))
        if (player.grid->GetChessPieceAt(strike.to)) next = std::max(next, player.worth(strike));
    return worth + std::min(next, most) / 2;
}

void rookdash(std::uint32_t seed)
{
    DuelPlayer player(seed);
    playOn(player, 4, [&] {
        if (!player.awaitTurn()) return;
        if (!isOneIn(player, 8)) return player.playMove();
        player.play(player.bestBy([&](Move move) { return worthOfHunt(player, move); }));
    });
}

void pawnik(std::uint32_t seed)
{
    WalkPlayer player(seed);
    playOn(player, 4, [&] {
        try {
            if (player.awaitTurn()) player.playMove();
        } catch (const WalkPlayer::TooHard&) { // it sits there until the time is up
        }
    });
}

void oddwick(std::uint32_t seed)
{
    OddwickPlayer player(seed);
    playOn(player, 2, [&] {
        if (!player.controller->isMatchInputActive()) return;
        isOneIn(player, 6) ? player.playByChance() : player.playSimply();
    });
}

const std::map<std::string_view, void (*)(std::uint32_t)> titles = {
    {"halvek", halvek},       {"morrin", morrin}, {"tumbro", tumbro},         {"bubble", bubble},
    {"golf", golf},           {"pipe", pipe},     {"backgammon", backgammon}, {"matchgame", matchGame},
    {"mergegame", mergeGame}, {"marble", marble}, {"sweeper", sweeper},       {"rookdash", rookdash},
    {"oddwick", oddwick},     {"pawnik", pawnik},
};

} // namespace

int main(int count, char** words)
{
    if (count < 3 || !titles.contains(words[1])) {
        std::fprintf(stderr, "house_scores TITLE ROUNDS [RULE=VALUE...]\n");
        return 2;
    }
    for (int i = 3; i < count; i++) rules += std::string(" ") + words[i];
    const auto folder = std::filesystem::temp_directory_path() / ("varnel-house-" + std::to_string(getpid()));
    engine::setDataFolder(folder);

    engine::AtReset{beginMatch};
    const int rounds = std::atoi(words[2]);
    for (int round = 0; round < rounds; round++) {
        pace = paces[std::size_t(round) % std::size(paces)];
        code = std::uint32_t(round + 1);
        titles.at(words[1])(code);
    }
    std::filesystem::remove_all(folder);
}
