/*
 * Turns the practice table in the content file into blocks of stages and answers which rules hold
 * for a given stage number. load reads the blocks in order, getParams finds the one a stage falls
 * into, and rulesOf works out the speed from it.
 */
#include "games/pipe/round/PipeTuningModel.hpp"
#include "core/titles/Content.hpp"
#include "core/titles/ContentCheck.hpp"
#include <algorithm>

using Powerup = PipeKind::ShapePowerup;

static const ContentCheck checksStages("pipe", [] { PipeTuningModel::load(); });

static Powerup powerupOf(const Content& name)
{
    if (name.text() == "score") return Powerup::BonusScore;
    if (name.text() == "time") return Powerup::BonusTime;
    if (name.text() == "freeze") return Powerup::Freeze;
    // Ends the load here, as there is no powerup to return for an unknown name.
    name.fail("no bridge brings that");
}

static PipeTuningModel::TuningBlock blockOf(const Content& block)
{
    std::vector<Powerup> powerups;
    if (block.has("bridges"))
        for (const Content& name : block["bridges"].items()) powerups.push_back(powerupOf(name));
    // Stages, rows, cols and speed are read without a fallback; the other values have one and may
    // be left out.
    return {.levels = block["stages"].integer(),
            .rows = block["rows"].integer(),
            .cols = block["cols"].integer(),
            .speedBase = block["speed"].number(),
            .speedStageScale = block.get("speedStep", 0.f),
            .scoreBase = block.get("score", 0.f),
            .scoreStageScale = block.get("scoreStep", 0.f),
            .blocks = block.get("blocker", false),
            .powerups = powerups};
}

PipeTuningModel PipeTuningModel::load()
{
    PipeTuningModel model;
    for (const Content& block : Content::load("pipe.json")["practice"].items())
        model.tuningBlocks.push_back(blockOf(block));
    return model;
}

PipeTuningModel::TuningBlock PipeTuningModel::getParams(int stage) const
{
    int total = 0;
    for (const TuningBlock& block : tuningBlocks) total += std::max(block.levels, 0);
    // Keeps the remainder below from dividing by zero when the table is empty or its blocks hold
    // no stages.
    if (total == 0) return {};
    int start = 0;
    // A copy, so the start number is noted in the answer and the table stays as loaded.
    for (TuningBlock block : tuningBlocks) {
        block.updateStartLevel(start);
        start += std::max(block.levels, 0);
        // With blocks of 3 and 4 stages, stage 5 falls into the second, which starts at 3. Stage 8
        // wraps to 1 and falls into the first, which starts at 0, so its speed has grown by 8
        // steps.
        if (stage % total < start) return block;
    }
    return {};
}

// The speed follows the stage's own number, also when the table has begun anew.
PipeStageRules PipeTuningModel::rulesOf(int stage) const
{
    const TuningBlock block = getParams(stage);
    return {.cols = block.cols,
            .rows = block.rows,
            .speed = block.speedBase + block.speedStageScale * float(std::max(0, stage - block.getStartLevel())),
            .blocks = block.blocks,
            .powerups = block.powerups};
}
