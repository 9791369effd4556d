/*
 * Builds the panels of a race from shared parts and hands their pieces to the views that fill them
 * later: the count of moves in play, the templates of what pops up over the board, and the summary
 * with its figures. The bars in play and in the summary come from the same helper and carry the
 * same medals, one for each tier of moves. The parts that buildRaceSummary() returns are what
 * addRaceStats() expects, as it relies on the order of the rows made there.
 */
#include "games/backgammon/round/BackgammonPanels.hpp"
#include "frame/hud/Hud.hpp"
#include "games/backgammon/board/BackgammonParts.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;
using namespace BackgammonParts;

namespace {

// From the best tier to the last, in the order of the session's moveTierScores. The words are
// fixed, so they have to be changed along with those scores.
const char* const medalNames[] = {"10K", "7K", "5K", "2K", "1K"};

struct Bar {
    Ref<Slider> slider;
    Ref<Image> fill;
};
Bar addBar(SceneObject& parent, Vec2 middle, float width)
{
    constexpr float margin = 3;
    addPicture(parent, "bar-track", {middle.x, middle.y, width, 20});
    SceneObject& object = addBox(parent, "Bar", {middle.x, middle.y, width, 20});
    // The fill stays 3 short of the track on each side. In a bar 256 wide it is 250 wide and
    // begins at -125.
    Image& fill = addPicture(object, "bar-fill", {margin - width / 2, 0, width - 2 * margin, 14});
    // The x given above is the left edge, so the pivot has to be there as well. A fill whose width
    // changes then keeps its left end in place.
    fill.rect().setPivot({0, 0.5f});
    auto& slider = object.add<Slider>();
    slider.fill = static_cast<RectTransform*>(&fill.transform());
    slider.isInteractable = false; // it only shows
    return {slider, fill};
}

// ---- what appears for a moment

constexpr float shownAt = 0.75f; // of its size

SceneObject& addMark(Scene& scene, const char* name, Vec2 size = {160, 40})
{
    SceneObject& mark = scene.addRectTemplate(name, size);
    // Otherwise a mark that floats over the board would catch the taps meant for what lies under
    // it.
    mark.add<CanvasGroup>().blocksInput = false;
    return mark;
}

SceneObject& addBreak(Scene& scene, const char* text, const Look& look)
{
    SceneObject& mark = addMark(scene, text);
    // Divided by the scale at which it is shown, so that the text comes out in the usual size of a
    // label.
    addText(mark, text, {0, 0, 200},
            {.size = Type::label / shownAt, .color = look.theme.loss, .rim = 2.5f, .rimColor = look.theme.rim});
    return mark;
}

} // namespace

