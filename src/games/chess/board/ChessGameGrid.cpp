/*
 * Runs a board: lays out its squares, keeps track of who stands where, and turns the finger's
 * events into selections and moves. layOut comes first, as the rest depends on its cols, rows and
 * pieces. A press selects a man or tries a move with the one selected; a drag keeps its target in
 * emptyCellPos, and letting go tries the move there. Both ways lead to tryMove, which takes the
 * squares of the move from movePositions and starts a routine for each step. When a step lands,
 * pieces is brought up to date before landed and stepDone hear of it.
 */
#include "games/chess/board/ChessGameGrid.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/base/Numbers.hpp"
#include "games/chess/board/ChessPieceSpawner.hpp"
#include "games/chess/board/SelectionGlowView.hpp"
#include "presentation/kit/CellFit.hpp"
#include "presentation/kit/JoinBursts.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>
#include <cmath>

using ChessPieceSignals::ChessPieceSelectedSignal;
using engine::Camera;
using engine::PointerEvent;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int baseCols = 8; // that the squares are drawn for

float distance(GridPosition a, GridPosition b) { return engine::length(Vec2(a.col - b.col, a.row - b.row)); }

} // namespace

// ---- the board

void ChessGameGrid::layOut(int colsNew, int rowsNew)
{
    // Has to be first: it sets cols and rows, which the following calls and the size of pieces are
    // computed from.
    ConvertBackgroundCells(colsNew, rowsNew);
    ComputeGridSize();
    UpdateBackgroundTextures();
    ResetGlows();
    // Forgets the men of the last layout without switching them off; that is what Reset does.
    pieces.assign(std::size_t(cols * rows), nullptr);
}

void ChessGameGrid::ConvertBackgroundCells(int colsNew, int rowsNew)
{
    cols = colsNew;
    rows = rowsNew;
    // The squares fill the same width whatever their number: 4 columns give a scale of 2 and a
    // pitch of 84, and 4 * 84 is 336 again, as is 8 * 42.
    const float scale = float(baseCols) / float(cols);
    const float pitch = backgroundCells.front()->rect().width() * scale;
    // The middle of the lower left square, counted from the middle of the board. With 4 columns of
    // 84 its x is (0.5 - 2) * 84 = -126. Row 0 is the lowest, as y grows with the row.
    const Vec3 origin((0.5f - float(cols) / 2) * pitch, (0.5f - float(rows) / 2) * pitch, 0);
    for (std::size_t i = 0; i < backgroundCells.size(); i++) {
        const int col = int(i) % cols, row = int(i) / cols;
        engine::Transform& cell = backgroundCells[i]->transform();
        cell.object().setActive(row < rows);
        // Squares beyond the last row are left over from a larger supply and stay switched off.
        // There must be at least cols * rows of them, for the other methods index them by cell.
        if (row >= rows) continue;
        cell.setLocalPosition(origin + Vec3(pitch * float(col), pitch * float(row), 0));
        cell.setLocalScale(scale);
    }
    for (const auto& glow : glows) glow->transform().setLocalScale(scale);
}

void ChessGameGrid::ComputeGridSize()
{
    constexpr float gap = 2.5f;
    const float size = cellWithin(rect().rect().size(), gridFitParent->rect().size(), cols, rows);
    cellSize = Vec2(size);
    cellSpacing = Vec2(size + gap);
    // Makes the columns with their gaps as wide as the background: a size of 39.5 gives a spacing
    // of 42, and 42 * 8 / 336 is a scale of 1.
    background->setLocalScale(cellSpacing.x * float(cols) / backgroundSz.x);
    backgroundFrame->setLocalScale(background->localScale());
}

void ChessGameGrid::UpdateBackgroundTextures()
{
    forEachCell([this](GridPosition cell) {
        engine::Image& image = *backgroundCells[indexOf(cell)];
        image.sprite = cellImage;
        // With an odd number of columns the running number alone alternates from row to row. With
        // an even one each row would start in the same colour, so every second row is shifted by
        // one: with 8 columns, the first square of row 1 has 8 + 1 = 9 and is dark.
        const int number = int(indexOf(cell)) + (cols % 2 ? 0 : cell.row % 2);
        image.color = number % 2 ? darkColor : lightColor;
    });
}

Vec3 ChessGameGrid::GetWorldPosition(GridPosition cell) const
{
    return backgroundCells[indexOf(cell)]->transform().position();
}

