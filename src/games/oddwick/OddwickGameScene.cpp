// The game scene. The lawn, the cart and all that flies over them are drawn for a canvas 750 wide; key, mode panel and
// the shared screens for one of 375.
#include "engine/ui/Input.hpp"
#include "frame/GameFrame.hpp"
#include "games/oddwick/OddwickHelp.hpp"
#include "games/oddwick/Scenes.hpp"
#include "games/oddwick/board/ChimneySmoke.hpp"
#include "games/oddwick/board/JoinFeast.hpp"
#include "games/oddwick/board/OddwickHopper.hpp"
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "games/oddwick/board/PieceTemplates.hpp"
#include "games/oddwick/round/OddwickAudioModel.hpp"
#include "games/oddwick/round/OddwickGameController.hpp"
#include "games/oddwick/round/OddwickMatchConfigView.hpp"
#include "games/oddwick/round/OddwickPregameTipsView.hpp"
#include "games/oddwick/round/OddwickScoreSummaryScreen.hpp"
#include "games/oddwick/round/OddwickTimerView.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"

using namespace engine;

namespace {

constexpr Vec2 canvas{750, 1334};
constexpr float boardY = 56, cartY = -396, slotY = -378, slotPitch = 128;
const std::vector<std::string> summaryRows{"Score", "Time bonus"};

// ---- the town: all that stands between the lines above and below, and is fitted as a whole

Graphic& addLawn(SceneObject& town, OddwickGameGrid& grid, const Look& look)
{
    SceneObject& background = addBox(grid.object(), "Background", {});
    grid.background = background.transform();
    Graphic& border = addPicture(background, "board", {0, -2.5f, 369, 376}, look.accent.base);
    addPicture(background, "box", {0, 0, 345, 345}, Lawn::tray, 1.5f);
    // Rows are the outer loop, so backgroundTiles holds a cell at row * cols + col. With a pitch
    // of 42, column 0 stands at -147 and column 7 at 42 * 7 - 147 = 147: the plots are centred for
    // 8 rows and 8 columns, not for other counts.
    for (int row = 0; row < grid.rows; row++)
        for (int col = 0; col < grid.cols; col++)
            grid.backgroundTiles.emplace_back(
                addPicture(background, (col + row) % 2 ? "oddwick/cell" : "oddwick/cell-alt",
                           {42.f * float(col) - 147, 42.f * float(row) - 147, 42, 42}, Lawn::plot));
    // Must match the tint that the plots were drawn with above, or cells at rest would differ from
    // new ones.
    grid.colorBackDefault = Lawn::plot;
    grid.colorBackHighlighted = Lawn::target;
    for (int col = 0; col < grid.cols; col++) grid.columnParents.emplace_back(addLayer(town, "Column").transform());
    return border;
}

OddwickGameGrid& addBoard(SceneObject& town)
{
    SceneObject& board = addBox(town, "Lawn", {0, boardY, 750, 690});
    board.add<Image>().color.a = 0; // takes the presses
    auto& grid = board.add<OddwickGameGrid>();
    grid.gridFitParent = addBox(board, "Fit", {0, 0, 740, 740}).rect();
    grid.gapSz = 6;
    grid.tileCollapseTime = 0.25f;
    // Delay and time add up to tileCollapseTime: 0.05 + 0.2 = 0.25.
    grid.tileCollapseScaleTime = 0.2f, grid.tileCollapseScaleDelay = 0.05f;
    grid.tileCollapseScaleCurve = Curve::smooth({{0, 1}, {1, 0.3f}});
    grid.tileSpawnDelayPerTile = 0.02f, grid.tileSpawnTime = 0.4f;
    return grid;
}

OddwickHopper& addCart(SceneObject& town)
{
    addPicture(town, "oddwick/cart", {0, cartY, 448, 172});
    SceneObject& cart = addBox(town, "Cart", {});
    auto& hopper = cart.add<OddwickHopper>();
    // Made before the slots, so that it is drawn beneath them. It starts unseen and blocks no
    // input.
    SceneObject& mark = addBox(cart, "Marker", {0, slotY, 144, 126});
    hopper.pointer = mark.add<CanvasGroup>();
    hopper.pointer->blocksInput = false;
    hopper.pointer->alpha = 0;
    hopper.pointerImg = addPicture(mark, "oddwick/marker", {0, 0, 144, 126});
    hopper.pointerColor = Paint::gold;
    hopper.pointerScaleMax = 1.15f, hopper.pointerScaleTime = 0.25f;
    hopper.pointerScaleMode = Anims::Modes::EaseOut;
    hopper.tileSpawnMoveDist = {0, 60, 0};
    hopper.tileSpawnMoveTime = 0.25f;
    // Slot 1 is the middle one: slots 0, 1 and 2 stand at -128, 0 and 128.
    for (std::size_t i = 0; i < OddwickHopper::slots; i++)
        hopper.parents[i] = addBox(cart, "Slot", {slotPitch * (float(i) - 1), slotY}).transform();
    return hopper;
}

// Where there is no room for the button below the cart, ending the round takes the place of the help menu.
void addButtons(SceneObject& town, OddwickGameController& controller, bool isLow)
{
    SceneObject& buttons = addBox(town, "Buttons", {0, -380});
    // Round buttons are made for a canvas 375 wide, so they are doubled here: the two stand at
    // -304 and 304 in the town's units.
    buttons.transform().setLocalScale(2);
    Button& help = addRoundButton(buttons, isLow ? "icon-end-round" : "icon-help", {-152, 0});
    // Icon and action have to follow the same flag, or the button would do something other than it
    // shows.
    help.clicked.add(controller, isLow ? &OddwickGameController::requestEndGame : &OddwickGameController::viewHelpHome);
    Button& undo = addRoundButton(buttons, "icon-undo", {152, 0});
    undo.object().add<CanvasGroup>();
    undo.clicked.add(controller, &OddwickGameController::requestUndo);
    controller.undoButton = undo;
}

// In drawing order.
void addTown(GameFrame& frame, OddwickGameController& controller, const std::shared_ptr<const OddwickTileSet>& models,
             bool isLow)
{
    // The cart sets the lower edge: its picture is 172 high around -396 and ends at -396 - 86 =
    // -482. If it is moved or resized, this number has to follow.
    SceneObject& town = addMiddleGroup(*frame.board, "Town", 428, -482, 238, isLow ? 16 : 136);
    OddwickGameGrid& grid = addBoard(town);
    grid.mCam = frame.gameCamera;
    auto& hud = *frame.hud.object->get<OddwickTimerView>();
    hud.boardBorder = addLawn(town, grid, frame.look);
    // Added after the lawn and before the layers for moving and rising pieces, so the light of a
    // join shines over the plots and under the pieces in flight.
    SceneObject& glow = addLayer(town, "Glow");
    grid.animParent = addLayer(town, "Moving").transform();
    grid.riseParent = addLayer(town, "Rising").transform();
    controller.gameGrid = grid;
    controller.hopper = addCart(town);
    addButtons(town, controller, isLow);
    SceneObject& effects = addLayer(town, "Effects");
    controller.feast = addJoinFeast(frame.scene, glow, effects);
    addChimneySmoke(effects, grid);
    // Comes after the effects, so what it holds is drawn over them.
    controller.animationPanel = addLayer(town, "Held").transform();

    auto& spawner = frame.system->add<OddwickTileSpawner>();
    spawner.models = models;
    spawner.poolSizeBase = 64; // one for each cell
    spawner.poolTransform = addLayer(town, "Pool").transform();
    spawner.fxParent = effects.transform();
    spawner.spawnKey = addOddwickKey(*frame.hudLayer, *models);
    // The key knows the round just by this interface, so the cast names which side of the
    // controller it gets.
    spawner.spawnKey->gameDelegate = static_cast<IOddwickGameDelegate*>(&controller);
    hud.key = spawner.spawnKey->object();
    controller.tileSpawner = spawner;
    controller.pregameView = addTips(town, *models);

    auto& shake = frame.system->add<ScreenShakeUI>();
    // Just the town shakes: the key was added to hudLayer and keeps still.
    shake.shakeParents = {town.transform()};
    shake.shakeRange = {7, 12};
}

// ---- what opens over the game

// A round that was won has a summary of its own: trophy and banner need the room.
void addSummaries(GameFrame& frame, OddwickGameController& controller)
{
    // A copy, since frame.summary is replaced below while the plain one is still needed for its
    // place in the overlay.
    const SummaryParts plain = frame.summary;
    controller.plainSummary = plain.object->get<OddwickScoreSummaryScreen>();
    controller.plainSummary->finish(plain, false);

    const SummaryPlaces places{.emblem = 219,
                               .ribbon = 104,
                               .panel = -69,
                               .panelHeight = 376,
                               .rows = {62, 32},
                               .plate = -40,
                               .plateHeight = 96,
                               .today = -110,
                               .allTime = -146,
                               .buttons = -200};
    frame.summary = buildSummary(*frame.overlay, frame.look, {.names = summaryRows, .places = places});
    // Puts the new summary right after the plain one among the overlay's children, not at their
    // end.
    frame.summary.object->transform().setAfter(plain.object->transform());
    controller.winSummary = frame.addSummary<OddwickScoreSummaryScreen>();
    controller.winSummary->finish(frame.summary, true);
    // Uses controller.audioModel, which buildOddwickGame() must have set by now.
    addTapSound(*frame.summary.object, *controller.audioModel, controller.audioModel->buttonTapped);
}

void tuneHud(GameFrame& frame)
{
    const Look& look = frame.look;
    auto& hud = *frame.hud.object->get<OddwickTimerView>();
    hud.countdownView = buildCountdownOverlay(*frame.hudLayer, frame.hud, look);
    // The colour in which addLawn() draws the border that the hud gets as boardBorder.
    hud.warnColorBase = look.accent.base;
    hud.warnMinColor1 = Colors::sunRamp.light, hud.warnMinColor2 = Colors::orangeRamp.light;
    hud.warnSecColor1 = Colors::coralRamp.light, hud.warnSecColor2 = Colors::coralRamp.base;
    // The curve peaks halfway and is back at 0 at the end, so one pulse can follow another without
    // a jump.
    hud.warnColorCurve = {{0, 0}, {0.5f, 1}, {1, 0}};
    hud.animMoveDist = 180;
    hud.scoreStyleDefault = GameTimerView::ScoreDeltaStyle::StaticSpring;
    hud.scoreScaleMin = 0.7f, hud.scoreScaleMax = 1.4f, hud.scoreScaleTime = 0.3f;
}

} // namespace

