// The game scene of Tumbro.
#include "core/helpers/Tools.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/ui/Layout.hpp"
#include "frame/GameFrame.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/tumbro/BlockFace.hpp"
#include "games/tumbro/TumbroHelp.hpp"
#include "games/tumbro/board/DorvoSplashView.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include "games/tumbro/board/TumbroAudioModel.hpp"
#include "games/tumbro/round/DorvoBonusView.hpp"
#include "games/tumbro/round/DorvoScoreSummaryView.hpp"
#include "games/tumbro/round/TumbroColorController.hpp"
#include "games/tumbro/round/TumbroGameController.hpp"
#include "games/tumbro/round/TumbroTimerView.hpp"
#include <fmt/format.h>

using namespace engine;

namespace {

// Cells, slots, the shape's root and the splash share this measure, so that a piece and the slots
// beneath it match.
constexpr float cell = 32;
constexpr int side = 10;

// ---- templates

SceneObject& addCellTemplate(Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Cell", Vec2(cell));
    auto& image = object.add<Image>();
    image.sprite = Sprite::find("block-cell");
    // A touch must pass through the cells to the shape's pickupHelper, which is the part that
    // takes hits.
    image.takesHits = false;
    addPicture(object, "block-cell-shine", {}).rect().stretch();
    return object;
}

DraggableShape& addShapeTemplate(Scene& scene)
{
    constexpr float lift = 88; // a larger one would drop a flat piece into the last row at a mere tap
    // One shadow is made for each cell a piece may have. Larger pieces would need a higher number
    // here.
    constexpr int mostCells = 9;
    constexpr Color shade = Color(0x0B1230_rgb).withAlpha(.3f);
    SceneObject& object = scene.addRectTemplate("Shape", Vec2(cell));
    object.add<CanvasGroup>();
    auto& shape = object.add<DraggableShape>();
    shape.dragOffsetYMax = lift;
    // This picture stretches with the shape's rect, so a piece can be gripped anywhere within its
    // bounds, also in the gaps between its cells.
    Image& helper = addPicture(object, "white", {});
    helper.rect().stretch();
    helper.takesHits = true;
    shape.pickupHelper = helper;
    SceneObject& shadows = addLayer(object, "Shadows");
    for (int i = 0; i < mostCells; i++) {
        SceneObject& shadow = addPicture(shadows, "fx-shadow", {0, 0, 52, 38}, shade).object();
        // The shadows start hidden, as how many are wanted depends on the piece that the template
        // becomes.
        shadow.setActive(false);
        shape.shadows.emplace_back(shadow);
    }
    return shape;
}

// A flash, and chips of the cell to its left and right.
DorvoSplashView& addSplashTemplate(Scene& scene)
{
    constexpr float time = 0.5f;
    SceneObject& object = scene.addRectTemplate("Splash");
    auto& splash = object.add<DorvoSplashView>();
    splash.baseSize = Vec2(cell);
    auto& light = object.add("Flash").add<Particles>();
    // Merely showing a pooled splash must not set it off. The view holds references to the flash
    // and to both chip systems, which are all kept from starting by themselves.
    light.playsWhenShown = false;
    splash.flash = light;
    light.sprite = Sprite::find("fx-disc");
    light.burst = 1;
    light.speed = 0;
    light.lifetime = 0.2f;
    light.size = 70;
    // The flash begins at 70 * 0.46, about 32 and so the size of a cell, and grows to 70 within
    // its 0.2 seconds.
    light.sizeOverLife = Curve{{0, .46f}, {1, 1}};
    light.startColor = Color{1, 1, 1, .5f};
    // Two systems with opposite directions and two chips each make four chips for a splash.
    for (float direction : {0.f, 180.f}) {
        auto& chips = object.add("Chips").add<Particles>();
        chips.sprite = Sprite::find("block-cell");
        chips.burst = 2;
        chips.speed = {70, 110};
        chips.direction = direction;
        chips.spread = 70;
        chips.drag = 0.6f;
        chips.lifetime = time;
        chips.size = 9;
        chips.angle = {0, 90};
        chips.spin = {-360, 360};
        chips.playsWhenShown = false;
        splash.particleSystems.emplace_back(chips);
    }
    return splash;
}

SceneObject& addStripTemplate(Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Strip");
    // The strip lies over the board and must not catch the touches meant for it.
    object.add<CanvasGroup>().blocksInput = false;
    addPicture(object, "fx-strip", {0, 0, 344, 34}, Colors::skyRamp.glow.withAlpha(.4f));
    return object;
}

SceneObject& addBonusTemplate(Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Bonus");
    object.add<CanvasGroup>().blocksInput = false;
    auto& view = object.add<DorvoBonusView>();
    view.rays = addRays(object, {0, 10.5f, 250, 250}, {});
    view.label = addBonusFace(object, "tumbro/combo-2", "+300", {0, 0, 102}, {});
    // addBonusFace() returns the label only. The label hangs directly below the picture, so its
    // parent leads back to the image.
    view.image = view.label->transform().parent()->object().get<Image>();
    return object;
}

// ---- the board, and the tray below it

// Anchors, not a size: a held piece is as much faster than the finger as its panel spans less than the whole.
SceneObject& addBoardPanel(SceneObject& layer, const char* name, float height)
{
    SceneObject& panel = layer.add(name);
    // The panel comes out 390 high on any screen, its middle 49 above the centre. With a height of
    // 844 the anchors are about 0.327 and 0.789, and the difference of 0.462 is again 390. The
    // height passed in must be that of the layer.
    panel.rect().setAnchors({.0333f, .5f - 146 / height}, {.9667f, .5f + 244 / height});
    panel.rect().setOffsets(Vec2(0), Vec2(0));
    return panel;
}

GameGrid& addBoard(Scene& scene, SceneObject& field, const Look& look)
{
    // Added before the board's layer, and therefore drawn behind the slots.
    Image& frame = addPicture(field, "board", {0, 69.5f, 370, 375}, look.accent.base, .75f);
    SceneObject& layer = addLayer(field, "Board");
    SceneObject& board = addBoardPanel(layer, "Grid", scene.screen.y);
    auto& grid = board.add<GameGrid>();

    Image& ground = addPicture(board, "box", {}, look.theme.tray, .8f);
    // The ground is a child of the same object as the slots. Unless the layout passes over it, it
    // would take up the first cell and push every slot one place on.
    ground.object().add<LayoutIgnored>();
    ground.rect().setAnchor({.5f, 1});
    grid.background = ground.rect();
    grid.backgroundOffset = Vec2(5.25f);
    board.add<GridLayout>().columns = side;
    // Layout and grid.slots receive the hundred slots in the same order, so an index in the list
    // also tells the place on the board. Adding other children in between, or sorting the list,
    // would break this.
    for (int i = 0; i < side * side; i++) {
        Image& slot = addPicture(board, "tumbro/slot", {0, 0, cell, cell});
        auto& logic = slot.object().add<GridSlot>();
        logic.image = slot;
        grid.slots.emplace_back(logic);
    }
    grid.frame = frame;
    grid.frameColor = look.accent.base;
    grid.strip = addStripTemplate(scene);
    // Strips go into the layer and not into the board, where the grid layout would arrange them
    // like slots.
    grid.stripParent = layer.transform();
    return grid;
}

ShapeSpawnerView& addTray(SceneObject& field, const Look& look)
{
    constexpr Color rim = 0x33497A_rgb, place = 0x1B2A4E_rgb;
    // The tray's upper edge is at -243 + 80 = -163 and the lower edge of the board's frame at 69.5
    // - 187.5 = -118. The band of 45 between them is where the clock's warning has its room, so
    // moving one of the boxes touches that too.
    SceneObject& tray = popIn(addBox(field, "Tray", {0, -243, 369, 160}), 4);
    addPicture(tray, "board", {0, 0, 369, 160}, rim, .8f);
    auto& spawner = tray.add<ShapeSpawnerView>();
    // Panels 112 wide at a distance of 116 leave gaps of 4, and together take 344 of the tray's
    // 369. They enter spawnPanels from left to right.
    for (float x : {-116.f, 0.f, 116.f}) {
        SceneObject& panel = addBox(tray, "Place", {x, 3, 112, 136});
        addPicture(panel, "box", {0, 0, 112, 136}, place);
        addPicture(panel, "fx-disc", {0, 0, 108, 108}, look.accent.base.withAlpha(.34f));
        // Pieces get a parent of their own with a CanvasGroup, so that they can be faded while the
        // panel behind them stays as it is.
        SceneObject& middle = addBox(panel, "Middle", {});
        middle.add<CanvasGroup>();
        spawner.spawnPanels.emplace_back(middle.transform());
    }
    return spawner;
}

TumbroAudioModel& addTitleSounds(SceneObject& system)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<TumbroAudioModel>();
    sounds.legacyMusic = addSound(object, "tumbro", true);
    sounds.pregameMusic = addSound(object, "tumbro-wait", true);
    sounds.gameMusic = addSound(object, "tumbro-club", true);
    // Links the two tracks, and so has to follow the lines that create them.
    sounds.gameMusic->continues = sounds.pregameMusic;
    sounds.buttonTapped = addSound(object, "tap");
    sounds.shapeAppear = addSounds(object, "spawn");
    sounds.shapePickup = addSound(object, "pickup");
    sounds.shapePlaced = addSounds(object, "land-soft");
    // The braces make a set of one sound, where the neighbours get theirs from addSounds().
    sounds.shapeDropped = {addSound(object, "drop")};
    sounds.lineCleared = addSounds(object, "line");
    sounds.scoreBonuses = addSounds(object, "bonus");
    sounds.scoreStreaks = addSounds(object, "streak");
    sounds.cantPlace = addSound(object, "out-of-moves");
    sounds.timesUp = addSound(object, "time-up");
    sounds.gameDoneComplete = addSound(object, "complete");
    // Three ways of ending share a single sound object; a change to it is heard in all three. Only
    // a complete game has its own.
    sounds.gameDoneTimeout = sounds.gameDoneNoMoves = sounds.gameDoneManual = addSound(object, "round-end");
    return sounds;
}

