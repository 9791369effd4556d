// The board of the walk: a crowd of men, a winding path from the king to the star, and how both move. Nobody is taken.
#pragma once
#include "engine/ui/Widgets.hpp"
#include "games/chess/board/ChessGameGrid.hpp"
#include <memory>

namespace Pawnik {

class PathRibbon;
class PawnikGameController;
class PawnikGameSession;

class PawnikGameGrid : public ChessGameGrid {
public:
    static PawnikGameGrid* Instance() { return current->get(); }

    Ref<PawnikGameController> gameController;
    Ref<PathRibbon> ribbon;
    Ref<engine::Image> starGlow, starRays; // behind the star: always, and when the king has reached it
    // Optional, and hidden until somebody tunes the board.
    Ref<engine::Label> pathLengthLabel;
    Ref<engine::Slider> pathLengthSlider;
    Ref<engine::SceneObject> nextBoardButton;

    int pathLength = 20; // the king's steps
    int kingsPathIndex = 0;
    bool isUndoing = false; // a man is on his way back: nobody else may move

    void SetupGrid(std::shared_ptr<PawnikGameSession> newSession);
    void Reset() override;
    void OnPathLengthChanged(float length); // until the next board is set up
    engine::Routine RevealPath();           // path, star, then the men wake from the top
    void celebrate();                       // the king stands on the star

    const Cells& path() const { return pathPositions; }
    bool isBusy() const { return isMoving() || isUndoing; }
    bool CanMoveToCell(const ChessPiece* piece, GridPosition newPos, Cells& movePositions) const override;

    void describe(engine::Description& values) const override;

protected:
    void created() override { current = Ref<PawnikGameGrid>(this); }
    void started() override;
    bool acceptsInput() const override;
    bool canSelect(const ChessPiece& piece) const override { return piece.Type() != ChessPieceEnum::Goal; }
    bool isDragTarget(GridPosition cell) const override;
    int countAtStep(int index) const override;
    void landed(ChessPiece& piece, GridPosition from, ChessPiece* taken) override;
    void stepDone(ChessPiece& piece, GridPosition from, int index, int count) override;

private:
    void placeMen();
    bool TryGeneratePath();
    GridPosition drawNextCell() const;
    Cells GetAvailableGridPositions(GridPosition cell) const; // it and its neighbours
    void RemovePathPositions(Cells& cells) const;
    static void RemoveAdjacentGridPositions(Cells& cells, GridPosition from); // it and those that share a side with it
    void mendBishopBesideGoal();
    void placeGoal();
    GridPosition GetPositionOfEmptyIn(int col) const; // where one of the computer's men may go
    int pathIndexOf(GridPosition cell) const;         // below 0: it isn't on the path
    void UpdateKingsPathIndex();
    void UpdateFilledPath();
    bool canKingMove(GridPosition to, Cells& movePositions) const;
    static void wake(ChessPiece& piece);

    static inline engine::Static<Ref<PawnikGameGrid>> current;
    std::shared_ptr<PawnikGameSession> session;
    Cells pathPositions; // from the king's first square to the star's
    Ref<ChessPiece> kingPiece, goalPiece;
    float goalScale = 1;
};

} // namespace Pawnik
