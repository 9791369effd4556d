// The charge of a bolt: flies along a row or a column and sets off every cell that it reaches.
#pragma once
#include "games/match3/board/MatchGameGrid.hpp"
#include "presentation/motion/Anims.hpp"

class MatchGridActor : public engine::Component {
public:
    float moveSpeed = 0; // board units a second, for cells of the usual size; set on the template
    MatchGameGrid::RefillLength refillLength = MatchGameGrid::RefillLength::Short;
    float minLifeTime = 1; // how long it flies on beyond the board

    void spawn(MatchGameGrid& toGrid, engine::Vec3 pos, MatchCell newGridPos, Anims::SlideDir dir);
    engine::Vec3 getPos() const { return transform().position(); }
    bool updateOnGrid(float time);  // false once it has left the board
    bool updateOffGrid(float time); // false once it is done
    void deactivate(bool timed);

private:
    void fly(float time);

    engine::Ref<MatchGameGrid> grid;
    MatchCell gridPos{noCell}; // the last one reached
    engine::Vec3 moveDir{0};
    double refillTime = 0, offGridTime = 0; // the cells of its way refill together
};
