#include "games/oddwick/round/OddwickPregameTipsView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/system/Store.hpp"
#include "games/oddwick/board/OddwickHopper.hpp"

using namespace engine;
using Modes = Anims::Modes;

namespace {
constexpr const char* tipsSeenKey = "MEGEDORVO_TipsSeen"; // how often the tips have run; kept under this spelling

constexpr float liftedAngle = -20, tapTime = 0.2f;   // of a hand
constexpr Color shade = Lawn::tray.withAlpha(0.85f); // between the picture and the pieces that lie there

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

void OddwickPregameTipsView::show(OddwickGameGrid& newGrid, const OddwickHopper& hopper, OddwickFillSolver solver)
{
    stopRoutines();
    object().setActive(true);
    for (const Object& stage : {stage1.parent, stage2.parent, stage3}) stage->setActive(false);
    grid = newGrid;
    chooseMoves(hopper, solver);
    stage2Arrow->setPosition(hopper.parents[0]->position());
    start(beginAnim());
}

// A tap puts down the first piece, any can be dragged. Three alike are rarely out of reach of the whole cart; then two
// come to lie side by side.
void OddwickPregameTipsView::chooseMoves(const OddwickHopper& hopper, OddwickFillSolver& solver)
{
    tapMove = dragMove = shownMove = {};
    for (const int alike : {solver.minFillsToMerge, 2}) {
        solver.minFillsToMerge = alike;
        tapMove = findJoin(Ref(hopper.getTile(0)), solver);
        for (const std::size_t slot : {1, 2, 0}) {
            if (dragMove.tile) break;
            dragMove = findJoin(Ref(hopper.getTile(slot)), solver);
            dragStart = hopper.parents[slot]->position();
        }
        if (dragMove.tile) return;
    }
}

OddwickMove OddwickPregameTipsView::findJoin(Ref<OddwickTile> tile, OddwickFillSolver& solver) const
{
    OddwickMove best;
    int most = 0;
    for (int index = 0; index < grid->rows * grid->cols; index++) {
        const GridPosition cell{index % grid->cols, index / grid->cols};
        if (grid->getTile(cell)) continue;
        const int joined = solver.markJoinOf(*tile, cell);
        const int worth = 2 * joined - bool(grid->getTile({cell.col, cell.row - 1})); // the hand covers what lies there
        if (joined && worth > most) most = worth, best = {tile, cell};
    }
    return best;
}

void OddwickPregameTipsView::hide()
{
    shownMove = {};
    if (!isActiveAndEnabled()) return;
    stopRoutines();
    start(Anims::fadeOut(Ref(object()), [self = Ref(object())] {
        if (self) self->setActive(false);
    }));
}

Routine OddwickPregameTipsView::beginAnim()
{
    constexpr int practised = 10; // until then they come sooner
    constexpr float latest = 1, pause = 2;
    const int seen = Store::getInt(tipsSeenKey);
    if (seen <= practised) Store::setInt(tipsSeenKey, seen + 1);
    co_await Anims::fadeIn(Ref(object()), 0.3f, latest * clamp01(float(seen) / float(practised)));
    while (true) {
        if (tapMove.tile) co_await animateStage2();
        if (dragMove.tile) co_await animateStage1();
        co_await animateStage3();
        co_await seconds(pause);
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
    shownMove = {};
    co_await Anims::fadeOut(stage);
    stage->setActive(false);
}

void OddwickPregameTipsView::begin(const Hand& hand, Vec3 place, const OddwickMove& move)
{
    hand.tap->setActive(false);
    hand.pos->setPosition(place);
    hand.rot->setLocalAngles({0, 0, liftedAngle});
    shownMove = move;
}

Routine OddwickPregameTipsView::press(const Hand* hand)
{
    co_await Anims::spin(hand->rot, liftedAngle, 0, tapTime, 0, Modes::EaseInOut);
    hand->tap->setActive(true);
}

Routine OddwickPregameTipsView::lift(const Hand* hand)
{
    hand->tap->setActive(false);
    co_await Anims::spin(hand->rot, 0, liftedAngle, tapTime, 0, Modes::EaseInOut);
}

// ---- the three tips

Routine OddwickPregameTipsView::animateStage1()
{
    constexpr int times = 3;
    constexpr float moveTime = 0.2f, returnDelay = 0.2f, returnTime = 0.3f;
    const Vec3 target = grid->worldPosition(dragMove.cell);
    begin(stage1, dragStart, dragMove);
    co_await open(stage1.parent);
    for (int i = 1; i <= times; i++) {
        co_await press(&stage1);
        co_await Anims::move(stage1.pos, dragStart, target, moveTime, 0, Modes::EaseOut);
        co_await lift(&stage1);
        if (i < times) co_await Anims::move(stage1.pos, target, dragStart, returnTime, returnDelay, Modes::EaseOut);
    }
    co_await close(stage1.parent);
}

Routine OddwickPregameTipsView::animateStage2()
{
    constexpr int times = 6;
    constexpr float tapDelay = 0.1f, pause = 0.4f;
    begin(stage2, grid->worldPosition(tapMove.cell), tapMove);
    co_await open(stage2.parent);
    for (int i = 1; i <= times; i++) {
        co_await press(&stage2);
        co_await seconds(tapDelay);
        co_await lift(&stage2);
        if (i < times) co_await seconds(pause);
    }
    co_await close(stage2.parent);
}

Routine OddwickPregameTipsView::animateStage3()
{
    constexpr float popTime = 1, tileDelay = 0.3f, mergeDelay = 1.5f;
    constexpr float moveDelay = 1, moveTime = 0.3f, tileMoveDelay = 0.1f, mergeMoveDelay = 0.4f, showDelay = 3;
    std::array<Vec3, 4> places{};
    for (std::size_t i = 0; i < places.size(); i++) {
        places[i] = stage3Tiles[i]->position();
        stage3Tiles[i]->setLocalScale(0);
    }
    const Vec3 meeting{0, places.back().y, 0};
    co_await open(stage3);
    for (std::size_t i = 0; i < places.size(); i++)
        start(
            Anims::scale(stage3Tiles[i], 0, 1, popTime, i < 3 ? tileDelay * float(i + 1) : mergeDelay, Modes::Spring));
    co_await seconds(moveDelay);
    for (std::size_t i = 0; i < places.size(); i++)
        start(Anims::move(stage3Tiles[i], places[i], meeting, moveTime,
                          i < 3 ? tileMoveDelay * float(i + 1) : mergeMoveDelay, Modes::EaseIn));
    co_await seconds(showDelay);
    co_await close(stage3);
    for (std::size_t i = 0; i < places.size(); i++) stage3Tiles[i]->setPosition(places[i]);
}

// ---- the scene's part

OddwickPregameTipsView& addTips(SceneObject& town, const OddwickTileSet& models)
{
    SceneObject& tips = addLayer(town, "Tips");
    tips.add<CanvasGroup>().blocksInput = false;
    auto& view = tips.add<OddwickPregameTipsView>();
    view.stage1 = addHand(tips, "Drag");
    view.stage2 = addHand(tips, "Tap");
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
    view.stage3Tiles = {addJoined(1, -pitch), addJoined(1, 0), addJoined(1, pitch), addJoined(2, 0)};
    tips.setActive(false);
    return view;
}
