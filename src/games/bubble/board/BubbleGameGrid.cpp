/*
 * Keeps the bubbles in an array of cells and works out what follows when one lands.
 * addShapeWithVel() picks the cell, fills it and asks checkCombinations() for a group, which
 * flood() gathers and blast() widens. processScoreShapes() then empties those cells, has
 * computeSupports() mark what still hangs and dropDanglers() hand over the rest, and after a wait
 * passes the group to the delegate. gridShapes and gridSupports share one index. Supports go out
 * of date as soon as cells change, so computeSupports() has to run right before dropDanglers().
 */
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "games/bubble/board/BubbleAudioModel.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/FX.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>

using namespace engine;
using Cell = BubbleGameGrid::Cell;
using Modes = Anims::Modes;
using Powerup = BubbleShape::PowerupType;

namespace {

using Cells = std::initializer_list<Cell>;
// Counts the shot itself. matchOffGrid() asks for one less, as its shot stands in no cell.
constexpr std::size_t usualMatch = 3;

float distance2(Vec3 a, Vec3 b)
{
    const Vec3 way = b - a;
    return dot(way, way);
}

// Compares by identity, not by colour. flood() and blast() ask it before they add a bubble, so
// none gets into a group twice and both come to an end.
bool holds(const BubbleMatches& matches, const BubbleShape& shape)
{
    return std::ranges::any_of(matches, [&](const BubbleMatch& match) { return match.shape.get() == &shape; });
}

// The first child of a swatch.
Graphic& checkOf(const Image& swatch) { return swatch.transform().child(0).object().need<Graphic>(); }

} // namespace

void BubbleGameGrid::created()
{
    // An alpha of 0 also means that the colour isn't checked off yet: updateGridColors() starts
    // the animation just for such marks.
    for (const auto& swatch : seedColors) checkOf(*swatch).color.a = 0;
    templatePool = TemplatePool(transform());
    setupGrid(nullptr, cols, rows); // empty until the round begins
}
void BubbleGameGrid::started() { templatePool.warmup(bubbleGlowTemplate, 20); }

// ---- set-up and geometry

void BubbleGameGrid::setupGrid(IBubbleGameDelegate* delegate, int newCols, int newRows)
{
    gameDelegate = delegate;
    // Goes by the scene and not by gridShapes, since bubbles that a match took out of their cells,
    // or that were pushed below the last row, may still be children of the grid.
    for (BubbleShape* shape : object().allBelow<BubbleShape>()) shape->deactivate();
    templatePool.deactivateAll(); // the glows of a group that was still to be scored
    cols = newCols;
    rows = newRows;
    // Row by row: with 12 columns, column 3 of row 2 has index 27.
    gridShapes.assign(std::size_t(cols * rows), nullptr);
    gridSupports.assign(gridShapes.size(), SupportDir::None);
    validColors.clear();
}

// The ascending order is needed: learnColor() and updateGridColors() search validColors by
// halving.
void BubbleGameGrid::setColors(int numColors)
{
    validColors.clear();
    for (int color = 0; color < numColors; color++) validColors.push_back(color);
    for (const auto& swatch : seedColors) {
        swatch->color = {};
        swatch->transform().setLocalScale(1);
        checkOf(*swatch).color.a = 0; // the last round may have cleared it
    }
    maxValidColors = numColors;
}

void BubbleGameGrid::setGridSize(Vec2 size, Vec2 spacing)
{
    cellSize = size;
    cellSpacing = spacing;
}

// Counts a gap at both ends: 12 by 12 cells of 50 with a spacing of 0 and 4 make 600 by 652. The
// half cell by which shifted rows stick out isn't in it.
Vec2 BubbleGameGrid::getGridSize() const
{
    return cellSize * Vec2(cols, rows) + cellSpacing * Vec2(cols + 1, rows + 1);
}

// The grid stands at the world's origin, so its own places are the world's.
Vec3 BubbleGameGrid::getGridPosition(int col, int row) const
{
    // Height grows from the last row up. With the default sizes the pitch is 50 by 54, so column 0
    // of row 0 stands at y = -50 + 54 * 12 = 598, and at x = 50, or 75 if the row is shifted. Rows
    // below the field get a place too, which shiftRowsDown() needs.
    const Vec2 pitch = cellSize + cellSpacing;
    const float column = float(col) + (isShifted(row) ? 0.5f : 0);
    return {gridPadding.x + column * pitch.x, gridPadding.y + pitch.y * float(rows - row), 0};
}