BackgammonScoreView& addMovesPanel(Scene& scene, SceneObject& round, const Look& look)
{
    using Align = Label::Align;
    using Figures = Label::Figures;
    const Color text = look.theme.text, second = look.theme.secondText;
    SceneObject& panel = popIn(addLayer(round, "Panel"), 4);
    auto& view = panel.add<BackgammonScoreView>();
    addPicture(panel, "panel-dark", {0, 223, 363, 92}, {}, 0.8f);
    addPicture(panel, "box", {-137, 226, 66, 60}, look.theme.cell, 0.8f);
    const auto caption = [&](const char* word, Vec2 at, Align align) {
        addText(panel, word, {at.x, at.y, 60}, {.size = Type::caption, .color = second, .align = align}).letterSpacing =
            0.08f;
    };
    const auto figure = [&](Vec2 at, float width, float size, Align align) {
        // A dash stands here until the view has a number to show.
        return Ref(addText(panel, "-", {at.x, at.y, width},
                           {.size = size, .color = text, .align = align, .figures = Figures::Compact}));
    };
    caption("MOVES", {-137, 242}, Align::Center);
    view.labelTotalMoves = figure({-136, 219}, 30, Type::primary, Align::Right);
    view.separatorNextBonusThreshold = addText(panel, "/", {-130.5f, 219, 12});
    view.labelNextBonusThreshold = figure({-126, 217.5f}, 20, Type::note, Align::Left);

    const Bar bar = addBar(panel, {34, 228}, 256);
    view.moveBarSlider = bar.slider;
    view.moveBarFill = bar.fill;
    // The best medal stands furthest to the right, and the places fall from there while the tiers
    // rise. There must be one for each medal of the view.
    constexpr float places[] = {141, 98, 55, 13, -30};
    for (std::size_t i = 0; i < view.moveBarMedals.size(); i++)
        view.moveBarMedals[i] = addText(panel, medalNames[i], {places[i], 248, 40}, {.size = 14});
    view.activeColor = look.theme.highlight;
    view.inactiveColor = text;
    view.expiredColor = second;
    // Six colors, because getMoveTier() gives 0 to 5, where 5 means that all limits are passed.
    view.colorTiers = {Colors::leafRamp.base,   Colors::limeRamp.base,  Colors::sunRamp.base,
                       Colors::orangeRamp.base, Colors::coralRamp.base, 0x8D99AE_rgb};

    caption("HITS", {-90, 205}, Align::Left);
    view.labelCapPlayer = figure({-57, 205}, 16, Type::note, Align::Left);
    view.parentCapPlayer = addBox(panel, "Hits", {-32, 204.5f}).transform();
    caption("BLOCKS", {38, 205}, Align::Left);
    view.labelBlocks = figure({91, 205}, 16, Type::note, Align::Left);
    view.parentBlockPlayer = addBox(panel, "Blocks", {116, 204.5f}).transform();
    SceneObject& icon = addMark(scene, "CountIcon", {16, 16}); // a hit or a block
    popIn(addCheckerPicture(icon, Checker::Team::Computer, {}, 16), 0);
    view.templatePlayer = icon;
    return view;
}

void addHudTemplates(Scene& scene, BackgammonTimerView& hud, const Look& look)
{
    hud.bonusTemplateText->need<BackgammonStreakView>().showAt(shownAt);
    hud.bonusTextStrings = {"", "Capture", "Double hit", "Triple hit", "Rampage"};
    hud.bonusTextColors = {glow, glow, 0xFFC95F_rgb, 0xFFB266_rgb, 0xFF9A6E_rgb};
    hud.bonusChip = Colors::coralRamp.base;
    hud.blockTextStrings = {"Solid", "Double", "Triple", "Wall"};
    hud.blockTextColors = {0x7FE3F2_rgb};
    hud.blockChip = Colors::aquaRamp.deep;
    // One text for each case that pays a bonus: no hit by the computer, and a single one.
    hud.noCapTextStrings = {"Untouched", "One scratch"};
    hud.noCapTextColors = {Colors::leafRamp.light};
    hud.noCapChip = Colors::leafRamp.deep;

    hud.gameCompleteTemplate = addBannerTemplate(scene, "Game Complete", "icon-trophy", Colors::violetRamp.base);
    moveParts(*hud.gameCompleteTemplate, {0, -108}); // below the last bonus

    SceneObject& noMove = addMark(scene, "NoMove");
    // 34 / 0.75 is about 45, which at three quarters of its size looks like 34 again.
    addSeal(noMove, "icon-close", {0, 0, 34 / shownAt}, Colors::coralRamp.base, Colors::white());
    hud.noMoveTemplate = noMove;
    hud.capBreakTemplate = addBreak(scene, "Streak over", look);
    hud.blockBreakTemplate = addBreak(scene, "Wall passed", look);
}

