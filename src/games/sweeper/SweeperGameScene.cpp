// The game scene: the board on a canvas 750 units wide; HUD, panels and effects around it in units of a screen 375
// wide.
#include "engine/scene/Animator.hpp"
#include "frame/GameFrame.hpp"
#include "frame/hud/TouchVisualizerView.hpp"
#include "games/sweeper/SweeperHelp.hpp"
#include "games/sweeper/board/SweeperAudioModel.hpp"
#include "games/sweeper/board/SweeperGameGrid.hpp"
#include "games/sweeper/round/SweeperEffects.hpp"
#include "games/sweeper/round/SweeperGameController.hpp"
#include "games/sweeper/round/SweeperGridGenerationView.hpp"
#include "games/sweeper/round/SweeperScoreSummaryView.hpp"
#include "games/sweeper/round/SweeperTimerView.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"

using namespace engine;

namespace {

constexpr int cols = 8, rows = 12, strikes = 3;
constexpr float cell = 88;
const Vec2 boardSize = cell * Vec2(cols, rows);

SweeperAudioModel& addTitleSounds(SceneObject& system)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<SweeperAudioModel>();
    sounds.pitchRandomSmall = 0.01f; // the clips are in tune with the music
    sounds.gameMusic = addSound(object, "sweeper", true);
    sounds.loadingLoop = addSound(object, "clockwork", true);
    sounds.buttonTapped = addSound(object, "tap");
    sounds.tileRevealTap = addSound(object, "place");
    sounds.tileRevealFill = addSound(object, "tile-open");
    sounds.flagPlaced = addSounds(object, "flag");
    sounds.flagRemoved = addSound(object, "drop");
    sounds.chordFailed = addSound(object, "error");
    sounds.bombRevealed = addSounds(object, "mine-hit");
    for (const char* clip : {"explode-large", "explode-small", "explode-small"})
        sounds.bombExplode.push_back(addSound(object, clip));
    sounds.gameDoneTimeout = addSound(object, "time-up");
    sounds.gameDoneNoMoves = addSound(object, "out-of-moves");
    sounds.gameDoneComplete = addSound(object, "complete");
    sounds.gameDoneManual = addSound(object, "round-end");
    return sounds;
}

// ---- tiles

// How a tile appears, and what happens on it.
Animator& addTileMoves(SceneObject& object, const SweeperTile& tile)
{
    const auto scales = [](Ref<Transform> what, std::initializer_list<Vec2> sizes) {
        return Animator::Track{Curve::smooth(sizes), [what](float size) { what->setLocalScale(size); }};
    };
    const Ref<Transform> whole = object.transform(), mine = tile.bombImage->transform();
    const Ref<Transform> flag = tile.flagImage->transform();
    const auto squashes = [flag](float height) { flag->setLocalScale({2 - height, height, 1}); };
    const auto falls = [flag](float y) { flag->setLocalPosition({0, y, 0}); };
    Animator& animator = object.add<Animator>();
    animator.states = {
        {.name = "Deal", .length = 0.18f, .tracks = {scales(whole, {{0, 0.6f}, {0.11f, 1.08f}, {0.18f, 1}})}},
        {.name = "Flag",
         .length = 0.3f,
         .tracks = {{Curve::smooth({{0, 20}, {0.08f, 0}}), falls},
                    {Curve::smooth({{0, 1.05f}, {0.08f, 1}, {0.13f, 0.85f}, {0.21f, 1.05f}, {0.3f, 1}}), squashes}}},
        {.name = "Reveal", .length = 0.3f, .tracks = {scales(mine, {{0, 0.7f}, {0.12f, 1.15f}, {0.3f, 1}})}},
        {.name = "Show", .length = 0.25f, .tracks = {scales(mine, {{0, 0}, {0.15f, 1.1f}, {0.25f, 1}})}},
        {.name = "Explode", .length = 0.4f, .tracks = {scales(mine, {{0, 1}, {0.3f, 1.15f}, {0.4f, 1}})}}};
    return animator;
}

