// What the stages of a practice round are like. In a match they are the same for everybody.
#pragma once
#include "games/pipe/board/PipeStageRules.hpp"

struct PipeTuningModel {
    // Some stages in a row.
    struct TuningBlock {
        int levels = 1;
        PipeStageRules first{};       // of them
        float speedStageScale = 0.5f; // that each adds to the speed of the one before
        int startLevel = 0;           // the first one's number in the whole run, as getParams answers it
    };
    std::vector<TuningBlock> tuningBlocks;

    static PipeTuningModel load();
    TuningBlock getParams(int stage) const; // beyond the last block they begin anew
    PipeStageRules rulesOf(int stage) const;
};
