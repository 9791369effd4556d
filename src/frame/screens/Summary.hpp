// The panel at the end of a round as it looks in every title. A scene adds its own kind of summary to the parts:
//
//   SummaryParts parts = buildSummary(overlay, look, {.hasStages = true});
//   GolfSummary& summary = parts.object->add<GolfSummary>();
//   wireSummary(summary, parts);
#pragma once
#include "frame/ScoreSummaryView.hpp"
#include "presentation/kit/ScreenKit.hpp"

struct SummaryParts {
    engine::Ref<engine::SceneObject> object; // over the whole screen; switched off until a round ends
    engine::Ref<engine::SceneObject> background, window, panel, confetti;
    struct Row {
        engine::Ref<engine::Label> label, value, subtext;
    };
    struct Best : Row {
        engine::Ref<engine::Label> isNew;
        engine::Ref<engine::SceneObject> newPlate;
    };
    engine::Ref<engine::Label> title;
    Row score, stages, finalScore;
    std::vector<Row> more; // the third row and those after it: the title's own summary reveals them
    Best today, allTime;
    engine::Ref<engine::Image> plate;
    engine::Ref<engine::Button> submit, quit, restart;
};

struct SummaryRows {
    bool hasStages = false; // the rows above the final score
    bool hasToday = true;   // the best score of the day
    // Other rows in their place, of up to seven: {"Base score", "Time bonus", "Moves bonus"}.
    std::vector<std::string> names = {};
};
SummaryParts buildSummary(engine::SceneObject& parent, const Look& look, const SummaryRows& rows = {});
// Fills in the rows and gives the buttons their work. Sounds and the camera stay the scene's.
void wireSummary(ScoreSummaryView& summary, const SummaryParts& parts);
