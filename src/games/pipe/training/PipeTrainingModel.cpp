/*
 * Reads the "training" list of pipe.json into level settings and turns those settings into the
 * rules of a single stage. load() builds a new model at each call and sends every entry through
 * settingsOf(), which stops at unknown piece or goal names. getParams() then picks a level, and
 * rulesOf() works out what one stage of it is played with.
 */
#include "games/pipe/training/PipeTrainingModel.hpp"
#include "core/titles/Content.hpp"
#include "core/titles/ContentCheck.hpp"
#include <algorithm>
#include <array>

namespace {

// The check just runs load() and drops the result: a misspelt piece or goal shows itself by
// failing there.
const ContentCheck checksLevels("pipe", [] { PipeTrainingModel::load(); });

PipeKind::ShapeType pieceOf(const Content& code)
{
    if (const auto type = PipeKind::typeOf(code.text())) return *type;
    // Nothing is returned after this, so fail() must not come back; goalOf() relies on that as
    // well.
    code.fail("there is no such piece");
}

PipeTrainingModel::GoalType goalOf(const Content& name)
{
    // The position in this list is cast to GoalType, so the order must match the enum: "Score" is
    // at 2 and so is GoalType::Score.
    constexpr std::array names{"Finish", "CrossFill", "Score", "PipeCount"};
    const auto found = std::find(names.begin(), names.end(), name.text());
    if (found == names.end()) name.fail("there is no such goal");
    return PipeTrainingModel::GoalType(found - names.begin());
}

GridPosition placeOf(const Content& end) { return {end["col"].integer(), end["row"].integer()}; }

PipeTrainingModel::Settings settingsOf(const Content& level)
{
    // Randomness follows from what is left out: a level without "rack" gets random shapes, one
    // without "start" a random start.
    PipeTrainingModel::Settings settings{.stages = level.get("stages", 1),
                                         .rows = level["rows"].integer(),
                                         .cols = level["cols"].integer(),
                                         .speedBase = level.get("speed", 1.f),
                                         .speedStageScale = level.get("speedStep", 0.f),
                                         .scoreBase = level.get("score", 0.f),
                                         .scoreStageScale = level.get("scoreStep", 0.f),
                                         .spillSafe = level.get("spillSafe", false),
                                         .randomShapes = !level.has("rack"),
                                         .goalText = level["text"].text(),
                                         .goalType = goalOf(level["goal"]),
                                         .goalThreshold = level.get("least", 0),
                                         .randomStart = !level.has("start"),
                                         .autoFastForward = level.get("autoFast", false)};
    if (!settings.randomShapes)
        for (const Content& code : level["rack"].items()) settings.shapeOrder.push_back(pieceOf(code));
    // An "end" without a "start" is therefore not read.
    if (settings.randomStart) return settings;
    settings.startPos = placeOf(level["start"]), settings.startType = pieceOf(level["start"]["piece"]);
    settings.endPos = placeOf(level["end"]), settings.endType = pieceOf(level["end"]["piece"]);
    return settings;
}

} // namespace

PipeTrainingModel PipeTrainingModel::load()
{
    PipeTrainingModel model;
    for (const Content& level : Content::load("pipe.json")["training"].items())
        model.settings.push_back(settingsOf(level));
    return model;
}

const PipeTrainingModel::Settings& PipeTrainingModel::getParams(int level) const
{
    static const Settings plain;
    // Levels wrap around: with five of them, 5 gives level 0 and 7 gives level 2, while negative
    // numbers count as 0. The result refers into this model, so the model must outlive it.
    return settings.empty() ? plain : settings[std::size_t(std::max(level, 0)) % settings.size()];
}

PipeStageRules PipeTrainingModel::Settings::rulesOf(int stage) const
{
    // Stages count from 0: a base of 1 and a step of 0.25 give stage 2 a speed of 1.5. Shapes and
    // ends are only filled in when the level fixes them.
    PipeStageRules rules{.cols = cols,
                         .rows = rows,
                         .speed = speedBase + speedStageScale * float(stage),
                         .spillSafe = spillSafe,
                         .autoFastForward = autoFastForward};
    if (!randomShapes) rules.shapeOrder = shapeOrder;
    if (!randomStart) rules.ends = {{startPos, startType}, {endPos, endType}};
    return rules;
}
