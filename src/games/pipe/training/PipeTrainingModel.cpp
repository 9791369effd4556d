#include "games/pipe/training/PipeTrainingModel.hpp"
#include "core/titles/Content.hpp"
#include "core/titles/ContentCheck.hpp"
#include <algorithm>
#include <array>

namespace {

const ContentCheck checksLevels("pipe", [] { PipeTrainingModel::load(); });

PipeKind::ShapeType pieceOf(const Content& code)
{
    if (const auto type = PipeKind::typeOf(code.text())) return *type;
    code.fail("there is no such piece");
}

PipeTrainingModel::GoalType goalOf(const Content& name)
{
    constexpr std::array names{"Finish", "CrossFill", "Score", "PipeCount"};
    const auto found = std::find(names.begin(), names.end(), name.text());
    if (found == names.end()) name.fail("there is no such goal");
    return PipeTrainingModel::GoalType(found - names.begin());
}

PipeStagePlan::End endOf(const Content& end)
{
    return {{end["col"].integer(), end["row"].integer()}, pieceOf(end["piece"])};
}

PipeTrainingModel::Settings settingsOf(const Content& level)
{
    PipeTrainingModel::Settings settings;
    settings.goalText = level["text"].text();
    settings.goalType = goalOf(level["goal"]);
    settings.goalThreshold = level.get("least", 0);
    settings.stages = level.get("stages", 1);
    settings.speedStageScale = level.get("speedStep", 0.f);
    PipeStageRules& stage = settings.stage;
    stage.speed = level.get("speed", 1.f);
    stage.cols = level["cols"].integer();
    stage.rows = level["rows"].integer();
    stage.spillSafe = level.get("spillSafe", false);
    stage.autoFastForward = level.get("autoFast", false);
    if (level.has("rack"))
        for (const Content& code : level["rack"].items()) stage.shapeOrder.push_back(pieceOf(code));
    if (level.has("start")) stage.ends = PipeStagePlan{endOf(level["start"]), endOf(level["end"])};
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
    return settings.empty() ? plain : settings[std::size_t(std::max(level, 0)) % settings.size()];
}