// The order matters: first the frame, then the controller and its sounds, then wire(), and after
// it the steps that look up the wired views or fill the controller.
void buildOddwickGame(Scene& scene)
{
    constexpr float lowAspect = 1.6f;
    // Has to be read before the next line puts the canvas in place of the real screen: 750 by 1334
    // gives 1.78 and would never count as low. A screen of 768 by 1024 gives 1.33 and is low; one
    // of 375 by 667 gives 1.78 and is not.
    const bool isLow = scene.screen.y / scene.screen.x < lowAspect;
    scene.screen = canvas;
    // First: g++ 12 destroys the rows before them twice if their content is damaged.
    const int goalRank = OddwickGameController::goalRankOf(OddwickGameController::chosenRank());
    const HelpPages help = oddwickHelp(goalRank), scoreGuide = oddwickScoreGuide(goalRank);
    GameFrame frame(scene, Look::of("oddwick"),
                    {.hasEndRound = !isLow,
                     .summaryRows = summaryRows,
                     .sound = {.hasDragSpeed = Input::hasFingers()}, // what a mouse holds stays under it
                     .help = help,
                     .scoreGuide = scoreGuide});
    // Goes on the board before the town does, so lawn and cart are drawn over it.
    addPicture(*frame.board, "oddwick/hills", {0, 200, 750, 400, From::Bottom});
    auto& controller = frame.board->add<OddwickGameController>();
    const auto models = addPieceTemplates(frame.scene);
    controller.audioModel = addOddwickSounds(*frame.system, *models);
    // tuneHud(), addTown() and addSummaries() get these two views from the frame's objects and use
    // them without a check, so the wiring has to come before them.
    frame.wire<OddwickTimerView, OddwickScoreSummaryScreen>(controller);
    controller.cover = frame.look.groundTop;
    tuneHud(frame);
    addTown(frame, controller, models, isLow);
    controller.configView = addModePanel(*frame.hudLayer, frame.look);
    addSummaries(frame, controller);
}

template struct engine::RegisteredScene<"OddwickGame", buildOddwickGame>;
