// The game scene of the duel.
#include "games/chess/ChessScenery.hpp"
#include "games/chess/board/ChessMoveIndicatorArrow.hpp"
#include "games/chess/board/ChessPieceSpawner.hpp"
#include "games/chess/board/SelectionGlowView.hpp"
#include "games/chess/board/SpawnFxView.hpp"
#include "games/chess/board/ValidMoveFxView.hpp"
#include "games/chess/rookdash/IndexedCalloutView.hpp"
#include "games/chess/rookdash/MovesBonusBarView.hpp"
#include "games/chess/rookdash/MovesPanel.hpp"
#include "games/chess/rookdash/RookdashGameController.hpp"
#include "games/chess/rookdash/RookdashGameGrid.hpp"
#include "games/chess/rookdash/RookdashHelp.hpp"
#include "games/chess/rookdash/RookdashScoreSummaryView.hpp"
#include "games/chess/rookdash/TurnIndicator.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;
using namespace Rookdash;
using ChessScenery::squareSize;

namespace {

// Shared by the board and the waking effect, because the effect's picture has to cover the man
// beneath it exactly.
constexpr float manSize = 40;
constexpr ChessScenery::BoardStyle duelStyle{
    .paints = ChessScenery::duel, .y = 40, .side = 374.2f, .squares = 64, .manSize = manSize, .shadowSize = 34};

// ---- what marks squares and men

ChessMoveIndicatorArrow& addArrow(SceneObject& arrow)
{
    auto& view = arrow.add<ChessMoveIndicatorArrow>();
    // The picture starts out as the filled sprite; the view gets both sprites, so that it can
    // change between them.
    view.ArrowImage = addPicture(arrow, "chess/arrow", {0, 30, 28});
    view.FilledArrowSprite = Sprite::find("chess/arrow");
    view.OutlineArrowSprite = Sprite::find("chess/arrow-outline");
    return view;
}

// Nods towards its prey, and rests in between.
void nod(Image& arrow)
{
    auto& motion = arrow.object().add<AnimAutoMoveCurve>();
    // The resting place is read here, so the arrow must already stand where it belongs. The curve
    // itself leads back, hence no reflection: out by 0.144 s, back at 0.36 s, then still until 1.2
    // s. The offset is local and turns with the arrow's parent.
    const Vec3 place = arrow.transform().localPosition();
    motion.animMin = place;
    motion.animMax = place + Vec3(0, 4, 0);
    motion.animPeriod = 1.2f;
    motion.animReflected = false;
    motion.animCurveX = Curve::smooth({{0, 0}, {0.12f, 1}, {0.3f, 0}, {1, 0}});
}

SceneObject& addTargetTemplate(Scene& scene, const Look& look)
{
    SceneObject& marker = scene.addRectTemplate("Target", {squareSize, squareSize});
    auto& view = marker.add<ValidMoveFxView>();
    view.DefaultColor = ChessScenery::targetColor;
    view.CaptureColor = look.theme.highlight;
    view.RingImage = addPicture(marker, "chess/mark", {0, 0, squareSize, squareSize});
    // The arrow stands 17 off the centre of a box of its own, so turning the box carries it round
    // the middle of the square.
    view.ArrowImage = addPicture(addBox(marker, "Threat", {}), "chess/threat", {0, 17, 15});
    return marker;
}

// The man's picture at full strength, cut off at the height to which he is awake.
SceneObject& addSpawnTemplate(Scene& scene)
{
    SceneObject& effect = scene.addRectTemplate("Waking", {squareSize, squareSize});
    auto& view = effect.add<SpawnFxView>();
    // Mask and picture both hang from the bottom edge. Lowering the mask then cuts the picture
    // from the top while its foot stays put; anchored at the middle, the picture would slide along
    // with the mask.
    const auto fromFoot = [](SceneObject& object) -> SceneObject& {
        object.rect().setPivot({0.5f, 0});
        object.rect().setAnchor({0.5f, 0});
        object.rect().setAnchoredPosition({0, 0});
        return object;
    };
    SceneObject& mask = fromFoot(addBox(effect, "Mask", {0, 0, squareSize, squareSize}));
    mask.add<Clip>();
    view.MaskTransform = static_cast<RectTransform*>(&mask.transform());
    SceneObject& content = fromFoot(addBox(mask, "Content", {0, 0, squareSize, squareSize}));
    view.Icon = addPicture(content, "white", {0, 0.5f, manSize, manSize}, Colors::white(0));
    view.Stroke = addPicture(content, "white", {0, 0.5f, manSize, manSize});
    return effect;
}

SelectionGlowView& addGlow(SceneObject& parent, const Look& look)
{
    SceneObject& glow = addBox(parent, "Glow", {0, 0, squareSize, squareSize});
    auto& view = glow.add<SelectionGlowView>();
    addPicture(glow, "chess/mark", {0, 0, squareSize, squareSize}, look.theme.highlight);
    view.Icons = ChessScenery::picturesOf("glow");
    view.IconImage = addPicture(glow, "white", {0, 0.5f, 48, 48}, look.theme.highlight.withAlpha(0.7f));
    SceneObject& refusal = addSeal(glow, "icon-close", {0, 0, 34}, Colors::coralRamp.base, Colors::white());
    view.NoMoveImage = refusal.get<Image>();
    glow.setActive(false);
    return view;
}

// ---- around the board

void addTurnTab(SceneObject& round, const Look& look)
{
    SceneObject& tab =
        ChessScenery::addTab(round, look, duelStyle.paints, {0, 218, 150, 88}, {0, 220, 129, 66}, 0.75f, 1.1f);
    auto& view = tab.add<TurnIndicator>();
    view.PlayerColor = 0xFFF3DC_rgb;
    view.ComputerColor = 0xC4AEFF_rgb;
    view.TurnValueLabel = addText(tab, "PLAYER", {0, 237, 120}, {.color = view.PlayerColor});
    view.TurnValueLabel->letterSpacing = 0.08f;
    // Two pips, the left one first, so a turn can show up to two actions. The controller's
    // turnActionCount is 1 by default; with more than two, pips have to be added here.
    for (const float x : {-7.f, 7.f}) {
        Image& pip = addPicture(tab, "dot-off", {x, 225, 8, 8});
        pip.object().setActive(false);
        view.ActionPointPips.emplace_back(pip);
    }
}

SceneObject& addMultiplierTemplate(Scene& scene, const Look& look)
{
    SceneObject& object = scene.addRectTemplate("Multiplier");
    // Anchored at the left edge and half height, so an x given to a copy counts from the start of
    // whatever it lies in.
    object.rect().setAnchor({0, 0.5f});
    object.rect().setAnchoredPosition({0, 0});
    const Multiplier parts = drawMultiplier(object, "1.0x", look.theme.text);
    auto& view = object.add<BonusLabelView>();
    view.BonusLabel = parts.label;
    view.ArrowImage = parts.wedge;
    view.ActiveColor = look.theme.highlight;
    view.DefaultColor = look.theme.text;
    view.ExpiredColor = look.theme.secondText;
    return object;
}

void addMovesPanel(GameFrame& frame, SceneObject& round)
{
    SceneObject& panel = popIn(addBox(round, "Moves", {0, -192, 363, 92}), 4);
    const MovesPanel parts = drawMovesPanel(panel, frame.look);
    auto& view = panel.add<MovesBonusBarView>();
    view.MultiplierLabel = parts.multiplier;
    view.MovesValueLabel = parts.moves;
    view.UnitLabel = parts.unit;
    view.ProgressBarFill = parts.fill;
    view.ProgressBar = parts.bar;
    view.labelTemplate = addMultiplierTemplate(frame.scene, frame.look);
}

void addChainCallout(SceneObject& layer, const Look& look, const RookdashGameGrid& grid)
{
    SceneObject& callout = addBox(layer, "Chain", {0, 0, 110, 90});
    // Of the height of 90, only 9 lie below the pivot and 81 rise above it.
    callout.rect().setPivot({0.5f, 0.1f}); // the code counts from the man, the callout stands clear of him
    auto& view = callout.add<IndexedCalloutView>();
    view.CanvasGroup = callout.add<CanvasGroup>();
    // Touches have to reach the board while the callout lies over it.
    view.CanvasGroup->blocksInput = false;
    view.FlavorLabel =
        addText(callout, "Double!", {0, 32, 200}, {.size = Type::heading, .rim = 2.5f, .rimColor = look.theme.rim});
    view.FixedLabel =
        addText(callout, "CHAIN", {0, 10, 100}, {.size = Type::note, .rim = 1.5f, .rimColor = look.theme.rim});
    view.FixedLabel->letterSpacing = 0.08f;
    addPicture(callout, "chip", {0, -14, 78, 36}, Colors::coralRamp.base);
    view.PointsLabel = addText(callout, "+100", {0, -12.5f, 66});
    // Taken from the finished board, so the callout can only be added after addDuelBoard.
    view.roof = grid.backgroundFrame;
    // Words and colours are paired by their place in the lists: the second word, Triple!, goes
    // with the second colour. Lengthen both or neither.
    view.TextStrings = {"Double!", "Triple!", "Quad!", "Rampage!", "Unstoppable!"};
    view.TextColors = {0xFFE070_rgb, 0xFFC22E_rgb, 0xFFB65A_rgb, 0xFF9A6E_rgb, 0xFF7F9A_rgb};
}

// Builds the board and hands the controller the marks it will move about. The grid is returned
// because the callout and the links between the parts need it.
RookdashGameGrid& addDuelBoard(GameFrame& frame, SceneObject& round, RookdashGameController& controller)
{
    const Look& look = frame.look;
    const ChessScenery::BoardParts parts = ChessScenery::buildBoard(round, look, duelStyle);
    auto& grid = parts.board->add<RookdashGameGrid>();
    ChessScenery::wireBoard(grid, parts, frame.scene, duelStyle);
    auto& spawner = parts.men->need<ChessPieceSpawner>();
    spawner.moveFxTemplate = addTargetTemplate(frame.scene, look);
    spawner.spawnFxTemplate = addSpawnTemplate(frame.scene);
    spawner.arrowTemplate = addArrow(frame.scene.addRectTemplate("Arrow")).object();
    grid.glows = {addGlow(*parts.marks, look)};

    Image& chosen = addPicture(*parts.ground, "chess/cell", {0, 0, squareSize, squareSize}, look.theme.highlight);
    chosen.transform().setLocalScale(1.063f); // the code makes it as large as a square without its gap
    // Starts hidden, like the mate glow below; the controller holds both and can show them when
    // they are due.
    chosen.object().setActive(false);
    controller.selectedPieceFx = static_cast<RectTransform*>(&chosen.transform());
    Image& mate = addPicture(*parts.ground, "fx-disc", {0, 0, 120, 120}, ChessScenery::checkColor.withAlpha(0.8f));
    mate.object().setActive(false);
    controller.mateGlow = mate.object();
    controller.nextMoveArrow = addArrow(addBox(*parts.marks, "NextCapture", {}));
    // Only the picture moves, not the arrow's own object, so the nod leaves alone the place which
    // that object is given. The spawner's arrow template has no such motion.
    nod(*controller.nextMoveArrow->ArrowImage);
    return grid;
}

void connect(GameFrame& frame, RookdashGameController& controller)
{
    const auto views = frame.wire<GameTimerView, RookdashScoreSummaryView>(controller);
    // The multiplier takes the first of the extra rows, so the frame must have been built with its
    // rows by now.
    views.summary.multiplierLabel = frame.summary.more[0].label;
    views.summary.multiplierValue = frame.summary.more[0].value;

    views.hud.scoreStyleDefault = GameTimerView::ScoreDeltaStyle::FlyToMid; // below the score stands the tab
    views.hud.scoreOffsetSide = 1.3f;
    warnAboveButtons(views.hud);
    // Both banners tell of a mate, so they are told apart by icon, colour and the exclamation
    // mark: the trophy fills the slot for a completed game, the warning the one for running out of
    // moves.
    views.hud.gameCompleteTemplate =
        ChessScenery::addBanner(frame.scene, "Checkmate!", "icon-trophy", Colors::violetRamp.base, 28);
    views.hud.outOfMovesTemplate =
        ChessScenery::addBanner(frame.scene, "Checkmate", "icon-warning", Colors::steelRamp.base, 28);
}

// Works from the outside in: the frame, then controller and opponent, then the board and what lies
// around it, and at last the links between them.
void buildRookdashGame(Scene& scene)
{
    // Set before the table layer is added, which takes its size from it.
    scene.screen = {750, 1334};
    GameFrame frame(scene, Look::of("rookdash"),
                    {.summaryRows = {"Score", "Time bonus", "Few moves"},
                     .ends = {"Your King Fell", "Checkmate!"},
                     .help = rookdashHelp()});
    SceneObject& table = addScreenLayer(*frame.board, "Table", scene.screen);
    SceneObject& round = addMiddleGroup(table, "Round", 258, -231, 62, 74);
    // Made before the board, since addDuelBoard already stores marks and the arrow in the
    // controller. The sounds must be there too before they are shared out below.
    auto& controller = frame.system->add<RookdashGameController>();
    auto& opponent = frame.system->add<RookdashOpponent>();
    controller.audioModel = ChessScenery::addSounds(*frame.system);

    addTurnTab(round, frame.look);
    RookdashGameGrid& grid = addDuelBoard(frame, round, controller);
    addMovesPanel(frame, round);
    addChainCallout(*frame.fxLayer, frame.look, grid);
    controller.confetti = addConfetti(*frame.fxLayer);

    grid.audioModel = opponent.audioModel = controller.audioModel;
    // Grid, controller and opponent hold on to each other. The grid asks the controller whether a
    // touch counts and, through it, the opponent who is still asleep, so these links must stand
    // before a round is played.
    grid.gameController = controller;
    controller.gameGrid = opponent.gameGrid = grid;
    controller.opponent = opponent;
    engine::Button& undo = ChessScenery::addUndoButton(frame);
    // A press only leaves a request. One that comes during the computer's turn is therefore not
    // lost, but carried out once the player's move is awaited.
    undo.clicked.add(controller, &RookdashGameController::RequestUndoMove);
    controller.undoButton = undo;
    connect(frame, controller);
    addSceneMusic(*frame.system, {"rookdash"});
}

} // namespace

// The builder is not called by name here. This explicit instantiation ties it to the scene name,
// and a scene that is renamed has to be renamed in this line too.
template struct engine::RegisteredScene<"RookdashGame", buildRookdashGame>;
