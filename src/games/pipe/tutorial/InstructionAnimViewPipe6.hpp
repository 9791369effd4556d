// The page on which the player lays pipes: two pieces of a small board have to change places.
#pragma once
#include "games/pipe/tutorial/InstructionAnimView.hpp"
#include "games/pipe/water/PipeFillImage.hpp"
#include "games/pipe/water/PipeSolver.hpp"

class InstructionAnimViewPipe6 : public InstructionAnimView, public IPipeDragGameDelegate {
public:
    static constexpr const char *heading = "Your turn", *sentence = "Swap two pieces\nto close the path.";
    float pipeShowStartBefore = 1, pipeShowAllAfter = 1, endGameDelay = 2;
    float pipeFadeTime = 0.5f, pipeFadeDelay = 0.25f; // of each piece, and from one to the next

    struct Piece {
        Ref<PipeShape> shape;
        GridPosition cell;
    };
    std::vector<Piece> allPipes; // START, END, then those that may be moved
    Ref<engine::Label> textFinal;
    Ref<PipeGameGrid> gameGrid;
    Ref<PipeFillImage> fillController;
    Ref<engine::Transform> inPlayPanel;

    void reset() override;
    bool pickupShape(PipeShape& shape) override;
    void dragShape(PipeShape& shape) override;
    void dropShape(PipeShape& shape) override;
    Exit exitShape(PipeShape& shape, GridPosition cell, Side exitDir) override;

protected:
    void update() override;

private:
    engine::Routine play() override;
    float holdTime() const override { return endGameDelay; }
    engine::Routine layPipes();

    PipeSolver solver;
    Ref<PipeShape> endShape;
    GridPosition endGridPos;
    bool isFlowing = false, fillComplete = false, pathClosed = false;
};
