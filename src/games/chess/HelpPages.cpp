/*
 * Supplies the help pages and score guides of both chess titles. The two help functions pair each
 * rule's text with a function that draws its picture; most of these lay out a Corner from strings
 * and add marks, glows and arrows to it. What is drawn later lies on top, so glows and the path go
 * in before addMen, and marks or half-transparent men after it. The cells named in a drawing have
 * to match the letters in its strings, as nothing checks one against the other. The score guides
 * take some of their figures from a fresh game session and have the others as plain text.
 */
#include "games/chess/HelpPages.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/chess/ChessScenery.hpp"
#include "games/chess/pawnik/PathRibbon.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"

using namespace engine;
using namespace ChessScenery;
using enum ChessTeamEnum;

namespace {

void addTray(SceneObject& picture, const Paints& paints)
{
    addPicture(picture, "box", {0, 0, 308, 248}, paints.tray, 1.5f);
}

// A corner of a board, row by row from the top: men by their letters, "." for an empty square.
class Corner {
public:
    // Each string needs at least five characters, one for each column, because addMen reads that
    // many without asking for the length. The strings are kept as pointers, so they have to
    // outlive the corner, as literals do.
    Corner(SceneObject& picture, const Paints& paints, float square, float manSize,
           std::initializer_list<const char*> rows)
        : picture(picture), square(square), manSize(manSize), rows(rows)
    {
        addTray(picture, paints);
        for (int row = 0; row < int(rows.size()); row++)
            for (int col = 0; col < columns; col++) {
                const Vec2 at = place({col, row});
                // The upper left square is light, and the colours alternate from there.
                addSquare(picture, paints, (row + col) % 2, {at.x, at.y, square, square});
            }
    }
    Vec2 place(GridPosition cell) const // rows from the top
    {
        // The middle of the corner is the origin. With 4 rows of 54, cell {0, 0} lies at (-108,
        // 81) and {4, 3} at (108, -81): y falls as the row grows.
        return {square * (float(cell.col) - float(columns - 1) / 2),
                square * (float(rows.size() - 1) / 2 - float(cell.row))};
    }
    void addMen() const
    {
        // The position of a letter is the value of its type: "R" is found at 3, the rook. Changing
        // the enum's order means changing this string too.
        constexpr std::string_view letters = "PNBRQKG";
        for (int row = 0; row < int(rows.size()); row++)
            for (int col = 0; col < columns; col++) {
                const char letter = rows[std::size_t(row)][col];
                const auto type = letters.find(char(std::toupper(letter)));
                // Any other sign, such as the ".", leaves the square empty.
                if (type == letters.npos) continue;
                // Capitals are the player's men, small letters the computer's.
                const ChessTeamEnum team = std::isupper(letter) ? Player : Computer;
                addMan(picture, ChessPieceEnum(type), team, place({col, row}) + Vec2(0, 0.5f), manSize);
            }
    }
    Image& addMark(GridPosition cell, Color color) const
    {
        const Vec2 at = place(cell);
        return addPicture(picture, "chess/mark", {at.x, at.y, square, square}, color);
    }
    // Call it before addMen, or the glow covers the man it belongs to. It does not look at what
    // stands on the cell; the type is the caller's to match.
    void addGlow(ChessPieceEnum type, GridPosition cell, Color color) const
    {
        const Vec2 at = place(cell);
        Image& glow = addPicture(picture, "white", {at.x, at.y + 0.5f, 1.2f * manSize, 1.2f * manSize}, color);
        glow.sprite = picturesOf("glow")[std::size_t(type)];
    }

private:
    static constexpr int columns = 5;
    SceneObject& picture;
    float square, manSize;
    std::vector<const char*> rows;
};

void addPoints(SceneObject& picture, const char* text, Vec2 place)
{
    addPicture(picture, "chip", {place.x, place.y, 66, 34}, Colors::coralRamp.base);
    addText(picture, text, {place.x, place.y + 1.5f, 56});
}

// ---- Rookdash

constexpr float duelSquare = 54, duelMan = 50;

void drawCheck(SceneObject& picture)
{
    // The rook stands on {1, 3}. His own pawn on {3, 3} stops him to the right after {2, 3}, while
    // the way up is free as far as {1, 0}, in the row of the king.
    const Corner corner(picture, duel, duelSquare, duelMan, {"...kp", ".....", ".....", ".R.PK"});
    corner.addGlow(ChessPieceEnum::King, {3, 0}, Look::dark.highlight);
    corner.addGlow(ChessPieceEnum::Rook, {1, 3}, Colors::white());
    corner.addMen();
    for (const GridPosition cell : {GridPosition{1, 1}, {1, 2}, {0, 3}, {2, 3}}) corner.addMark(cell, targetColor);
    // From here nothing stands between the rook and the king on {3, 0}, so this square gets the
    // colour of a check and not that of a plain move.
    corner.addMark({1, 0}, Look::dark.highlight);
}

void drawThreats(SceneObject& picture)
{
    // The knight on {2, 3} can leap to four empty squares. Two of them, {1, 1} and {3, 1}, are
    // those that the pawn on {2, 0} strikes, and the bishop on {0, 1} has a free diagonal to the
    // knight himself.
    const Corner corner(picture, duel, duelSquare, duelMan, {"k.p..", "b....", ".....", "P.NPK"});
    corner.addGlow(ChessPieceEnum::Knight, {2, 3}, Colors::white());
    corner.addMen();
    for (const GridPosition cell : {GridPosition{0, 2}, {1, 1}, {3, 1}, {4, 2}}) corner.addMark(cell, targetColor);
    for (const float side : {-1.f, 1.f}) { // the pawn would strike there
        // Shifts the sign into the square's corner that is nearest to the pawn: on the left square
        // 15 to the right, on the right one 15 to the left, and up on both.
        const Vec2 place = corner.place({2 + int(side), 1}) + Vec2(-15 * side, 15);
        addPicture(picture, "chess/threat", {place.x, place.y, 20}).transform().setLocalAngles({0, 0, 45 * side});
    }
    // A bit more than a quarter of the way from the bishop to the knight, so the arrow stays close
    // to the man who would strike.
    const Vec2 place = blend(corner.place({0, 1}), corner.place({2, 3}), 0.28f);
    addPicture(picture, "chess/arrow", {place.x, place.y, 32}).transform().setLocalAngles({0, 0, -135});
}

void drawShadow(SceneObject& picture)
{
    constexpr float asleep = 0.5f;
    const Corner corner(picture, duel, duelSquare, duelMan, {"..k..", "...r.", ".....", "P.BPK"});
    corner.addMen();
    // {1, 1} is empty in the strings, so the pale rook stands there alone. Together with the arrow
    // on {2, 1} and the full rook on {3, 1} he shows one man before and after waking.
    addMan(picture, ChessPieceEnum::Rook, Computer, corner.place({1, 1}), duelMan).color.a = asleep;
    const Vec2 middle = corner.place({2, 1});
    addPicture(picture, "icon-arrow-right", {middle.x, middle.y, 28}, Look::dark.highlight);
}

void drawChain(SceneObject& picture)
{
    const Corner corner(picture, duel, duelSquare, duelMan, {"k...r", ".....", "R.p.p", "...P."});
    corner.addMen();
    const char* points[] = {"+100", "+200"};
    for (int i = 0; i < 2; i++) {
        // Gives {2, 2} and {4, 2}, the two pawns in the rook's row, in the order in which he takes
        // them.
        const GridPosition cell{2 + 2 * i, 2};
        corner.addMark(cell, Look::dark.highlight);
        // 45 up puts the chip, 34 high, just above the square, whose upper edge is 27 from its
        // middle.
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
    // 363 * 0.82 is about 298, which fits into the tray's 308. All that is put on the panel below
    // is measured before this scaling.
    panel.transform().setLocalScale(size);
    const MovesPanel parts = drawMovesPanel(panel, look);
    parts.multiplier->text = "4.0x for";
    parts.moves->text = "9";
    parts.unit->text = "more moves";
    const char* texts[] = {"4.0x", "2.0x", "1.5x", "1.0x"};
    const float places[] = {135, 94.6f, 40.7f, -67};
    // Just the first label is lit, the one that agrees with the "4.0x" written on the panel above.
    for (int i = 0; i < 4; i++)
        drawMultiplier(addBox(panel, texts[i], {places[i], -7}), texts[i], i ? look.theme.text : look.theme.highlight);
}

// ---- Pawnik

constexpr float pathSquare = 56, pathMan = 49;

// Lays the ribbon over five fixed cells from {0, 2} to {4, 2}. The strings of a caller must have
// the star on {4, 2} and the king on cells[walked]: on {0, 2} for 0, on {2, 1} for 2. Call it
// before addMen, so that the men stand on the ribbon.
void addPath(SceneObject& picture, const Corner& corner, int walked)
{
    const GridPosition cells[] = {{0, 2}, {1, 1}, {2, 1}, {3, 1}, {4, 2}};
    std::vector<Vec3> places;
    for (const GridPosition cell : cells) places.emplace_back(corner.place(cell), 0);
    Pawnik::PathRibbon& ribbon = Pawnik::addPathRibbon(picture, int(std::size(cells)));
    ribbon.lay(places);
    ribbon.showAll();
    ribbon.fillUpTo(walked);
    addStarGlow(picture, corner.place(cells[4]));
}

void drawPath(SceneObject& picture)
{
    const Corner corner(picture, path, pathSquare, pathMan, {"n.b.q", "...r.", "K...G", "b..qn"});
    addPath(picture, corner, 0);
    corner.addGlow(ChessPieceEnum::King, {0, 2}, Look::dark.highlight);
    corner.addMen();
    // The next two cells of the path are free, and these are the one or two stones he may take.
    // The rook on {3, 1} stands on the third.
    for (const GridPosition cell : {GridPosition{1, 1}, {2, 1}}) corner.addMark(cell, Look::dark.highlight);
}

void drawWays(SceneObject& picture)
{
    constexpr float square = 22, man = 32;
    constexpr int reach = 2;
    addTray(picture, path);
    // A board is 5 * 22 = 110 wide. Middles 128 apart across and 116 apart in height leave gaps of
    // 18 and 6 between the boards.
    const std::pair<ChessPieceEnum, Vec2> boards[] = {{ChessPieceEnum::Rook, {-64, 58}},
                                                      {ChessPieceEnum::Bishop, {64, 58}},
                                                      {ChessPieceEnum::Queen, {-64, -58}},
                                                      {ChessPieceEnum::Knight, {64, -58}}};
    for (const auto& [type, middle] : boards) {
        for (int up = -reach; up <= reach; up++)
            for (int across = -reach; across <= reach; across++) {
                const bool isStraight = !across || !up, isDiagonal = std::abs(across) == std::abs(up);
                // For the knight, a product of 2 can only come from one square one way and two the
                // other. The last branch is the queen's, who has both kinds of way.
                const bool isWay = type == ChessPieceEnum::Knight   ? std::abs(across * up) == 2
                                   : type == ChessPieceEnum::Rook   ? isStraight
                                   : type == ChessPieceEnum::Bishop ? isDiagonal
                                                                    : isStraight || isDiagonal;
                const Vec2 at = middle + square * Vec2(across, up);
                // A negative sum gives -1 for odd squares, which counts as true just as 1 does, so
                // the pattern holds on both sides of the middle.
                Image& cell = addSquare(picture, path, (across + up) % 2, {at.x, at.y, square, square});
                // The middle square is straight and diagonal at once and has to be left out, since
                // the man himself stands there.
                if (isWay && (across || up)) cell.color = Look::dark.highlight;
            }
        addMan(picture, type, Computer, middle, man);
    }
}

void drawClearing(SceneObject& picture)
{
    const Corner corner(picture, path, pathSquare, pathMan, {"n.b.q", "..r..", "Kr..G", "b..qn"});
    addPath(picture, corner, 0);
    // {2, 1} is the third cell of the path. The rook blocks it and can go straight down, as {2, 2}
    // and {2, 3} are empty in the strings.
    const GridPosition from{2, 1}, to{2, 3};
    corner.addGlow(ChessPieceEnum::Rook, from, Look::dark.highlight);
    corner.addMen();
    corner.addMark(to, Look::dark.highlight);
    // Drawn after the mark, so that the pale rook stands on it. He shows where the rook will be;
    // the solid one still stands on the path.
    addMan(picture, ChessPieceEnum::Rook, Computer, corner.place(to), pathMan).color.a = 0.55f;
    const Vec2 middle = corner.place({2, 2});
    addPicture(picture, "chess/arrow", {middle.x, middle.y, 34}).transform().setLocalAngles({0, 0, 180});
}

void drawSteps(SceneObject& picture)
{
    const Corner corner(picture, path, pathSquare, pathMan, {"n...q", "..K..", ".r..G", "b.rqn"});
    addPath(picture, corner, 2);
    corner.addGlow(ChessPieceEnum::King, {2, 1}, Look::dark.highlight);
    corner.addMen();
    // At 36 either side of the middle, chips 66 wide leave a gap of 6. They reach from -69 to 69
    // and so stay over the three empty squares of the top row.
    for (const float x : {-36.f, 36.f}) addPoints(picture, "+800", {x, corner.place({0, 0}).y - 2});
}

void drawMovesLeft(SceneObject& picture)
{
    constexpr float size = 1.3f;
    const Look& look = Look::of("pawnik");
    addTray(picture, path);
    SceneObject& tab = addBox(picture, "Moves", {-62, 0});
    tab.transform().setLocalScale(size);
    // Scaled by 1.3, the tab is about 174 wide and ends near x = 25, which leaves room for the
    // star, whose picture begins at 38.
    addTab(tab, look, path, {0, 0, 134, 92}, {0, 2, 111, 66}, 0.9f, 1.2f);
    addText(tab, "MOVES LEFT", {0, 19, 100}, {.size = Type::caption, .color = look.theme.secondText}).letterSpacing =
        0.08f;
    addText(tab, "42", {0, -5, 100}, {.size = Type::score, .color = look.theme.text});
    const Vec2 star{88, 0};
    addStarGlow(picture, star).transform().setLocalScale(1.6f);
    addMan(picture, ChessPieceEnum::Goal, Player, star, 100);
    // Made after the star so that the king stands in front of it.
    addMan(picture, ChessPieceEnum::King, Player, star + Vec2(0, 4), 70);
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
            {"Shadows wake", "Grey men wake after your next move.\nStrike them while they sleep.", drawShadow},
            {"Strike in a row", "Every capture in a row\npays 100 points more.", drawChain},
            {"Waste no move", "The fewer moves you need,\nthe more your score is worth.", drawMultipliers}}};
}