SummaryParts buildRaceSummary(SceneObject& parent, const Look& look, const SummaryRows&)
{
    // The rows passed in are left aside, as a race has its own three.
    SummaryRows rows;
    rows.names = {"Score", "Moves bonus", "Time bonus"};
    rows.places = {234, 184, -52, 500, {27, 2, -23}, -85, 82, -147, -175, -238};
    SummaryParts parts = buildSummary(parent, look, rows);
    // buildSummary() leaves the second row in `stages` and the third in `more`. After the swap the
    // moves' bonus is in more[0], where addRaceStats() takes it from.
    std::swap(parts.stages, parts.more.at(0)); // the time's bonus is the one that all titles have
    auto& shimmer = parts.title->transform().parent()->object().need<AnimAutoColorGradient>();
    shimmer.gradient = {{{0, blend(look.accent.base, look.accent.light, 0.7f)}, {1, look.accent.light}}};
    return parts;
}

void addRaceStats(const SummaryParts& parts, BackgammonScoreSummaryView& view, BackgammonScoreView& panelInPlay)
{
    const Look::Theme& theme = Look::dark;
    SceneObject& panel = *parts.panel;
    SceneObject& stats = addLayer(panel, "Stats");
    stats.add<CanvasGroup>();
    view.statsWindow = stats;
    // Each entry points at the two members of the view that the loop fills, so another figure
    // needs only another entry and room in the row.
    const std::tuple<const char*, CheckerStack::Object*, ScoreSummaryView::Label*> counts[] = {
        {"HITS", &view.statParentCap, &view.labelCaps},
        {"BLOCKS", &view.statParentBlock, &view.labelBlocks},
        {"HOME", &view.statParentGoals, &view.labelGoals},
        {"MOVES", &view.statParentMoves, &view.labelMoves}};
    float x = -118.5f;
    for (const auto& [name, group, figure] : counts) {
        // exchange() gives the old x and moves on by 79. The four boxes stand at -118.5, -39.5,
        // 39.5 and 118.5, so the row is centered.
        SceneObject& count = addBox(stats, name, {std::exchange(x, x + 79), 120, 75, 56});
        count.add<CanvasGroup>();
        *group = count;
        addPicture(count, "box", {0, 0, 75, 56}, theme.cell, 0.8f);
        Label& caption = addText(count, name, {0, 15, 70}, {.size = Type::caption, .color = theme.secondText});
        caption.letterSpacing = 0.08f;
        *figure = addText(count, "0", {0, -6, 66},
                          {.size = Type::primary, .color = theme.text, .figures = Label::Figures::Compact});
    }
    SceneObject& moves = addLayer(*view.statParentMoves, "Bar"); // comes with the moves
    // The group of the moves is the fourth box, at 118.5 and 120. The offset cancels that, so the
    // places below count from the middle of the panel.
    moves.rect().setAnchoredPosition({-118.5f, -120});
    const Bar bar = addBar(moves, {0, 58}, 313);
    bar.slider->max = 64; // with sixty, 35 of them would count as a little more
    view.imageProgress = bar.slider;
    view.imageBarRemaining = bar.fill;
    // A session made only to read its default limits, which keeps the medals in step with them.
    const auto tiers = BackgammonGameSession().moveTiers;
    float passed = 0;
    for (std::size_t i = 0; i < tiers.size(); i++) { // each medal over the middle of its tier
        // exchange() gives the limit before this one. The first tier runs from 0 to 30 with its
        // middle at 15, the second from 30 to 35 with 32.5.
        const float middle = (std::exchange(passed, float(tiers[i])) + float(tiers[i])) / 2;
        // Few moves lie to the right. The fill is 307 wide, so 15 of 64 comes to about 82 right of
        // the middle, and 32.5 to about 2 left of it.
        const float x = bar.fill->rect().width() * (0.5f - middle / bar.slider->max);
        view.moveBarMedals[i] = addText(moves, medalNames[i], {x, 78, 34}, {.size = view.medalSize});
    }
    view.progressFx = addSparkle(moves, {0, 58, 280, 20}, theme.highlight).object();
    view.colorNormal = theme.text;
    view.colorFire = theme.highlight;
    view.backgammonScoreView = panelInPlay;
    view.moveBonusLabel = parts.more[0].label;
    view.moveBonusValue = parts.more[0].value;
}