// The inverse of getGridPosition(), by the nearest centre. The row comes first, as the column
// depends on its shift. With the default sizes and gridOdd 1, the local point (130, 545) gives 595
// / 54, rounded 11, so row 1; that one is shifted, and 80 / 50 - 0.5 = 1.1 gives column 1.
Cell BubbleGameGrid::getGridOffset(Vec3 pos, bool constrainToBounds) const
{
    const Vec3 local = transform().toLocal(pos);
    const Vec2 pitch = cellSize + cellSpacing;
    int row = rows - int(roundHalfEven((local.y - gridPadding.y) / pitch.y));
    if (constrainToBounds) row = std::clamp(row, 0, rows - 1);
    // Without limits the row can be negative, and the remainder of a negative odd number is -1,
    // which would match neither parity.
    const float shift = std::abs(row) % 2 == gridOdd ? 0.5f : 0;
    const int col = int(roundHalfEven((local.x - gridPadding.x) / pitch.x - shift));
    return {constrainToBounds ? std::clamp(col, 0, cols - 1) : col, row};
}

// The diagonal ones stand on the side to which the row is shifted: with gridOdd 1, cell (4, 3) has
// them at (5, 2) and (5, 4), cell (4, 2) at (3, 1) and (3, 3). At the borders some lie outside the
// field; getShapeForSpot() gives none for those.
std::array<Cell, 6> BubbleGameGrid::neighbours(Cell cell) const
{
    const auto [c, r] = cell;
    const int side = c + sideOf(r);
    return {{{c - 1, r}, {c + 1, r}, {c, r - 1}, {c, r + 1}, {side, r - 1}, {side, r + 1}}};
}

// ---- cells

bool BubbleGameGrid::checkSpotFree(int col, int row) const { return isInside(col, row) && !getShapeForSpot(col, row); }
bool BubbleGameGrid::checkAltSpot(int col, int row) const { return row < rows && getShapeForSpot(col, row); }
BubbleShape* BubbleGameGrid::getShapeForSpot(int col, int row) const
{
    return isInside(col, row) ? gridShapes[indexOf(col, row)].get() : nullptr;
}

// The cell must lie inside the field, as shapeAt() doesn't check. Supports aren't worked out here.
void BubbleGameGrid::addShapeToGrid(BubbleShape* shape, int col, int row)
{
    Ref<BubbleShape>& cell = shapeAt(col, row);
    if (cell) cell->deactivate();
    cell = shape;
    if (!shape) return;
    shape->transform().setParent(&transform());
    shape->place(getGridPosition(col, row));
    learnColor(*shape);
}

// Tells whether the colour was new. A rainbow isn't counted even after it took a colour, because
// its powerupType stays Rainbow.
bool BubbleGameGrid::learnColor(const BubbleShape& shape)
{
    const auto at = std::ranges::lower_bound(validColors, shape.colorIndex);
    const bool isKnown = at != validColors.end() && *at == shape.colorIndex;
    if (isKnown || shape.powerupType == Powerup::Rainbow) return false;
    validColors.insert(at, shape.colorIndex);
    return true;
}

// The object stays active, so that the bubble can still be seen while it waits for its score. With
// the collider off, shots pass through it.
void BubbleGameGrid::removeShape(BubbleShape& shape, int col, int row)
{
    if (getShapeForSpot(col, row) != &shape) return Log::warning("Removing wrong shape: {}", shape.name());
    shape.circleCollider->setEnabled(false);
    clearCell(col, row);
}

// Both go together, or the next bubble in this cell would pass as held until computeSupports()
// runs.
void BubbleGameGrid::clearCell(int col, int row)
{
    shapeAt(col, row) = nullptr;
    gridSupports[indexOf(col, row)] = SupportDir::None;
}

// ---- landing

