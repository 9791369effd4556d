/*
 * Supplies the help pages and the score table of Rookdash. Each rule pairs a short text with a
 * function that paints a small board, and those boards are fixed positions, not taken from a
 * running match. Most figures in texts and pictures are typed in by hand, so a change to the
 * scoring in RookdashGameSession has to be repeated here.
 */
#include "games/chess/rookdash/RookdashHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/chess/HelpCorner.hpp"
#include "games/chess/rookdash/MovesPanel.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"

using namespace engine;
using namespace ChessScenery;
using namespace Rookdash;
using enum ChessTeamEnum;

namespace {

constexpr float duelSquare = 54, duelMan = 50;

void drawCheck(SceneObject& picture)
{
    // Each string is a row, the first one row 0; positions are {column, row}. Capitals are the
    // player's men, small letters the computer's. So {3, 0} is the violet king and {1, 3} the
    // player's rook.
    const Corner corner(picture, duel, duelSquare, duelMan, {"...kp", ".....", ".....", ".R.PK"});
    corner.addGlow(ChessPieceEnum::King, {3, 0}, Look::dark.highlight);
    corner.addGlow(ChessPieceEnum::Rook, {1, 3}, Colors::white());
    corner.addMen();
    for (const GridPosition cell : {GridPosition{1, 1}, {1, 2}, {0, 3}, {2, 3}}) corner.addMark(cell, targetColor);
    // The cell the rule is about gets its own color: from {1, 0} the rook looks along the empty
    // row at the king on {3, 0}.
    corner.addMark({1, 0}, Look::dark.highlight);
}

void drawThreats(SceneObject& picture)
{
    const Corner corner(picture, duel, duelSquare, duelMan, {"k.p..", "b....", ".....", "P.NPK"});
    corner.addGlow(ChessPieceEnum::Knight, {2, 3}, Colors::white());
    corner.addMen();
    // The knight's four jumps from {2, 3}. The pawn on {2, 0} covers two of them, {1, 1} and {3,
    // 1}, which the loop below marks as threatened.
    for (const GridPosition cell : {GridPosition{0, 2}, {1, 1}, {3, 1}, {4, 2}}) corner.addMark(cell, targetColor);
    for (const float side : {-1.f, 1.f}) { // the pawn would strike there
        const Vec2 place = corner.place({2 + int(side), 1}) + Vec2(-15 * side, 15);
        addPicture(picture, "chess/threat", {place.x, place.y, 20}).transform().setLocalAngles({0, 0, 45 * side});
    }
    // The bishop on {0, 1} has a free diagonal to the knight on {2, 3}. The arrow sits 28 percent
    // of the way along it, nearer the striker.
    const Vec2 place = blend(corner.place({0, 1}), corner.place({2, 3}), 0.28f);
    addPicture(picture, "chess/arrow", {place.x, place.y, 32}).transform().setLocalAngles({0, 0, -135});
}

void drawShadow(SceneObject& picture)
{
    constexpr float asleep = 0.5f;
    const Corner corner(picture, duel, duelSquare, duelMan, {"..k..", "...r.", ".....", "P.BPK"});
    corner.addMen();
    // Row 1 shows the same kind of man twice: faded in column 1, in full in column 3, with the
    // arrow between them in column 2.
    addMan(picture, ChessPieceEnum::Rook, Computer, corner.place({1, 1}), duelMan).color.a = asleep;
    const Vec2 middle = corner.place({2, 1});
    addPicture(picture, "icon-arrow-right", {middle.x, middle.y, 28}, Look::dark.highlight);
}

void drawChain(SceneObject& picture)
{
    const Corner corner(picture, duel, duelSquare, duelMan, {"k...r", ".....", "R.p.p", "...P."});
    corner.addMen();
    // These are what TryScoreCaptureChain() pays for the second and third capture in a row; the
    // cells marked are the pawns on columns 2 and 4.
    const char* points[] = {"+100", "+200"};
    for (int i = 0; i < 2; i++) {
        const GridPosition cell{2 + 2 * i, 2};
        corner.addMark(cell, Look::dark.highlight);
        addPoints(picture, points[i], corner.place(cell) + Vec2(0, 45));
    }
}

void drawMultipliers(SceneObject& picture)
{
    constexpr float size = 0.82f;
    const Look& look = Look::of("rookdash");
    addTray(picture, duel);
    addPicture(picture, "fx-disc", {0, 50, 150, 150}, look.theme.highlight.withAlpha(0.35f));
    addMan(picture, ChessPieceEnum::Queen, Player, {0, 50}, 90);
    SceneObject& panel = addBox(picture, "Moves", {0, -58, 363, 92});
    panel.transform().setLocalScale(size);
    const MovesPanel parts = drawMovesPanel(panel, look);
    parts.multiplier->text = "4.0x for";
    // Fits the first threshold of 10: at the start of a match nine moves still leave the total
    // below it.
    parts.moves->text = "9";
    parts.unit->text = "more moves";
    const char* texts[] = {"4.0x", "2.0x", "1.5x", "1.0x"};
    // The gaps follow the lengths of the later bands: 40.4, 53.9 and 107.7 stand to each other as
    // 15, 20 and 40 moves.
    const float places[] = {135, 94.6f, 40.7f, -67};
    for (int i = 0; i < 4; i++)
        drawMultiplier(addBox(panel, texts[i], {places[i], -7}), texts[i], i ? look.theme.text : look.theme.highlight);
}

} // namespace

HelpPages rookdashHelp()
{
    return {
        .name = "Rookdash",
        .lines = {{"icon-hand", "Tap a man, then a lit square."},
                  {"icon-trophy", "Mate the violet king."},
                  {"icon-clock", "Be quick: the clock is running."}},
        .rules = {
            {"Check and mate", "From a yellow square he gives check.\nNo way out? Then you have won.", drawCheck},
            {"Mind the red", "The arrow shows who will strike next,\nred corners where you'd be struck.", drawThreats},
            {"Shadows wake", "After your next move grey men wake\nand may strike at once. Strike first!", drawShadow},
            {"Strike in a row", "Every capture in a row pays 100 more.\nLosing a man ends the row.", drawChain},
            {"Waste no move", "The fewer moves you need,\nthe more your score is worth.", drawMultipliers}}};
}

HelpPages rookdashScoreGuide()
{
    // Made only to read the points per second from it. The other rows are typed: the move limits
    // are running sums of moveThresholds, 10, 10 + 15 = 25 and 25 + 20 = 45.
    RookdashGameSession round;
    return scoreTable(Look::of("rookdash"),
                      {{"chess/pawn-dark", "Man taken", "25"},
                       {"chess/rook-dark", "Taken in a row", "100, 200, 300"},
                       {"chess/queen-light", "Pawn to queen", "50"},
                       {"chess/king-dark", "Checkmate", "2,000"},
                       {"icon-clock", "Each second left", points({round.scorePtsPerSecondRemaining})},
                       {"icon-star", "Under 10, 25, 45 moves", "x4, x2, x1.5"}});
}
