/*
 * Puts together the panel for the end of a round and connects it to its view. buildSummary picks
 * the widths for an upright or wide screen, takes the heights from the caller or works them out
 * from the number of rows, and adds background, window and panel to an object that it leaves
 * switched off. Its helpers hang texts, pictures and buttons on the panel and note them in
 * SummaryParts, which carries them from step to step. wireSummary comes afterwards: it copies
 * these references into a ScoreSummaryView and connects the three buttons to it.
 */
#include "frame/summary/Summary.hpp"
#include "engine/scene/SceneObject.hpp"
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
// The spacing of the two rows in both tables of places (118 and 88, 131 and 101). placesFor lays
// the rows out anew from this number, so two rows keep their drawn heights only while it agrees
// with the tables.
constexpr float rowHeight = 30;

// An icon that belongs to a text and takes its colour, fades included.
class ColoredLike : public engine::Component {
public:
    engine::Ref<engine::Graphic> text;

protected:
    void late() override { object().get<engine::Image>()->color = text->color; }
};

// What differs between upright screens and wide ones, where emblem and ribbon stand beside the panel.
struct Widths {
    float emblemX, emblem, rays, ribbon;
    float panelX, panel, rows, plate;
    float submit, submitHeight, restart;
};
constexpr Widths upright{0, 112, 560, 290, 0, 355, 280, 313, 319, 76, 243};
constexpr Widths wide{-206, 124, 470, 236, 112, 392, 316, 352, 352, 68, 268};

// Drawn for two rows. With fewer or more the panel's ends move, and all that hangs on them.
SummaryPlaces placesFor(std::size_t rows, bool isWide, bool hasToday)
{
    SummaryPlaces places;
    if (isWide) places = {58, -20, -2, 352, {131, 101}, 36, 88, -31, -61, -121};
    // Without today's best the other one takes the middle of the two places, upright (-64 - 100) /
    // 2 = -82. The panel keeps its height.
    if (!hasToday) places.allTime = (places.today + places.allTime) / 2;
    // How far each end moves inwards: 0 for two rows, 15 for one, negative for more. Three rows
    // upright give -15: the panel grows from 410 to 440 about the same middle, the rows stand at
    // 133, 103 and 73, and the plate sinks from 10 to -5, so it stays 78 below the lowest row.
    const float up = rowHeight * (2 - float(rows)) / 2, highest = places.rows.front() - up;
    places.panelHeight -= 2 * up;
    if (!isWide)
        for (float* height : {&places.emblem, &places.ribbon}) *height -= up;
    for (float* height : {&places.plate, &places.today, &places.allTime, &places.buttons}) *height += up;
    places.rows.resize(rows);
    for (std::size_t i = 0; i < rows; i++) places.rows[i] = highest - float(i) * rowHeight;
    return places;
}

SummaryParts::Row addRow(SceneObject& panel, const char* name, float y, float width)
{
    return {addText(panel, name, {-width / 2, y, 150}, {.color = theme.secondText, .align = Align::Left}),
            addText(panel, "0", {width / 2, y, 120},
                    {.size = Type::primary, .color = theme.text, .align = Align::Right, .figures = Figures::Compact}),
            nullptr};
}