void ChessGameGrid::popUp()
{
    constexpr float time = 0.26f, stagger = 0.03f;
    forEachCell([this](GridPosition cell) {
        engine::Transform& square = backgroundCells[indexOf(cell)]->transform();
        const float delay = stagger * float(cell.row);
        // The present scale is taken as the final one, so the squares have to be at rest: one
        // caught while still growing would stay too small.
        start(Anims::scale(square, 0, square.localScale().x, time, delay, Anims::Modes::Spring));
        // A man follows his square by one more stagger, so that the ground is there before him.
        if (ChessPiece* piece = GetChessPieceAt(cell)) piece->popUp(delay + stagger);
    });
}

void ChessGameGrid::Reset()
{
    stopRoutines();
    // Routines that were stopped do not get to count themselves down, so the counter is cleared by
    // hand.
    stepsUnderWay = 0;
    deselect();
    cancelDrag();
    for (auto& piece : pieces)
        if (piece) std::exchange(piece, nullptr)->object().setActive(false);
}

// The man learns his own cell here but is not entered in pieces; that is left to the caller.
ChessPiece& ChessGameGrid::SpawnChessPiece(GridPosition cell)
{
    ChessPiece& piece = ChessPieceSpawner::instance()->SpawnTile();
    piece.transform().setPosition(GetWorldPosition(cell));
    piece.transform().setLocalScale(backgroundCells[indexOf(cell)]->transform().localScale());
    piece.gridPosition = cell;
    return piece;
}

void ChessGameGrid::orderPieces()
{
    // Goes from the top row down and moves each man to the end of his siblings, so that those in
    // lower rows are drawn in front of those behind them.
    for (int row = rows - 1; row >= 0; row--)
        for (int col = 0; col < cols; col++)
            if (ChessPiece* piece = GetChessPieceAt({col, row})) piece->transform().setLastSibling();
}

// Tells whether the way is open, not whether the target may be entered: a man standing there is
// not looked at. The caller also has to rule out the man's own square, for which the tests of rook
// and bishop hold. Pawn, king and star get false and need rules of their own.
bool ChessGameGrid::canOfficerMove(const ChessPiece& piece, GridPosition to) const
{
    switch (piece.Type()) {
    case ChessPieceEnum::Knight:
        // A product of 2 means one square one way and two the other. No path is checked, because a
        // knight leaps.
        return std::abs((to.col - piece.gridPosition.col) * (to.row - piece.gridPosition.row)) == 2;
    case ChessPieceEnum::Rook:
        return CanRookMoveTo(piece, to);
    case ChessPieceEnum::Bishop:
        return CanBishopMoveTo(piece, to);
    case ChessPieceEnum::Queen:
        return CanRookMoveTo(piece, to) || CanBishopMoveTo(piece, to);
    default:
        return false;
    }
}

bool ChessGameGrid::CanRookMoveTo(const ChessPiece& piece, GridPosition to) const
{
    const GridPosition from = piece.gridPosition;
    return (from.col == to.col || from.row == to.row) && isPathClear(from, to);
}

bool ChessGameGrid::CanBishopMoveTo(const ChessPiece& piece, GridPosition to) const
{
    const GridPosition from = piece.gridPosition;
    return std::abs(to.col - from.col) == std::abs(to.row - from.row) && isPathClear(from, to);
}

// Looks at the squares between the two ends but not at the ends: from {0, 0} to {3, 3} these are
// {1, 1} and {2, 2}. Both must lie on one row, column or diagonal, or the walk would miss its end;
// the callers test that first.
bool ChessGameGrid::isPathClear(GridPosition from, GridPosition to) const
{
    const auto sign = [](int value) { return (value > 0) - (value < 0); };
    const int across = sign(to.col - from.col), up = sign(to.row - from.row);
    for (GridPosition at{from.col + across, from.row + up}; at != to; at.col += across, at.row += up)
        if (GetChessPieceAt(at)) return false;
    return true;
}

std::string ChessGameGrid::text() const
{
    std::string all;
    // Written from the top row down, with "/" between rows and "." for an empty square.
    for (int row = rows - 1; row >= 0; row--) {
        for (int col = 0; col < cols; col++) {
            const ChessPiece* piece = GetChessPieceAt({col, row});
            all += piece ? letterOf(*piece) : '.';
        }
        if (row) all += '/';
    }
    return all;
}

std::optional<Vec3> ChessGameGrid::point(std::string_view name) const
{
    const auto cell = engine::parsePair(name);
    // A name that is no pair of numbers, or a cell off the board, gives no point. Rows count from
    // the bottom here, though text() begins with the top one.
    if (!cell || !isOnBoard({cell->x, cell->y})) return {};
    return GetWorldPosition({cell->x, cell->y});
}

// ---- marks

