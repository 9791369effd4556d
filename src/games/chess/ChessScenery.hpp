// What both chess scenes are built of: board, men, marks, sounds. All sizes are those of a screen 375 wide.
#pragma once
#include "frame/GameFrame.hpp"
#include "games/chess/ChessAudioModel.hpp"
#include "games/chess/board/ChessPiece.hpp"

class ChessGameGrid;

namespace ChessScenery {

using engine::operator""_rgb;

struct Paints {
    engine::Color tray, light, dark; // behind the squares, and the squares themselves
};
inline constexpr Paints duel{0x3B1F1F_rgb, 0xF0C795_rgb, 0xBE7549_rgb};
inline constexpr Paints path{0x1D2550_rgb, 0xB7CFEE_rgb, 0x88A4D4_rgb};
inline constexpr engine::Color checkColor = 0xFF7F63_rgb, targetColor = 0x7DF0DA_rgb;

inline constexpr float squareSize = 42; // as the boards measure it; larger squares are drawn larger

struct BoardStyle {
    const Paints& paints;
    float y;                 // of its middle
    float side;              // of its own rectangle; the squares are sized from it
    int squares;             // in all
    float manSize;           // on a square of that size
    float shadowSize;        // of a man who hops
    engine::Color glow = {}; // of the chosen man
};

// The layers of a board, from below. Its frame is a group of its own, so that a tab can stand behind it.
struct BoardParts {
    engine::Ref<engine::SceneObject> frame, board, background;
    std::vector<engine::Ref<engine::Image>> squares;
    engine::Ref<engine::SceneObject> ground, men, marks, effects; // on the squares, the pool, what marks them, bursts
};
BoardParts buildBoard(engine::SceneObject& round, const Look& look, const BoardStyle& style);
// Everything but marks and counts, which differ.
void wireBoard(ChessGameGrid& grid, const BoardParts& parts, engine::Scene& scene, const BoardStyle& style);

// A small frame that stands behind the board's upper edge.
engine::SceneObject& addTab(engine::SceneObject& round, const Look& look, const Paints& paints, const Place& frame,
                            const Place& tray, float frameCorners, float trayCorners);
engine::Image& addSquare(engine::SceneObject& parent, const Paints& paints, bool isDark, const Place& place);

// "pawn-dark" ... "king-dark", then the star.
ChessPiece::Pictures picturesOf(const char* ending);
engine::SceneObject& addManTemplate(engine::Scene& scene, const BoardStyle& style);
// A man for pictures: on a help page, beside a title.
engine::Image& addMan(engine::SceneObject& parent, ChessPieceEnum type, ChessTeamEnum team, engine::Vec2 place,
                      float size);

ChessAudioModel& addSounds(engine::SceneObject& system);
engine::Button& addUndoButton(GameFrame& frame); // "End round" moves over for it
// The banner at the end of a match, with its ribbon at that height.
engine::SceneObject& addBanner(engine::Scene& scene, const char* text, const char* icon, engine::Color tint, float y);

} // namespace ChessScenery