// The old and the new figure lie on exactly the same place, so that one can take over from the
// other. The chip and all its effects hang on a box of their own, which the view gets as newPlate.
SummaryParts::Best addBest(SceneObject& panel, const char* name, std::string_view icon, float y, float width)
{
    const float left = -width / 2;
    SummaryParts::Best best;
    best.label = addText(panel, name, {left + 30, y, 110}, {.align = Align::Left});
    const TextStyle figure{.size = Type::primary, .align = Align::Right, .figures = Figures::Compact};
    best.old = addText(panel, "0", {width / 2, y, 100}, figure);
    best.value = addText(panel, "0", {width / 2, y, 100}, figure);
    addPicture(panel, icon, {left + 10, y, 20, 20}).object().add<ColoredLike>().text = best.label;
    SceneObject& plate = popIn(addBox(panel, "New", {left + 160, y - 1, 48, 27}), 0);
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

void addButtons(SummaryParts& parts, SceneObject& panel, float y, const Widths& widths)
{
    constexpr float quitWidth = 74, height = 68;
    const float side = widths.submit / 2;
    engine::Button& submit = addButton(panel, {.label = "Submit score", .icon = "icon-submit", .size = Type::primary},
                                       {0, y, widths.submit, widths.submitHeight});
    addFuse(submit);
    parts.submit = withGroup(submit);
    parts.quit = withGroup(addButton(panel, {.icon = "icon-home", .picture = "button-secondary"},
                                     {quitWidth / 2 - side, y, quitWidth, height}));
    parts.restart = withGroup(addButton(panel, {.label = "Play again", .icon = "icon-restart", .size = Type::primary},
                                        {side - widths.restart / 2, y, widths.restart, height}));
}

void addScores(SummaryParts& parts, SceneObject& panel, const std::vector<std::string>& names,
               const SummaryPlaces& places, const Widths& widths)
{
    // The first name goes to score and the second to stages, whatever they say. Only from the
    // third on does the conditional run emplace_back and so add a row to more.
    for (std::size_t i = 0; i < names.size(); i++) {
        // A title's own places need at least as many rows as there are names, or at() throws.
        const SummaryParts::Row row = addRow(panel, names[i].c_str(), places.rows.at(i), widths.rows);
        (i == 0 ? parts.score : i == 1 ? parts.stages : parts.more.emplace_back()) = row;
    }
    const float y = places.plate, height = places.plateHeight;
    parts.plate = addPicture(panel, "box", {0, y, widths.plate, height}, theme.cell);
    parts.finalScore.label =
        addText(panel, "FINAL SCORE", {0, y + height * 0.3f, 280}, {.size = Type::caption, .color = theme.secondText});
    parts.finalScore.label->letterSpacing = 0.08f;
    parts.finalScore.value =
        addText(panel, "0", {0, y - 9, 290}, {.size = Type::finalScore, .figures = Figures::Compact});
}

// Call it after addScores, and only with two rows or more, as it reads the place of the second
// row's label. Upright that label is at x = -140, which puts the note at -74.
void addStagesCleared(SummaryParts& parts, SceneObject& panel)
{
    const engine::Vec2 label = parts.stages.label->rect().anchoredPosition();
    parts.stages.subtext =
        addText(panel, "0 cleared", {label.x + 66, label.y, 100},
                {.size = Type::note, .color = theme.secondText, .align = Align::Left, .font = "Medium"});
}

} // namespace

