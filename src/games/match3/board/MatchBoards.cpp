/*
 * Turns the JSON of tiles, goals, layouts and catalogs into linked models, and refuses what the
 * rules can't play. The constructor reads it in passes, each using what the ones before it left:
 * tiles, links between tiles, goal sets, layouts, catalogs. Helpers below the level of the file
 * throw std::invalid_argument with a bare reason, and told() adds the place in the file. A
 * layout's text goes through placeBoard, which sorts its cells into lists, and checkGoal then
 * holds the goals against those lists. The models point at each other, which works because they
 * live in deques that grow only at the end.
 */
#include "games/match3/board/MatchBoards.hpp"
#include "core/titles/ContentCheck.hpp"
#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

namespace {

// The order matters: choice() turns a name's position into the enum value, so this list has to run
// parallel to the goal types.
constexpr const char* goalTypeNames[] = {
    "CollectRandomTile", "CollectSpecificTile",  "PowerupClass",           "Powerup",  "BreakAny",
    "BreakOverlay",      "AccumulateRandomTile", "AccumulateSpecificTile", "SpawnTile"};
// In the order of the score types, for the same reason.
constexpr const char* scoreTypeNames[] = {"ObjectiveSmall", "ObjectiveMedium", "ObjectiveLarge", "Ladder1", "Ladder2",
                                          "Ladder3",        "Ladder4",         "Ladder5",        "Ladder6"};

// The member's value by its name; `def` where the file doesn't have it.
template <class Enum, std::size_t count>
Enum choice(const Content& content, std::string_view key, const char* const (&names)[count], Enum def)
{
    if (!content.has(key)) return def;
    const std::string name = content[key].text();
    const auto found = std::ranges::find(names, name);
    // Has to end the reading here, since the position of a name that wasn't found would give a
    // value outside the enum.
    if (found == std::end(names)) content[key].fail("there is no '" + name + "'");
    return Enum(found - std::begin(names));
}

// Finds the first element of that name, const or not as the list is. It doesn't know the file, so
// a caller that reads content wraps it in told() to get the key into the message.
template <class List> auto& named(List& list, std::string_view name, const char* what)
{
    const auto found = std::ranges::find(list, name, [](const auto& each) -> std::string_view { return each.name; });
    if (found == list.end())
        throw std::invalid_argument("there is no " + std::string(what) + " '" + std::string(name) + "'");
    return *found;
}

// Tells a wrong name or board by its place in the file.
template <class Work> auto told(const Content& content, Work work)
{
    // Only std::invalid_argument is translated; anything else that is thrown passes through
    // unchanged.
    try {
        return work();
    } catch (const std::invalid_argument& error) {
        content.fail(error.what());
    }
}

// The reason is an ordinary argument, put together even when the condition holds. It may therefore
// use only what exists in both cases: a message about a missing model can't ask that model for its
// name.
void expect(bool isSo, const std::string& reason)
{
    if (!isSo) throw std::invalid_argument(reason);
}

// At one go, and not by falling to the floor.
bool canBreak(const MatchShapeModel* model) { return model->canDamage && !model->isBig; }

std::string at(MatchCell cell) { return " at " + std::to_string(cell.x) + ", " + std::to_string(cell.y); }

} // namespace

MatchBoards::MatchBoards(const std::string& file) : MatchBoards(Content::load(file)) {}
// Reading is itself the check: each of the two builds the boards from the default file and drops
// them, and a mistake in the content shows as an exception.
static const ContentCheck checksSwapBoards("matchgame", [] { MatchBoards(); }),
    checksTapBoards("mergegame", [] { MatchBoards(); });

MatchBoards::MatchBoards(const Content& content)
{
    // Two passes over the same tiles, because a tile may link to one that stands further down in
    // the file. After the first pass every name can be found.
    for (const Content& tile : content["tiles"].items()) readTile(tile);
    for (const Content& tile : content["tiles"].items()) linkTile(tile);
    // Before the layouts, which may refer to a set by its name; the layouts in turn come before
    // the catalogs that list them.
    if (content.has("goalSets"))
        for (const std::string& name : content["goalSets"].keys())
            goalSetNames[name] = readGoalSet(content["goalSets"][name]);
    for (const Content& layout : content["layouts"].items()) readLayout(layout);
    for (const Content& catalog : content["catalogs"].items()) readCatalog(catalog);
}

