// What the stages of a practice round are like. In a match they are the same for everybody.
#pragma once
#include <vector>

struct PipeTuningModel {
    // Some stages in a row.
    struct TuningBlock {
        int levels = 1;
        int cols = 7, rows = 7;
        float speedBase = 1, speedStageScale = 0.5f; // of the water: in the first of them, and more with each
        bool blocks = false;                         // a blocker in the middle
        bool powerups = false;                       // a bridge that pays a bonus
        int startLevel = 0;                          // the first of them in the whole run, as getParams answers it
    };
    std::vector<TuningBlock> tuningBlocks;

    static PipeTuningModel load();
    TuningBlock getParams(int stage) const; // beyond the last block they begin anew
};
