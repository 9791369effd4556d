/*
 * Builds the how-to-play pages and the score guide of Pawnik. pawnikHelp pairs each page's text
 * with a drawing function, which fills the picture it is handed. Small boards are written as
 * strings, one per row with the first as row 0, a letter for a man and a dot for an empty square.
 * Paths, glows and marks name their cells as column and row, so whoever moves a letter must move
 * those cells as well. The score guide takes most of its numbers from a session made for that
 * purpose.
 */
#include "games/chess/pawnik/PawnikHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/chess/HelpCorner.hpp"
#include "games/chess/pawnik/PathRibbon.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"

using namespace engine;
using namespace ChessScenery;
using namespace Pawnik;
using enum ChessTeamEnum;

namespace {

constexpr float pathSquare = 56, pathMan = 49;

// walked is the index in cells of the square the king has reached: 0 leaves him at the start, 2
// puts him on {2, 1}. The star glows on the last cell, so the G of each board string has to stand
// at {4, 2}.
void addPath(SceneObject& picture, const Corner& corner, int walked)
{
    const GridPosition cells[] = {{0, 2}, {1, 1}, {2, 1}, {3, 1}, {4, 2}};
    std::vector<Vec3> places;
    for (const GridPosition cell : cells) places.emplace_back(corner.place(cell), 0);
    PathRibbon& ribbon = addPathRibbon(picture, int(std::size(cells)));
    ribbon.lay(places);
    ribbon.showAll();
    ribbon.fillUpTo(walked);
    addStarGlow(picture, corner.place(cells[4]));
}

void drawPath(SceneObject& picture)
{
    // The r at {3, 1} still blocks the path, while {1, 1} and {2, 1} are free: one step and two
    // steps from the K at {0, 2}, the two cells marked below.
    const Corner corner(picture, path, pathSquare, pathMan, {"n.b.q", "...r.", "K...G", "b..qn"});
    addPath(picture, corner, 0);
    corner.addGlow(ChessPieceEnum::King, {0, 2}, Look::dark.highlight);
    corner.addMen();
    for (const GridPosition cell : {GridPosition{1, 1}, {2, 1}}) corner.addMark(cell, Look::dark.highlight);
}

void drawWays(SceneObject& picture)
{
    constexpr float square = 22, man = 32;
    constexpr int reach = 2;
    addTray(picture, path);
    const std::pair<ChessPieceEnum, Vec2> boards[] = {{ChessPieceEnum::Rook, {-64, 58}},
                                                      {ChessPieceEnum::Bishop, {64, 58}},
                                                      {ChessPieceEnum::Queen, {-64, -58}},
                                                      {ChessPieceEnum::Knight, {64, -58}}};
    for (const auto& [type, middle] : boards) {
        for (int up = -reach; up <= reach; up++)
            for (int across = -reach; across <= reach; across++) {
                // The middle square, 0 and 0, counts as straight and as diagonal, so the colouring
                // below has to leave it out itself.
                const bool isStraight = !across || !up, isDiagonal = std::abs(across) == std::abs(up);
                // A knight's way is one square along one axis and two along the other, the only
                // product of 2 within reach: 1 and -2 give 2, while 2 and 2 give 4 and 0 with
                // anything gives 0.
                const bool isWay = type == ChessPieceEnum::Knight   ? std::abs(across * up) == 2
                                   : type == ChessPieceEnum::Rook   ? isStraight
                                   : type == ChessPieceEnum::Bishop ? isDiagonal
                                                                    : isStraight || isDiagonal;
                const Vec2 at = middle + square * Vec2(across, up);
                Image& cell = addSquare(picture, path, (across + up) % 2, {at.x, at.y, square, square});
                if (isWay && (across || up)) cell.color = Look::dark.highlight;
            }
        addMan(picture, type, Computer, middle, man);
    }
}

void drawClearing(SceneObject& picture)
{
    // The r at {2, 1} stands on the path and leaves for {2, 3}. That cell and {2, 2} between them
    // must both be dots, since a rook can't leap and the arrow is drawn on the cell between.
    const Corner corner(picture, path, pathSquare, pathMan, {"n.b.q", "..r..", "Kr..G", "b..qn"});
    addPath(picture, corner, 0);
    const GridPosition from{2, 1}, to{2, 3};
    corner.addGlow(ChessPieceEnum::Rook, from, Look::dark.highlight);
    corner.addMen();
    corner.addMark(to, Look::dark.highlight);
    // A paler second rook shows where the first one will stand; the string keeps him at his old
    // place only.
    addMan(picture, ChessPieceEnum::Rook, Computer, corner.place(to), pathMan).color.a = 0.55f;
    const Vec2 middle = corner.place({2, 2});
    addPicture(picture, "chess/arrow", {middle.x, middle.y, 34}).transform().setLocalAngles({0, 0, 180});
}

void drawSteps(SceneObject& picture)
{
    // The K stands on {2, 1}, the path's cell with index 2, to match the 2 handed to addPath. The
    // two labels stand for the two steps behind him.
    const Corner corner(picture, path, pathSquare, pathMan, {"n...q", "..K..", ".r..G", "b.rqn"});
    addPath(picture, corner, 2);
    corner.addGlow(ChessPieceEnum::King, {2, 1}, Look::dark.highlight);
    corner.addMen();
    for (const float x : {-36.f, 36.f}) addPoints(picture, "+800", {x, corner.place({0, 0}).y - 2});
}

void drawMovesLeft(SceneObject& picture)
{
    constexpr float size = 1.3f;
    const Look& look = Look::of("pawnik");
    addTray(picture, path);
    SceneObject& tab = addBox(picture, "Moves", {-62, 0});
    // Scaling the tab as a whole lets its parts keep their plain sizes: the 134 wide tab comes out
    // about 174 wide.
    tab.transform().setLocalScale(size);
    addTab(tab, look, path, {0, 0, 134, 92}, {0, 2, 111, 66}, 0.9f, 1.2f);
    addText(tab, "MOVES LEFT", {0, 19, 100}, {.size = Type::caption, .color = look.theme.secondText}).letterSpacing =
        0.08f;
    addText(tab, "42", {0, -5, 100}, {.size = Type::score, .color = look.theme.text});
    const Vec2 star{88, 0};
    addStarGlow(picture, star).transform().setLocalScale(1.6f);
    addMan(picture, ChessPieceEnum::Goal, Player, star, 100);
    addMan(picture, ChessPieceEnum::King, Player, star + Vec2(0, 4), 70);
}

} // namespace