// ---- by name

MatchShapeModel& MatchBoards::tile(std::string_view name) { return named(models, name, "tile"); }
MatchShapeModel* MatchBoards::tileOf(char letter)
{
    // If two tiles share a letter, the one added first is found.
    const auto found = std::ranges::find(models, letter, &MatchShapeModel::letter);
    return found == models.end() ? nullptr : &*found;
}
const MatchGameBoardLayout& MatchBoards::layout(std::string_view name) const { return named(boards, name, "layout"); }
const MatchGameBoardLayoutCatalog& MatchBoards::catalog(std::string_view name) const
{
    return named(catalogs, name, "catalog");
}

// ---- tiles

void MatchBoards::readTile(const Content& content)
{
    MatchShapeModel& tile = models.emplace_back();
    tile.name = content["name"].text();
    const std::string letter = content.get("letter", "");
    // Only the first character counts. A tile without a letter gets '\0', so it can't be written
    // into a board but can still be linked to by name.
    tile.letter = letter.empty() ? '\0' : letter.front();
    tile.title = content.get("title", "");
    tile.type = choice(content, "type", MatchShapeModel::typeNames, MatchShapeModel::Type::Unknown);
    tile.powerup = choice(content, "powerup", MatchShapeModel::powerupNames, MatchShapeModel::PowerupType::None);
    // Here and below, the member's own initial value is handed in as the default, so a key that is
    // left out changes nothing.
    tile.canMove = content.get("canMove", tile.canMove);
    tile.canSelect = content.get("canSelect", tile.canSelect);
    tile.canMerge = content.get("canMerge", tile.canMerge);
    tile.canDamage = content.get("canDamage", tile.canDamage);
    tile.damageByColor = choice(content, "damageByColor", MatchShapeModel::typeNames, tile.damageByColor);
    tile.hasSpinState = content.get("hasSpinState", tile.hasSpinState);
    tile.hitsToBreak = content.get("hitsToBreak", tile.hitsToBreak);
    tile.popAtBottom = content.get("popAtBottom", tile.popAtBottom);
    tile.willCreep = content.get("willCreep", tile.willCreep);
    tile.powerupDamageOnly = content.get("powerupDamageOnly", tile.powerupDamageOnly);
    tile.isGoalIncremental = content.get("isGoalIncremental", tile.isGoalIncremental);
    tile.bigGoalCount = content.get("bigGoalCount", tile.bigGoalCount);
    // What follows is for big tiles only. Keys that concern every tile have to be read above this
    // return.
    if (!content.has("bigSize")) return;
    const auto size = content["bigSize"].items();
    if (size.size() != 2) content["bigSize"].fail("it needs columns and rows");
    tile.bigSize = {size[0].integer(), size[1].integer()};
    tile.isBig = true;
}

void MatchBoards::linkTile(const Content& content)
{
    MatchShapeModel& model = tile(content["name"].text());
    // An absent key gives a null link. An unknown name is reported at the key that holds it, not
    // at the tile as a whole.
    const auto link = [&](const char* key) -> const MatchShapeModel* {
        if (!content.has(key)) return nullptr;
        return told(content[key], [&] { return &tile(content[key].text()); });
    };
    model.spawnOnDamage = link("spawnOnDamage");
    model.swapOnDamage = link("swapOnDamage");
    model.modelForGoals = link("modelForGoals");
}

// ---- goals

MatchGoalModel::SubGoal MatchBoards::readSubgoal(const Content& content)
{
    MatchGoalModel::SubGoal subgoal;
    subgoal.type = choice(content, "type", goalTypeNames, subgoal.type);
    subgoal.tileType = choice(content, "tileType", MatchShapeModel::typeNames, subgoal.tileType);
    subgoal.powerupType = choice(content, "powerupType", MatchShapeModel::powerupNames, subgoal.powerupType);
    subgoal.countSwap = content.get("countSwap", subgoal.countSwap);
    subgoal.countTap = content.get("countTap", subgoal.countTap);
    subgoal.scoreType = choice(content, "scoreType", scoreTypeNames, subgoal.scoreType);
    // Kept apart from the index because 0 is a real subgoal: without this flag "blocked by the
    // first" and "not blocked" would look the same.
    subgoal.blockedByOtherGoal = content.has("blockingGoal");
    subgoal.blockingGoal = content.get("blockingGoal", 0);
    return subgoal;
}

