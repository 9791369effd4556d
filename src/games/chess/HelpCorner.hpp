// What the help pages of both chess titles are drawn of: a corner of a board with its men, and points.
#pragma once
#include "games/chess/ChessScenery.hpp"

namespace ChessScenery {

void addTray(engine::SceneObject& picture, const Paints& paints); // the dark ground of a picture
void addPoints(engine::SceneObject& picture, const char* text, engine::Vec2 place);

// Written row by row from the top: men by their letters, "." for an empty square. Rows count from there, too.
class Corner {
public:
    Corner(engine::SceneObject& picture, const Paints& paints, float square, float manSize,
           std::initializer_list<const char*> rows);
    engine::Vec2 place(GridPosition cell) const;
    void addMen() const;
    void addMark(GridPosition cell, engine::Color color) const;
    void addGlow(ChessPieceEnum type, GridPosition cell, engine::Color color) const;

private:
    static constexpr int columns = 5;
    engine::SceneObject& picture;
    float square, manSize;
    std::vector<const char*> rows;
};

} // namespace ChessScenery