void fillHud(TumbroTimerView& hud, const GameFrame& frame)
{
    Image& badge = addPicture(*frame.hud.object, "badge", {134, -56, 28, 0, From::Top}, frame.look.accent.deep);
    hud.stageBG = popIn(badge, 3);
    hud.stageLabel = addText(badge.object(), "3", {0, 1, 24}, {.size = Type::note, .color = frame.look.theme.text});
    hud.colorStage = false;
    hud.clockAnimOffsetY = -0.13f; // between board and tray,
    hud.clockAnimOffsetYPos = -42; // on low and on high screens
    hud.bonusAddTemplate = addBonusTemplate(frame.scene);
    // The empty first entry stands for one line, so a combo is found at its number of lines less
    // one: three lines at index 2.
    hud.comboSprites = {nullptr}; // one line brings none
    // Streaks have no such empty entry. The list is cleared so that a streak of 2 lands at index 0
    // and one of 4 at index 2.
    hud.streakSprites.clear();
    // The bounds follow the pictures that are looked up by name, from combo-2 to combo-6. A larger
    // combo needs both a picture and a higher bound.
    for (int lines = 2; lines <= 6; lines++)
        hud.comboSprites.push_back(Sprite::find(fmt::format("tumbro/combo-{}", lines)));
    for (int streak = 2; streak <= 7; streak++)
        hud.streakSprites.push_back(Sprite::find(fmt::format("tumbro/streak-{}", streak)));
    hud.comboColor = Colors::violetRamp.light.withAlpha(.55f);
    hud.streakColor = Colors::coralRamp.light.withAlpha(.55f);
    hud.comboText = Colors::violetRamp.ink;
    hud.streakText = Colors::coralRamp.ink;
    hud.bonusTransform = addBox(*frame.fxLayer, "BonusPlace", {}).transform();
    hud.bonusGridOffset = hud.bonusGridOffsetX = -54;
    hud.bonusGridOffsetTablet = -40;
}