void ChessGameGrid::ShowGlowAt(GridPosition cell, const ChessPiece* piece, int moveCount, bool isValidMove,
                               std::size_t glowIndex)
{
    SelectionGlowView& glow = *glows[glowIndex];
    const Vec3 place = GetWorldPosition(cell);
    glow.transform().setPosition(place);
    glow.object().setActive(true);
    glow.SetIsValidMove(isValidMove);
    if (!piece) return glow.HideIcon();
    // From here on the move is valid and there is a man to show; a refused target gets just its
    // glow.
    if (!isValidMove) return;
    glow.SetIconType(piece->Type());
    if (!IsCellEmpty(cell.col, cell.row)) glow.HideIcon(); // over another man it would hide both
    // A number is shown for the computer's men alone, and not for a count of 0 or less.
    if (piece->Team() != ChessTeamEnum::Computer || moveCount <= 0) return;

    constexpr float countHeight = 55;
    SelectionCountView& count = *glowCounts[glowIndex];
    count.transform().setPosition(place + Vec3(0, countHeight, 0));
    count.transform().setLastSibling();
    count.object().setActive(true);
    count.SetMoveCount(moveCount);
}

void ChessGameGrid::ResetGlows()
{
    for (const auto& glow : glows) glow->object().setActive(false);
    for (const auto& count : glowCounts) count->object().setActive(false);
}

void ChessGameGrid::burstAt(Vec3 place)
{
    constexpr float size = 60;
    bursts->show(place, Colors::sunRamp.light, size);
}

// ---- the finger

std::optional<GridPosition> ChessGameGrid::TryGetRowCol(const PointerEvent& event) const
{
    const engine::RectTransform& first = backgroundCells.front()->rect();
    const auto& parent = static_cast<const engine::RectTransform&>(*first.parent());
    // The width is that of the unscaled square, so the scale given in layOut has to be put in
    // again.
    const Vec2 size = Vec2(first.width(), first.height()) * Vec2(first.localScale());
    const Vec2 half = size * Vec2(cols, rows) / 2.f;
    // Adding half the board moves the origin from its middle to its lower left corner, and
    // dividing by the size counts in squares. With 8 columns of 42, x = -118 becomes 50 / 42,
    // about 1.19, which is column 1.
    const Vec2 at = (Camera::toRectangle(parent, event.position, event.pressCamera.get()) + half) / size;
    // floor and not a plain cast: a finger just left of the board at -0.3 would be cut to 0 and
    // taken for the first column.
    const GridPosition cell{int(std::floor(at.x)), int(std::floor(at.y))};
    return isOnBoard(cell) ? std::optional(cell) : std::nullopt;
}

bool ChessGameGrid::isOverSelected(const PointerEvent& event) const
{
    return selectedPiece && Camera::contains(selectedPiece->rect(), event.position, event.pressCamera.get());
}

void ChessGameGrid::select(ChessPiece& piece)
{
    // Exchanged before the signal goes out, so that whoever hears it already finds the new
    // selection and is told the old one as well.
    const auto wasSelected = std::exchange(selectedPiece, Ref<ChessPiece>(piece));
    GlobalContext::Invoke<ChessPieceSelectedSignal>(selectedPiece, wasSelected);
}

void ChessGameGrid::deselect()
{
    const auto wasSelected = std::exchange(selectedPiece, nullptr);
    GlobalContext::Invoke<ChessPieceSelectedSignal>(selectedPiece, wasSelected);
}

void ChessGameGrid::pointerDown(const PointerEvent& event)
{
    if (!acceptsInput()) return;
    const auto cell = TryGetRowCol(event);
    ChessPiece* const touched = cell ? GetChessPieceAt(*cell) : nullptr;
    if (touched && canSelect(*touched)) {
        // A press on the man already selected may be meant to let go of him or to drag him. The
        // flag leaves that open until pointerUp.
        isLetGo = selectedPiece == engine::Ref(touched);
        if (!isLetGo) select(*touched);
        return;
    }
    if (!selectedPiece) return;
    // A press beside the board is not a refused move: it lets go of the man without the shake and
    // the sound.
    const bool isRefused = cell && !tryMove(*cell);
    if (isRefused) {
        selectedPiece->shake();
        audioModel->Play(audioModel->noMove);
    }
    // After a move has been started the man can be let go at once, since each step holds its own
    // reference to him. After a refused one, staysSelected decides.
    if (!isRefused || !staysSelected(touched)) deselect();
}