// The 800 and the 100 in these texts are plain words. They do not follow the session's values, so
// a change of the scoring has to be made here as well.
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

HelpPages rookdashScoreGuide()
{
    // Made just to read the default points per second, so that this row follows the game. The
    // other rows are written out and have to be kept in step by hand.
    Rookdash::RookdashGameSession round;
    return scoreTable(Look::of("rookdash"),
                      {{"chess/pawn-dark", "Man taken", "25"},
                       {"chess/rook-dark", "Taken in a row", "100, 200, 300"},
                       {"chess/queen-light", "Pawn to queen", "50"},
                       {"chess/king-dark", "Checkmate", "2,000"},
                       {"icon-clock", "Each second left", points({round.scorePtsPerSecondRemaining})},
                       {"icon-star", "Under 10, 25, 45 moves", "x4, x2, x1.5"}});
}

HelpPages pawnikScoreGuide()
{
    const Pawnik::PawnikGameSession round;
    // The index is the number of other moves made before the king goes on: 0 is the bonus for
    // moving at once. The array needs at least four entries for the rows below.
    const auto step = [&](int moves) { return float(round.kingMovesBonus[std::size_t(moves)]); };
    return scoreTable(Look::of("pawnik"),
                      {{"chess/king-light", "King moves on at once", points({step(0)})},
                       {"samples/knight-dark", "After 1, 2, 3 moves", points({step(1), step(2), step(3)})},
                       {"samples/gem-2", "Each move left", "100"},
                       {"icon-clock", "Each second left", points({round.scorePtsPerSecondRemaining})}});
}
