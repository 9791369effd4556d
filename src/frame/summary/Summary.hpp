// The panel at the end of a round as it looks in every title. GameFrame builds it, and its wire() adds the title's kind
// of summary to the parts:
//
//   SummaryParts parts = buildSummary(overlay, look, {.hasStages = true});
//   wireSummary(parts.object->add<MarbleScoreSummaryView>(), parts);
#pragma once
#include "frame/summary/ScoreSummaryView.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include <optional>

struct SummaryParts {
    engine::Ref<engine::SceneObject> object; // over the whole screen; switched off until a round ends
    engine::Ref<engine::SceneObject> background, window, confetti;
    engine::Ref<engine::SceneObject> panel; // for a title's own figures; y = 0 is the middle of the screen
    engine::Ref<engine::Image> rays, emblem, panelPicture;
    struct Row {
        engine::Ref<engine::Label> label, value, subtext;
    };
    struct Best : Row {
        engine::Ref<engine::Label> isNew, old; // see ScoreSummaryView::showsOldBests
        engine::Ref<engine::SceneObject> newPlate;
    };
    engine::Ref<engine::Label> title;
    Row score, stages, finalScore;
    std::vector<Row> more; // the third row and those after it; see ScoreSummaryView::moreRows
    Best today, allTime;
    engine::Ref<engine::Image> plate;
    engine::Ref<engine::Button> submit, quit, restart;
};

// Heights of the panel's pieces, from the middle of the screen.
struct SummaryPlaces {
    float emblem = 218, ribbon = 162;
    float panel = -36, panelHeight = 410;
    std::vector<float> rows = {118, 88};
    float plate = 10, plateHeight = 100; // below the final score
    float today = -64, allTime = -100;
    float buttons = -184;
};
struct SummaryRows {
    bool hasStages = false; // the rows above the final score
    bool hasToday = true;   // the best score of the day
    // Other rows in their place: {"Base score", "Time bonus", "Moves bonus"}. ScoreSummaryView::show fills in the first
    // two, the title the others.
    std::vector<std::string> names = {};
    // For titles with more to show than rows: a place for each row, and room for the title's own figures. Without it
    // the panel is as high as its rows need, of which there may be up to seven.
    std::optional<SummaryPlaces> places = {};
};
SummaryParts buildSummary(engine::SceneObject& parent, const Look& look, const SummaryRows& rows = {});
// Fills in the rows and gives the buttons their work. Sounds and the camera stay the scene's.
void wireSummary(ScoreSummaryView& summary, const SummaryParts& parts);