bool BubbleGameGrid::addShapeWithVel(BubbleShape& shape, BubbleShape* hitShape, Vec3 vel)
{
    bool isAlternate = false;
    const Cell cell = chooseCell(shape, hitShape, vel, isAlternate);
    const auto [col, row] = cell;
    // chooseCell() keeps its own guesses inside the field, so a row this low comes from
    // alternateCell(): the nearest room was below the last row. The bubble stays out of the grid.
    if (row >= rows) {
        gameDelegate->gridFilled();
        return false;
    }
    // Still taken means that alternateCell() found no room and gave back the cell it started from.
    // The newcomer replaces the old bubble.
    if (BubbleShape* there = getShapeForSpot(col, row)) {
        there->deactivate();
        clearCell(col, row);
    }
    if (allowOffGridHits && isAlternate && hitShape && hitShape->colorIndex == shape.colorIndex &&
        matchOffGrid(shape, *hitShape, cell, vel))
        return true;

    const bool snaps = gameDelegate->tuning().snapToPosition;
    // Filled before the ripples and the search for a match, as both flood from this cell and an
    // empty one reaches nobody.
    shapeAt(col, row) = shape;
    shape.transform().setParent(&transform());
    shape.moveToGrid(getGridPosition(col, row), snaps ? 0.5f : 1); // from where it was a frame ago
    learnColor(shape);
    const Vec3 pos = shape.transform().position();
    nudgeGrid(col, row, 3, pos, false, 0);
    // The ripple skips the bubble it starts from, so the shot gets a push of its own. Its source
    // lies one frame's way behind, which drives the shot on in the direction of its flight.
    shape.addNudge(pos - vel * Time::delta(), snaps ? 3 : 1, false, 0);
    return checkCombinations(col, row);
}

// Its own cell, or the next one on its way if that is nearer than what it hit.
Cell BubbleGameGrid::chooseCell(const BubbleShape& shape, const BubbleShape* hitShape, Vec3 vel,
                                bool& isAlternate) const
{
    const Vec3 here = shape.transform().position(), way = normalized(vel);
    const Cell own = getGridOffset(here, true);
    const Cell next = getGridOffset(here + Vec3(way.x * cellSize.x, way.y * cellSize.y, 0), true);
    const bool isNextFree = !checkAltSpot(next.col, next.row);
    const bool isNextCloser = hitShape && distance2(here, getGridPosition(next.col, next.row)) <
                                              distance2(here, hitShape->transform().position());
    // A shot that hit the top has no bubble to compare with and takes the next cell if it is free.
    // Otherwise that cell must be nearer than the bubble that was hit, or the shot could jump past
    // it.
    if (!checkAltSpot(own.col, own.row)) return isNextFree && (!hitShape || isNextCloser) ? next : own;
    if (isNextFree && isNextCloser) return next;
    isAlternate = true;
    return alternateCell(own, here, vel);
}

// The nearest free cell around one that is taken.
Cell BubbleGameGrid::alternateCell(Cell from, Vec3 pos, Vec3 vel) const
{
    const auto [c, r] = from;
    const int side = c + sideOf(r);
    const bool isAtEdge = c == 0 || c == cols - 1;
    const bool leavesTopCorner = r == 0 && ((c == 0 && vel.x < 0) || (c == cols - 1 && vel.x > 0));
    // At the side borders a shot that flies up or level stays in its column, unless it is heading
    // out of a top corner. Elsewhere, or on its way down, it may go to the six neighbours.
    std::vector<Cell> around = {{c, r - 1}, {c, r + 1}};
    if (vel.y < 0 || !isAtEdge || leavesTopCorner)
        around = {{c - 1, r}, {c + 1, r}, {side, r - 1}, {side, r + 1}, {c, r - 1}, {c, r + 1}};

    // Rows below the last one are let through: addShapeWithVel() takes such a cell as a full
    // field.
    const auto isTaken = [this](Cell cell) {
        return cell.col < 0 || cell.row < 0 || cell.col >= cols || checkAltSpot(cell.col, cell.row);
    };
    std::erase_if(around, isTaken);
    if (around.empty()) {
        around = {{c, r + 2}, {c, r + 3}, {side, r + 2}, {side, r + 3}};
        std::erase_if(around, isTaken);
    }
    if (around.empty()) return from;
    return *std::ranges::min_element(around, {},
                                     [&](Cell cell) { return distance2(pos, getGridPosition(cell.col, cell.row)); });
}

