/*
 * Turns fingers and mouse buttons into opened tiles, flags and chords. pointerDown() makes a Press
 * for a finger on a tile, or lets one beside the tiles hold flag mode. dragged() and pointerUp()
 * find the Press again by its pointer, and releaseTile() decides what comes of it. Whenever the
 * list of presses changes, showPresses() rebuilds the pressed look from it, so no tile has to be
 * undone singly.
 */
#include "games/sweeper/board/SweeperGameGrid.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "frame/hud/TouchVisualizerView.hpp"
#include "frame/round/TimedGameController.hpp"
#include "games/sweeper/board/SweeperAudioModel.hpp"
#include "games/sweeper/board/SweeperSolverFast.hpp"
#include "presentation/sound/Vibration.hpp"

using engine::Time;

static constexpr float quickTap = 0.15f; // seconds

void SweeperGameGrid::created()
{
    SweeperTileGrid::created();
    current = Ref(this);
    rings = TemplatePool(ringParent);
    // Kept before showFlagMode() runs, which puts this colour back whenever flag mode is off.
    if (pressAndHoldLabel) pressAndHoldLabelColor = pressAndHoldLabel->color;
    showFlagMode();
}

SweeperTile* SweeperGameGrid::GetTileAt(const PointerEvent& eventData) const
{
    if (!hasTiles()) return nullptr;
    const engine::Camera* const camera = eventData.pressCamera.get();
    const engine::RectTransform& first = backgroundCells.at(0)->rect();
    const engine::Vec2 at = engine::Camera::toRectangle(first, eventData.position, camera) - first.rect().min();
    // Measures from the corner of the first background cell, in cell sizes. With cells of 100 by
    // 100 and a tileHeight of 10, the point (240, 185) becomes (2.4, 1.75): column 2, row 1.
    const engine::Vec2 inCells = (at - engine::Vec2(0, tileHeight)) / first.rect().size();
    // A plain cast would turn -0.3 into 0 and take a point left of the board for the first column;
    // floor gives -1, which is refused below.
    const GridPosition cell{int(std::floor(inCells.x)), int(std::floor(inCells.y))};
    if (cell.col < 0 || cell.row < 0 || cell.col >= cols || cell.row >= rows) return nullptr;
    SweeperTile& tile = TileAt(cell);
    // The cell is only a candidate: a point outside the tile's own image hits nothing.
    return engine::Camera::contains(tile.tileImage->rect(), eventData.position, camera) ? &tile : nullptr;
}

// ---- fingers

void SweeperGameGrid::pointerDown(const PointerEvent& eventData)
{
    if (!gameController->isInputActive()) return;
    // One pointer at a time holds flag mode; a further one beside the tiles is ignored.
    if (SweeperTile* tile = GetTileAt(eventData))
        pressTile(*tile, eventData);
    else if (!flagButtonId)
        holdFlagMode(eventData);
}

void SweeperGameGrid::pressTile(SweeperTile& tile, const PointerEvent& eventData)
{
    Press press{.pointer = eventData.pointer,
                .tilePressedTime = Time::scene(),
                .pressedTile = tile,
                .placesFlag = isFlagPressed()};
    if (tile.IsHidden()) {
        // This ring sets the flag by itself when full. The one around a number only shows that it
        // is held.
        press.ring = rings.getInstance(placeFlagView);
    } else if (tile.IsRevealed() && !tile.IsBomb()) {
        logRank(tile);
        if (tile.BombCount() > 0) {
            press.chordTile = tile;
            press.ring = rings.getInstance(chordProgressView);
            touchVisualizerView2->TrackTouch(eventData);
        }
    }
    if (press.ring) {
        press.ring->transform().setLocalScale(cellScale());
        press.ring->BeginFilling(tile);
    }
    presses.push_back(press);
    // Pressing another tile while the right button is down uses flag mode for that tile, so the
    // button's release must no longer flag the one it went down on.
    rightClick.reset();
    showPresses();
}

// How hard it is to go on from here; for those who tune the boards.
void SweeperGameGrid::logRank(const SweeperTile& tile) const
{
    SweeperSolverFast solver;
    solver.Initialize(*this);
    if (const auto rank = solver.TryFindLowestRankSolution(tile.Cell()))
        engine::Log::debug("Solution found, rank:{}", *rank);
}

void SweeperGameGrid::dragged(const PointerEvent& eventData)
{
    for (Press& press : presses) {
        // Only a press on a number follows the finger. For other tiles the place of the release is
        // enough.
        if (press.pointer != eventData.pointer || !press.chordTile) continue;
        const bool isOff = GetTileAt(eventData) != press.chordTile.get();
        if (isOff) HideChordState(); // heard as long as the finger moves there
        // Redraws only when the finger crosses the tile's edge. Coming back clears the mark, and
        // the release can chord again.
        if (std::exchange(press.isDraggedOffChordTile, isOff) != isOff) showPresses();
        return;
    }
}

