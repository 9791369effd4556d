// The scenes in which pipes are laid: a round, and a level of the training.
#include "engine/draw/Particles.hpp"
#include "frame/screens/GameFrame.hpp"
#include "games/pipe/PipeCards.hpp"
#include "games/pipe/PipeEffects.hpp"
#include "games/pipe/PipeFastButton.hpp"
#include "games/pipe/PipeGameController.hpp"
#include "games/pipe/PipePiece.hpp"
#include "games/pipe/PipeShapeSpawnerView.hpp"
#include "games/pipe/PipeSounds.hpp"
#include "games/pipe/PipeTrainingSummary.hpp"
#include "games/pipe/Scenes.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/Pulser.hpp"

using namespace engine;

namespace {

constexpr Vec2 canvas{1080, 1920};
constexpr float unit = canvas.x / 375; // the shared screens count in these
constexpr float pitch = 48 * unit;     // from cell to cell, with seven in a row

// Its group fades to half and back.
class Breathes : public Varnel::AnimAutoBase {
protected:
    void init() override { animMode = Anims::Modes::EaseInOut; }
    void apply(float time) override { object().get<CanvasGroup>()->alpha = blend(0.5f, 1.f, getPct(time)); }
};

// ---- below the board

void addFrame(SceneObject& table, PipeGameController& controller)
{
    Image& frame = addPicture(table, "board", {0, 62, 369, 376});
    frame.tint = Color{}.withAlpha(0.3f); // the countdown runs round it in full colour
    controller.fillColorImages.push_back(frame);
    auto& pulse = frame.object().add<SpinPulse>();
    pulse.scaleActive = pulse.spinActive = false;
    pulse.scaleMax = Vec3(1.015f);
    pulse.scalePeriod = 0.5f;
    controller.borderPulse = pulse;

    Image& countdown = addPicture(frame.object(), "board", {0, 0, 369, 376});
    countdown.fill = Image::Fill::Radial360;
    countdown.fillOrigin = 2;
    countdown.fillAmount = 0;
    controller.fillController->delayImages = {countdown};
}

void addFastButton(SceneObject& table, PipeGameController& controller)
{
    constexpr Place place{131, -180, 96, 96};
    Image& glow = addPicture(table, "fx-disc", {131, -178, 180, 180}, Color{}.withAlpha(0.55f));
    auto& breath = glow.object().add<Varnel::AnimAutoScale>();
    breath.animMin = Vec3(0.9f), breath.animMax = Vec3(1.08f);
    breath.animMode = Anims::Modes::EaseInOut;
    breath.animPeriod = 0.6f;

    Image& key = addPicture(table, "pipe/key", place, {}, 1.2f);
    key.object().name = "Fast";
    key.takesHits = true;
    auto& button = key.object().add<Button>();
    button.clicked.add(controller, &PipeGameController::requestFastForward);
    SceneObject& face = addBox(key.object(), "Face", {0, 0, place.width, place.height});
    button.face = face.rect();

    auto& fast = key.object().add<PipeFastButton>();
    fast.background = key;
    fast.highlight = glow;
    const auto addFace = [&face](const char* icon, const char* label) -> SceneObject& {
        SceneObject& layer = addLayer(face, label);
        addPicture(layer, icon, {0, 16, 40, 40});
        addText(layer, label, {0, -17, 84});
        return layer;
    };
    SceneObject& fastFace = addFace("pipe/icon-fast", "Fast");
    fast.fastFace = fastFace;
    fast.normalFace = addFace("icon-play", "Normal");
    for (Graphic* part : fastFace.allBelow<Graphic>()) fast.fastLabels.push_back(part);
    controller.fastButton = fast;
}

void addRack(SceneObject& table, PipeShapeSpawnerView& spawner)
{
    addPicture(table, "pipe/cell", {-49, -180, 257, 96}, Color{}.withAlpha(0.45f), 1.5f);
    for (const float x : {-131.f, -49.f, 33.f}) {
        addPicture(table, "pipe/cell", {x, -180, 78, 84}, Color{}.withAlpha(0.6f), 1.2f);
        SceneObject& panel = addBox(table, "Panel", {x, -180, 78 * unit, 84 * unit});
        panel.transform().setLocalScale(1 / unit); // pieces count in units of the canvas
        spawner.spawnPanels.push_back(panel.transform());
    }
}

// ---- the board

void addCellMarks(PipeGameGrid& grid)
{
    SceneObject& board = grid.object();
    SceneObject& origin = addBox(board, "Origin", {50, -50, 0, 0, From::TopLeft}); // the middle of the first cell
    origin.transform().setFirstSibling();
    grid.cellParent = addLayer(board, "Cells").transform();
    grid.imageHighlight = addPicture(board, "pipe/target", {0, 0, 100, 100});
    Image& exit = addPicture(board, "pipe/exit", {0, 0, 100, 100});
    grid.imageExit = exit;
    exit.object().add<CanvasGroup>();
    exit.object().add<Breathes>();
}

PipeGameGrid& addBoard(GameFrame& frame, SceneObject& table)
{
    SceneObject& board = addBox(*frame.board, "Grid", {0, 0, 700, 700});
    auto& grid = board.add<PipeGameGrid>();
    addCellMarks(grid);
    grid.imageBG = addPicture(table, "box", {0, 64.5f, 345, 345}, {}, 1.5f);
    grid.fillSpace = addBox(table, "FillSpace", {0, 64.5f, 336, 336}).rect();
    SceneObject& cell = frame.scene.addRectTemplate("Cell");
    Image& picture = cell.add<Image>();
    picture.sprite = Sprite::find("pipe/cell");
    picture.takesHits = false;
    picture.cornerScale = 100 / 48.f;
    grid.cellTemplate = cell;
    return grid;
}

void addPieces(GameFrame& frame, PipeShapeSpawnerView& spawner)
{
    constexpr float restingScale = 1.29f;
    const auto addTemplate = [&](PipeShape::ShapeType type, PipeShape::ShapePowerup powerup = {}) {
        SceneObject& piece = frame.scene.addRectTemplate("Piece");
        PipeShape& shape = addPipe(piece, type, pitch, powerup);
        shape.restingScale = restingScale;
        return Ref(shape);
    };
    for (int i = 0; i < PipeShape::typeCount; i++)
        spawner.gameShapeTemplates.push_back(addTemplate(PipeShape::ShapeType(i)));
    spawner.bonusBridgeTemplate =
        addTemplate(PipeShape::ShapeType::Cross, PipeShape::ShapePowerup::BonusScore);
}

// ---- all of it

void addTrainingSummary(GameFrame& frame, PipeGameController& controller)
{
    auto& summary = static_cast<PipeTrainingSummary&>(*controller.scoreSummaryView);
    controller.trainingSummaryView = summary;
    const SummaryParts& parts = frame.summary;
    summary.goalTitle = parts.today.label, summary.goalText = parts.today.value;
    summary.goalResultTitle = parts.allTime.label, summary.goalResultText = parts.allTime.value;
    summary.goalTitle->text = "Goal";
    summary.goalResultTitle->text = "Result";
}

PipeGameController& buildRound(Scene& scene, bool isTrainingLevel)
{
    scene.screen = canvas;
    GameFrame frame(scene, Look::of("pipe"), {.hasStages = true, .help = pipeHelp()});
    auto& controller = frame.system->add<PipeGameController>();
    controller.isTrainingLevel = isTrainingLevel;
    controller.audioModel = addPipeSounds(*frame.system);
    controller.audioPanel = frame.soundPanel;
    controller.mainCam = frame.gameCamera;
    auto& flow = frame.system->add<PipeFillImage>();
    flow.timeStartWarnTimes = {7, 8, 9};
    controller.fillController = flow;

    controller.imageBG = addPicture(*frame.board, "pipe/fx-wall", {0, 0, 1080, 2339});
    SceneObject& screen = addScreenLayer(*frame.board, "Table", scene.screen);
    SceneObject& table = addMiddleGroup(screen, "Fit", 250, -228, 66, 77);
    addFrame(table, controller);
    PipeGameGrid& grid = addBoard(frame, table);
    controller.gameGrid = grid;
    auto& spawner = table.add<PipeShapeSpawnerView>();
    spawner.audioModel = controller.audioModel;
    addRack(table, spawner);
    grid.rack = spawner.spawnPanels;
    addFastButton(table, controller);
    spawner.poolParent = addLayer(*frame.board, "Pool").transform();
    addPieces(frame, spawner);
    controller.spawner = spawner;
    controller.inPlayPanel = addLayer(*frame.board, "InPlay").transform();

    controller.effects = addPipeEffects(frame);
    controller.roundOutroView = buildRoundOutro(*frame.fxLayer, frame.look);
    if (isTrainingLevel) {
        frame.wire<GameTimerView, PipeTrainingSummary>(controller);
        controller.trainingIntroView = buildTrainingIntro(*frame.overlay, frame.look);
        controller.trainingIntroView->gameDelegate = controller;
        controller.trainingIntroView->audioModel = controller.audioModel;
        controller.trainingGoalTip = addText(table, "", {0, -243, 340});
        addTrainingSummary(frame, controller);
    } else {
        frame.wire(controller);
        controller.roundIntroView = buildRoundIntro(*frame.overlay, frame.look);
        controller.roundIntroView->gameDelegate = controller;
        controller.roundIntroView->audioModel = controller.audioModel;
    }
    return controller;
}

} // namespace

void buildPipeGame(Scene& scene) { buildRound(scene, false); }
void buildPipeTrainingGame(Scene& scene) { buildRound(scene, true); }

static const bool knowsPipeGame = registerScene("PipeGame", buildPipeGame);
static const bool knowsPipeTrainingGame = registerScene("PipeTrainingGame", buildPipeTrainingGame);