// A shot that finds no room beside a pair of its colour still makes it three. It pops without entering the field.
bool BubbleGameGrid::matchOffGrid(BubbleShape& shape, const BubbleShape& hitShape, Cell cell, Vec3 vel)
{
    BubbleMatches matches;
    // The bubble that was hit and one more of its colour are enough here, as the shot is the
    // third. It enters the list with the cell of the bubble it hit, which is why it is left out
    // when the cells are emptied below.
    if (!checkCombinations(getGridOffset(hitShape.transform().position(), true), usualMatch - 1, matches, &shape))
        return false;
    const Vec3 pos = shape.transform().position();
    const float multiplier = multiplierOf(matches);
    processCombinations(matches);
    nudgeGrid(cell.col, cell.row, 2, pos, false, 0);
    shape.addNudge(pos - vel * Time::delta(), 1, false, 0);
    for (const BubbleMatch& match : matches)
        if (match.shape.get() != &shape) removeShape(*match.shape, match.col, match.row);
    computeSupports();
    dropDanglers(multiplier);
    return true;
}

// ---- matches

// What can be reached from a cell over bubbles that are let in, the nearest first.
template <class IsLetIn> BubbleMatches BubbleGameGrid::flood(Cell from, const IsLetIn& isLetIn) const
{
    // Result and queue at once: the loop goes on over what enter() adds to the end, which makes
    // the depth the fewest steps from the start. It goes by index because the list may move in
    // memory as it grows.
    BubbleMatches found;
    found.reserve(64);
    const auto enter = [&](Cell cell, int depth) {
        // isLetIn is asked last, for it can change the bubble: a rainbow takes its colour there.
        BubbleShape* shape = getShapeForSpot(cell.col, cell.row);
        if (shape && !holds(found, *shape) && isLetIn(*shape, depth))
            found.push_back({shape, cell.col, cell.row, depth});
    };
    enter(from, 0);
    for (std::size_t i = 0; i < found.size(); i++)
        for (const Cell next : neighbours({found[i].col, found[i].row})) enter(next, found[i].depth + 1);
    return found;
}

bool BubbleGameGrid::checkCombinations(Cell startCell, std::size_t minCombo, BubbleMatches& matches,
                                       BubbleShape* peekShape)
{
    const BubbleShape* first = getShapeForSpot(startCell.col, startCell.row);
    if (!first) return false;
    matches = flood(startCell, [&, color = first->colorIndex](BubbleShape& shape, int) {
        return shape.colorIndex == color || takeColor(shape, *first);
    });
    // Counted before the extra shot and the blast come in, so bombs can't make up for a group that
    // is too small.
    if (matches.size() < minCombo) return false;
    if (peekShape) matches.push_back({peekShape, startCell.col, startCell.row, 0});
    blast(matches);
    return true;
}

// A rainbow keeps the colour even if the group turns out too small. False: it has one, or isn't a rainbow.
bool BubbleGameGrid::takeColor(BubbleShape& shape, const BubbleShape& from)
{
    if (shape.powerupType != Powerup::Rainbow || !shape.consumeRainbow(from.colorIndex, from.color)) return false;
    if (SceneObject* effect = FX::instance()->spawnRainbowAnim())
        effect->transform().setPosition(shape.transform().position());
    return true;
}

