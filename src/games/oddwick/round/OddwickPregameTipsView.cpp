/*
 * Plays the tips over lawn and cart in a loop until hide stops it. show picks the moves worth
 * showing, turns them into world positions and starts beginAnim, which awaits one tip after the
 * other. The two hand tips are put together from the same steps: begin, open, press, lift and
 * close. Meanwhile shownMove holds the move of the hand in view, for others to read; it is empty
 * during the third tip and between tips.
 */
#include "games/oddwick/round/OddwickPregameTipsView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/system/Store.hpp"
#include "games/oddwick/board/OddwickHopper.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

namespace {
constexpr const char* tipsSeenKey = "MEGEDORVO_TipsSeen"; // how often the tips have run; kept under this spelling

constexpr Color shade = Lawn::tray.withAlpha(0.85f); // between the picture and the pieces that lie there

// The stage fades, the hand below it moves, and only \"Turn\" leans. The press mark hangs beside
// \"Turn\", so it goes along with the hand without tilting.
OddwickPregameTipsView::Hand addHand(SceneObject& tips, const char* name)
{
    SceneObject& stage = addLayer(tips, name);
    stage.add<CanvasGroup>();
    SceneObject& hand = addBox(stage, "Hand", {});
    SceneObject& tap = addBox(hand, "Press", {});
    addPicture(tap, "oddwick/cell", {0, 0, 84, 84}, Lawn::target.withAlpha(0.7f));
    addPicture(tap, "fx-ring", {0, 0, 116, 116});
    SceneObject& turn = addBox(hand, "Turn", {});
    addPicture(turn, "guide-hand", {5, -55, 128, 138});
    return {stage, hand.transform(), turn.transform(), tap};
}

} // namespace

// The solver comes as a copy because chooseMoves changes its minFillsToMerge; the caller's own
// keeps its value.
void OddwickPregameTipsView::show(OddwickGameGrid& newGrid, const OddwickHopper& hopper, OddwickFillSolver solver)
{
    stopRoutines();
    object().setActive(true);
    // A run that was stopped halfway can leave a stage switched on.
    for (const Object& stage : {stage1.parent, stage2.parent, stage3}) stage->setActive(false);
    grid = newGrid;
    shownMove = {};
    dragTile = hopper.getTile(stage1HopperIndex);
    tapTile = hopper.getTile(0);
    if (findsJoins) chooseMoves(hopper, solver);
    // Has to follow chooseMoves, which sets the slot and the cells that are turned into positions
    // here.
    setupReferencePositions(hopper);
    start(beginAnim());
}

// A tap puts down the first piece, any can be dragged. Three alike are rarely out of reach of the whole cart; then two
// come to lie side by side.
void OddwickPregameTipsView::chooseMoves(const OddwickHopper& hopper, OddwickFillSolver& solver)
{
    dragTile = tapTile = nullptr;
    // The first pass asks for as many as a real join needs, the second for a pair. The second runs
    // only if no piece of the cart found a cell in the first. If both fail, both pieces stay empty
    // and just the third tip plays.
    for (const int alike : {solver.minFillsToMerge, 2}) {
        solver.minFillsToMerge = alike;
        if (const auto cell = findJoin(*hopper.getTile(0), solver)) {
            tapTile = hopper.getTile(0);
            // All three taps go to the same cell.
            stage2BoardPos.fill(*cell);
        }
        // Slot 0 comes last, so the drag shows another piece than the tap where one fits. As it is
        // tried at all, a pass that finds a tap also finds a drag and returns; a later pass can't
        // replace the tap.
        for (const std::size_t slot : {1, 2, 0})
            if (const auto cell = findJoin(*hopper.getTile(slot), solver)) {
                dragTile = hopper.getTile(slot);
                stage1HopperIndex = slot;
                stage1BoardPos = *cell;
                return;
            }
    }
}

// Tries each empty cell and returns the one with the highest worth, or nothing if the piece joins
// nowhere. Among equals the first one stays, counted along the rows: with 5 columns, index 7 is
// column 2 of row 1.
std::optional<GridPosition> OddwickPregameTipsView::findJoin(OddwickTile& tile, OddwickFillSolver& solver) const
{
    std::optional<GridPosition> best;
    int most = 0;
    for (int index = 0; index < grid->rows * grid->cols; index++) {
        const GridPosition cell{index % grid->cols, index / grid->cols};
        if (grid->getTile(cell)) continue;
        const int joined = solver.markJoinOf(tile, cell);
        // Doubling makes the covered piece a tie-break only: 3 joined with a piece under the hand
        // are worth 5, less than 3 without one (6) but more than 2 without one (4).
        const int worth = 2 * joined - bool(grid->getTile({cell.col, cell.row - 1})); // the hand covers what lies there
        if (joined && worth > most) most = worth, best = cell;
    }
    return best;
}

