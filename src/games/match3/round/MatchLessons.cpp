/*
 * Picks the card text and the lesson that explain a goal. Both lookups first sort the goal into a
 * kind, by its special or by the traits of its tile, and a kind pairs a card with a lesson's
 * label. The lesson is then searched for by that label in one table, whose rows share a small set
 * of example boards. Everything returned points into constant tables, so callers own nothing, but
 * they must expect null for a goal without a kind.
 */
#include "games/match3/round/MatchLessons.hpp"
#include "games/match3/board/MatchGameSolver.hpp"
#include <algorithm>
#include <iterator>

using GoalType = MatchGoalModel::Type;
using PowerupType = MatchShapeModel::PowerupType;

namespace {

// ---- cards

const MatchCardText gems{"Gems", "Match three\nor more.", "TILE"}, blocks{"Blocks", "Tap two\nor more.", "TILE"},
    fire{"Fire", "Match beside\nto put it out.", "HAZARD"}, mic{"Mic", "Bring it down\nto the floor.", "DROP"},
    amplifier{"Amplifier", "Bring it down\nto the floor.", "DROP"},
    boomBox{"Boom box", "Bring it down\nto the floor.", "DROP"},
    console{"Console", "Bring it down\nto the floor.", "DROP"},
    purse{"Coin purse", "Match beside\nfor coins.", "SOURCE"},
    strongbox{"Strongbox", "Only specials\nopen it.", "LOCKED"},
    sealedBox{"Sealed box", "A special first,\nthen a match.", "LOCKED"},
    balloon{"Balloon", "Match beside\nto pop it.", "BLOCK"}, balloons{"Balloons", "Match beside\nthem twice.", "BLOCK"},
    crate{"Crate", "Match beside\nthree times.", "BLOCK"}, cupcakes{"Cupcakes", "Match beside\nto take one.", "BLOCK"},
    bubbles{"Bubbles", "Match the\ntiles inside.", "COVER"};

// By PowerupType.
const MatchCardText specials[] = {{},
                                  {"Bolt", "Make and\nfire them.", "POWER"},
                                  {"Bolt", "Make and\nfire them.", "POWER"},
                                  {"Double bolt", "Join two bolts.", "COMBO"},
                                  {"Triple bolt", "Join a bolt\nand a bomb.", "COMBO"},
                                  {"Bomb", "Make and\nfire them.", "POWER"},
                                  {"Double bomb", "Join two bombs.", "COMBO"},
                                  {"Atom", "Make and\nfire them.", "POWER"},
                                  {"Atom + bomb", "Join an atom\nand a bomb.", "COMBO"},
                                  {"Atom + bolt", "Join an atom\nand a bolt.", "COMBO"},
                                  {"Double atom", "Join two atoms.", "COMBO"}};
// Runs parallel to the cards above: both are read with the same index, and the range check looks
// at the cards only. A new special needs an entry in both, at the same place.
constexpr std::string_view specialLessons[] = {"",           "Bolt", "Bolt",     "BoltDouble", "BoltBomb",  "Bomb",
                                               "BombDouble", "Atom", "AtomBomb", "AtomBolt",   "AtomDouble"};

// ---- the pictures, shared by the lessons of a kind

using Picture = MatchLesson::Picture;

// Rows go from top to bottom, but cells count from the bottom left. Here the 3 at column 2 of the
// top row, {2, 2}, moves down to {2, 1} and turns 3324 into three 3s, which the stars mark. Digits
// are plain tiles; change one and the marks must be checked again.
const Picture line{{"5134", "3324", "2541"}, {"....", "***.", "...."}, {2, 2}, {2, 1}};
// In the boards for tapping both cells are the same: the tap is on {1, 0}, one of the three joined
// 3s.
const Picture group{{"2143", "3314", "4312"}, {"....", "**..", ".*.."}, {1, 0}, {1, 0}};
// The question mark stands for the tile that the lesson names, so one board serves balloons,
// crates, fires and purses. The plus marks it as hit by the match beside it.
const Picture besideLine{{"5134", "332?", "2541"}, {"....", "***+", "...."}, {2, 2}, {2, 1}};
const Picture besideGroup{{"2143", "33?1", "4312"}, {"....", "**+.", ".*.."}, {1, 0}, {1, 0}};
// The 3 at {2, 1} moves down and completes the bottom row; the v marks the tile above that row,
// which drops once the row is gone.
const Picture overLine{{"5124", "4?32", "3315"}, {"....", ".v..", "***."}, {2, 1}, {2, 0}};
const Picture overGroup{{"2143", "4?12", "3314"}, {"....", ".v..", "**.."}, {0, 0}, {0, 0}};
// The last pair is the size of the big tile. The question mark is its lower left corner, and the
// blanks to the right and above are the rest of it, so they must stay blank.
const Picture over2Line{{"5  4", "3? 2", "1335"}, {"....", ".v..", "***."}, {0, 1}, {0, 0}, false, {2, 2}};
const Picture over2Group{{"2  3", "4? 1", "1332"}, {"....", ".v..", ".**."}, {1, 0}, {1, 0}, false, {2, 2}};
const Picture over3Line{{"   4", "?  2", "3313"}, {"....", "v...", "***."}, {3, 0}, {2, 0}, false, {3, 2}};
const Picture over3Group{{"   4", "?  2", "3331"}, {"....", "v...", "***."}, {1, 0}, {1, 0}, false, {3, 2}};
const Picture over4Group{{"    ", "?   ", "3333"}, {"....", "v...", "****"}, {1, 0}, {1, 0}, false, {4, 2}};
// The 3 at {0, 1} moves right and completes column 1, which touches the tray.
const Picture besideTrayLine{{"5324", "31  ", "23? "}, {".*..", ".*..", ".*+."}, {0, 1}, {1, 1}, false, {2, 2}};
const Picture besideTrayGroup{{"2341", "13  ", "43? "}, {".*..", ".*..", ".*+."}, {1, 1}, {1, 1}, false, {2, 2}};
// The bolt is written into the board as h, since the question mark is taken by the box that it
// hits. It is fired where it stands, so both cells are the same here too.
const Picture boltSwap{{"5134", "h42?", "2513"}, {"....", "***+", "...."}, {0, 1}, {0, 1}};
const Picture boltTap{{"3124", "h42?", "2413"}, {"....", "***+", "...."}, {0, 1}, {0, 1}};
const Picture bubbleLine{{"5134", "3324", "2541"}, {"....", "oo*.", "...."}, {2, 2}, {2, 1}};
const Picture bubbleGroup{{"2143", "3314", "4312"}, {"....", "oo..", ".*.."}, {1, 0}, {1, 0}};
// The 1 from the top row fills the gap in 1121 and makes four. There is no question mark, as the
// special doesn't exist before the match.
const Picture fourLine{{"5214", "1121", "2543"}, {"....", "****", "...."}, {2, 2}, {2, 1}, true};
// The boards for tapping show groups of five, seven and nine for bolt, bomb and atom.
const Picture fiveGroup{{"3321", "3314", "3142"}, {"**..", "**..", "*..."}, {1, 1}, {1, 1}, true};
// The 1 at {3, 1} moves left into column 2, where it completes a row of three and a column of
// three at once.
const Picture crossLines{{"5314", "1121", "3415"}, {"..*.", "***.", "..*."}, {3, 1}, {2, 1}, true};
const Picture sevenGroup{{"3332", "3314", "3342"}, {"***.", "**..", "**.."}, {1, 1}, {1, 1}, true};
// The atom trades places with the 3 at {2, 1}, so the stars cover the atom and all five 3s of the
// board, the moved one at its new cell.
const Picture atomSwap{{"3153", "2?34", "3513"}, {"*..*", ".**.", "*..*"}, {1, 1}, {2, 1}};
const Picture nineGroup{{"3333", "3331", "3313"}, {"****", "***.", "**.."}, {1, 1}, {1, 1}, true};
// The exclamation mark stands for the lesson's second tile.
const Picture joinSwap{{"5134", "4?!1", "2513"}, {"++++", "+**+", "++++"}, {1, 1}, {2, 1}};
const Picture joinTap{{"3124", "4?!1", "2413"}, {"++++", "+**+", "++++"}, {1, 1}, {1, 1}};
// The cross lies on column 2, where the dragged bolt lands; in the tapped board below it lies on
// column 1, where the tap is.
const Picture crossSwap{{"5134", "4?!1", "2513"}, {"..+.", "+**+", "..+."}, {1, 1}, {2, 1}};
const Picture crossTap{{"3124", "4?!1", "2413"}, {".+..", "+**+", ".+.."}, {1, 1}, {1, 1}};
// Each t lies on a 1: that is the color which turns into specials. The marks have to follow the
// digits if these change.
const Picture colorSwap{{"5134", "4?!1", "2513"}, {"+t++", "+**t", "++t+"}, {1, 1}, {2, 1}};
const Picture colorTap{{"3124", "4?!1", "2413"}, {"+t++", "+**t", "++t+"}, {1, 1}, {1, 1}};

// The label is the key, and each one that the functions below can give for a kind has its row
// here. Renaming one in a single place makes the lookup return null without a word. The two
// characters replace the question and exclamation marks in the boards, the first board being for
// swapping and the second for tapping.
const MatchLesson lessons[] = {
    {"Match3", "Match three", "Line up three alike or more.\nLonger lines make specials.", 0, 0, line, group},
    {"Pop1", "Balloon", "Match beside a balloon to pop it.\nIt falls with the others.", 'o', 0, besideLine,
     besideGroup},
    {"Pop2", "Balloons", "Match beside twin balloons twice.\nEach hit pops one.", 'O', 0, besideLine, besideGroup,
     "balloon"},
    {"Ghost", "Crate", "Match beside a crate three times.\nUntil then nothing moves it.", 'x', 0, besideLine,
     besideGroup, "crate-2"},
    {"5Cupcakes", "Cupcakes", "Match beside the tray to take one.\nSpecials take them, too.", 't', 0, besideTrayLine,
     besideTrayGroup, "tray"},
    {"9Cupcakes", "Cupcakes", "Match beside the tray to take one.\nSpecials take them, too.", 't', 0, besideTrayLine,
     besideTrayGroup, "tray"},
    {"Fire", "Fire", "Match beside a fire to put it out.\nMiss it, and it spreads.", 'f', 0, besideLine, besideGroup},
    {"MicDrop", "Mic", "Bring it down to the floor.\nClear the tiles below it.", 'm', 0, overLine, overGroup},
    {"Amplifier", "Amplifier", "Bring it down to the floor.\nIt needs two free columns.", 'A', 0, over2Line,
     over2Group},
    {"BoomBox", "Boom box", "Bring it down to the floor.\nIt needs three free columns.", 'B', 0, over3Line, over3Group},
    {"EntertainmentConsole", "Console", "Bring it down to the floor.\nIt needs four free columns.", 'C', 0, overLine,
     over4Group},
    {"Spawn", "Coin purse", "Match beside a purse for coins.\nIt never runs dry.", '$', 0, besideLine, besideGroup,
     "purse", "coin"},
    {"Pupop", "Sealed box", "Hit it with a special first.\nThen a match beside it will do.", 'K', 0, boltSwap, boltTap,
     "chest-open"},
    {"Pupd", "Strongbox", "Only specials open it.\nMatches beside it do nothing.", 'k', 0, boltSwap, boltTap},
    {"Bubble", "Bubbles", "Match the tiles inside.\nSpecials burst them, too.", 0, 0, bubbleLine, bubbleGroup},
    {"Bolt", "Bolt", "Make bolts and fire them.\nEach clears a row or a column.", 'h', 0, fourLine, fiveGroup},
    {"BoltDouble", "Double bolt", "Join two bolts.\nThey clear a row and a column.", 'h', 'v', crossSwap, crossTap,
     "bolt-bolt"},
    {"BoltBomb", "Triple bolt", "Join a bolt and a bomb.\nThey clear three lanes each way.", 'h', 'b', joinSwap,
     joinTap, "bolt-bomb"},
    {"Bomb", "Bomb", "Make bombs and fire them.\nEach clears all around it.", 'b', 0, crossLines, sevenGroup},
    {"BombDouble", "Double bomb", "Join two bombs.\nHardly anything is left.", 'b', 'b', joinSwap, joinTap,
     "bomb-bomb"},
    {"Atom", "Atom", "Make atoms and fire them.\nEach takes a whole color.", 'a', 0, atomSwap, nineGroup},
    {"AtomBolt", "Atom + bolt", "Join an atom and a bolt.\nA whole color turns into bolts.", 'a', 'h', colorSwap,
     colorTap, "atom-bolt"},
    {"AtomBomb", "Atom + bomb", "Join an atom and a bomb.\nA whole color turns into bombs.", 'a', 'b', colorSwap,
     colorTap, "atom-bomb"},
    {"AtomDouble", "Double atom", "Join two atoms.\nThey clear the board.", 'a', 'a', joinSwap, joinTap, "atom-atom"},
};

// What is special about a tile that a goal counts.
struct Kind {
    // Null when there is nothing to tell about the goal.
    const MatchCardText* card;
    std::string_view lesson;
};

// The order of the tests decides, since a tile can have several of these traits. One that leaves
// at the bottom is sorted by size before anything else is looked at, and a size that isn't listed,
// such as 2 by 1, counts as a mic.
Kind kindOf(const MatchShapeModel& tile)
{
    if (tile.popAtBottom) {
        if (tile.bigSize == MatchCell(4, 4)) return {&console, "EntertainmentConsole"};
        if (tile.bigSize == MatchCell(3, 2)) return {&boomBox, "BoomBox"};
        if (tile.bigSize == MatchCell(2, 2)) return {&amplifier, "Amplifier"};
        return {&mic, "MicDrop"};
    }
    if (tile.willCreep) return {&fire, "Fire"};
    if (tile.powerupDamageOnly) return tile.swapOnDamage ? Kind{&sealedBox, "Pupop"} : Kind{&strongbox, "Pupd"};
    if (tile.spawnOnDamage) return {&purse, "Spawn"};
    // A plain tile has the same lesson under both inputs, as that row holds both boards; only the
    // card's wording differs.
    if (!tile.canDamage || tile.canMerge) return {MatchGameSolver::UseTileSwapInput() ? &gems : &blocks, "Match3"};
    // Counts the hits before the last one: 1 is the pair that takes two matches. This is tested
    // before canMove, or a pair that moves would pass for a single balloon.
    if (tile.hitsToBreak == 1) return {&balloons, "Pop2"};
    if (tile.canMove) return {&balloon, "Pop1"};
    // Reached only by tiles that can't move. A count of 9 has its own label, any other from 5 up
    // shares one, and what is below 5 ends as a crate.
    if (tile.hitsToBreak >= 5) return {&cupcakes, tile.hitsToBreak == 9 ? "9Cupcakes" : "5Cupcakes"};
    return {&crate, "Ghost"};
}

Kind kindOf(GoalType type, PowerupType powerup, const MatchShapeModel* tile)
{
    constexpr PowerupType singles[] = {PowerupType::None, PowerupType::RocketX, PowerupType::Bomb,
                                       PowerupType::Spinner};
    switch (type) {
    case GoalType::PowerupClass:
        powerup = singles[MatchShapeModel::PowerupClass(powerup, false)];
        [[fallthrough]];
    case GoalType::Powerup: {
        const std::size_t index = std::size_t(powerup);
        // None, and a value beyond the table, gives no card instead of reading past the end.
        if (index == 0 || index >= std::size(specials)) return {nullptr, ""};
        return {&specials[index], specialLessons[index]};
    }
    case GoalType::BreakOverlay:
        return {&bubbles, "Bubble"};
    case GoalType::SpawnTile:
        return {&purse, "Spawn"};
    default:
        // Goals without a tile are fine here, but get no card.
        return tile ? kindOf(*tile) : Kind{nullptr, ""};
    }
}

} // namespace

const MatchCardText* MatchLessons::cardFor(GoalType type, PowerupType powerup, const MatchShapeModel* tile)
{
    return kindOf(type, powerup, tile).card;
}

const MatchLesson* MatchLessons::lessonFor(GoalType type, PowerupType powerup, const MatchShapeModel* tile)
{
    return find(kindOf(type, powerup, tile).lesson);
}

const MatchLesson* MatchLessons::find(std::string_view label)
{
    const auto found = std::ranges::find(lessons, label, &MatchLesson::label);
    // The table is a plain array, so what was found is already a pointer to the row. Of two rows
    // with one label the first would win.
    return found == std::end(lessons) ? nullptr : found;
}
