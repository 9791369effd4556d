/*
 * Builds the score summary as a tree of scene objects and connects it to its view. buildSummary()
 * derives the layout from the number of score rows and the shape of the parent, collects the
 * pieces in a SummaryParts and leaves the whole switched off. wireSummary() then copies them into
 * a ScoreSummaryView and binds the three buttons. Pieces that the rows don't ask for stay unset in
 * SummaryParts and reach the view that way.
 */
#include "frame/screens/Summary.hpp"
#include "engine/scene/Object.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/Spinner.hpp"
#include "presentation/screens/ButtonFuse.hpp"

using engine::Color;
using engine::Label;
using engine::SceneObject;
using Align = Label::Align;
using Figures = Label::Figures;

namespace {

// The panel is dark in all titles: the bests are light yellow or light grey.
const Look::Theme& theme = Look::dark;
// Both the step between two score rows and what a tall panel grows by for each further one, so the
// two stay in line.
constexpr float rowHeight = 30;

// An icon that belongs to a text and takes its colour, fades included.
class ColoredLike : public engine::Component {
public:
    engine::Ref<engine::Graphic> text;

protected:
    void late() override { object().get<engine::Image>()->color = text->color; }
};

// The subtext starts out null; only the stages row gets one, later, from addStagesCleared().
SummaryParts::Row addRow(SceneObject& panel, const char* name, float y)
{
    return {addText(panel, name, {-140, y, 100}, {.color = theme.secondText, .align = Align::Left}),
            addText(panel, "0", {140, y, 120},
                    {.size = Type::primary, .color = theme.text, .align = Align::Right, .figures = Figures::Compact}),
            nullptr};
}

SummaryParts::Best addBest(SceneObject& panel, const char* name, std::string_view icon, float y)
{
    SummaryParts::Best best;
    best.label = addText(panel, name, {-110, y, 110}, {.align = Align::Left});
    best.value =
        addText(panel, "0", {140, y, 100}, {.size = Type::primary, .align = Align::Right, .figures = Figures::Compact});
    addPicture(panel, icon, {-130, y, 20, 20}).object().add<ColoredLike>().text = best.label;
    SceneObject& plate = popIn(addBox(panel, "New", {20, y - 1, 48, 27}), 0);
    addRays(plate, {0, 0, 70, 70}, Paint::gold.withAlpha(0.5f)).object().need<Spinner>().spin = {0, 0, 20};
    addSparkle(plate, {0, 0, 60, 30}, Paint::gold); // around the chip, not over its text
    addPicture(plate, "chip", {0, 0, 48, 27}, Colors::coralRamp.deep, 0.75f);
    best.newPlate = plate;
    best.isNew = addText(*best.newPlate, "NEW", {0, 1.5f, 40}, {.size = Type::caption});
    best.isNew->letterSpacing = 0.08f;
    return best;
}

engine::Ref<engine::Button> withGroup(engine::Button& button)
{
    button.object().add<engine::CanvasGroup>();
    return button;
}

// The bar lies on the button's face, so that it sinks with it.
void addFuse(engine::Button& button)
{
    SceneObject& bar = addBox(button.face->object(), "Fuse", {0, -20, 200, 6});
    engine::Image& back = addPicture(bar, "slider-fill", {0, 0, 200, 6}, Colors::sunRamp.deep);
    engine::Image& front = addPicture(bar, "slider-fill", {0, 0, 200, 6}, Paint::onPrimary);
    front.rect().stretch();
    auto& fuse = button.object().add<ButtonFuse>();
    fuse.fuseBG = back;
    fuse.fuseFG = front;
}

// Submit fills the same strip as the other two together: it spans x from -159.5 to 159.5, quit
// from -159.5 to -85.5 and restart from -83.5 to 159.5. Shown all at once they would overlap.
void addButtons(SummaryParts& parts, SceneObject& panel)
{
    engine::Button& submit =
        addButton(panel, {.label = "Submit score", .icon = "icon-submit", .size = Type::primary}, {0, -184, 319, 76});
    addFuse(submit);
    parts.submit = withGroup(submit);
    parts.quit =
        withGroup(addButton(panel, {.icon = "icon-home", .picture = "button-secondary"}, {-122.5f, -184, 74, 68}));
    parts.restart = withGroup(
        addButton(panel, {.label = "Play again", .icon = "icon-restart", .size = Type::primary}, {38, -184, 243, 68}));
}

void addScores(SummaryParts& parts, SceneObject& column, const std::vector<std::string>& names, float up)
{
    // The first row rises by half of what the rows add and the plate sinks by as much. Two rows
    // lie at 118 and 88 over a plate whose top is at 60; four run from 148 to 58 over a top at 30.
    // The last row stays 28 above it.
    float y = 118 - up;
    for (std::size_t i = 0; i < names.size(); i++, y -= rowHeight) {
        // Rows are told apart by position, not by name: the first is the score, the second goes to
        // stages whatever it is called, and further ones are appended to more.
        const SummaryParts::Row row = addRow(column, names[i].c_str(), y);
        (i == 0 ? parts.score : i == 1 ? parts.stages : parts.more.emplace_back()) = row;
    }
    parts.plate = addPicture(column, "box", {0, 10 + up, 313, 100}, theme.cell);
    parts.finalScore.label =
        addText(column, "FINAL SCORE", {0, 40 + up, 280}, {.size = Type::caption, .color = theme.secondText});
    parts.finalScore.label->letterSpacing = 0.08f;
    parts.finalScore.value =
        addText(column, "0", {0, 1 + up, 290}, {.size = Type::finalScore, .figures = Figures::Compact});
}

// Needs the second score row, whose height it takes over. With hasStages, a title's own names must
// therefore hold at least two.
void addStagesCleared(SummaryParts& parts, SceneObject& column)
{
    const float y = parts.stages.label->rect().anchoredPosition().y;
    parts.stages.subtext =
        addText(column, "0 cleared", {-74, y, 100},
                {.size = Type::note, .color = theme.secondText, .align = Align::Left, .font = "Medium"});
}

} // namespace