void OddwickPregameTipsView::setupReferencePositions(const OddwickHopper& hopper)
{
    // These places are read once per show; a lawn or cart that moves later is not followed.
    stage1Pos1 = hopper.parents[stage1HopperIndex]->position();
    stage1Pos2 = grid->worldPosition(stage1BoardPos);
    std::ranges::transform(stage2BoardPos, stage2Pos.begin(), [this](auto cell) { return grid->worldPosition(cell); });
    stage2Arrow->setPosition(hopper.parents[0]->position());
}

void OddwickPregameTipsView::hide()
{
    // Cleared before the check, so no move is reported even if the view is already off.
    shownMove = {};
    if (!isActiveAndEnabled()) return;
    // Stops the loop first, or it would go on opening stages during the fade.
    stopRoutines();
    start(Anims::fadeOut(Ref(object()), [self = Ref(object())] {
        if (self) self->setActive(false);
    }));
}

Routine OddwickPregameTipsView::beginAnim()
{
    constexpr int cycles = 99;
    const int seen = Store::getInt(tipsSeenKey);
    // The count stops growing at timesToShowFast + 1, so it is not written at every later round.
    if (seen <= timesToShowFast) Store::setInt(tipsSeenKey, seen + 1);
    // The start delay grows with the count: after 3 of 10 runs it is 0.3 of the way from
    // startDelayFast to startDelay, 0.3 seconds with the defaults. The check keeps a
    // timesToShowFast of 0 from dividing.
    const float practised = timesToShowFast > 0 ? clamp01(float(seen) / float(timesToShowFast)) : 0;
    co_await Anims::fadeIn(Ref(object()), 0.3f, blend(startDelayFast, startDelay, practised));
    for (int i = 0; i < cycles; i++) {
        // The tap comes before the drag, against the numbers of the stages.
        if (!skipStage2 && tapTile) co_await animateStage2();
        if (!skipStage1 && dragTile) co_await animateStage1();
        if (!skipStage3) co_await animateStage3();
        co_await seconds(repeatDelay);
    }
}

// ---- what a hand does

Routine OddwickPregameTipsView::open(Object stage)
{
    stage->setActive(true);
    co_await Anims::fadeIn(stage);
}

Routine OddwickPregameTipsView::close(Object stage)
{
    // Cleared before the fade, so a hand that is going away no longer stands for a move.
    shownMove = {};
    co_await Anims::fadeOut(stage);
    stage->setActive(false);
}

void OddwickPregameTipsView::begin(const Hand& hand, Vec3 place, const OddwickMove& move)
{
    // Puts the hand back into its lifted pose, since the last run may have been stopped in the
    // middle of a press.
    hand.tap->setActive(false);
    hand.pos->setPosition(place);
    hand.rot->setLocalAngles({0, 0, stage1HandOffAngle});
    shownMove = move;
}

// Leans the hand down and then shows the mark, as if the finger had just touched. The hand is read
// again after the wait, so it must outlive the routine, as the members stage1 and stage2 do.
Routine OddwickPregameTipsView::press(const Hand* hand, float time)
{
    co_await Anims::spin(hand->rot, stage1HandOffAngle, 0, time, 0, Modes::EaseInOut);
    hand->tap->setActive(true);
}

Routine OddwickPregameTipsView::lift(const Hand* hand, float time)
{
    // The mark goes before the hand leans back, the reverse of press.
    hand->tap->setActive(false);
    co_await Anims::spin(hand->rot, 0, stage1HandOffAngle, time, 0, Modes::EaseInOut);
}

// ---- the three tips

Routine OddwickPregameTipsView::animateStage1()
{
    begin(stage1, stage1Pos1, {dragTile, stage1BoardPos});
    co_await open(stage1.parent);
    for (int i = 1; i <= stage1LoopCount; i++) {
        co_await press(&stage1, stage1HandTapTime);
        // The mark stays on along the way, so the piece looks held until lift.
        co_await Anims::move(stage1.pos, stage1Pos1, stage1Pos2, stage1MoveTime, 0, stage1MoveMode);
        co_await lift(&stage1, stage1HandTapTime);
        // After the last round the hand doesn't go back but fades out over the lawn.
        if (i < stage1LoopCount)
            co_await Anims::move(stage1.pos, stage1Pos2, stage1Pos1, stage1ReturnTime, stage1ReturnDelay,
                                 stage1ReturnMode);
    }
    co_await close(stage1.parent);
}

