// The scenes in which pipes are laid: a round, and a level of the training.
#include "frame/GameFrame.hpp"
#include "games/pipe/PipeAudioModel.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/board/PipeBoardParts.hpp"
#include "games/pipe/board/PipePiece.hpp"
#include "games/pipe/board/PipeShapeSpawnerView.hpp"
#include "games/pipe/round/PipeCards.hpp"
#include "games/pipe/round/PipeEffects.hpp"
#include "games/pipe/round/PipeFastButton.hpp"
#include "games/pipe/round/PipeGameController.hpp"
#include "games/pipe/training/PipeTrainingSummary.hpp"
#include "presentation/motion/Pulser.hpp"

using namespace engine;

namespace {

// The canvas in its own units. Children of the table are placed in shared units instead, and the
// rack panels and pieces convert between the two.
constexpr Vec2 canvas{1080, 1920};
// 1080 / 375 gives 2.88 canvas units to one shared unit.
constexpr float unit = canvas.x / 375; // the shared screens count in these
// 48 * 2.88 = 138.24. Seven cells make 7 * 48 = 336 shared units, the side of FillSpace in
// buildRound, so the two have to change together.
constexpr float pitch = 48 * unit;     // from cell to cell, with seven in a row

// ---- below the board

void addFrame(SceneObject& table, PipeGameController& controller)
{
    Image& frame = addPicture(table, "board", {0, 62, 369, 376});
    frame.tint = Color{}.withAlpha(0.3f); // the countdown runs round it in full colour
    controller.fillColorImages.push_back(frame);
    auto& pulse = frame.object().add<SpinPulse>();
    // Built at rest: neither motion runs until it is switched on through borderPulse.
    pulse.scaleActive = pulse.spinActive = false;
    pulse.scaleMax = Vec3(1.015f);
    pulse.scalePeriod = 0.5f;
    controller.borderPulse = pulse;

    // A child of the pale frame with the same picture and size, so it covers the frame exactly and
    // follows its pulse. It starts empty.
    Image& countdown = addPicture(frame.object(), "board", {0, 0, 369, 376});
    countdown.fill = Image::Fill::Radial360;
    countdown.fillOrigin = 2;
    countdown.fillAmount = 0;
    // The fill controller must exist by now; buildRound creates it before it calls this.
    controller.fillController->delayImages = {countdown};
}

// The tray is 257 wide around -49 and ends at 79.5, which leaves the right side to the fast key at
// 131. The slots are 78 wide and 82 apart, so 4 stays free between them.
void addRack(SceneObject& table, PipeShapeSpawnerView& spawner)
{
    addPicture(table, "pipe/cell", {-49, -180, 257, 96}, Color{}.withAlpha(0.45f), 1.5f);
    for (const float x : {-131.f, -49.f, 33.f}) {
        addPicture(table, "pipe/cell", {x, -180, 78, 84}, Color{}.withAlpha(0.6f), 1.2f);
        // The box is made 2.88 times too large and then scaled down by as much: 224.64 wide
        // inside, but still 78 on the table. A piece hung into it keeps its size in canvas units,
        // which is how pitch is given.
        SceneObject& panel = addBox(table, "Panel", {x, -180, 78 * unit, 84 * unit});
        panel.transform().setLocalScale(1 / unit); // pieces count in units of the canvas
        spawner.spawnPanels.push_back(panel.transform());
    }
}

void addPieces(GameFrame& frame, PipeShapeSpawnerView& spawner)
{
    // A width of one pitch becomes 138.24 * 1.29, about 178, inside a panel of 224.64.
    constexpr float restingScale = 1.29f;
    const auto addTemplate = [&](PipeKind::ShapeType type, PipeKind::ShapePowerup powerup = {}) {
        SceneObject& piece = frame.scene.addRectTemplate("Piece");
        PipeShape& shape = addPipe(piece, type, pitch, powerup);
        shape.restingScale = restingScale;
        return Ref(shape);
    };
    // In the order of the enum, so that the index in the list is the type.
    for (int i = 0; i < PipeKind::typeCount; i++)
        spawner.gameShapeTemplates.push_back(addTemplate(PipeKind::ShapeType(i)));
    using enum PipeKind::ShapePowerup;
    // Bridges once more, first the plain one and then one for each of the three powerups named
    // here.
    for (const auto powerup : {None, Freeze, BonusTime, BonusScore})
        spawner.bridgeTemplates.push_back(addTemplate(PipeKind::ShapeType::Cross, powerup));
}

// ---- all of it

// Without the rows for stages.
SummaryParts buildTrainingSummary(SceneObject& parent, const Look& look, const SummaryRows& rows)
{
    // The signature is that of buildSummary, because buildRound hands one or the other to the
    // frame. The rows are copied to switch off the one flag.
    SummaryRows fewer = rows;
    fewer.hasStages = false;
    return buildSummary(parent, look, fewer);
}

// Goal and result take the place of the best scores.
void fillTrainingSummary(const SummaryParts& parts, PipeTrainingSummary& summary)
{
    const auto addRow = [](const SummaryParts::Best& row, const char* name) {
        row.label->text = name;
        row.label->color = Look::dark.secondText;
        row.value->color = Look::dark.text;
        row.value->rect().setWidth(190);
    };
    addRow(parts.today, "Goal");
    addRow(parts.allTime, "Result");
    summary.goalTitle = parts.today.label, summary.goalText = parts.today.value;
    summary.goalResultTitle = parts.allTime.label, summary.goalResultText = parts.allTime.value;
    // The icons and buttons go into the panel that holds the result's label, so the height read
    // from that label fits the icons as it is.
    SceneObject& panel = *parts.allTime.label->object().parent();
    const float y = parts.allTime.label->rect().anchoredPosition().y;
    summary.goalImageSuccess = addPicture(panel, "icon-submit", {36, y, 22, 22}, Colors::leafRamp.light).object();
    summary.goalImageFail = addPicture(panel, "icon-close", {60, y, 18, 18}, Colors::coralRamp.light).object();

    // The new buttons stand at the height of the quit button.
    const float row = parts.quit->rect().anchoredPosition().y;
    // The handlers are members of the base class ScoreSummaryView, hence the cast before they are
    // connected.
    const auto addChoice = [&](const ButtonStyle& style, float x, float width, void (ScoreSummaryView::*choose)()) {
        Button& button = addButton(panel, style, {x, row, width, 68});
        button.object().add<CanvasGroup>();
        button.clicked.add(static_cast<ScoreSummaryView&>(summary), choose);
        return Ref(button);
    };
    const auto again = &ScoreSummaryView::newGame, on = &ScoreSummaryView::saveGame;
    // The four share one row and overlap: the wide ones reach from -83.5 to 159.5, while the small
    // retry (-78.5 to -4.5) and "Next level" (-2 to 160) fill the same space as a pair. So either
    // one wide button or the pair can be shown, not all of them.
    summary.retryBtn = addChoice({.label = "Try again", .icon = "icon-restart", .size = Type::primary}, 38, 243, again);
    summary.retrySmallBtn = addChoice({.icon = "icon-restart", .picture = "button-secondary"}, -41.5f, 74, again);
    summary.nextBtn = addChoice({.label = "Next level", .icon = "icon-play", .size = Type::primary}, 79, 162, on);
    summary.doneBtn = addChoice({.label = "Done", .icon = "icon-submit", .size = Type::primary}, 38, 243, on);
}

// Builds either scene. The order counts: the fill controller comes before addFrame, which gives it
// the countdown, and the rack before the grid and the spawner are handed on.
PipeGameController& buildRound(Scene& scene, bool isTrainingLevel)
{
    // Set first, since the layer for the table takes its size from it.
    scene.screen = canvas;
    GameFrame frame(
        scene, Look::of("pipe"),
        {.hasStages = true, .buildSummary = isTrainingLevel ? buildTrainingSummary : buildSummary, .help = pipeHelp()});
    auto& controller = frame.system->add<PipeGameController>();
    controller.isTrainingLevel = isTrainingLevel;
    controller.allowBoardPickup = true;
    controller.audioModel = addPipeSounds(*frame.system);
    controller.mainCam = frame.gameCamera;
    auto& flow = frame.system->add<PipeFillImage>();
    flow.timeStartWarnTimes = {7, 8, 9};
    controller.fillController = flow;

    controller.imageBG = addPicture(*frame.board, "pipe/fx-wall", {0, 0, 1080, 2339});
    SceneObject& screen = addScreenLayer(*frame.board, "Table", scene.screen);
    constexpr float tipHeight = 27; // the goal of a training level, below the rack
    // The group reaches from the top of the frame, 62 + 376 / 2 = 250, to the foot of the tray,
    // -180 - 96 / 2 = -228. In the training 27 more are kept below for the goal. Moving the frame
    // or the tray means changing these too.
    SceneObject& table = addMiddleGroup(screen, "Fit", 250, isTrainingLevel ? -228 - tipHeight : -228, 80, 77);
    addFrame(table, controller);
    SceneObject& fillSpace = addBox(table, "FillSpace", {0, 64.5f, 336, 336});
    PipeGameGrid& grid = addPipeGrid(scene, *frame.board, fillSpace);
    grid.imageBG = addPicture(table, "box", {0, 64.5f, 345, 345}, {}, 1.5f);
    controller.gameGrid = grid;
    auto& spawner = table.add<PipeShapeSpawnerView>();
    addRack(table, spawner);
    // Has to follow addRack, which fills the list of panels.
    grid.rack = spawner.spawnPanels;
    controller.fastButton = addFastKey(table, {131, -180}, [self = Ref(controller)] { self->requestFastForward(); });
    spawner.poolParent = addLayer(*frame.board, "Pool").transform();
    addPieces(frame, spawner);
    controller.spawner = spawner;
    controller.inPlayPanel = addLayer(*frame.board, "InPlay").transform();

    controller.roundOutroView = buildRoundOutro(*frame.fxLayer, frame.look);
    controller.effects = addPipeEffects(frame); // badges rise in front of the card
    if (isTrainingLevel) {
        // The summary is wired as a PipeTrainingSummary here; the cast below relies on it.
        frame.wire<GameTimerView, PipeTrainingSummary>(controller);
        controller.trainingIntroView = buildTrainingIntro(*frame.overlay, frame.look);
        // Lies in the strip between -228 and -255 that the training adds to the group.
        controller.trainingGoalTip = addText(table, "", {0, -243, 340});
        auto& summary = static_cast<PipeTrainingSummary&>(*controller.scoreSummaryView);
        fillTrainingSummary(frame.summary, summary);
        controller.trainingSummaryView = summary;
    } else {
        warnAboveButtons(frame.wire(controller).hud, 87); // and below the rack
        controller.roundIntroView = buildRoundIntro(*frame.overlay, frame.look);
    }
    return controller;
}

} // namespace

void buildPipeGame(Scene& scene) { buildRound(scene, false); }
void buildPipeTrainingGame(Scene& scene) { buildRound(scene, true); }

// These instantiations tie each scene's name to its builder; nothing else here calls the builders.
template struct engine::RegisteredScene<"PipeGame", buildPipeGame>;
template struct engine::RegisteredScene<"PipeTrainingGame", buildPipeTrainingGame>;
