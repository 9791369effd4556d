// The charge of a bolt: flies along a row or a column and sets off every cell that it reaches.
#pragma once
#include "games/match3/board/MatchGameGrid.hpp"

class MatchGridActor : public engine::Component {
public:
    void spawn(MatchGameGrid& toGrid, MatchCell newGridPos, Anims::SlideDir dir);
    bool updateOnGrid(float time);  // false once it has left the board
    bool updateOffGrid(float time); // false once it is done

private:
    void fly(float time);

    engine::Ref<MatchGameGrid> grid;
    MatchCell gridPos{noCell}; // the last one reached
    engine::Vec3 moveDir{0};
    double refillTime = 0, offGridTime = 0; // the cells of its way refill together
};