SummaryParts buildSummary(SceneObject& parent, const Look& look, const SummaryRows& rows)
{
    std::vector<std::string> names = rows.names;
    // A title's own names win over these two. With neither names nor stages there are no rows, and
    // the panel shrinks by two of them.
    if (names.empty() && rows.hasStages) names = {"Score", "Stages"};
    const bool isWide = ::isWide(parent);
    const Widths& widths = isWide ? wide : upright;
    // The caller's places are taken as they are: neither a wide screen nor a missing today's best
    // moves them.
    const SummaryPlaces places = rows.places ? *rows.places : placesFor(names.size(), isWide, rows.hasToday);
    const float top = places.panel + places.panelHeight / 2, bottom = places.panel - places.panelHeight / 2;

    SummaryParts parts;
    SceneObject& summary = addLayer(parent, "ScoreSummary");
    parts.object = summary;
    SceneObject& background = addLayer(summary, "Background");
    background.add<engine::CanvasGroup>();
    addDim(background, 0.78f);
    parts.background = background;

    // The group has to hold whichever reaches higher: upright the emblem (218 + 56 = 274, against
    // 169 for the panel), on wide screens with two rows the panel (174 against 120).
    SceneObject& fit =
        addMiddleGroup(summary, "Fit", std::max(top, places.emblem + widths.emblem / 2), bottom + 1 /* shadow */);
    if (isWide) fit.need<MiddleGroup>().width = 667;
    SceneObject& window = addLayer(fit, "Window");
    window.add<engine::CanvasGroup>();
    parts.window = window;
    parts.rays =
        addRays(window, {widths.emblemX, places.emblem - 20, widths.rays, widths.rays}, Paint::gold.withAlpha(0.34f));
    parts.emblem =
        popIn(addPicture(window, look.emblem(), {widths.emblemX, places.emblem, widths.emblem, widths.emblem}), 1);
    SceneObject& panel = addLayer(window, "Panel");
    panel.rect().setAnchoredPosition({widths.panelX, 0});
    parts.panel = panel;
    parts.panelPicture = addPicture(panel, theme.panel, {0, places.panel, widths.panel, places.panelHeight});
    parts.panelPicture->takesHits = true;
    // The ribbon hangs on the panel but belongs with the emblem, so the panel's shift is taken off
    // again: on wide screens -206 - 112 = -318 on the panel, which is -206 in the window.
    Label& title = addRibbon(panel, "Time's Up", {widths.emblemX - widths.panelX, places.ribbon, widths.ribbon, 60},
                             look.accent.base, look.onAccent);
    shimmer(title, look.accent);
    popIn(title.object().parent()->transform(), 1);
    parts.title = title;

    addScores(parts, panel, names, places, widths);
    if (rows.hasStages) addStagesCleared(parts, panel);
    if (rows.hasToday) parts.today = addBest(panel, "Today's best", "icon-star", places.today, widths.rows);
    parts.allTime = addBest(panel, "All-time best", "icon-trophy", places.allTime, widths.rows);
    addButtons(parts, panel, places.buttons, widths);
    // Hangs on the summary, not on the window, so it doesn't fade or move with the window.
    parts.confetti = addConfetti(summary);
    summary.setActive(false);
    return parts;
}

void wireSummary(ScoreSummaryView& summary, const SummaryParts& parts)
{
    summary.background = parts.background;
    summary.popupWindow = parts.window;
    summary.windowTitle = parts.title;
    // True as soon as there is a first row, also for a title with its own names and no stages.
    summary.showStages = bool(parts.score.value);
    summary.scoreLabel = parts.score.label;
    summary.scoreValue = parts.score.value;
    summary.timeLabel = parts.stages.label;
    summary.timeValue = parts.stages.value;
    summary.timeSubtext = parts.stages.subtext;
    // Rows are added, not replaced, and so are the clicks below: wire a view only once, or it has
    // them twice.
    for (const SummaryParts::Row& row : parts.more) summary.moreRows.push_back({row.label, row.value});
    summary.finalSeparator = parts.plate;
    summary.finalLabel = parts.finalScore.label;
    summary.finalValue = parts.finalScore.value;
    summary.dayScoreLabel = parts.today.label;
    summary.dayScoreValue = parts.today.value;
    summary.dayScoreNew = parts.today.isNew;
    summary.dayScoreNewParent = parts.today.newPlate;
    summary.dayScoreValueOld = parts.today.old;
    summary.highScoreValueOld = parts.allTime.old;
    summary.highScoreLabel = parts.allTime.label;
    summary.highScoreValue = parts.allTime.value;
    summary.highScoreNew = parts.allTime.isNew;
    summary.highScoreNewParent = parts.allTime.newPlate;
    summary.confetti = parts.confetti;
    summary.submitBtn = parts.submit;
    summary.quitBtn = parts.quit;
    summary.restartBtn = parts.restart;
    // These methods are virtual, so a title's own version runs where it has one.
    parts.submit->clicked.add(summary, &ScoreSummaryView::saveGame);
    parts.quit->clicked.add(summary, &ScoreSummaryView::exitGame);
    parts.restart->clicked.add(summary, &ScoreSummaryView::newGame);
}