// Each bomb takes its neighbours with it, the bombs among them take theirs, and so on.
void BubbleGameGrid::blast(BubbleMatches& matches) const
{
    // The list grows while it is read, so bombs caught by a bomb have their turn later in the same
    // loop. The entry is copied, as adding to the list could move it and leave a reference
    // dangling.
    for (std::size_t i = 0; i < matches.size(); i++) {
        const BubbleMatch bomb = matches[i];
        if (bomb.shape->powerupType != Powerup::Bomb) continue;
        const int side = sideOf(bomb.row);
        for (const auto [col, row] : Cells{{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {side, 1}, {side, -1}})
            checkAndAddShape(matches, bomb, col, row);
    }
}

void BubbleGameGrid::checkAndAddShape(BubbleMatches& matches, const BubbleMatch& bomb, int colOffset,
                                      int rowOffset) const
{
    const int col = bomb.col + colOffset, row = bomb.row + rowOffset;
    BubbleShape* shape = getShapeForSpot(col, row);
    if (shape && !holds(matches, *shape)) matches.push_back({shape, col, row, bomb.depth + 1});
}

bool BubbleGameGrid::checkCombinations(int col, int row)
{
    BubbleMatches matches;
    if (!checkCombinations({col, row}, usualMatch, matches, nullptr)) return false;
    // The list moves into the routine, which goes on after this call has returned.
    start(processScoreShapes(std::move(matches)));
    return true;
}

// Adds up rather than multiplies: three Bonus bubbles make 6, not 8. With none the sum is 0, and
// the lower bound makes it 1.
float BubbleGameGrid::multiplierOf(const BubbleMatches& matches)
{
    const auto doubles = [](const BubbleMatch& match) { return match.shape->powerupType == Powerup::Bonus; };
    return std::max(2 * float(std::ranges::count_if(matches, doubles)), 1.f);
}

// Empties the cells and lets the danglers go first, and scores after the delay. In between the
// matched bubbles can still be seen, but are no longer in the way of shots or other matches.
Routine BubbleGameGrid::processScoreShapes(BubbleMatches matches)
{
    const ComboTuning tuning = gameDelegate->tuning();
    for (const BubbleMatch& match : matches) {
        BubbleShape& shape = *match.shape;
        if (tuning.showShapeComboGlows) {
            auto& glow = templatePool.getInstance(bubbleGlowTemplate)->need<BubbleGlowView>();
            shape.bubbleGlow = glow;
            glow.setColor(shape.colorIndex);
            glow.transform().setPosition(shape.transform().position());
            shape.transform().setLocalScale(shape.transform().localScale() * tuning.scaleUpFactor);
        }
        removeShape(shape, match.col, match.row);
    }
    computeSupports();
    dropDanglers(multiplierOf(matches));
    co_await seconds(tuning.processComboDelay);
    processCombinations(matches);
}

void BubbleGameGrid::processCombinations(const BubbleMatches& matches)
{
    for (const BubbleMatch& match : matches) {
        // The bubble must forget its glow as well, or its update() would drag along one that the
        // pool has given to another.
        if (match.shape->bubbleGlow) match.shape->bubbleGlow->object().setActive(false);
        match.shape->bubbleGlow = nullptr;
    }
    gameDelegate->processCombinations(matches);
}

// ---- what hangs on what

bool BubbleGameGrid::hangsFromAbove(int col, int row) const
{
    // Relies on the supports of the row above, which must be worked out already.
    const auto isHeld = [this](int c, int r) {
        return getShapeForSpot(c, r) && gridSupports[indexOf(c, r)] != SupportDir::None;
    };
    return row == 0 || isHeld(col, row - 1) || isHeld(col + sideOf(row), row - 1);
}

// Support runs down and sideways, never up: what hangs on something below falls.
void BubbleGameGrid::computeSupports()
{
    // From the top down, since a row reads the supports of the one above. The pass to the right
    // marks what hangs itself and hands that on; the pass to the left serves the other side. If of
    // the bubbles 2, 3 and 4 only 3 hangs, the first pass gives None, Top, Left, and the second
    // turns 2 into Right. A gap ends the run either way.
    for (int row = 0; row < rows; row++) {
        SupportDir run = SupportDir::None;
        for (int col = 0; col < cols; col++) {
            SupportDir& support = gridSupports[indexOf(col, row)];
            support = !getShapeForSpot(col, row) ? SupportDir::None : hangsFromAbove(col, row) ? SupportDir::Top : run;
            run = support == SupportDir::None ? SupportDir::None : SupportDir::Left;
        }
        bool isHeld = false;
        for (int col = cols - 1; col >= 0; col--) {
            SupportDir& support = gridSupports[indexOf(col, row)];
            if (!getShapeForSpot(col, row))
                isHeld = false;
            else if (support == SupportDir::Top)
                isHeld = true;
            else if (support == SupportDir::None && isHeld)
                support = SupportDir::Right;
        }
    }
}

void BubbleGameGrid::dropDanglers(float multiplier)
{
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            BubbleShape* shape = getShapeForSpot(col, row);
            if (!shape || gridSupports[indexOf(col, row)] != SupportDir::None) continue;
            // Set before the delegate gets the bubble, so that it can be read there.
            shape->dropMultiplier = multiplier;
            gameDelegate->dropShape(*shape, col, row);
        }
}

// ---- rows

int BubbleGameGrid::countRow(int row) const
{
    int count = 0;
    for (int col = 0; col < cols; col++) count += getShapeForSpot(col, row) != nullptr;
    return count;
}

// Also the index of the first empty row, as long as no empty row lies between filled ones.
int BubbleGameGrid::countActiveRows() const
{
    int count = 0;
    for (int row = 0; row < rows; row++) count += checkRow(row);
    return count;
}