const MatchGoalModel* MatchBoards::readGoal(const Content& content)
{
    // Built in place in the deque, so that the pointer returned at the end stays good while
    // further goals are added.
    MatchGoalModel& goal = goals.emplace_back();
    goal.name = content["name"].text();
    goal.moveLimitSwap = content.get("moveLimitSwap", goal.moveLimitSwap);
    goal.moveLimitTap = content.get("moveLimitTap", goal.moveLimitTap);
    goal.timeLimit = content.get("timeLimit", goal.timeLimit);
    goal.adjustSwapTiles = content.get("adjustSwapTiles", goal.adjustSwapTiles);
    goal.adjustTapTiles = content.get("adjustTapTiles", goal.adjustTapTiles);
    goal.allowMultiEntry = content.get("allowMultiEntry", goal.allowMultiEntry);
    goal.allowEasyMode = content.get("allowEasyMode", goal.allowEasyMode);
    const std::vector<Content> subgoals = content["subgoals"].items();
    for (const Content& subgoal : subgoals) {
        goal.subgoals.push_back(readSubgoal(subgoal));
        const int blocking = goal.subgoals.back().blockingGoal;
        // Measured against the whole list and not against what has been read so far, so a subgoal
        // may wait for a later one. With two subgoals 0 and 1 pass and 2 is refused. A missing key
        // gives 0, which always passes here, as there is at least the subgoal being read.
        const bool isThere = blocking >= 0 && blocking < int(subgoals.size());
        if (!isThere) subgoal["blockingGoal"].fail("there is no such subgoal");
    }
    return &goal;
}

const MatchGoalModelSet* MatchBoards::readGoalSet(const Content& content)
{
    MatchGoalModelSet& set = goalSets.emplace_back();
    for (const Content& goal : content.items()) set.goals.push_back(readGoal(goal));
    if (set.goals.empty()) content.fail("it needs a goal");
    return &set;
}

// ---- layouts

void MatchBoards::readLayout(const Content& content)
{
    MatchGameBoardLayout& layout = boards.emplace_back();
    layout.name = content["name"].text();
    layout.adjustTilesSwap = content.get("adjustTilesSwap", layout.adjustTilesSwap);
    layout.adjustTilesTap = content.get("adjustTilesTap", layout.adjustTilesTap);
    layout.setTilesTap = content.get("setTilesTap", layout.setTilesTap);
    layout.allowEasyMode = content.get("allowEasyMode", layout.allowEasyMode);
    layout.maxPowerupPoints = content.get("maxPowerupPoints", layout.maxPowerupPoints);
    layout.objectiveScoreScalar = content.get("objectiveScoreScalar", layout.objectiveScoreScalar);
    layout.moveCount = content.get("moveCount", layout.moveCount);
    // placeBoard gets both texts, so a complaint about the overlays is reported under "board" as
    // well.
    told(content["board"], [&] {
        placeBoard(layout, content["board"].texts(),
                   content.has("overlays") ? content["overlays"].texts() : std::vector<std::string>{});
    });
    if (content.has("goalSet")) {
        const Content set = content["goalSet"];
        // A set is either written out here or named. One that is written out doesn't enter
        // goalSetNames, so no other layout can refer to it.
        if (!set.json().is_string())
            layout.goalSet = readGoalSet(set);
        else if (const auto known = goalSetNames.find(set.text()); known != goalSetNames.end())
            layout.goalSet = known->second;
        else
            set.fail("there is no such goal set");
    } else {
        for (const Content& goal : content["goals"].items()) layout.goals.push_back(readGoal(goal));
        if (layout.goals.empty()) content["goals"].fail("it needs a goal");
    }
    // Only after placeBoard, whose spawn blocks and overlay cells the check looks at. A shared set
    // is checked again for each layout that uses it, since the same goal may suit one board and
    // not another.
    told(content, [&] {
        for (const MatchGoalModel* goal : layout.goalSet ? layout.goalSet->goals : layout.goals)
            checkGoal(*goal, layout);
    });
}

void MatchBoards::readCatalog(const Content& content)
{
    MatchGameBoardLayoutCatalog& catalog = catalogs.emplace_back();
    catalog.name = content["name"].text();
    // A new catalog carries the version that is understood; a file that names none is taken to
    // mean that one.
    const int known = catalog.gameVersion;
    if (content.get("gameVersion", known) != known) content["gameVersion"].fail("only version 1 can be played");
    for (const Content& name : content["layouts"].items())
        catalog.layouts.push_back(told(name, [&] { return &layout(name.text()); }));
    if (catalog.layouts.empty()) content["layouts"].fail("it needs a layout");
}