SceneObject& addTileTemplate(Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Tile", Vec2(cell));
    const auto add = [](SceneObject& parent, const char* picture, float size = cell) {
        return Ref(addPicture(parent, picture, {0, 0, size, size}));
    };
    auto& tile = object.add<SweeperTile>();
    tile.tileImage = add(object, "mine-closed");
    for (auto* corner : {&tile.CornerTLImage, &tile.CornerTRImage, &tile.CornerBLImage, &tile.CornerBRImage})
        *corner = add(object, "sweeper/corner-1");
    SceneObject& decals = addLayer(object, "Decals");
    tile.decalRoot = static_cast<RectTransform*>(&decals.transform());
    tile.flagImage = add(decals, "sweeper/flag");
    tile.chordLabel = addText(decals, "?", {0, 0, cell}, {.size = 40});
    tile.numberImage = add(object, "sweeper/count-1");
    tile.numberLabel = addText(object, "", {0, 0, cell}, {.size = 56});
    tile.bombImage = add(object, "mine-bomb");

    tile.pressedImage = Sprite::find("sweeper/tile-pressed");
    tile.flaggedImage = Sprite::find("sweeper/tile-flagged");
    tile.bombSprite = Sprite::find("sweeper/mine");
    tile.hitBombSprite = Sprite::find("mine-bomb");
    tile.hintColors = {Colors::white(0), 0x2A73D0_rgb, 0x1C8250_rgb, 0xB82238_rgb, 0x5433A8_rgb,
                       0x8F480E_rgb,     0x0A5F73_rgb, 0x701B56_rgb, 0x222833_rgb};
    tile.hintSprites = Sprite::series("sweeper/count");
    tile.hintSprites.insert(tile.hintSprites.begin(), nullptr); // nothing around: nothing to see
    tile.animator = addTileMoves(object, tile);
    return object;
}

TiledFillSpriteLibrary surfacePictures()
{
    using Library = TiledFillSpriteLibrary;
    Library library;
    for (int sides = 0; sides < Library::AllSides; sides++)
        if ((sides & Library::AllSides) == sides)
            library.Sprites.push_back({Sprite::find("sweeper/surface-" + std::to_string(sides)), sides});
    library.Sprites.push_back({Sprite::find("mine-closed"), Library::AllSides});
    for (const int corner : {Library::TopLeft, Library::TopRight, Library::BottomLeft, Library::BottomRight})
        library.CornerSprites.push_back({Sprite::find("sweeper/corner-" + std::to_string(corner)), corner});
    return library;
}

// ---- board

void addBoardFrame(SceneObject& fit, const Look& look, SweeperGameGrid& grid)
{
    SceneObject& frame = addBox(fit, "Frame", {0, 0, boardSize.x, boardSize.y});
    const auto addRim = [&](Color color) {
        return Ref(addPicture(frame, "board", {0, -6, boardSize.x + 40, boardSize.y + 52}, color, 1.3f).object());
    };
    grid.backgroundFrame = &frame.rect();
    grid.backgroundImage = addRim(look.accent.base);
    grid.backgroundImagePressed = addRim(holdFill);
    addPicture(frame, "box", {0, 0, boardSize.x + 14, boardSize.y + 14}, boardFloor, 1.4f);
}

void addCells(SceneObject& board, SweeperGameGrid& grid)
{
    SceneObject& cells = addBox(board, "Cells", {0, boardSize.y / 2, boardSize.x, boardSize.y});
    cells.rect().setPivot({.5f, 1}); // rows hang from its upper edge
    for (int i = 0; i < cols * rows; i++)
        grid.backgroundCells.push_back(addPicture(cells, "mine-open", {0, 0, cell, cell}));
    grid.cellImage = Sprite::find("mine-open");
    grid.lightColor = Colors::white();
    grid.darkColor = darkCell;
    grid.chordColor = pressedCell;
}

// The ring pops up when it begins to fill.
Animator& addRingMoves(SceneObject& object, Ref<Transform> ring)
{
    const auto resize = [ring](float size) { ring->setLocalScale(size); };
    Animator& animator = object.add<Animator>();
    animator.states = {{.name = "Waiting", .tracks = {{{{0, 0}}, resize}}},
                       {.name = "Filling",
                        .length = 0.26f,
                        .tracks = {{Curve::smooth({{0, 0.6f}, {0.16f, 1.08f}, {0.26f, 1}}), resize}}}};
    animator.transitions = {{"", "PlaceFlagTrigger", "Filling"}};
    return animator;
}