// The square nearest to the finger's, of those that lie in the finger's direction.
std::optional<GridPosition> ChessGameGrid::findDragTarget(const PointerEvent& event) const
{
    const Camera* const camera = event.pressCamera.get();
    // Off the board the last target stands in for the finger's square, so the choice stays close
    // to it when the finger slides over the edge.
    const GridPosition wanted = TryGetRowCol(event).value_or(emptyCellPos);
    const Vec2 from = Camera::worldToScreen(selectedPiece->transform().position(), camera);
    std::optional<GridPosition> best;
    forEachCell([&](GridPosition cell) {
        // Of two squares equally near, the one visited first is kept.
        if (!isDragTarget(cell) || (best && distance(cell, wanted) >= distance(*best, wanted))) return;
        const Vec2 way = Camera::worldToScreen(GetWorldPosition(cell), camera) - from;
        // A positive product means less than 90 degrees between the ways to the square and to the
        // finger. A square behind the man is not chosen, however near it is.
        if (glm::dot(way, event.position - from) > 0) best = cell;
    });
    return best;
}

void ChessGameGrid::dragged(const PointerEvent& event)
{
    if (!acceptsInput() || !selectedPiece) return;
    // With the finger back on the man there is no target, and the glows go out; letting go there
    // makes no move.
    const auto target = isOverSelected(event) ? std::nullopt : findDragTarget(event);
    // Cleared first, because the new way may have fewer squares than the last and would leave some
    // of its glows lit.
    ResetGlows();
    if (!target) return;
    emptyCellPos = *target;
    const bool isValid = CanMoveToCell(selectedPiece.get(), emptyCellPos, movePositions);
    for (std::size_t i = 0; i < movePositions.size(); i++)
        ShowGlowAt(movePositions[i], selectedPiece.get(), countAtStep(int(i)), isValid, i);
    isDragged = true;
}

void ChessGameGrid::pointerUp(const PointerEvent& event)
{
    if (!acceptsInput()) return cancelDrag();
    // A lit first glow is the sign that the drag has a target, which dragged has left in
    // emptyCellPos.
    if (glows.front()->object().isActive()) {
        if (selectedPiece && !tryMove(emptyCellPos)) audioModel->Play(audioModel->noMove);
        ResetGlows();
        deselect();
    } else if ((isDragged || isLetGo) && isOverSelected(event)) {
        // The finger has come back to the man after a drag, or has pressed him a second time. A
        // first tap sets neither flag and leaves him selected, so that the next tap can choose the
        // square.
        deselect();
        ResetGlows();
    }
    isDragged = isLetGo = false;
}

void ChessGameGrid::cancelDrag()
{
    isLetGo = false;
    // Clears the glows only if a drag was under way.
    if (std::exchange(isDragged, false)) ResetGlows();
}

// ---- moves

bool ChessGameGrid::tryMove(GridPosition cell)
{
    // Needs a selected man. The check also fills movePositions with the squares of the way, which
    // the steps below are made from.
    if (!CanMoveToCell(selectedPiece.get(), cell, movePositions)) return false;
    const int count = int(movePositions.size());
    // All steps are counted before the first one starts, so those still waiting for their turn
    // count as under way too.
    stepsUnderWay += count;
    for (int i = 0; i < count; i++) start(takeStep(selectedPiece, movePositions[std::size_t(i)], i, count));
    return true;
}

engine::Routine ChessGameGrid::takeStep(Ref<ChessPiece> piece, GridPosition cell, int index, int count)
{
    const Landed done = [this, piece, index, count](GridPosition from) {
        // Counted down before stepDone is called, so that after the last step it already finds
        // this move's steps gone from the counter.
        stepsUnderWay--;
        stepDone(*piece, from, index, count);
    };
    // All steps of a move are started together and wait their turn: the one with index 2 sets out
    // after twice stepTime.
    co_await MoveToGridPos(piece, cell, stepTime * float(index), done);
}

engine::Routine ChessGameGrid::MoveToGridPos(Ref<ChessPiece> piece, GridPosition newPos, float delaySeconds,
                                             Landed onDone)
{
    co_await engine::seconds(delaySeconds);
    // Read after the wait, because the earlier steps of the same move have changed the man's cell
    // in the meantime.
    const GridPosition from = piece->gridPosition;
    // Has to be read before put writes over the square, or landed could not be told who was taken.
    ChessPiece* const taken = GetChessPieceAt(newPos);
    piece->transform().setPosition(GetWorldPosition(newPos));
    piece->transform().setLocalScale(backgroundCells[indexOf(newPos)]->transform().localScale());
    // The new square is filled and then the old one emptied, so newPos must differ from the man's
    // present cell, or he would be wiped off the board.
    put(newPos, piece.get());
    put(from, nullptr);
    piece->gridPosition = newPos;
    orderPieces();
    // Called when pieces, cell and drawing order are all up to date. A man who was taken is out of
    // pieces by now but has not been switched off here.
    landed(*piece, from, taken);
    if (onDone) onDone(from);
}