bool BubbleGameGrid::checkRows() const
{
    for (int row = rows - 1; row > 0; row--)
        if (checkRow(row)) return false;
    return true;
}

// What is pushed below the last row leaves the field, but is still seen to move there. Supports stay behind.
float BubbleGameGrid::shiftRowsDown(int shiftRows, bool& shiftFail)
{
    constexpr float stagger = 0.01f;
    shiftFail = false;
    for (int row = std::max(rows - shiftRows, 0); row < rows; row++) shiftFail |= checkRow(row);
    // Turned before the new places are worked out, so that bubbles keep their half-cell shift and
    // move straight down. With gridOdd 1, row 1 is shifted; one row further down its bubbles stand
    // in row 2, which is shifted once gridOdd is 0.
    if (shiftRows % 2 != 0) gridOdd = 1 - gridOdd;
    float delay = gameDelegate->tuning().advanceDelay;
    // From the last row up, so that bubbles move into cells that are already emptied. A row starts
    // 0.01 s after the one below it; with 12 rows the result is the advance delay plus 0.12 s.
    for (int row = rows - 1; row >= 0; row--, delay += stagger)
        for (int col = 0; col < cols; col++) {
            const Ref<BubbleShape> shape = std::exchange(shapeAt(col, row), nullptr);
            if (!shape) continue;
            shape->moveShift(getGridPosition(col, row + shiftRows), delay);
            if (row + shiftRows < rows) shapeAt(col, row + shiftRows) = shape;
        }
    for (int row = 0; row < std::min(shiftRows, rows); row++)
        for (int col = 0; col < cols; col++) clearCell(col, row);
    return delay;
}

// Fills from the lowest new row up. The next row waits 0.01 s for each column, so 12 columns make
// 0.12 s a row. If the spawner has no bubble to give, the filling ends there.
Routine BubbleGameGrid::addRowsToGrid(float delay, int startRow, int addRows)
{
    constexpr float stagger = 0.01f;
    if (delay > 0) co_await seconds(delay);
    for (int row = startRow + addRows - 1; row >= startRow; row--) {
        audioModel->Play(audioModel->gridAddRow);
        for (int col = 0; col < cols; col++) {
            BubbleShape* shape =
                BubbleSpawnerView::instance()->spawnRandom(gameDelegate.get(), BubbleSpawnerView::RandomChannel::Grid);
            if (!shape) co_return;
            addShapeToGrid(shape, col, row);
            shape->start(Anims::slideIn(Ref(shape->transform()), Anims::SlideDir::Up, 0.25f, stagger * float(col)));
        }
        co_await seconds(stagger * float(cols));
    }
}

// Each ice bubble freezes one free cell beside it; new ice waits for the next time.
void BubbleGameGrid::spreadIce()
{
    constexpr float stagger = 0.2f;
    // Collected first, or ice that is set during the loop would spread again in the same go.
    std::vector<Cell> ice;
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++)
            if (const BubbleShape* shape = getShapeForSpot(col, row); shape && shape->powerupType == Powerup::Ice)
                ice.push_back({col, row});
    float delay = 0;
    for (const Cell cell : ice) {
        const int side = sideOf(cell.row);
        for (const auto [col, row] : Cells{{1, 0}, {0, -1}, {side, -1}, {-1, 0}, {0, 1}, {side, 1}})
            if (spawnIceIfFree(cell, col, row, delay)) {
                delay += stagger;
                break;
            }
    }
}

bool BubbleGameGrid::spawnIceIfFree(Cell cell, int colOffset, int rowOffset, float delay)
{
    const int col = cell.col + colOffset, row = cell.row + rowOffset;
    const BubbleShape* source = getShapeForSpot(cell.col, cell.row);
    if (!source || !checkSpotFree(col, row)) return false;
    BubbleShape* ice =
        BubbleSpawnerView::instance()->spawnPowerup(source->gameDelegate.get(), source->colorIndex, Powerup::Ice);
    if (!ice) return false;
    // Takes its cell at once though it appears after the delay, so the next ice finds the cell
    // taken.
    addShapeToGrid(ice, col, row);
    audioModel->PlayDelayed(audioModel->powerupIceSpread, delay);
    ice->transform().setLocalScale(0.01f);
    ice->returnToScale(true, delay, true);
    // The place is read when the glints come, as the bubble may have moved down by then.
    start(Anims::delay(delay, [at = Ref(ice->transform())] {
        if (SceneObject* glints = FX::instance()->spawnPowerupAnim(int(Powerup::Ice)))
            glints->transform().setPosition(at->position());
    }));
    return true;
}