// The copy keeps everything but the name, including letter and links. A variant of a tile from
// this object thus leaves tileOf() finding the original, which comes earlier. Passing such a tile
// is fine, as a deque doesn't move its elements when it grows at the end.
MatchShapeModel& MatchBoards::addTile(std::string name, const MatchShapeModel& like)
{
    MatchShapeModel& tile = models.emplace_back(like);
    tile.name = std::move(name);
    return tile;
}

const MatchGameBoardLayout& MatchBoards::addBoard(const std::vector<std::string>& rows, const MatchGoalModel& goal,
                                                  const std::vector<std::string>& overlays)
{
    MatchGameBoardLayout& layout = boards.emplace_back();
    // The new board is already counted: after 12 layouts it becomes "Board 13".
    layout.name = "Board " + std::to_string(boards.size());
    // Here a std::invalid_argument reaches the caller as it is, since there is no file to point
    // to. The goal isn't put through checkGoal.
    placeBoard(layout, rows, overlays);
    layout.goals = {&goals.emplace_back(goal)};
    return layout;
}

// The text of a board, by cells.
struct MatchBoards::Text {
    // A reference, not a copy: the strings have to outlive this object.
    const std::vector<std::string>& rows;
    int width, height;

    explicit Text(const std::vector<std::string>& rows) : rows(rows), width(0), height(int(rows.size()))
    {
        expect(height > 0, "the board has no rows");
        width = int(rows.front().size());
        expect(width > 0 && width <= 10, "a board has 1 to 10 columns"); // as many as there are colour channels
        constexpr int mostCells = 144;                                   // of the ground, with a ring around the board
        // The ring adds two to each side. A board 10 wide may have 10 rows (12 * 12 = 144), one 8
        // wide may have 12 (10 * 14 = 140).
        expect((width + 2) * (height + 2) <= mostCells, "the board has too many rows");
        for (const std::string& row : rows) expect(int(row.size()) == width, "its rows differ in length");
    }
    bool holds(MatchCell cell) const { return cell.x >= 0 && cell.x < width && cell.y >= 0 && cell.y < height; }
    // Turns the text upside down, as cells count from the bottom and the text starts at the top.
    // With 8 rows, y = 0 reads the last string, rows[7], and y = 7 reads rows[0]. It checks no
    // bounds; ask holds() first where a cell may lie outside.
    char operator[](MatchCell cell) const { return rows[std::size_t(height - 1 - cell.y)][std::size_t(cell.x)]; }
    template <class Work> void forEach(Work work) const
    {
        // Column by column, each from the bottom up. The cells in the layout's lists get this
        // order too.
        for (int col = 0; col < width; col++)
            for (int row = 0; row < height; row++) work(MatchCell(col, row), (*this)[{col, row}]);
    }
};