void SweeperGameGrid::pointerUp(const PointerEvent& eventData)
{
    // An interrupted release acts on no tile, and flag mode that was switched on by a click stays.
    if (engine::Input::wasInterrupted()) return CancelInput(true);
    const auto press = std::find_if(presses.begin(), presses.end(),
                                    [&](const Press& each) { return each.pointer == eventData.pointer; });
    if (press != presses.end()) {
        // Copied and taken off the list before it acts: releaseTile() redraws from the list, which
        // must no longer hold this finger, and OnFlagPlacedSignal() erases from it too.
        const Press released = *press;
        presses.erase(press);
        releaseTile(released, GetTileAt(eventData) == released.pressedTile.get());
    }
    if (flagButtonId == eventData.pointer) letGoOfFlagMode(eventData);
}

void SweeperGameGrid::releaseTile(const Press& press, bool isOver)
{
    // A quick tap counts even if the finger slid off the tile. A longer press must end on it, and
    // once the ring has begun to fill it no longer opens the tile: with a ring delay of 0.2,
    // letting go after 0.3 seconds does nothing outside flag mode.
    const bool isTap = Time::scene() - press.tilePressedTime <= quickTap;
    // Must be read before Reset(), after which it would be false.
    const bool isFilling = press.ring && press.ring->IsProgressing();
    const bool placesFlag = press.placesFlag || isFlagPressed(); // whichever finger lifts first
    if (press.ring) press.ring->Reset();
    if (press.chordTile) {
        if (!press.isDraggedOffChordTile && !TryToChord(*press.chordTile)) HideChordState();
    } else if (isTap || (isOver && (!isFilling || placesFlag))) // in flag mode both ways lead to the flag
        press.pressedTile->DoAction(placesFlag);
    showPresses();
}

void SweeperGameGrid::CancelInput(bool keepsFlagMode)
{
    for (const Press& press : presses)
        if (press.ring) press.ring->Reset();
    presses.clear();
    for (const auto& mark : {touchVisualizerView, touchVisualizerView2}) mark->TouchId = TouchVisualizerView::noTouch;
    rightClick.reset();
    if (isFlagPressed()) {
        // Also stops a showHeldFlagMode() that is still waiting, since it compares this pointer
        // afterwards.
        flagButtonId.reset();
        staysInFlagMode &= keepsFlagMode;
        showFlagMode();
    }
    showPresses();
}

// A held tile has its flag now: the finger's release does nothing more.
void SweeperGameGrid::OnFlagPlacedSignal(const Ref<SweeperTile>& flagTile)
{
    // The rings go back first, as they are reached through the presses erased next.
    for (const Press& press : presses)
        if (press.pressedTile == flagTile && press.ring) press.ring->Reset();
    std::erase_if(presses, [&](const Press& press) { return press.pressedTile == flagTile; });
    showPresses();
}

// ---- flag mode

void SweeperGameGrid::holdFlagMode(const PointerEvent& eventData)
{
    flagButtonId = eventData.pointer;
    // The right button counts as a finger on the band, so the tile under the mouse is looked up
    // separately. Its press goes to rightClick and not to presses.
    SweeperTile* const tile = eventData.pointer == engine::secondPointerId ? tileUnderMouse(eventData) : nullptr;
    if (tile)
        rightClick = {
            .pointer = eventData.pointer, .tilePressedTime = Time::scene(), .pressedTile = *tile, .placesFlag = true};
    start(showHeldFlagMode(eventData));
}

// The board doesn't light up for a mere click.
engine::Routine SweeperGameGrid::showHeldFlagMode(PointerEvent eventData)
{
    if (rightClick) co_await engine::seconds(quickTap);
    // The button may have been let go or cancelled during the wait; lighting up now would leave
    // the board lit with nobody holding it.
    if (flagButtonId != eventData.pointer) co_return;
    touchVisualizerView->TrackTouch(eventData);
    Vibration::TriggerSelectionChange();
    showFlagMode();
}

// With a mouse nobody can hold the band and tap: a click on it is enough.
void SweeperGameGrid::letGoOfFlagMode(const PointerEvent& eventData)
{
    const engine::RectTransform& band = flagButtonDefaultGO->rect();
    const bool isClick = eventData.pointer == engine::mousePointer &&
                         engine::Camera::contains(band, eventData.position, eventData.pressCamera.get());
    flagButtonId.reset();
    // A click toggles: the first keeps flag mode on after the release, the next ends it. Any other
    // release leaves this as it was.
    staysInFlagMode ^= isClick;
    showFlagMode();
    // flagButtonId is reset by now, so it is the click's own placesFlag that makes this a flag.
    if (const auto click = std::exchange(rightClick, {}))
        releaseTile(*click, tileUnderMouse(eventData) == click->pressedTile.get());
}