Routine OddwickPregameTipsView::animateStage2()
{
    begin(stage2, stage2Pos[0], {tapTile, stage2BoardPos[0]});
    co_await open(stage2.parent);
    for (int i = 1; i <= stage2LoopCount; i++) {
        for (std::size_t tap = 0; tap < stage2Pos.size(); tap++) {
            // Set before the hand sets out, so the move already names the cell it is heading for.
            shownMove.cell = stage2BoardPos[tap];
            if (tap > 0)
                co_await Anims::move(stage2.pos, stage2Pos[tap - 1], stage2Pos[tap], stage2MoveTime, 0, stage2MoveMode);
            co_await press(&stage2, stage2HandTapTime);
            co_await seconds(stage2TapDelay);
            co_await lift(&stage2, stage2HandTapTime);
        }
        if (i < stage2LoopCount)
            co_await Anims::move(stage2.pos, stage2Pos.back(), stage2Pos.front(), stage2ReturnTime, stage2ReturnDelay,
                                 stage2ReturnMode);
    }
    co_await close(stage2.parent);
}

Routine OddwickPregameTipsView::animateStage3()
{
    const std::array<Xform, 4> tiles{stage3BaseTiles[0], stage3BaseTiles[1], stage3BaseTiles[2], stage3MergeTile};
    std::array<Vec3, 4> places{};
    for (std::size_t i = 0; i < tiles.size(); i++) {
        // Places are read while the pieces stand apart, and the scale of 0 keeps them out of sight
        // while the stage fades in.
        places[i] = tiles[i]->position();
        tiles[i]->setLocalScale(0);
    }
    const Vec3 meeting{0, places.back().y, 0};
    co_await open(stage3);
    // These animations run side by side, and only the waits between them hold up the routine.
    // Counted from here with the defaults, the small pieces start to grow at 0.3, 0.6 and 0.9
    // seconds and to move at 1.1, 1.2 and 1.3. They meet between 1.4 and 1.6, while the joined
    // piece starts to grow at 1.5. The stage closes at 4.
    for (std::size_t i = 0; i < 3; i++)
        start(Anims::scale(tiles[i], 0, 1, stage3ScaleTime, stage3TileDelay * float(i + 1), stage3ScaleMode));
    start(Anims::scale(stage3MergeTile, 0, 1, stage3ScaleTimeMerge, stage3TileDelayMerge, stage3ScaleModeMerge));
    co_await seconds(stage3MoveDelay);
    for (std::size_t i = 0; i < 3; i++)
        start(Anims::move(tiles[i], places[i], meeting, stage3MoveTime, stage3TileMoveDelay * float(i + 1),
                          stage3MoveMode));
    start(Anims::move(stage3MergeTile, places.back(), meeting, stage3MoveTime, stage3TileDelayMergeMove,
                      stage3MoveModeMerge));
    co_await seconds(stage3ShowDelay);
    co_await close(stage3);
    // Back apart while the stage is off, because the next cycle reads the places anew.
    for (std::size_t i = 0; i < tiles.size(); i++) tiles[i]->setPosition(places[i]);
}

// ---- the scene's part

OddwickPregameTipsView& addTips(SceneObject& town, const OddwickTileSet& models)
{
    SceneObject& tips = addLayer(town, "Tips");
    // Touches go through to the lawn and the cart below, so the player can act while the tips run.
    tips.add<CanvasGroup>().blocksInput = false;
    auto& view = tips.add<OddwickPregameTipsView>();
    view.stage1 = addHand(tips, "Drag");
    view.stage2 = addHand(tips, "Tap");
    // Below the stage and not below the hand: it fades with the tap tip but stays at the cart
    // while the hand taps.
    SceneObject& arrow = addBox(*view.stage2.parent, "Arrow", {});
    addPicture(arrow, "merge-hint", {0, 92, 48}).transform().setLocalAngles({0, 0, 180});
    view.stage2Arrow = arrow.transform();

    constexpr float size = 168, pitch = 190, boardY = 56;
    SceneObject& joining = addLayer(tips, "Join");
    joining.add<CanvasGroup>();
    view.stage3 = joining;
    addPicture(joining, "box", {0, boardY, 676, size + 8}, shade);
    const auto addJoined = [&](int rank, float x) {
        SceneObject& place = addBox(joining, "Place", {x, boardY});
        addPiece(place, *models.find(OddwickTileModel::Type::Type1, rank), {0, 0, size});
        return Ref(place.transform());
    };
    view.stage3BaseTiles = {addJoined(1, -pitch), addJoined(1, 0), addJoined(1, pitch)};
    // Starts in the same spot as the middle one of the three.
    view.stage3MergeTile = addJoined(2, 0);
    tips.setActive(false);
    return view;
}
