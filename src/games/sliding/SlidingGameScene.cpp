// The game scenes of the two sliding number titles.
#include "engine/ui/Layout.hpp"
#include "frame/GameFrame.hpp"
#include "games/sliding/HalvekGameController.hpp"
#include "games/sliding/MorrinGameController.hpp"
#include "games/sliding/SlidingBoardLayout.hpp"
#include "games/sliding/SlidingHelp.hpp"
#include "games/sliding/SlidingShapeSpawnerView.hpp"
#include "games/sliding/TileFace.hpp"
#include "presentation/kit/JoinBursts.hpp"

using namespace engine;

namespace {

// Height of the round within the board area: below its middle, since y grows upward.
constexpr float boardCenter = -36;

// Only the music differs between callers: Halvek passes two tracks, Morrin an empty list, and its
// scene adds music separately.
HalvekAudioModel& addTitleSounds(SceneObject& system, std::initializer_list<std::string_view> music)
{
    SceneObject& object = system.add("TitleSounds");
    auto& sounds = object.add<HalvekAudioModel>();
    for (std::string_view track : music) sounds.music.push_back(addSound(object, track, true));
    // By value: 1, 2, (none), 3, 6, 12 and more.
    for (auto clip : {"spawn-01", "spawn-02", "spawn-03", "spawn-03", "spawn-02", "spawn-01"})
        sounds.tileSpawnedSide.push_back(addSound(object, clip));
    // Copies the list as it stands, so it has to follow the loop. Taken earlier, it would hold no
    // clips for tiles that appear on the board.
    sounds.tileSpawnedBoard = sounds.tileSpawnedSide;
    sounds.tileMerged = addSounds(object, "merge");
    sounds.buttonTapped = addSound(object, "tap");
    sounds.boardSlideStart = addSound(object, "pickup");
    sounds.boardSlideDrop = addSound(object, "drop");
    sounds.boardSlideEnd = addSound(object, "slide");
    sounds.cantPlace = addSound(object, "out-of-moves");
    sounds.gameDoneTimeout = addSound(object, "time-up");
    // One sound object serves both endings; running out of time and completing the board have
    // their own.
    sounds.gameDoneNoMoves = sounds.gameDoneManual = addSound(object, "round-end");
    sounds.gameDoneComplete = addSound(object, "complete");
    return sounds;
}

// Builds the one tile that the spawner keeps as its template. Its face is a separate child object,
// so shape.face can be moved or scaled without touching the tile's own transform.
SlidingShape& addTileTemplate(Scene& scene)
{
    SceneObject& object = scene.addRectTemplate("Tile");
    // Tiles lie over the board, which takes the drags. If they blocked input, a drag that starts
    // on a tile would not reach it.
    object.add<CanvasGroup>().blocksInput = false;
    TileFace face = addTileFace(object, {0, 0}, SlidingShape::faceSize);
    face.label->outlineColor = Colors::leafRamp.ink;
    auto& shape = object.add<SlidingShape>();
    shape.face = face.object->transform();
    shape.background = face.background;
    shape.faceLabel = face.label;
    // The picture points up when unturned, so left is a quarter turn one way and right a quarter
    // turn the other. Each hint starts inactive, and a new tile therefore shows none.
    auto hint = [&](Vec2 place, float turn) {
        Image& image = addPicture(*face.object, "merge-hint", {place.x, place.y, 14});
        image.transform().setLocalAngles({0, 0, turn});
        image.object().setActive(false);
        return Ref(image);
    };
    // The four hints surround a point 3 above the tile's middle: 29.5 to either side, and 26.5 up
    // (29.5) and down (-23.5).
    shape.indicatorL = hint({-29.5f, 3}, 90);
    shape.indicatorR = hint({29.5f, 3}, -90);
    shape.indicatorU = hint({0, 29.5f}, 0);
    shape.indicatorD = hint({0, -23.5f}, 180);
    return shape;
}

SlidingShapeSpawnerView& addNextView(SceneObject& parent, const Look& look, SlidingBoardLayout& layout)
{
    SceneObject& view = addBox(parent, "NextView", {0, 0, 120, 156});
    // The name matters: buildRound looks this picture up as "Frame" to give it to the grid.
    addPicture(view, "board", {0, 30, 120, 156}, look.accent.base).object().name = "Frame";
    addPicture(view, "box", {0, 32, 97, 125}, look.theme.tray, 1.3f);
    addText(view, "NEXT", {0, 82}, {.size = Type::caption, .color = look.theme.secondText}).letterSpacing = 0.08f;
    SceneObject& cell = addBox(view, "Cell", {0, 39, 80, 80});
    auto& spawner = view.add<SlidingShapeSpawnerView>();
    spawner.spawnPanel = cell.transform();
    layout.nextLayout = cell.add<GridLayout>();
    layout.next = view.rect();
    return spawner;
}

// Builds the frame, then the drag area, then the cells within that area, and records in the layout
// the parts it will arrange.
SlidingGameGrid& addBoard(SceneObject& parent, float screenHeight, const Look& look, SlidingBoardLayout& layout)
{
    Image& frame = addPicture(parent, "board", {0, -2.5f, 369, 376}, look.accent.base);
    frame.object().name = "Frame";
    addPicture(frame.object(), "box", {}, look.theme.tray, 1.5f).rect().stretch(12, 18, 12, 13);
    layout.frame = frame.rect();

    // The drag area is wider than the frame, 421.5 against 369, so a drag may start up to 26 units
    // beside it. Its height of 0 is replaced at once by a share of the screen: 505.6 on a screen
    // 800 high.
    SceneObject& board = addBox(parent, "Grid", {0, 0, 421.5f, 0});
    board.rect().setHeight(0.632f * screenHeight);
    board.add<Image>().color = Colors::white(0); // takes the drags
    auto& grid = board.add<SlidingGameGrid>();
    SceneObject& cells = addBox(board, "Cells", {0, 0, 329, 329});
    auto& rows = cells.add<GridLayout>();
    // The layout must wrap at the grid's own column count, because the grid finds a slot as row *
    // cols + col. With 4 columns, the seventh cell made (index 6) is row 1, column 2, and has to
    // appear there.
    rows.columns = grid.cols;
    layout.gridLayout = rows;
    for (int i = 0; i < grid.cols * grid.rows; i++) {
        SceneObject& cell = addBox(cells, "Cell", {0, 0, 80, 80});
        auto& slot = cell.add<SlidingGridSlot>();
        slot.image = addPicture(cell, "number-cell", {});
        // Added without a size and stretched, so the picture follows whatever size the layout
        // gives its cell.
        slot.image->rect().stretch();
        slot.setColor(look.theme.cell);
        grid.slots.push_back(slot);
    }
    grid.gridBGOuter = frame;
    return grid;
}

// Assembles what both titles share. The layout comes first because the next-tile view and the
// board both enter their parts in it. Sounds are left to the callers, which set them after the
// controller has been wired to the frame.
template <class Controller> Controller& buildRound(GameFrame& frame)
{
    SceneObject& round = addBox(*frame.board, "Round", {0, boardCenter, 422, 0});
    auto& layout = round.add<SlidingBoardLayout>();
    auto& controller = round.add<Controller>();
    controller.boardLayout = layout;
    SlidingShapeSpawnerView& spawner = addNextView(round, frame.look, layout);
    spawner.tileTemplate = addTileTemplate(frame.scene);
    controller.spawner = spawner;
    SlidingGameGrid& grid = addBoard(round, frame.scene.screen.y, frame.look, layout);
    // Depends on the name given in addNextView; the result is used without a check, so the two
    // must change together.
    grid.gridBGNext = spawner.object().find("Frame")->template get<Image>();
    controller.gameGrid = grid;
    controller.inPlayPanel = addLayer(round, "InPlay").transform();
    grid.bursts = addJoinBursts(frame.scene, addLayer(round, "Bursts"));

    GameTimerView& hud = frame.wire(controller).hud;
    hud.clockAnimOffsetY = -0.38f; // between board and button,
    hud.clockAnimOffsetYPos = 8;   // on low and on high screens
    return controller;
}

void buildHalvekGame(Scene& scene)
{
    GameFrame frame(scene, {.help = halvekHelp()});
    auto& controller = buildRound<HalvekGameController>(frame);
    // The controller and its grid share one audio model.
    controller.audioModel = controller.gameGrid->audioModel = addTitleSounds(*frame.system, {"halvek", "morrin"});
}

void buildMorrinGame(Scene& scene)
{
    GameFrame frame(scene, {.hasToday = false, .ends = {.noMoves = "No Moves Left"}, .help = morrinHelp()});
    auto& controller = buildRound<MorrinGameController>(frame);
    // Switches the spawner to doubling numbers; Halvek leaves this setting at its default.
    controller.spawner->useTripleStyle = false;
    HalvekAudioModel& sounds = addTitleSounds(*frame.system, {});
    controller.gameGrid->audioModel = sounds;
    // The controller is silent and knows no music: the scene brings both.
    frame.soundButtons(sounds, sounds.buttonTapped);
    addSceneMusic(*frame.system, {"morrin"});
}

} // namespace

// Ties each builder to the name under which its scene is known; nothing here calls the builders
// directly.
template struct engine::RegisteredScene<"HalvekGame", buildHalvekGame>;
template struct engine::RegisteredScene<"MorrinGame", buildMorrinGame>;