PlaceFlagView& addRingTemplate(Scene& scene)
{
    constexpr float size = 88;
    SceneObject& object = scene.addRectTemplate("PlaceFlag");
    auto& view = object.add<PlaceFlagView>();
    SceneObject& ring = addBox(object, "Ring", {0, 0, size, size});
    addPicture(ring, "sweeper/ring", {0, 0, size}, holdTrack);
    Image& bar = addPicture(ring, "sweeper/ring", {0, 0, size}, holdFill);
    bar.fill = Image::Fill::Radial360;
    bar.fillOrigin = 2; // the top
    view.barImage = bar;
    view.animator = addRingMoves(object, ring.transform());
    view.fillDelaySeconds = 0.25f;
    view.fillDurationSeconds = 0.15f;
    return view;
}

TouchVisualizerView& addTouchMark(SceneObject& parent, float alpha)
{
    SceneObject& mark = addBox(parent, "TouchMark", {0, 0, 56, 56});
    auto& group = mark.add<CanvasGroup>();
    group.blocksInput = false;
    auto& view = mark.add<TouchVisualizerView>();
    view.CanvasGroup = group;
    view.FillImage = addPicture(mark, "fx-disc", {0, 0, 44}, Colors::white(alpha));
    view.RingImage = addPicture(mark, "fx-ring", {0, 0, 56}, Colors::white(0.9f));
    mark.setActive(false);
    return view;
}

SweeperGameGrid& addBoard(GameFrame& frame)
{
    SceneObject& fit = addLayer(*frame.board, "BoardFit");
    fit.rect().setAnchors({.5f, 0}, {.5f, 1});
    fit.rect().setOffsets({-370, 140}, {370, -136});
    SceneObject& board = addBox(fit, "Grid", {0, 0, boardSize.x, boardSize.y});
    auto& grid = board.add<SweeperGameGrid>();
    addBoardFrame(fit, frame.look, grid);
    board.transform().setLastSibling();
    board.add<Image>().color.a = 0; // takes the touches
    addCells(board, grid);
    grid.rows = rows;
    grid.cols = cols;
    grid.fillStyle = FillStyleEnum::EdgeCells;
    grid.TileFillSprites = surfacePictures();
    grid.gridFitParent = &fit.rect();
    grid.background = &board.rect();

    SceneObject& tiles = addLayer(board, "Tiles");
    auto& spawner = tiles.add<SweeperTileSpawner>();
    spawner.tileTemplate = addTileTemplate(frame.scene);
    spawner.poolTransform = tiles.transform();
    grid.placeFlagView = addRingTemplate(frame.scene);
    grid.ringParent = addLayer(*frame.fxLayer, "Rings").transform(); // over band and frame

    auto& shake = fit.add<ScreenShakeUI>();
    shake.shakeRange = {7, 12};
    shake.shakeParents = {fit.transform()};
    return grid;
}

// ---- board search

void addSearchSeal(SceneObject& panel, const Look& look)
{
    constexpr float from = 92, to = 150, period = 1;
    Ref<Image> ring = addPicture(panel, "fx-ring", {0, 99, to}, look.accent.light);
    Animator& pulse = panel.add<Animator>();
    pulse.states = {
        {.name = "Pulse",
         .length = period,
         .isLooping = true,
         .tracks = {{{{0, from / to}, {period, 1}}, [ring](float size) { ring->transform().setLocalScale(size); }},
                    {{{0, 0.7f}, {period, 0}}, [ring](float alpha) { ring->color.a = alpha; }}}}};
    addSeal(panel, "", {0, 99, 92}, look.accent.base, {});
    addPicture(panel, "sweeper/mine", {0, 102, 70});
}

// Over the board, and as large as it.
SweeperGridGenerationView& addSearch(SceneObject& board, const Look& look)
{
    SceneObject& search = addBox(board, "Search", {});
    search.transform().setLocalScale(2);
    auto& view = search.add<SweeperGridGenerationView>();
    view.canvasGroup = search.add<CanvasGroup>();
    view.BackgroundImage = addPicture(search, "box", {0, 0, 359, 535}, 0x16245E_rgb, 0.7f);
    SceneObject& panel = addBox(search, "Panel", {0, 0, 327, 226});
    addPicture(panel, look.theme.panel, {0, -1, 327, 226});
    addSearchSeal(panel, look);
    view.MessageLabel = addText(panel, "", {0, 8, 290, 60}, {.color = look.theme.text});

    addPicture(panel, "bar-track", {0, -47, 280, 28}, {}, 1.4f);
    Image& bar = addPicture(panel, "bar-fill", {-136, -47, 272, 20}, Paint::switchedOn, 1.4f);
    bar.rect().setPivot({0, .5f});
    view.BarFillImage = bar;
    addText(panel, "Rank (Rk.): the higher, the harder.", {0, -82, 290},
            {.size = Type::note, .color = look.theme.secondText, .font = "Medium"});
    view.FillPercentLabelLight = addText(panel, "0%", {0, -47, 100},
                                         {.rim = 1.4f, .rimColor = look.theme.rim, .figures = Label::Figures::Steady});
    return view;
}