SummaryParts buildSummary(SceneObject& parent, const Look& look, const SummaryRows& rows)
{
    std::vector<std::string> names = rows.names;
    // A title's own names win over this default. Without names and stages there are no rows at
    // all, only the final score.
    if (names.empty() && rows.hasStages) names = {"Score", "Stages"};
    const bool isWide = parent.rect().width() > parent.rect().height();
    // Drawn for two rows above the final score. With fewer or more the panel's ends move, and all that hangs on them.
    const float up = rowHeight * (2 - float(names.size())) / 2, down = -up;
    SummaryParts parts;
    SceneObject& summary = addLayer(parent, "ScoreSummary");
    parts.object = summary;
    SceneObject& background = addLayer(summary, "Background");
    background.add<engine::CanvasGroup>();
    addDim(background, 0.78f);
    parts.background = background;

    SceneObject& fit = isWide ? addMiddleGroup(summary, "Fit", 160, -162) //
                              : addMiddleGroup(summary, "Fit", 274 + down, -240 + up);
    SceneObject& window = addLayer(fit, "Window");
    window.add<engine::CanvasGroup>();
    parts.window = window;
    addRays(window, {0, isWide ? 118 : 198 + down, 560, 560}, Paint::gold.withAlpha(0.34f));
    if (!isWide) popIn(addPicture(window, look.title, {0, 218 + down, 112, 112}), 1);
    SceneObject& panel = addLayer(window, "Panel");
    parts.panel = panel;
    // The tall panel keeps its centre at -36 and grows both ways. Two rows give a height of 410,
    // from 169 down to -241; four make `up` -30 and the height 470, from 199 down to -271. The
    // wide panel has one size for any number of rows.
    const Place place = isWide ? Place{0, -16, 643, 282} : Place{0, -36, 355, 410 - 2 * up};
    addPicture(panel, theme.panel, place).takesHits = true;
    if (isWide) popIn(addPicture(panel, look.title, {-262, 108, 92, 92}), 1);
    Label& title =
        addRibbon(panel, "Time's Up", {0, isWide ? 120 : 162 + down, 290, 60}, look.accent.base, look.onAccent);
    shimmer(title, look.accent);
    popIn(title.object().parent()->transform(), 1);
    parts.title = title;

    // Below each other; across a wide screen side by side.
    SceneObject &scores = addLayer(panel, "Scores"), &choices = addLayer(panel, "Choices");
    // Bests and buttons move with the lower end of a tall panel; the wide layout replaces this
    // position below.
    choices.rect().setAnchoredPosition({0, up});
    if (isWide) {
        scores.rect().setAnchoredPosition({-156, -80});
        choices.rect().setAnchoredPosition({156, 87});
        // At full size the 319 wide button strip around x = 156 would reach past the middle, to
        // -3.5. Scaled, it takes about 293 and runs from 9 to 303, inside the right half of the
        // panel.
        for (SceneObject* column : {&scores, &choices}) column->transform().setLocalScale(0.92f);
    }
    addScores(parts, scores, names, up);
    if (rows.hasStages) addStagesCleared(parts, scores);
    if (rows.hasToday) parts.today = addBest(choices, "Today's best", "icon-star", -64);
    // Alone, it sits at -82, halfway between the two places at -64 and -100.
    parts.allTime = addBest(choices, "All-time best", "icon-trophy", rows.hasToday ? -100 : -82);
    addButtons(parts, choices);
    parts.confetti = addConfetti(summary);
    // RoundController::showSummary() switches it on, just before it calls show().
    summary.setActive(false);
    return parts;
}

void wireSummary(ScoreSummaryView& summary, const SummaryParts& parts)
{
    summary.background = parts.background;
    summary.popupWindow = parts.window;
    summary.windowTitle = parts.title;
    // True as soon as there is any score row, with or without stages.
    summary.showStages = bool(parts.score.value);
    summary.scoreLabel = parts.score.label;
    summary.scoreValue = parts.score.value;
    // The view's time fields carry the second row, the stages.
    summary.timeLabel = parts.stages.label;
    summary.timeValue = parts.stages.value;
    summary.timeSubtext = parts.stages.subtext;
    summary.finalSeparator = parts.plate;
    summary.finalLabel = parts.finalScore.label;
    summary.finalValue = parts.finalScore.value;
    summary.dayScoreLabel = parts.today.label;
    summary.dayScoreValue = parts.today.value;
    summary.dayScoreNew = parts.today.isNew;
    summary.dayScoreNewParent = parts.today.newPlate;
    summary.highScoreLabel = parts.allTime.label;
    summary.highScoreValue = parts.allTime.value;
    summary.highScoreNew = parts.allTime.isNew;
    summary.highScoreNewParent = parts.allTime.newPlate;
    summary.confetti = parts.confetti;
    summary.submitBtn = parts.submit;
    summary.quitBtn = parts.quit;
    summary.restartBtn = parts.restart;
    // The buttons are used without a check, unlike the texts above, which may be unset:
    // buildSummary() makes all three in every layout.
    parts.submit->clicked.add(summary, &ScoreSummaryView::saveGame);
    parts.quit->clicked.add(summary, &ScoreSummaryView::exitGame);
    parts.restart->clicked.add(summary, &ScoreSummaryView::newGame);
}
