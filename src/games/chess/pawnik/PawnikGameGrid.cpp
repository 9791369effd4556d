/*
 * Fills a six by six board with men, draws a random winding path across it and decides which moves
 * are allowed. SetupGrid places the men first, then draws the path from the king's square, turns
 * the man at its end into the star and finally takes two men off to make room. The list of path
 * squares is what the rest works on: kingsPathIndex points into it, the king's moves are
 * differences between indices, and the ribbon is filled up to that index. Finished steps go out as
 * signals, which the controller listens to.
 */
#include "games/chess/pawnik/PawnikGameGrid.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/ui/Widgets.hpp"
#include "games/chess/pawnik/PathRibbon.hpp"
#include "games/chess/pawnik/PawnikGameController.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>
#include <cstdlib>

using engine::seconds;
using Modes = Anims::Modes;

namespace Pawnik {

using enum ChessPieceEnum;
using enum ChessTeamEnum;

namespace {

// Twenty steps need 21 squares, so the path covers more than half of the 36.
constexpr int side = 6, usualPathLength = 20;
constexpr float sleepingAlpha = 0.25f; // of the men before the path is laid

} // namespace

void PawnikGameGrid::started()
{
    // The slider is optional. It gets its value before the listener is added, so this first
    // setting can't come back through OnPathLengthChanged.
    if (pathLengthSlider) {
        pathLengthSlider->setValue(float(pathLength));
        pathLengthSlider->changed.add(*this, &PawnikGameGrid::OnPathLengthChanged);
    }
    Extensions::Deactivate(pathLengthSlider);
    Extensions::Deactivate(pathLengthLabel);
    Extensions::Deactivate(nextBoardButton);
}

void PawnikGameGrid::OnPathLengthChanged(float length)
{
    pathLength = int(length);
    if (pathLengthLabel) pathLengthLabel->text = std::to_string(pathLength);
}

// ---- set-up

void PawnikGameGrid::Reset()
{
    ChessGameGrid::Reset();
    isUndoing = false;
    if (goalPiece) goalPiece->object().setActive(false); // the king may stand in his place
    goalPiece = kingPiece = nullptr;
    for (const auto& light : {starGlow, starRays}) light->object().setActive(false);
}

// The order of the draws never changes: opponents face the same board.
void PawnikGameGrid::SetupGrid(std::shared_ptr<PawnikGameSession> newSession)
{
    session = std::move(newSession);
    pathLength = usualPathLength;
    layOut(side, side);
    placeMen();
    // An attempt that runs into a dead end is thrown away whole, and the next starts again from
    // the king's square. Failed attempts use up draws too, but the same draws lead to the same
    // dead ends, so the boards stay equal.
    while (!TryGeneratePath()) {
    }
    // Needs the end of the path and a board that is still full, so it stands after the path and
    // before the two men are taken off.
    mendBishopBesideGoal();
    std::vector<engine::Vec3> middles;
    for (const GridPosition cell : pathPositions)
        middles.push_back(backgroundCells[indexOf(cell)]->transform().localPosition());
    ribbon->lay(middles);
    placeGoal();
    // One man leaves column 1 and one leaves column 2, which gives the others their gaps. The star
    // has to be placed before this, because its team is what keeps GetPositionOfEmptyIn from
    // picking its square.
    for (const int col : {1, 2}) {
        const GridPosition cell = GetPositionOfEmptyIn(col);
        GetChessPieceAt(cell)->object().setActive(false);
        put(cell, nullptr);
    }
    kingsPathIndex = 0;
    orderPieces();
}

void PawnikGameGrid::placeMen()
{
    forEachCell([this](GridPosition cell) {
        ChessPiece& piece = SpawnChessPiece(cell);
        // The upper bound is not part of the range, just as with rows below, so no second king is
        // drawn.
        piece.SetType(ChessPieceEnum(MultiplayerModel::Random::Range(int(Knight), int(King))));
        piece.SetTeam(Computer);
        piece.canvasGroup->alpha = sleepingAlpha;
        put(cell, &piece);
    });
    kingPiece = GetChessPieceAt({0, MultiplayerModel::Random::Range(0, rows)});
    kingPiece->SetType(King);
    kingPiece->SetTeam(Player);
    kingPiece->canvasGroup->alpha = 1;
}

bool PawnikGameGrid::TryGeneratePath()
{
    pathPositions = {kingPiece->gridPosition};
    // Runs until there are pathLength + 1 squares, the king's own included: 21 for 20 steps.
    while (int(pathPositions.size()) <= pathLength) {
        const GridPosition next = drawNextCell();
        if (next == pathPositions.back()) return false;
        pathPositions.push_back(next);
    }
    return true;
}

// One of the neighbours, if possible none that lies beside the square before. The last cell itself: there is none left.
GridPosition PawnikGameGrid::drawNextCell() const
{
    const GridPosition at = pathPositions.back();
    Cells free = GetAvailableGridPositions(at);
    // The square itself is among the candidates, but it is already on the path and goes out here.
    RemovePathPositions(free);
    if (pathPositions.size() > 1) {
        // With the square before at (1,1) and this one at (2,1), (1,0) and (1,2) are dropped,
        // while (2,0), (2,2) and the three squares of column 3 stay. If nothing is left, the wider
        // choice counts, so a tight corner need not end the attempt.
        Cells winding = free;
        RemoveAdjacentGridPositions(winding, pathPositions[pathPositions.size() - 2]);
        if (!winding.empty()) free = winding;
    }
    return free.empty() ? at : free[std::size_t(MultiplayerModel::Random::Range(0, int(free.size())))];
}

PawnikGameGrid::Cells PawnikGameGrid::GetAvailableGridPositions(GridPosition cell) const
{
    Cells found;
    // The draw picks by position in this list, so the order of the loops is part of what makes a
    // board repeatable.
    for (int row = cell.row - 1; row <= cell.row + 1; row++)
        for (int col = cell.col - 1; col <= cell.col + 1; col++)
            if (isOnBoard({col, row})) found.push_back({col, row});
    return found;
}

void PawnikGameGrid::RemovePathPositions(Cells& cells) const
{
    std::erase_if(cells, [this](GridPosition cell) { return std::ranges::count(pathPositions, cell); });
}

void PawnikGameGrid::RemoveAdjacentGridPositions(Cells& cells, GridPosition from)
{
    std::erase_if(cells, [from](GridPosition cell) {
        return std::abs(cell.col - from.col) + std::abs(cell.row - from.row) <= 1;
    });
}

// A bishop in the corner behind the star could never get out of the way.
void PawnikGameGrid::mendBishopBesideGoal()
{
    const GridPosition goal = pathPositions.back();
    // Maps 1 to 0 and 4 to 5, anything else to -1, which is off the board. A star at (1,4) has the
    // corner (0,5) behind it; a star at (1,3) has none.
    const auto corner = [](int at) { return at == 1 ? 0 : at == side - 2 ? side - 1 : -1; };
    const GridPosition behind{corner(goal.col), corner(goal.row)};
    if (!isOnBoard(behind)) return;
    if (ChessPiece& piece = *GetChessPieceAt(behind); piece.Type() == Bishop) piece.SetType(Queen);
}

void PawnikGameGrid::placeGoal()
{
    goalPiece = GetChessPieceAt(pathPositions.back());
    // Kept before the scale goes to 0, because RevealPath and celebrate work from the full size.
    goalScale = goalPiece->transform().localScale().x;
    goalPiece->SetType(Goal);
    // As one of the player's, the star is passed over by the draw for gaps and by the wave that
    // wakes the computer's men.
    goalPiece->SetTeam(Player);
    goalPiece->transform().setLocalScale(0);
    goalPiece->canvasGroup->alpha = 1;
}

GridPosition PawnikGameGrid::GetPositionOfEmptyIn(int col) const
{
    GridPosition cell{col, 0};
    // The column must still be full, since each drawn square is asked for its piece's team.
    do cell.row = MultiplayerModel::Random::Range(0, rows);
    while (GetChessPieceAt(cell)->Team() == Player); // the king or the star
    return cell;
}

engine::Routine PawnikGameGrid::RevealPath()
{
    constexpr float springTime = 0.5f, hopHeight = 15;
    co_await ribbon->reveal();
    starGlow->transform().setPosition(GetWorldPosition(pathPositions.back()));
    starGlow->object().setActive(true);
    co_await Anims::scale(goalPiece->transform(), 0, goalScale, springTime, 0, Modes::Spring);
    for (int row = rows - 1; row >= 0; row--) {
        for (int col = 0; col < cols; col++)
            if (ChessPiece* piece = GetChessPieceAt({col, row}); piece && piece->Team() == Computer) {
                wake(*piece);
                piece->hop(hopHeight - float(row), [sounds = audioModel, row] {
                    sounds->Play(sounds->playerCheckPlaced, row % 3); // a row lands as one
                });
            }
        // The pause grows on the way down, from 0.025 seconds after row 5 to 0.06 after row 0.
        co_await seconds(float(rows) / 100 - 0.007f * float(row));
    }
}

void PawnikGameGrid::wake(ChessPiece& piece)
{
    constexpr float fadeTime = 0.3f;
    // The opening wave and each landing come through here; a man at full alpha starts no new fade.
    if (piece.canvasGroup->alpha < 1) piece.start(piece.FadeInCanvasGroup(fadeTime, 1));
}

void PawnikGameGrid::celebrate()
{
    constexpr float swollen = 70 / 49.f, time = 0.35f;
    starRays->transform().setPosition(GetWorldPosition(pathPositions.back()));
    starRays->object().setActive(true);
    start(Anims::scale(starRays->transform(), 0, 1, time, 0, Modes::EaseOut));
    start(Anims::scale(goalPiece->transform(), goalScale, goalScale * swollen, time, 0, Modes::Spring));
}

// ---- how men move

bool PawnikGameGrid::CanMoveToCell(const ChessPiece* piece, GridPosition newPos, Cells& movePositions) const
{
    if (!piece) return false;
    if (piece->Type() == King) return canKingMove(newPos, movePositions);
    // An officer reaches his target in one step, so the list is that one square, set even if the
    // move is refused. The king's list holds each square of his way and is empty on refusal.
    movePositions.assign(1, newPos);
    return IsCellEmpty(newPos.col, newPos.row) && canOfficerMove(*piece, newPos);
}

int PawnikGameGrid::pathIndexOf(GridPosition cell) const
{
    const auto found = std::ranges::find(pathPositions, cell);
    return found == pathPositions.end() ? -1 : int(found - pathPositions.begin());
}

// Only along the path: a step or two on, three to reach the star, a step back.
bool PawnikGameGrid::canKingMove(GridPosition to, Cells& movePositions) const
{
    movePositions.clear();
    // With 20 steps and the king at 17, the star is 3 on and within reach; from 5 he may go to 7
    // but not to 8. A square off the path gives -1 and is refused.
    const int target = pathIndexOf(to), steps = target - kingsPathIndex, most = target == pathLength ? 3 : 2;
    if (target < 0 || steps < -1 || steps == 0 || steps > most) return false;
    // A step back checks just its target. A move forward checks each square after the king's, so
    // he can't jump over a man.
    for (int at = steps < 0 ? target : kingsPathIndex + 1; at <= target; at++) {
        const GridPosition cell = pathPositions[std::size_t(at)];
        const ChessPiece* const there = GetChessPieceAt(cell);
        if (there && there->Type() != Goal) return movePositions.clear(), false;
        movePositions.push_back(cell);
    }
    return true;
}

bool PawnikGameGrid::acceptsInput() const { return !isBusy() && gameController->isInputActive(); }

bool PawnikGameGrid::isDragTarget(GridPosition cell) const
{
    const ChessPiece* const piece = GetChessPieceAt(cell);
    // With 20 steps the star becomes a target from index 17 on, where three steps can reach it.
    return !piece || (piece->Type() == Goal && kingsPathIndex >= pathLength - 3);
}

// After two moves since the king's last step, the first step of a run counts as 3 and the second
// as 4.
int PawnikGameGrid::countAtStep(int index) const { return session->movesSinceLastKingMove + index + 1; }

void PawnikGameGrid::landed(ChessPiece& piece, GridPosition, ChessPiece*)
{
    wake(piece);
    if (piece.Type() != King) return;
    // The index has to be up to date before the ribbon is filled from it.
    UpdateKingsPathIndex();
    UpdateFilledPath();
}

void PawnikGameGrid::UpdateKingsPathIndex()
{
    if (const int index = pathIndexOf(kingPiece->gridPosition); index >= 0) kingsPathIndex = index;
}

void PawnikGameGrid::UpdateFilledPath() { ribbon->fillUpTo(kingsPathIndex); }

void PawnikGameGrid::stepDone(ChessPiece& piece, GridPosition from, int index, int count)
{
    // The move is reported before the arrival, so the last step is announced like the others
    // before the path counts as complete.
    GlobalContext::Invoke<ChessPieceSignals::ChessPieceMovedSignal>(engine::Ref(piece), from, index, count);
    if (piece.Type() == King && piece.gridPosition == pathPositions.back())
        GlobalContext::Invoke<PathCompletedSignal>();
}

void PawnikGameGrid::describe(engine::Description& values) const
{
    ChessGameGrid::describe(values);
    std::string path;
    // Gives col,row pairs in walking order, such as "0,3 1,4 2,4".
    for (const GridPosition cell : pathPositions)
        path += (path.empty() ? "" : " ") + std::to_string(cell.col) + "," + std::to_string(cell.row);
    values("path", path);
    values("kingsPathIndex", kingsPathIndex);
    values("isBusy", isBusy());
}

} // namespace Pawnik
