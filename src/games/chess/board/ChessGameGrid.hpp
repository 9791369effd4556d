// The board of both chess titles: squares, the men on them, the player's finger, and how a move lands. A title says how
// its men move and what their moves mean.
//
// Columns count from the left, rows from the player's side. Square (c, r) is number c + r * cols.
#pragma once
#include "engine/base/Description.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/chess/ChessAudioModel.hpp"
#include "games/chess/board/ChessPiece.hpp"
#include <functional>
#include <optional>
#include <vector>

class JoinBursts;
class SelectionCountView;
class SelectionGlowView;

class ChessGameGrid : public engine::Component,
                      public engine::PressHandler,
                      public engine::DragHandler,
                      public engine::NamesPoints {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Cells = std::vector<GridPosition>;

    // What the scene wires.
    Ref<engine::Transform> background, backgroundFrame;
    engine::Vec2 backgroundSz{1}; // of the background's art
    std::vector<Ref<engine::Image>> backgroundCells;
    std::vector<Ref<SelectionGlowView>> glows; // one for each step of the longest move
    std::vector<Ref<SelectionCountView>> glowCounts;
    Ref<engine::RectTransform> gridFitParent; // the board fits into it
    const engine::Sprite* cellImage = nullptr;
    engine::Color darkColor, lightColor;
    Ref<ChessAudioModel> audioModel;
    Ref<JoinBursts> bursts;

    int rows = 10, cols = 8; // until the first board is set up
    engine::Vec2 cellSize{0}, cellSpacing{0};
    Ref<ChessPiece> selectedPiece;

    ChessPiece* GetChessPieceAt(GridPosition cell) const { return pieces[indexOf(cell)].get(); }
    bool IsCellEmpty(int col, int row) const { return !GetChessPieceAt({col, row}); }
    engine::Vec3 GetWorldPosition(GridPosition cell) const;
    // Whether he may go there, and over which squares.
    virtual bool CanMoveToCell(const ChessPiece* piece, GridPosition newPos, Cells& movePositions) const = 0;

    void popUp(); // squares and men appear, row by row from the player's side

    // All men leave the board, and so does whatever was under way on it.
    virtual void Reset();
    void deselect(); // nobody is chosen any more, and nobody glows
    void cancelDrag();

    // Marks a square of a move: with the man's picture if he can go there, with the number of moves if that is above 0.
    void ShowGlowAt(GridPosition cell, const ChessPiece* piece, int moveCount, bool isValidMove, std::size_t glowIndex);
    void ResetGlows();
    void burstAt(engine::Vec3 place); // a success

    // Puts a man on another square. `onDone` hears of it with the square he left.
    using Landed = std::function<void(GridPosition from)>;
    engine::Routine MoveToGridPos(Ref<ChessPiece> piece, GridPosition newPos, float delaySeconds, Landed onDone = {});

    bool isMoving() const { return stepsUnderWay > 0; }

    void pointerDown(const engine::PointerEvent& event) override;
    void dragged(const engine::PointerEvent& event) override;
    void pointerUp(const engine::PointerEvent& event) override;

    std::string text() const; // row by row from the top, "." for an empty square
    void describe(engine::Description& values) const override { values("board", text()); }
    std::optional<engine::Vec3> point(std::string_view name) const override; // "3,0"

protected:
    static constexpr float stepTime = 0.2f; // between the steps of one move

    virtual bool acceptsInput() const = 0;
    virtual bool canSelect(const ChessPiece& piece) const = 0;
    virtual bool isDragTarget(GridPosition) const { return true; }
    virtual bool staysSelected(const ChessPiece* /*touched*/) const { return false; } // after a refusal
    virtual int countAtStep(int /*index*/) const { return 0; } // of moves, over that square of a dragged move; 0: none
    virtual void landed(ChessPiece& piece, GridPosition from, ChessPiece* taken) = 0;
    virtual void stepDone(ChessPiece&, GridPosition /*from*/, int /*index*/, int /*count*/) {} // of the player's move

    void layOut(int colsNew, int rowsNew); // an empty board of that size
    ChessPiece& SpawnChessPiece(GridPosition cell);
    void put(GridPosition cell, ChessPiece* piece) { pieces[indexOf(cell)] = piece; }
    void orderPieces(); // the front rows cover those behind them
    bool isOnBoard(GridPosition cell) const
    {
        return cell.col >= 0 && cell.row >= 0 && cell.col < cols && cell.row < rows;
    }
    // As in chess; false for kings and pawns. Whoever stands on the square itself doesn't matter.
    bool canOfficerMove(const ChessPiece& piece, GridPosition to) const;
    bool CanRookMoveTo(const ChessPiece& piece, GridPosition to) const;
    bool CanBishopMoveTo(const ChessPiece& piece, GridPosition to) const;
    template <class Visit> void forEachCell(const Visit& visit) const // row by row from the player's side
    {
        for (int row = 0; row < rows; row++)
            for (int col = 0; col < cols; col++) visit(GridPosition{col, row});
    }
    std::size_t indexOf(GridPosition cell) const { return std::size_t(cell.col + cell.row * cols); }

private:
    void ConvertBackgroundCells(int colsNew, int rowsNew);
    void ComputeGridSize();
    void UpdateBackgroundTextures();
    bool isPathClear(GridPosition from, GridPosition to) const; // along a line or a diagonal, without its ends
    std::optional<GridPosition> TryGetRowCol(const engine::PointerEvent& event) const;
    std::optional<GridPosition> findDragTarget(const engine::PointerEvent& event) const;
    bool isOverSelected(const engine::PointerEvent& event) const;
    void select(ChessPiece& piece);
    bool tryMove(GridPosition cell);
    engine::Routine takeStep(Ref<ChessPiece> piece, GridPosition cell, int index, int count);

    std::vector<Ref<ChessPiece>> pieces = std::vector<Ref<ChessPiece>>(std::size_t(rows * cols));
    Cells movePositions; // of the move that is tried or made
    GridPosition emptyCellPos;
    bool isDragged = false; // a target has been shown since the last release
    bool isLetGo = false; // the chosen man was touched again: he may still be dragged, else the release lets go of him
    int stepsUnderWay = 0;
};
