/*
 * Draws the building blocks of help pictures: a tray, a chip with points, and a corner of a board
 * five columns wide whose men are read from strings. The constructor draws the tray and the
 * squares at once; men, marks and glows follow by separate calls, and a later call draws over an
 * earlier one. All of them find their spot through place, so they agree on rows counted from the
 * top.
 */
#include "games/chess/HelpCorner.hpp"

using engine::Color;
using engine::SceneObject;
using engine::Vec2;

namespace ChessScenery {

void addTray(SceneObject& picture, const Paints& paints)
{
    addPicture(picture, "box", {0, 0, 308, 248}, paints.tray, 1.5f);
}

void addPoints(SceneObject& picture, const char* text, Vec2 place)
{
    addPicture(picture, "chip", {place.x, place.y, 66, 34}, Colors::coralRamp.base);
    addText(picture, text, {place.x, place.y + 1.5f, 56});
}

Corner::Corner(SceneObject& picture, const Paints& paints, float square, float manSize,
               std::initializer_list<const char*> rows)
    : picture(picture), square(square), manSize(manSize), rows(rows)
{
    addTray(picture, paints);
    for (int row = 0; row < int(rows.size()); row++)
        for (int col = 0; col < columns; col++) {
            // place reads the members, not the parameters; the initialiser list has set them by
            // now.
            const Vec2 at = place({col, row});
            addSquare(picture, paints, (row + col) % 2, {at.x, at.y, square, square});
        }
}

Vec2 Corner::place(GridPosition cell) const
{
    // The corner is centred on the picture. With 4 rows of 56, cell {0, 0} lies at (-112, 84).
    return {square * (float(cell.col) - float(columns - 1) / 2),
            square * (float(rows.size() - 1) / 2 - float(cell.row))};
}

void Corner::addMen() const
{
    // The order has to be that of ChessPieceEnum, since the index found is cast to the type.
    constexpr std::string_view letters = "PNBRQKG";
    for (int row = 0; row < int(rows.size()); row++)
        for (int col = 0; col < columns; col++) {
            const char letter = rows[std::size_t(row)][col];
            const auto type = letters.find(char(std::toupper(letter)));
            if (type == letters.npos) continue;
            const ChessTeamEnum team = std::isupper(letter) ? ChessTeamEnum::Player : ChessTeamEnum::Computer;
            addMan(picture, ChessPieceEnum(type), team, place({col, row}) + Vec2(0, 0.5f), manSize);
        }
}

void Corner::addMark(GridPosition cell, Color color) const
{
    const Vec2 at = place(cell);
    addPicture(picture, "chess/mark", {at.x, at.y, square, square}, color);
}

void Corner::addGlow(ChessPieceEnum type, GridPosition cell, Color color) const
{
    const Vec2 at = place(cell);
    engine::Image& glow = addPicture(picture, "white", {at.x, at.y + 0.5f, 1.2f * manSize, 1.2f * manSize}, color);
    glow.sprite = picturesOf("glow")[std::size_t(type)];
}

} // namespace ChessScenery