// ---- ripples

void BubbleGameGrid::nudgeGrid(int startCol, int startRow, int limit, Vec3 pos, bool isBomb, float delay)
{
    // Colour doesn't matter here, just the number of steps from the start cell.
    const auto isNear = [=](const BubbleShape&, int depth) { return depth <= limit; };
    for (const BubbleMatch& reached : flood({startCol, startRow}, isNear))
        reached.shape->addNudge(pos, reached.depth, isBomb, delay);
}

// ---- colours

void BubbleGameGrid::updateGridColors()
{
    // Built anew, as learnColor() can just add. The spawner's bubbles count while something is
    // left in the field; once it is empty, every swatch gets checked off.
    validColors.clear();
    for (const auto& shape : gridShapes)
        if (shape) learnColor(*shape);
    if (!validColors.empty())
        for (const auto& shape : BubbleSpawnerView::instance()->getAllShapes()) learnColor(*shape);
    for (int color = 0; color < int(seedColors.size()); color++) {
        Image& swatch = *seedColors[std::size_t(color)];
        Graphic& check = checkOf(swatch);
        if (std::ranges::binary_search(validColors, color)) {
            swatch.color = {};
            check.color.a = 0;
        } else if (check.color.a == 0) {
            // Hardly visible, but no longer 0, so the next call doesn't start the animation again.
            check.color.a = 0.01f;
            start(scaleInCheck(check, swatch));
        }
    }
}

// The check mark falls onto the swatch from the player's side, out of the field's middle: below the outer swatches the
// screen would cut it off.
Routine BubbleGameGrid::scaleInCheck(Ref<Graphic> checkImage, Ref<Graphic> bubbleImage)
{
    constexpr float large = 4.6f, swollen = 1.5f;
    Transform& check = checkImage->transform();
    Transform& bubble = bubbleImage->transform();
    // Local to the swatch: one at x = 200 gets its mark from 60 to the left, one at -200 from 60
    // to the right.
    const Vec3 above{-0.3f * bubble.localPosition().x, -90, 0};
    check.setLocalPosition(above);
    // The waits set the beat: 0.3 s to swell, 0.1 s of fading in, 0.3 s to fall, 0.5 s to spring
    // back, 1.2 s in all. The mark is a child of the swatch and swells with it.
    start(Anims::scale(bubble, 1, swollen, 0.3f, 0, Modes::Linear));
    co_await seconds(0.3f);
    check.setLocalScale(large);
    start(Anims::fadeIn(checkImage, 0.2f));
    co_await seconds(0.1f);
    start(Anims::scale(check, large, 1, 0.3f, 0, Modes::Exp));
    start(Anims::localMove(check, above, {0, 0, 0}, 0.3f, 0, Modes::Exp));
    co_await seconds(0.3f);
    audioModel->Play(audioModel->clearColor);
    start(Anims::scale(bubble, swollen, 1, 0.5f, 0, Modes::Spring));
    // Stays as the sign of a cleared colour until updateGridColors() or setColors() sets it back.
    bubbleImage->color = Color{1, 1, 1, 0.5f};
    co_await seconds(0.5f);
}

void BubbleGameGrid::ToggleCheck()
{
    Image& swatch = *seedColors.at(std::size_t(toggleIndex++) % seedColors.size());
    checkOf(swatch).color.a = 0.01f;
    start(scaleInCheck(checkOf(swatch), swatch));
}

// ---- for play scripts

std::optional<Vec3> BubbleGameGrid::point(std::string_view name) const
{
    // Gives nothing for a cell outside the field. An empty cell has a point too.
    const auto cell = parsePair(name);
    if (!cell || !isInside(cell->x, cell->y)) return {};
    return getGridPosition(cell->x, cell->y);
}

void BubbleGameGrid::describe(Description& values) const
{
    std::string board;
    // Ends at the first empty row.
    for (int row = 0; row < rows && checkRow(row); row++) {
        board += row ? " / " : "";
        for (int col = 0; col < cols; col++)
            board += (col ? " " : "") + BubbleSpawnerView::letterOf(getShapeForSpot(col, row));
    }
    values("board", board);
    values("colors", int(validColors.size()));
}
