// What the stages of a practice round are like. In a match they are the same for everybody.
#pragma once
#include "games/pipe/board/PipeStageRules.hpp"

struct PipeTuningModel {
    // Some stages in a row.
    struct TuningBlock {
        int levels = 1;
        int rows = 7, cols = 7;
        float speedBase = 1, speedStageScale = 0.5f;    // of the first stage, and more in each that follows
        float scoreBase = 0, scoreStageScale = 0;       // carried along: the session has the points
        bool blocks = false;                            // a blocker in the middle
        std::vector<PipeKind::ShapePowerup> powerups{}; // of the bridges round it
        int startLevel = 0; // the first one's number in the whole run, as getParams answers it

        int getStartLevel() const { return startLevel; }
        void updateStartLevel(int val) { startLevel = val; }
    };
    std::vector<TuningBlock> tuningBlocks;

    static PipeTuningModel load();
    TuningBlock getParams(int stage) const; // beyond the last block they begin anew
    PipeStageRules rulesOf(int stage) const;
};