// ---- around the board

void addMinesChip(GameFrame& frame, SweeperTimerView& hud)
{
    SceneObject& score = *frame.hud.scoreBox;
    put(score.rect(), {-13, -34, 118, 50, From::Top}); // makes room
    frame.hud.scorePlate->rect().setWidth(118);

    SceneObject& mines = popIn(addBox(*frame.hud.object, "MinesBox", {88, -34, 72, 42, From::Top}), 2);
    addPicture(mines, "chip", {0, 0, 72, 42}, frame.look.theme.chip);
    addPicture(mines, "sweeper/mine", {-15, 0.5f, 30});
    hud.bombsCountLabel =
        addText(mines, "", {12, 2, 26},
                {.size = Type::clock, .color = frame.look.theme.text, .figures = Label::Figures::Steady});
}

Animator& addClockFlash(SceneObject& timeBox)
{
    Ref<Transform> box = timeBox.transform();
    Animator& animator = timeBox.add<Animator>();
    animator.states = {{.name = "Rest"},
                       {.name = "Flash",
                        .length = 0.3f,
                        .next = "Rest",
                        .tracks = {{Curve::smooth({{0, 1}, {0.15f, 1.12f}, {0.3f, 1}}),
                                    [box](float size) { box->setLocalScale(size); }}}}};
    animator.transitions = {{"", "FlashTrigger", "Flash"}};
    return animator;
}

// Whoever holds it, or has clicked on it, places flags with each tap. It takes no hits itself: all that lies beside the
// board does.
void addHoldBand(SceneObject& hudLayer, SweeperGameGrid& grid)
{
    SceneObject& band = popIn(addBox(hudLayer, "HoldBand", {-60, 30, 244, 55, From::Bottom}), 4);
    const auto addState = [&](const char* picture, const char* text, Color label, float y) {
        SceneObject& state = addLayer(band, picture);
        addPicture(state, picture, {0, 0, 244, 55}, {}, 0.9f);
        addPicture(state, "sweeper/flag", {-92, 4 + y, 34});
        addText(state, text, {17, 3 + y, 176}, {.color = label});
        return Ref(state);
    };
    const char* const off = hasMouse() ? "Right click to flag" : "Hold here, tap to flag";
    const char* const on = hasMouse() ? "Click tiles to flag" : off;
    grid.flagButtonDefaultGO = addState("button-secondary", off, {}, 0);
    grid.flagButtonPressedGO = addState("button-primary-pressed", on, Paint::onPrimary, -4);
}

void addStrikes(SceneObject& hudLayer, const Look& look, SweeperTimerView& hud)
{
    SceneObject& box = popIn(addBox(hudLayer, "Strikes", {123, 30.5f, 118, 50, From::Bottom}), 5);
    addPicture(box, "chip", {0, 0, 118, 50}, look.theme.chip);
    for (int i = 0; i < strikes; i++) {
        const float x = 33.f * float(i - 1);
        addPicture(box, "icon-close", {x, 1.5f, 27}, 0x2A3450_rgb);
        hud.strikeImages.push_back(popIn(addPicture(box, "sweeper/strike", {x, 1, 32}), 0).object());
    }
}

SweeperBombStrikeView& addStrikePopup(SceneObject& hudLayer, const Look& look)
{
    SceneObject& object = addMiddleGroup(hudLayer, "StrikePopup", 217, 79, 68, 70);
    auto& view = object.add<SweeperBombStrikeView>();
    SceneObject& panel = addBox(object, "Panel", {0, 148, 327, 138});
    panel.add<CanvasGroup>().blocksInput = false;
    addPicture(panel, look.theme.panel, {0, 0, 327, 138});
    for (int i = 0; i < strikes; i++) {
        const float x = 94.f * float(i - 1);
        addPicture(panel, "icon-close", {x, 2, 98}, look.theme.rim);
        view.strikeParent.push_back(addPicture(panel, "sweeper/strike", {x, 2, 104}).object());
    }
    view.viewParent = panel;
    return view;
}

