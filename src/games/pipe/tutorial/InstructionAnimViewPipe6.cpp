/*
 * Lets the player repair a small board while the page runs. play() lays the pieces, starts the
 * water and waits for fillComplete; the drag calls meanwhile move pieces and keep pathClosed up to
 * date, and update() lets the water run or wait accordingly. exitShape() ends the wait when the
 * water reaches the end piece.
 */
#include "games/pipe/tutorial/InstructionAnimViewPipe6.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/ui/Input.hpp"

using namespace engine;
using State = PipeShape::ShapeState;

void InstructionAnimViewPipe6::reset()
{
    InstructionAnimView::reset();
    isFlowing = fillComplete = pathClosed = false;
    Tools::Hide(textFinal);
    const auto colors = PipeColorModel::getColorBlockFromBase(0);
    // The grid is set up anew at its own size, and the solver after it, as it works on that grid.
    gameGrid->setupGrid(gameGrid->cols, gameGrid->rows);
    gameGrid->setColor(colors.gridBG, colors.gridHighlight, colors.shapeFill);
    solver.setupGrid(*gameGrid);
    fillController->setup(Ref<IPipeDragGameDelegate>(this), nullptr);
    fillController->setBorderColor(colors.shapeFill);
    fillController->pause();
    for (const Piece& piece : allPipes) {
        PipeShape& shape = *piece.shape;
        shape.gameDelegate = Ref<IPipeDragGameDelegate>(this);
        shape.reset();
        // Every piece goes back to the panel, switched off, so that layPipes() can lay them afresh
        // in a new showing.
        shape.transform().setParent(inPlayPanel.get(), false);
        shape.setColors(colors);
        shape.object().setActive(false);
    }
}

Routine InstructionAnimViewPipe6::play()
{
    co_await seconds(pipeShowStartBefore);
    co_await layPipes();
    fillController->start();
    // From here on pieces can be picked up. The water still waits, because pathClosed stays false
    // until a drop has closed the path.
    isFlowing = true;
    co_await seconds(pipeShowAllAfter);
    co_await showTexts(textPhase2, textPhase2Speed);
    showTouchHint();
    while (!fillComplete) co_await frame();
    // exitShape() stopped the filling in front of the end piece, so that piece is filled
    // separately here.
    start(fillController->fillShape(endShape, PipeKind::namedSide(endShape->shapeType)));
    start(Anims::fadeIn(Ref<Graphic>(textFinal), animSpeed));
}

Routine InstructionAnimViewPipe6::layPipes()
{
    for (const Piece& piece : allPipes) {
        PipeShape& shape = *piece.shape;
        shape.object().setActive(true);
        shape.place(*gameGrid, piece.cell, false);
        // The start is made known to the grid and to the water, which begins there; the end is
        // kept for exitShape() and play(). The others only go on the grid.
        if (PipeKind::isStart(shape.shapeType)) {
            gameGrid->placeStart(shape, piece.cell);
            fillController->setStart(shape, piece.cell);
        } else if (PipeKind::isEnd(shape.shapeType)) {
            endShape = shape, endGridPos = piece.cell;
            gameGrid->placeEnd(shape, piece.cell);
            shape.setState(State::BoardStatic);
        } else
            gameGrid->placeShape(shape, piece.cell);
        fadeIn(shape.object(), pipeFadeTime);
        // With the default values a piece begins to fade in when the one before it is halfway
        // through.
        co_await seconds(pipeFadeDelay);
    }
}

// The water only runs while the path is whole.
void InstructionAnimViewPipe6::update()
{
    if (isFlowing && pathClosed && !fillComplete)
        fillController->resume();
    else
        fillController->pause();
}

bool InstructionAnimViewPipe6::pickupShape(PipeShape& shape)
{
    if (!isFlowing || fillComplete) return false;
    hideTouchHint();
    shape.pickup(*inPlayPanel, gameGrid->dragSize);
    gameGrid->showHighlight(shape);
    // A lifted piece opens the path, so the water stands still until dropShape() has asked the
    // solver again.
    pathClosed = false;
    return true;
}

void InstructionAnimViewPipe6::dragShape(PipeShape& shape)
{
    shape.drag();
    gameGrid->showHighlight(shape);
}

void InstructionAnimViewPipe6::dropShape(PipeShape& shape)
{
    gameGrid->hideHighlight();
    // A drag that was broken off is no choice of the player's, so the piece goes back where it
    // came from.
    if (Input::wasInterrupted())
        gameGrid->returnShape(shape);
    else
        gameGrid->dropShape(shape, false);
    // Asked after both outcomes, since a returned piece can close the path again.
    pathClosed = solver.isPathClosed();
}

InstructionAnimViewPipe6::Exit InstructionAnimViewPipe6::exitShape(PipeShape&, GridPosition cell, Side exitDir)
{
    // Water that leaves a cell to the right enters the next one from the left, hence the flipped
    // side.
    const PipeSolver::Lead next{PipeKind::neighbour(cell, exitDir), Anims::flip(exitDir)};
    PipeShape* entered = solver.shapeAt(next);
    // Both are needed: the cell must be that of the end, and the solver must find a pipe there for
    // this side.
    fillComplete = entered && next.cell == endGridPos;
    if (fillComplete) return {.stopFill = true};
    return {entered, next.cell};
}
