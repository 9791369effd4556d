// The game scene of the walk to the star.
#include "games/chess/ChessScenery.hpp"
#include "games/chess/board/SelectionGlowView.hpp"
#include "games/chess/pawnik/ChessPathBonusView.hpp"
#include "games/chess/pawnik/ChessScoreSummaryView.hpp"
#include "games/chess/pawnik/ChessTimerView.hpp"
#include "games/chess/pawnik/MoveCountIndicatorView.hpp"
#include "games/chess/pawnik/MovesBarView.hpp"
#include "games/chess/pawnik/PathRibbon.hpp"
#include "games/chess/pawnik/PawnikCallouts.hpp"
#include "games/chess/pawnik/PawnikGameController.hpp"
#include "games/chess/pawnik/PawnikGameGrid.hpp"
#include "games/chess/pawnik/PawnikHelp.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;
using namespace Pawnik;
using ChessScenery::squareSize;

namespace {

constexpr float drawnLarger = 4 / 3.f; // six squares in the room of eight
// The king's longest move is three steps, the last of them onto the star, so three glows and three
// counts are enough.
constexpr std::size_t longestRun = 3;
// The 36 squares are the six by six that PawnikGameGrid lays out; the two have to change together.
const ChessScenery::BoardStyle style{.paints = ChessScenery::path,
                                     .y = -28,
                                     .side = 394.2f,
                                     .squares = 36,
                                     .manSize = 36.75f,
                                     .shadowSize = 31.5f,
                                     .glow = Look::dark.highlight};

// By the moves between two steps of the king.
const std::vector<Color> cheerColors{0xFFC22E_rgb, 0xFFE070_rgb, 0xC3E85C_rgb,
                                     0x86DD6E_rgb, 0x7FE3F2_rgb, 0xC3CCDB_rgb};

// ---- what marks squares

SelectionGlowView& addStepGlow(SceneObject& parent, const Look& look)
{
    // The highlight, the faint picture of the man and the seal for a refused move are all children
    // of the glow, so they are shown and hidden with it.
    SceneObject& glow = addBox(parent, "Glow", {0, 0, squareSize, squareSize});
    auto& view = glow.add<SelectionGlowView>();
    SceneObject& mark = addPicture(glow, "chess/mark", {0, 0, squareSize, squareSize}, look.theme.highlight).object();
    mark.name = "Mark";
    // Icons is indexed by ChessPieceEnum. The computer's men keep the dark pictures; the king is
    // the player's and gets the light one.
    view.Icons = ChessScenery::picturesOf("dark");
    view.Icons[std::size_t(ChessPieceEnum::King)] =
        ChessScenery::picturesOf("light")[std::size_t(ChessPieceEnum::King)];
    view.IconImage = addPicture(glow, "white", {0, 0.5f, style.manSize, style.manSize}, Colors::white(0.55f));
    // Divided by the board's enlargement: 30 here comes out as 40 when drawn 4/3 as large.
    view.NoMoveImage =
        addSeal(glow, "icon-close", {0, 0, 40 / drawnLarger}, Colors::coralRamp.base, Colors::white()).get<Image>();
    glow.setActive(false);
    return view;
}

SelectionCountView& addCount(SceneObject& parent, const Look& look)
{
    constexpr float up = 27.5f; // the code counts from the square, the badge stands clear of the man on it
    SceneObject& count = addBox(parent, "Count", {0, 0, 36, 36});
    auto& view = count.add<SelectionCountView>();
    SceneObject& badge = addPicture(count, "badge", {0, up, 36}, look.theme.highlight).object();
    view.CountLabel = addText(badge, "1", {0, 2, 30}, {.color = Paint::onGold, .figures = Label::Figures::Compact});
    count.setActive(false);
    return view;
}

// ---- around the board

template <class View> View& addCallout(SceneObject& round, const char* name, const Look& look)
{
    // Builds what both callouts share, a canvas group and an empty label; addCallouts adds the
    // texts and colours that set them apart.
    SceneObject& object = addBox(round, name, {0, -276, 200, 60}); // it rises to the foot of the board
    auto& view = object.add<View>();
    view.CanvasGroup = object.add<CanvasGroup>();
    // A callout lies over the round and must not take the clicks meant for what is beneath it.
    view.CanvasGroup->blocksInput = false;
    view.FlavorLabel =
        addText(object, "", {0, 12, 320}, {.size = Type::heading, .rim = 2.5f, .rimColor = look.theme.rim});
    return view;
}

void addCallouts(SceneObject& round, const Look& look)
{
    auto& cheer = addCallout<MoveCalloutView>(round, "Cheer", look);
    // Six texts go with the six cheerColors, from the best run to the slowest. The bonus texts in
    // wireHud follow the same order, so a new level means a new entry in all three lists.
    cheer.TextStrings = {"Flawless run", "Flying", "On the move", "Keep going", "Better", "Back on track"};
    cheer.TextColors = cheerColors;
    cheer.MoveLabel = addText(cheer.object(), "STEP AFTER STEP", {0, -10, 200},
                              {.size = Type::note, .rim = 1.5f, .rimColor = look.theme.rim});
    cheer.MoveLabel->letterSpacing = 0.08f;
    // The sigh has no second line, and a single colour, the theme's for losses, stands beside its
    // two texts.
    auto& sigh = addCallout<PenaltyCalloutView>(round, "Sigh", look);
    sigh.TextStrings = {"Too late", "Far too late"};
    sigh.TextColors = {look.theme.loss};
}

Label& addMovesTab(SceneObject& round, const Look& look)
{
    // The caption is fixed, so just the label with the number is returned; buildPawnikGame hands
    // it to the timer view through wireHud.
    SceneObject& tab =
        ChessScenery::addTab(round, look, style.paints, {0, 168, 134, 124}, {0, 170, 111, 98}, 0.9f, 1.2f);
    addText(tab, "MOVES LEFT", {0, 203, 100}, {.size = Type::caption, .color = look.theme.secondText}).letterSpacing =
        0.08f;
    return addText(tab, "100", {0, 179, 100},
                   {.size = Type::score, .color = look.theme.text, .figures = Label::Figures::Compact});
}

MovesBarView& addMovesBar(SceneObject& round, const Look& look)
{
    SceneObject& bar = addBox(round, "MovesBar", {0, -238, 320, 20});
    auto& view = bar.add<MovesBarView>();
    view.moveBarFillParent = addPicture(bar, "bar-track", {0, 0, 320, 20});
    // The track is 320 wide and the fill 314, which leaves a rim of 3 at either end. With a
    // horizontal fill the bar can show any share of its length without a change of size.
    Image& fill = addPicture(bar, "bar-fill", {0, 0, 314, 14}, look.accent.base);
    fill.fill = Image::Fill::Horizontal;
    view.moveBarFill = fill;
    view.activeColor = look.theme.highlight;
    view.inactiveColor = look.theme.text;
    view.expiredColor = look.theme.secondText;
    // Four colours, in the same order as the four medals below.
    for (const Colors::Ramp* ramp : {&Colors::leafRamp, &Colors::limeRamp, &Colors::sunRamp, &Colors::orangeRamp})
        view.colorTiers.push_back(ramp->light);
    constexpr const char* medals[] = {"1st", "2nd", "3rd", "4th"};
    // The medals stand 53 apart, at -107, -54, -1 and 52. There are four names, so moveBarMedals
    // may not hold more than four.
    for (std::size_t i = 0; i < view.moveBarMedals.size(); i++)
        view.moveBarMedals[i] =
            addText(bar, medals[i], {53.f * float(i) - 107, 0, 40}, {.size = Type::caption, .color = look.theme.text});
    const TextStyle caption{.size = Type::caption, .color = look.theme.secondText};
    addText(bar, "MOVES MADE", {-112, -19, 80}, caption);
    view.labelTotalMoves = addText(bar, "0", {-56, -19, 30}, {.size = Type::note, .color = look.theme.text});
    addText(bar, "NEXT MEDAL AFTER", {68, -19, 110}, caption);
    view.separatorNextBonusThreshold = addPicture(bar, "dot-off", {128, -19, 6, 6});
    // 40 is the first of the session's moveTiers: up to that many moves, getMoveTier gives 0.
    view.labelNextBonusThreshold = addText(bar, "40", {144, -19, 24}, {.size = Type::note});
    return view;
}

// Beside the tab.
SceneObject& addCounterPanel(SceneObject& round, const char* name, float side, const Look& look)
{
    // A side of -1 puts the panel to the left of the tab, 1 to the right: x is -129 or 129.
    SceneObject& panel = addBox(round, name, {129 * side, 193, 112, 58});
    addPicture(panel, "box", {0, 0, 112, 58}, look.theme.well);
    return panel;
}

ChessPathBonusView& addPathBonus(Scene& scene, SceneObject& round, const Look& look)
{
    SceneObject& panel = addCounterPanel(round, "PathBonus", -1, look);
    auto& view = panel.add<ChessPathBonusView>();
    view.MoveCountCircle = addPicture(panel, "dot-off", {-33, 0, 46, 46});
    // A circle of 40 inside one of 46 leaves a ring of 3 around it. The radial fill lets the inner
    // one be drawn as a sector.
    Image& fill = addPicture(panel, "dot-off", {-33, 0, 40, 40}, look.accent.light);
    fill.fill = Image::Fill::Radial360;
    view.MoveCountCircleFill = fill;
    // This king is a copy of the man template made for the panel; he is not put on a square of the
    // grid.
    ChessPiece& king = *copy(ChessScenery::addManTemplate(scene, style), &panel.transform()).get<ChessPiece>();
    king.rect().setAnchoredPosition({-33, 1});
    king.Reset();
    view.KingPiece = king;
    const TextStyle caption{.size = Type::caption, .color = look.theme.secondText};
    addText(panel, "NEXT STEP", {20, 17, 64}, caption);
    // The first entry of kingMovesBonus: what a step of the king pays when no other move came
    // since his last.
    view.BonusValueLabel = addText(panel, "+800", {20, 0, 60}, {.color = look.theme.gain});
    view.PenaltyLabel = addText(panel, "then", {8, -17, 30}, caption);
    view.PenaltyValueLabel = addText(panel, "0", {34, -17, 24}, {.size = Type::caption, .color = look.theme.loss});
    view.MoveCountValueLabel = addText(panel, "6", {-10, -20, 12}, {.size = Type::caption});
    return view;
}

SceneObject& addMoveCountIndicator(SceneObject& round, const Look& look)
{
    SceneObject& panel = addCounterPanel(round, "MoveCount", 1, look);
    constexpr const char* lines[] = {"moves since", "the king's", "last step"};
    for (int i = 0; i < 3; i++)
        addText(panel, lines[i], {20, 15 - 15 * float(i), 66}, {.size = Type::caption, .color = look.theme.secondText});
    SceneObject& circle = addBox(panel, "Circle", {-34, 0, 36, 36});
    auto& view = panel.add<MoveCountIndicatorView>();
    // This group covers the whole panel. The one on the Fill layer below covers just the two
    // fills, so they can fade while the circle and its number stay.
    view.CanvasGroup = panel.add<CanvasGroup>();
    view.CanvasGroup->blocksInput = false;
    view.MoveCountCircleBG = addPicture(circle, "dot-off", {0, 0, 36, 36});
    view.MoveCountCircle = addPicture(circle, "dot-off", {0, 0, 32, 32});
    SceneObject& fills = addLayer(circle, "Fill");
    view.CircleFillCanvasGroup = fills.add<CanvasGroup>();
    view.MoveCountCircleFillPrevious = addPicture(fills, "dot-off", {0, 0, 28, 28});
    view.MoveCountCircleFill = addPicture(fills, "dot-off", {0, 0, 28, 28});
    // Just the current fill is set up as radial; the previous one is left a whole disc.
    view.MoveCountCircleFill->fill = Image::Fill::Radial360;
    view.PenaltyValueLabel = addText(circle, "0", {0, 0, 30});
    view.MoveColors = cheerColors;
    return panel;
}

PawnikGameGrid& addPathBoard(GameFrame& frame, SceneObject& round)
{
    // buildBoard makes the layers and wireBoard connects them to the grid. The ribbon, the glow
    // and the rays go on the ground, the step glows and counts on the marks.
    const ChessScenery::BoardParts parts = ChessScenery::buildBoard(round, frame.look, style);
    auto& grid = parts.board->add<PawnikGameGrid>();
    ChessScenery::wireBoard(grid, parts, frame.scene, style);
    // One more square than steps, 21 for 20, which is the number of middles SetupGrid lays.
    // SetupGrid returns to its own usual length for each board, so that constant and the grid's
    // default have to agree.
    grid.ribbon = addPathRibbon(*parts.ground, grid.pathLength + 1);
    grid.starGlow = addStarGlow(*parts.ground, {});
    // Both lights start hidden and get their place later: RevealPath moves the glow to the star
    // and shows it, celebrate does the same with the rays, and Reset hides both.
    grid.starGlow->object().setActive(false);
    Image& rays = addRays(*parts.ground, {0, 0, 330, 330}, Colors::sunRamp.light.withAlpha(0.9f));
    rays.object().setActive(false);
    grid.starRays = rays;
    for (std::size_t i = 0; i < longestRun; i++) grid.glows.emplace_back(addStepGlow(*parts.marks, frame.look));
    for (std::size_t i = 0; i < longestRun; i++) grid.glowCounts.emplace_back(addCount(*parts.marks, frame.look));
    return grid;
}

void wireHud(GameFrame& frame, PawnikGameController& controller, Label& movesValue)
{
    // This cast and the one for the summary rely on frame.wire having been called with just these
    // two view types. A static_cast checks nothing at run time, so a change of type there has to
    // be made here too.
    auto& hud = static_cast<ChessTimerView&>(*controller.timerView);
    warnAboveButtons(hud);
    hud.movesValue = movesValue;
    hud.colorMovesOver = frame.look.theme.loss;
    hud.bonusTemplateText->need<BackgammonStreakView>().showAt(0.75f);
    hud.bonusTextStrings = {"Perfect", "Great", "Good", "Nice", "Okay", "Slow"};
    hud.bonusTextColors = cheerColors;
    hud.gameCompleteTemplate =
        ChessScenery::addBanner(frame.scene, "Star reached!", "icon-trophy", Colors::violetRamp.base, 36);
    auto& summary = static_cast<ChessScoreSummaryView&>(*controller.scoreSummaryView);
    // The row for the moves bonus is the first entry of the summary's more.
    summary.moveLabel = frame.summary.more[0].label;
    summary.moveValue = frame.summary.more[0].value;
}

void buildPawnikGame(Scene& scene)
{
    scene.screen = {750, 1334};
    // The frame has to come first, since the look, the layers and the system object used below are
    // taken from it.
    GameFrame frame(scene, Look::of("pawnik"),
                    {.summaryRows = {"Score", "Time bonus", "Moves bonus"},
                     .ends = {.complete = "Star Reached!"},
                     .help = pawnikHelp()});
    const Look& look = frame.look;
    SceneObject& table = addScreenLayer(*frame.board, "Table", scene.screen);
    SceneObject& round = addMiddleGroup(table, "Round", 226, -210, 62, 74);
    auto& controller = frame.system->add<PawnikGameController>();
    controller.audioModel = ChessScenery::addSounds(*frame.system);
    controller.readGameType();
    // readGameType must have run by now. Outside a match the type stays Default, and the group
    // keeps the bottom it was made with.
    if (controller.GameType != int(GameTypeEnum::Default)) round.need<MiddleGroup>().bottom = -264; // more stands there

    Label& movesValue = addMovesTab(round, look);
    PawnikGameGrid& grid = addPathBoard(frame, round);
    grid.audioModel = controller.audioModel;
    // The two refer to each other: the grid asks the controller whether input is active, and the
    // controller reaches the board through gameGrid.
    grid.gameController = controller;
    controller.gameGrid = grid;
    controller.movesBarView = addMovesBar(round, look);
    ChessPathBonusView& bonus = addPathBonus(scene, round, look);
    controller.pathBonusView = bonus;
    controller.moveCounter = addMoveCountIndicator(round, look);
    addCallouts(round, look);
    controller.confetti = addConfetti(*frame.fxLayer);

    engine::Button& undo = ChessScenery::addUndoButton(frame);
    undo.clicked.add(controller, &PawnikGameController::UndoLastMove);
    controller.undoButton = undo;
    // Has to stand before the next two steps: wireHud casts the controller's views, and the bonus
    // panel copies its timer view from the controller.
    frame.wire<ChessTimerView, ChessScoreSummaryView>(controller);
    wireHud(frame, controller, movesValue);
    bonus.ChessTimerView = controller.timerView;
    addSceneMusic(*frame.system, {"pawnik"});
}

} // namespace

// buildPawnikGame is local to this file, so this instantiation, which ties it to the name
// "PawnikGame", is how the scene is reached from elsewhere.
template struct engine::RegisteredScene<"PawnikGame", buildPawnikGame>;