void addFigures(GameFrame& frame, SweeperScoreSummaryView& summary)
{
    const Look::Theme& theme = Look::dark;
    float x = -106;
    const auto add = [&](const char* caption) {
        SceneObject& box = addBox(*frame.summary.panel, caption, {x, 137, 101, 56});
        addPicture(box, "box", {0, 0, 101, 56}, theme.cell);
        addText(box, caption, {0, 15}, {.size = Type::caption, .color = theme.secondText}).letterSpacing = 0.08f;
        x += 106;
        return Ref(addText(box, "", {0, -6}, {.size = Type::primary, .figures = Label::Figures::Compact}));
    };
    summary.revealedTilesLabel = add("TIME");
    summary.bombedTilesLabel = add("BOARD RANK");
    summary.possibleTilesLabel = add("MINES HIT");
    summary.rankLabel = frame.summary.more[0].label;
    summary.rankValue = frame.summary.more[0].value;
}

void fillHud(GameFrame& frame, SweeperGameGrid& grid, SweeperTimerView& hud)
{
    hud.scoreOffsetSide = 0; // the mines stand where points land elsewhere
    hud.scoreScaleMax = 1.2f;
    addMinesChip(frame, hud);
    addHoldBand(*frame.hudLayer, grid);
    addStrikes(*frame.hudLayer, frame.look, hud);
    hud.strikeView = addStrikePopup(*frame.hudLayer, frame.look);
    hud.countdownView = buildCountdownOverlay(*frame.hudLayer, frame.hud, frame.look);
    hud.clockPanelAnimator = addClockFlash(*frame.hud.timeBox);
    addSweeperEffects(frame.scene, hud);
    grid.touchVisualizerView = addTouchMark(*frame.hudLayer, 0.5f);
    grid.touchVisualizerView2 = addTouchMark(*frame.hudLayer, 0.2f); // the number stays readable
}

// One dialog for pause and end.
void wireMenu(GameFrame& frame, SweeperGameController& controller)
{
    controller.endGameDialog = controller.pauseGameDialog;
    frame.pause.endRound->clicked.clear();
    frame.pause.endRound->clicked.add(controller, &SweeperGameController::ConfirmEndGameFromDialog);
    controller.header = frame.hud.object->transform();
    controller.clock = frame.hud.timeBox->transform();
    controller.backgroundCanvas = frame.hudLayer->transform();
    controller.overlayCanvas = controller.endGameDialog->transform().parent();
}

void buildSweeperGame(Scene& scene)
{
    scene.screen = {750, 1334};
    GameFrame frame(scene, Look::of("sweeper"),
                    {.hasEndRound = false,
                     .summaryRows = {"Score", "Time bonus", "Difficulty bonus"},
                     .summaryPlaces = SummaryPlaces{.emblem = 250,
                                                    .ribbon = 198,
                                                    .panel = -25,
                                                    .panelHeight = 462,
                                                    .rows = {91, 62, 33},
                                                    .plate = -34,
                                                    .plateHeight = 96,
                                                    .today = -101,
                                                    .allTime = -133,
                                                    .buttons = -199},
                     .pause = {.seal = "icon-flag",
                               .isWarning = true,
                               .title = "End this round?",
                               .body = "The clock keeps running. Your score\nloses its hundreds and tens.",
                               .resume = "Keep playing"},
                     .ends = {"Three Strikes", "Board Cleared!"},
                     .help = sweeperHelp()});

    SceneObject& input = addLayer(*frame.board, "RoundInput");
    input.add<Image>().color.a = 0; // touches beside the board
    auto& controller = input.add<SweeperGameController>();
    controller.secondPointer = {255, 60}; // on the hold band
    SweeperGameGrid& grid = addBoard(frame);
    grid.gameController = controller;
    controller.gameGrid = grid;
    controller.loadingView = addSearch(grid.object(), frame.look);
    controller.audioModel = addTitleSounds(*frame.system);
    grid.audioModel = controller.audioModel;

    const auto views = frame.wire<SweeperTimerView, SweeperScoreSummaryView>(controller);
    controller.sweeperTimerView = views.hud;
    fillHud(frame, grid, views.hud);
    addFigures(frame, views.summary);
    wireMenu(frame, controller);
}

} // namespace

template struct engine::RegisteredScene<"SweeperGame", buildSweeperGame>;