void MatchBoards::placeBoard(MatchGameBoardLayout& layout, const std::vector<std::string>& rows,
                             const std::vector<std::string>& overlays)
{
    const Text board(rows);
    layout.width = board.width;
    layout.height = board.height;
    std::set<std::pair<int, int>> covered; // by big tiles
    const auto key = [](MatchCell cell) { return std::pair(cell.x, cell.y); };

    board.forEach([&](MatchCell cell, char letter) {
        // Neither leaves an entry in the layout here; whether a '*' belongs to a tile is settled
        // in the second pass.
        if (letter == '.' || letter == '*') return;
        if (letter == '-') return layout.removeCells.push_back(cell);
        if (letter == '_') return layout.blockCells.push_back(cell);
        const MatchShapeModel* model = tileOf(letter);
        expect(model, std::string("no tile has the letter '") + letter + "'");
        auto& blocks = layout.spawnBlocks;
        // One block for each kind of tile, in the order the kinds are first met; further cells of
        // that kind join it.
        auto block = std::ranges::find(blocks, model, &MatchGameBoardLayout::SpawnBlocks::model);
        if (block == blocks.end()) block = blocks.insert(blocks.end(), {model, {}, {}, {}});
        block->cells.push_back(cell);
        // The letter marks the lower left cell, and the tile reaches right and up from there. A 2
        // by 2 tile with its letter at 3, 0 needs a '*' at 4, 0, at 3, 1 and at 4, 1.
        for (int x = 0; x < model->bigSize.x; x++)
            for (int y = 0; y < model->bigSize.y; y++) {
                const MatchCell part = cell + MatchCell(x, y);
                const bool isFree = part == cell || (board.holds(part) && board[part] == '*');
                // holds() comes before the lookup, so a tile that sticks out over the edge is
                // refused and not read out of range. The insert fails if another tile has already
                // taken the cell, so two big tiles can't share one '*'.
                expect(isFree && covered.insert(key(part)).second, model->name + at(cell) + " has no room");
            }
        // Nothing refills below what never moves.
        if (model->canMove || cell.y == 0) return;
        // Walks down the column to the floor or to the first removed cell. For a fixed tile at y =
        // 3 that means 2, 1 and 0; a removed cell at y = 1 ends the walk after 2. A cell on the
        // way whose letter belongs to no tile, or to one that moves, is an error.
        for (int y = cell.y - 1; y >= 0 && board[{cell.x, y}] != '-'; y--) {
            const char below = board[{cell.x, y}];
            const MatchShapeModel* support = below == '*' ? model : tileOf(below);
            expect(support && !support->canMove, model->name + at(cell) + " stands on nothing");
        }
    });
    // The pass above goes from letters to their parts; this one goes the other way and catches a
    // '*' that no tile has claimed.
    board.forEach([&](MatchCell cell, char letter) {
        expect(letter != '*' || covered.contains(key(cell)), "no big tile reaches to the '*'" + at(cell));
    });
    if (overlays.empty()) return;

    const Text over(overlays);
    expect(over.width == board.width && over.height == board.height, "the overlays differ from the board in size");
    over.forEach([&](MatchCell cell, char letter) {
        if (letter != 'o') return;
        const MatchShapeModel* model = tileOf(board[cell]);
        // A random cell has no model and counts as not big, so a bubble may lie on it.
        const bool isBig = board[cell] == '*' || (model && model->isBig);
        expect(board[cell] != '-' && !isBig, "no bubble can lie" + at(cell));
        layout.overlayCells.push_back(cell);
    });
}

// What the panel can show and the tracker can count.
void MatchBoards::checkGoal(const MatchGoalModel& goal, const MatchGameBoardLayout& layout)
{
    using Type = MatchGoalModel::Type;
    // Kinds, not tiles: several variants with the same modelForGoals count as one.
    std::set<const MatchShapeModel*> counted;
    bool isSealed = false;
    for (const auto& block : layout.spawnBlocks) {
        const MatchShapeModel& model = block.model->modelForGoals ? *block.model->modelForGoals : *block.model;
        if (model.type != MatchShapeModel::Type::ObjectiveBlock) continue;
        counted.insert(&model);
        // Asked of the tile as placed, not of the model it counts for, because the two may differ
        // in what they turn into.
        isSealed = isSealed || block.model->swapOnDamage;
    }
    const std::string name = "goal '" + goal.name + "' ";
    expect(!goal.subgoals.empty() && goal.subgoals.size() <= 3, name + "needs 1 to 3 subgoals");
    std::size_t objectives = 0;
    for (const auto& subgoal : goal.subgoals) {
        expect(!subgoal.isCombination() || goal.subgoals.size() == 1, name + "joins specials: that stands alone");
        expect(!subgoal.shouldShowTile() || subgoal.tileType != MatchShapeModel::Type::Unknown, name + "names no tile");
        // Adds 0 or 1, which gives the number of subgoals that each need a kind of objective for
        // themselves.
        objectives += subgoal.isObjective();
        // Here canBreak sees the models that goals count, which needn't be the tiles placed on the
        // board.
        expect(subgoal.type != Type::BreakAny || std::ranges::all_of(counted, canBreak),
               name + "wants broken what only falls or is taken bit by bit");
        expect(subgoal.type != Type::BreakOverlay || !layout.overlayCells.empty(), name + "needs bubbles");
    }
    // Two objective subgoals on a board with one counted kind fail, as 2 > 1; more kinds than
    // subgoals are allowed.
    expect(objectives <= counted.size(), name + "counts more kinds of tile than the board has");
    expect(!isSealed || counted.size() == 1, "sealed boxes stand beside no other kind of objective");
}