HelpPages pawnikHelp()
{
    return {.name = "Pawnik",
            .lines = {{"icon-hand", "Clear the way for your king."},
                      {"icon-star", "The path leads him to the star."},
                      {"icon-clock", "Be quick: the clock is running."}},
            .rules = {{"Follow the path", "It is your king's way to the star.\nHe takes one stone or two.", drawPath},
                      {"Clear the way", "Men move as in chess,\nbut only to empty squares.", drawClearing},
                      {"Who goes where", "Rook, bishop, queen and knight.\nOnly knights leap over others.", drawWays},
                      {"Keep walking", "A step right after a step\nearns the full 800 points.", drawSteps},
                      {"Save moves", "Every move left at the star\nis worth 100 points.", drawMovesLeft}}};
}

HelpPages pawnikScoreGuide()
{
    // Made only to read its bonus values, so a change of them in the session reaches this table.
    // The 100 for a move left is plain text, as are the 800 and 100 on the help pages.
    const PawnikGameSession round;
    // The index is the number of other moves made between two steps of the king, 0 when he walks
    // on at once.
    const auto step = [&](int moves) { return float(round.kingMovesBonus[std::size_t(moves)]); };
    return scoreTable(Look::of("pawnik"),
                      {{"chess/king-light", "King moves on at once", points({step(0)})},
                       {"samples/knight-dark", "After 1, 2, 3 moves", points({step(1), step(2), step(3)})},
                       {"samples/gem-2", "Each move left", "100"},
                       {"icon-clock", "Each second left", points({round.scorePtsPerSecondRemaining})}});
}