void buildTumbroGame(Scene& scene)
{
    // Rules without this entry yield -1, which like 0 means a game without a limit on timeouts.
    const bool isLimited = Tools::getInt("TimeoutMax", MultiplayerModel::GetMatchRules(), -1) > 0;
    GameFrame frame(
        scene,
        {.hasTimeouts = isLimited, .hasEndRound = false, .sound = {.hasMusicTrack = true}, .help = tumbroHelp()});
    // The board, tray, splashes and held piece all go into this one group, so that they move and
    // scale together.
    SceneObject& field = addMiddleGroup(*frame.board, "Field", 257, -322, 62, 8);
    auto& controller = field.add<TumbroGameController>();
    controller.cellFit.gridWidthPct = 92;
    GameGrid& grid = addBoard(scene, field, frame.look);
    controller.gameGrid = grid;
    // addBoard() has put the layout on the grid's own object, so it can be fetched from there and
    // needs no second return value.
    controller.gridLayout = grid.object().get<GridLayout>();

    ShapeSpawnerView& spawner = addTray(field, frame.look);
    controller.spawner = spawner;
    // Added after board and tray, so that bursting cells are drawn over both.
    spawner.poolParent = addLayer(field, "Splashes").transform();
    spawner.imageCellTemplates.emplace_back(addCellTemplate(scene));
    spawner.gameShapeTemplate = addShapeTemplate(scene);
    spawner.dorvoSplashTemplate = addSplashTemplate(scene);
    // A full board takes 100 and three pieces of nine cells take 27, which leaves 53 for cells
    // that are still bursting when new ones appear.
    spawner.poolSizeImageCell = 180; // board, tray and bursting cells together
    spawner.poolSizeSplash = 24;
    // The last layer of the field, so a held piece is above everything else in it. The panel has
    // the same anchors as the board's, which keeps a piece at the board's scale while it is
    // dragged.
    controller.inPlayPanel = addBoardPanel(addLayer(field, "InPlay"), "Panel", scene.screen.y).transform();

    // The hud comes from this call, so everything that fills or links it has to wait until here.
    TumbroTimerView& hud = frame.wire<TumbroTimerView, DorvoScoreSummaryView>(controller).hud;
    controller.dorvoTimerView = hud;
    fillHud(hud, frame);
    if (isLimited) // it keeps its own words
        controller.endGameDialog->title = controller.endGameDialog->bodyPaused = nullptr;
    // The sounds are stored in the controller first, since the next line passes the same model on
    // to the sound panel. Both then work with one set of tracks.
    controller.audioModel = addTitleSounds(*frame.system);
    frame.soundPanel->musicAudioModel = controller.audioModel;

    // The theme controller needs the finished grid, and the game controller in turn needs the
    // themes.
    auto& colors = addColorThemes<TumbroColorController>(*frame.system);
    colors.grid = grid;
    controller.colors = colors;
}

} // namespace

// Instantiating the template is what ties the scene's name to its builder, so no call appears
// here. It stands outside the unnamed namespace because the language wants it in a namespace that
// encloses the template's own.
template struct engine::RegisteredScene<"TumbroGame", buildTumbroGame>;