// The right button's own place is the band.
SweeperTile* SweeperGameGrid::tileUnderMouse(PointerEvent eventData) const
{
    eventData.position = engine::Input::mousePosition();
    return GetTileAt(eventData);
}

// Shows the mode but doesn't change it, so it has to be called after flagButtonId or
// staysInFlagMode has changed.
void SweeperGameGrid::showFlagMode()
{
    const bool isOn = isFlagPressed();
    backgroundImage->setActive(!isOn);
    backgroundImagePressed->setActive(isOn);
    flagButtonDefaultGO->setActive(!isOn);
    flagButtonPressedGO->setActive(isOn);
    if (pressAndHoldLabel) pressAndHoldLabel->color = isOn ? pressAndHoldHighlightColor : pressAndHoldLabelColor;
    forEachTile([isOn](SweeperTile& tile) { tile.ShowFlagMode(isOn); });
}

// ---- numbers

std::vector<SweeperTile*> SweeperGameGrid::hiddenAround(GridPosition cell) const
{
    std::vector<SweeperTile*> hidden;
    ForEachNeighbor(cell, [&](GridPosition near) {
        if (TileAt(near).IsHidden()) hidden.push_back(&TileAt(near));
    });
    return hidden;
}

int SweeperGameGrid::countFlags(GridPosition cell) const // mines that were hit count as well
{
    int count = 0;
    ForEachNeighbor(cell, [&](GridPosition near) {
        const SweeperTile& tile = TileAt(near);
        count += tile.IsFlagged() || (tile.IsRevealed() && tile.IsBomb());
    });
    return count;
}

// Doesn't ask whether the flags are right.
bool SweeperGameGrid::TryToChord(const SweeperTile& chordTile)
{
    const std::vector<SweeperTile*> hidden = hiddenAround(chordTile.Cell());
    // A 2 with one flag beside it refuses. With a flag and a hit mine, or with three flags, it
    // opens every hidden tile around it.
    if (hidden.empty() || countFlags(chordTile.Cell()) < chordTile.BombCount()) return false;
    for (SweeperTile* tile : hidden) tile->Reveal(EnumRevealedBy::Chord);
    return true;
}

// ---- what the fingers hold down

void SweeperGameGrid::showPresses()
{
    // All tiles come up first and the held ones go down again, so a tile shared by two held
    // numbers stays down until both are let go.
    forEachTile([](SweeperTile& tile) { tile.SetPressed(false); });
    UpdateBackgroundTextures();
    for (const Press& press : presses) {
        // The press stays in the list while it is dragged off, so that the finger can return to
        // it.
        if (press.isDraggedOffChordTile) continue;
        press.pressedTile->SetPressed(true);
        if (press.chordTile) ShowChordState(*press.chordTile);
    }
    UpdateTileTreatments();
}

// What the number would open; grey as long as flags are missing.
void SweeperGameGrid::ShowChordState(const SweeperTile& chordTile)
{
    const std::vector<SweeperTile*> hidden = hiddenAround(chordTile.Cell());
    if (hidden.empty()) return;
    cellBehind(chordTile.Cell()).color = chordColor;
    // The same test as in TryToChord(), so grey tells beforehand that letting go would open
    // nothing.
    const bool lacksFlags = countFlags(chordTile.Cell()) < chordTile.BombCount();
    for (SweeperTile* tile : hidden) tile->SetPressed(true, lacksFlags);
}

// The tiles come up by themselves: see showPresses().
void SweeperGameGrid::HideChordState() { audioModel->PlayButNotTooMuch(audioModel->chordFailed, true); }

// ---- for scripts

std::optional<engine::Vec3> SweeperGameGrid::point(std::string_view name) const
{
    // The name is read as column and row; one that is no pair or lies off the board gives no
    // point.
    const auto cell = engine::parsePair(name);
    if (!cell || cell->x < 0 || cell->y < 0 || cell->x >= cols || cell->y >= rows) return {};
    return cellBehind({cell->x, cell->y}).transform().position();
}

// Row by row from the top: "." hidden, "P" flagged, a digit or "*" open.
void SweeperGameGrid::describe(engine::Description& values) const
{
    std::string board;
    forEachTile([&](const SweeperTile& tile) {
        // Column 0 begins a new row, so a space goes before each row but the first.
        if (tile.col == 0 && !board.empty()) board += ' ';
        board += tile.IsHidden() ? '.' : tile.IsFlagged() ? 'P' : tile.IsBomb() ? '*' : char('0' + tile.BombCount());
    });
    values("board", board);
    values("isFlagPressed", isFlagPressed());
    values("presses", int(presses.size()));
}
