/*
 * Holds the lessons and finds the one that suits a goal. A goal's type, powerup and tile are
 * turned into a label, and the table is searched for it; cardFor() makes a short card text of the
 * result. Each lesson has two pictures, one for swapping tiles and one for tapping groups. The
 * texts are written for swapping, and worded() changes them when the game is played by tapping.
 */
#include "games/match3/pregame/MatchLessons.hpp"
#include "games/match3/board/MatchGameSolver.hpp"
#include <algorithm>
#include <iterator>

using GoalType = MatchGoalModel::Type;
using PowerupType = MatchShapeModel::PowerupType;

namespace {

// ---- the pictures, shared by the lessons of a kind

using Picture = MatchLesson::Picture;

// A picture has its tiles, what becomes of each cell, and the cells where the move starts and
// ends; then, if needed, whether it makes a special and how large the lesson's tile is. Rows are
// written from the top, but cells count from the lower left. Here the 3 at (2, 2) changes places
// with the 2 at (2, 1), which completes the middle row.
const Picture line{{"5134", "3324", "2541"}, {"....", "***.", "...."}, {2, 2}, {2, 1}};
// Start and end are the same cell, which means a tap. The three 3s touch each other but form no
// line.
const Picture group{{"2143", "3314", "4312"}, {"....", "**..", ".*.."}, {1, 0}, {1, 0}};
// '+' is a cell that is hit without being part of the match.
const Picture besideLine{{"5134", "332?", "2541"}, {"....", "***+", "...."}, {2, 2}, {2, 1}};
const Picture besideGroup{{"2143", "33?1", "4312"}, {"....", "**+.", ".*.."}, {1, 0}, {1, 0}};
// 'v' is a tile that falls when the match below it is gone, and is then taken.
const Picture overLine{{"5124", "4?32", "3315"}, {"....", ".v..", "***."}, {2, 1}, {2, 0}};
const Picture overGroup{{"2143", "4?12", "3314"}, {"....", ".v..", "**.."}, {0, 0}, {0, 0}};
// The big tile's '?' stands in its lower left cell. The blanks are the cells it covers, which have
// no tiles of their own.
const Picture over2Line{{"5  4", "3? 2", "1335"}, {"....", ".v..", "***."}, {0, 1}, {0, 0}, false, {2, 2}};
const Picture over2Group{{"2  3", "4? 1", "1332"}, {"....", ".v..", ".**."}, {1, 0}, {1, 0}, false, {2, 2}};
const Picture over3Line{{"   4", "?  2", "3313"}, {"....", "v...", "***."}, {3, 0}, {2, 0}, false, {3, 2}};
const Picture over3Group{{"   4", "?  2", "3331"}, {"....", "v...", "***."}, {1, 0}, {1, 0}, false, {3, 2}};
const Picture over4Group{{"    ", "?   ", "3333"}, {"....", "v...", "****"}, {1, 0}, {1, 0}, false, {4, 2}};
// The swap puts a 3 at (1, 1) and so completes the second column, right beside the tray.
const Picture besideTrayLine{{"5324", "31  ", "23? "}, {".*..", ".*..", ".*+."}, {0, 1}, {1, 1}, false, {2, 2}};
const Picture besideTrayGroup{{"2341", "13  ", "43? "}, {".*..", ".*..", ".*+."}, {1, 1}, {1, 1}, false, {2, 2}};
const Picture boltSwap{{"5134", "h42?", "2513"}, {"....", "***+", "...."}, {0, 1}, {0, 1}};
const Picture boltTap{{"3124", "h42?", "2413"}, {"....", "***+", "...."}, {0, 1}, {0, 1}};
// 'o' is a matched cell with a bubble over it.
const Picture bubbleLine{{"5134", "3324", "2541"}, {"....", "oo*.", "...."}, {2, 2}, {2, 1}};
const Picture bubbleGroup{{"2143", "3314", "4312"}, {"....", "oo..", ".*.."}, {1, 0}, {1, 0}};
// The swap makes four 1s in a row, and a special takes the place of the tile that was moved.
const Picture fourLine{{"5214", "1121", "2543"}, {"....", "****", "...."}, {2, 2}, {2, 1}, true};
const Picture fiveGroup{{"3321", "3314", "3142"}, {"**..", "**..", "*..."}, {1, 1}, {1, 1}, true};
// The swapped 1 completes a row and a column at once: five tiles that share the cell (2, 1).
const Picture crossLines{{"5314", "1121", "3415"}, {"..*.", "***.", "..*."}, {3, 1}, {2, 1}, true};
const Picture sevenGroup{{"3332", "3314", "3342"}, {"***.", "**..", "**.."}, {1, 1}, {1, 1}, true};
// The atom is swapped with a 3, so all five 3s of the board are marked along with it.
const Picture atomSwap{{"3153", "2?34", "3513"}, {"*..*", ".**.", "*..*"}, {1, 1}, {2, 1}};
const Picture nineGroup{{"3333", "3331", "3313"}, {"****", "***.", "**.."}, {1, 1}, {1, 1}, true};
const Picture joinSwap{{"5134", "4?!1", "2513"}, {"++++", "+**+", "++++"}, {1, 1}, {2, 1}};
const Picture joinTap{{"3124", "4?!1", "2413"}, {"++++", "+**+", "++++"}, {1, 1}, {1, 1}};
// A swap joins the specials at (2, 1) and a tap at (1, 1), so the cleared column differs between
// this picture and the next.
const Picture crossSwap{{"5134", "4?!1", "2513"}, {"..+.", "+**+", "..+."}, {1, 1}, {2, 1}};
const Picture crossTap{{"3124", "4?!1", "2413"}, {".+..", "+**+", ".+.."}, {1, 1}, {1, 1}};
// 't' marks the tiles that turn into the second special before they go off: here all the 1s.
const Picture colorSwap{{"5134", "4?!1", "2513"}, {"+t++", "+**t", "++t+"}, {1, 1}, {2, 1}};
const Picture colorTap{{"3124", "4?!1", "2413"}, {"+t++", "+**t", "++t+"}, {1, 1}, {1, 1}};

// In each entry come the label, the title, the kind of thing, the card's message, the longer text,
// the letters of the lesson's one or two tiles, and the pictures for swapping and tapping. After
// them may follow the sprite it turns into and the one it gives. The labels must match those that
// the labelFor() functions return, or the lesson won't be found. A letter of 0 means that the
// lesson has no such tile.
const MatchLesson lessons[] = {
    {"Match3", "Match three", "TILE", "Match three\nor more.",
     "Line up three alike or more.\nLonger lines make specials.", 0, 0, line, group},
    {"Pop1", "Balloon", "BLOCK", "Match beside\nto pop it.",
     "Match beside a balloon to pop it.\nIt falls with the others.", 'o', 0, besideLine, besideGroup},
    {"Pop2", "Balloons", "BLOCK", "Match beside\nthem twice.", "Match beside twin balloons twice.\nEach hit pops one.",
     'O', 0, besideLine, besideGroup, "balloon"},
    {"Ghost", "Crate", "BLOCK", "Match beside\nthree times.",
     "Match beside a crate three times.\nUntil then nothing moves it.", 'x', 0, besideLine, besideGroup, "crate-2"},
    {"5Cupcakes", "Cupcakes", "BLOCK", "Match beside\nto take one.",
     "Match beside the tray to take one.\nSpecials take them, too.", 't', 0, besideTrayLine, besideTrayGroup, "tray"},
    {"9Cupcakes", "Cupcakes", "BLOCK", "Match beside\nto take one.",
     "Match beside the tray to take one.\nSpecials take them, too.", 't', 0, besideTrayLine, besideTrayGroup, "tray"},
    {"Fire", "Fire", "HAZARD", "Match beside\nto put it out.",
     "Match beside a fire to put it out.\nMiss it, and it spreads.", 'f', 0, besideLine, besideGroup},
    {"MicDrop", "Mic", "DROP", "Match below\nto drop it.",
     "Match gems of one color below it.\nIt has to reach the floor.", 'm', 0, overLine, overGroup},
    {"Amplifier", "Amplifier", "DROP", "Match below\nto drop it.",
     "Bring it down to the floor.\nIt needs two free columns.", 'A', 0, over2Line, over2Group},
    {"BoomBox", "Boom box", "DROP", "Match below\nto drop it.",
     "Bring it down to the floor.\nIt needs three free columns.", 'B', 0, over3Line, over3Group},
    {"EntertainmentConsole", "Console", "DROP", "Match below\nto drop it.",
     "Bring it down to the floor.\nIt needs four free columns.", 'C', 0, overLine, over4Group},
    {"Spawn", "Coin purse", "SOURCE", "Match beside\nfor coins.", "Match beside a purse for coins.\nIt never runs dry.",
     '$', 0, besideLine, besideGroup, "purse", "coin"},
    {"Pupop", "Sealed box", "LOCKED", "A special first,\nthen a match.",
     "Hit it with a special first.\nThen a match beside it will do.", 'K', 0, boltSwap, boltTap, "chest-open"},
    {"Pupd", "Strongbox", "LOCKED", "Only specials\nopen it.", "Only specials open it.\nMatches beside it do nothing.",
     'k', 0, boltSwap, boltTap},
    {"Bubble", "Bubbles", "COVER", "Match the\ntiles inside.", "Match the tiles inside.\nSpecials burst them, too.", 0,
     0, bubbleLine, bubbleGroup},
    {"Bolt", "Bolt", "POWER", "Make and\nfire them.", "Make bolts and fire them.\nEach clears a row or a column.", 'h',
     0, fourLine, fiveGroup},
    {"BoltDouble", "Double bolt", "COMBO", "Join two bolts.", "Join two bolts.\nThey clear a row and a column.", 'h',
     'v', crossSwap, crossTap, "bolt-bolt"},
    {"BoltBomb", "Triple bolt", "COMBO", "Join a bolt\nand a bomb.",
     "Join a bolt and a bomb.\nThey clear three lanes each way.", 'h', 'b', joinSwap, joinTap, "bolt-bomb"},
    {"Bomb", "Bomb", "POWER", "Make and\nfire them.", "Make bombs and fire them.\nEach clears all around it.", 'b', 0,
     crossLines, sevenGroup},
    {"BombDouble", "Double bomb", "COMBO", "Join two bombs.", "Join two bombs.\nHardly anything is left.", 'b', 'b',
     joinSwap, joinTap, "bomb-bomb"},
    {"Atom", "Atom", "POWER", "Make and\nfire them.", "Make atoms and fire them.\nEach takes a whole color.", 'a', 0,
     atomSwap, nineGroup},
    {"AtomBolt", "Atom + bolt", "COMBO", "Join an atom\nand a bolt.",
     "Join an atom and a bolt.\nA whole color turns into bolts.", 'a', 'h', colorSwap, colorTap, "atom-bolt"},
    {"AtomBomb", "Atom + bomb", "COMBO", "Join an atom\nand a bomb.",
     "Join an atom and a bomb.\nA whole color turns into bombs.", 'a', 'b', colorSwap, colorTap, "atom-bomb"},
    {"AtomDouble", "Double atom", "COMBO", "Join two atoms.", "Join two atoms.\nThey clear the board.", 'a', 'a',
     joinSwap, joinTap, "atom-atom"},
};

std::string_view labelFor(const MatchShapeModel& tile)
{
    using Kind = MatchShapeModel::Kind;
    // Indexed by the value of Kind, so the order must follow that enum, and a new kind needs an
    // entry here.
    constexpr std::string_view labels[] = {
        MatchLessons::basics, "Fire", "MicDrop", "Spawn", "Pupd", "Pupop", "Ghost", "Pop2", "Pop1"};
    const Kind kind = tile.kind();
    // Size and strength come before the table, because one kind covers several lessons.
    if (kind == Kind::Digger && tile.bigSize == MatchCell(2, 2)) return "Amplifier";
    if (kind == Kind::Digger && tile.bigSize == MatchCell(3, 2)) return "BoomBox";
    if (kind == Kind::Digger && tile.bigSize == MatchCell(4, 4)) return "EntertainmentConsole";
    // Exactly 9 hits give the large tray; 6, for example, counts as the small one. A crate of
    // fewer than 5 hits takes its label from the table.
    if (kind == Kind::Crate && tile.hitsToBreak >= 5) return tile.hitsToBreak == 9 ? "9Cupcakes" : "5Cupcakes";
    return labels[int(kind)];
}

std::string_view labelFor(GoalType type, PowerupType powerup, const MatchShapeModel* tile)
{
    // Indexed by the value of PowerupType, so the order must follow that enum. Two of its values
    // share the lesson on bolts.
    constexpr std::string_view specials[] = {"",           "Bolt", "Bolt",     "BoltDouble", "BoltBomb",  "Bomb",
                                             "BombDouble", "Atom", "AtomBomb", "AtomBolt",   "AtomDouble"};
    switch (type) {
    case GoalType::PowerupClass:
        // Reduces the powerup to its plain form first, so that variants of one class lead to the
        // same lesson.
        return specials[std::size_t(MatchShapeModel::plainOf(powerup))];
    case GoalType::Powerup:
        return specials[std::size_t(powerup)];
    case GoalType::BreakOverlay:
        return "Bubble";
    case GoalType::SpawnTile:
        return "Spawn";
    default:
        return tile ? labelFor(*tile) : "";
    }
}

} // namespace

// Returns a pointer into the table, which lives as long as the program, so callers may keep it. It
// is null when no lesson has the label.
const MatchLesson* MatchLessons::lessonFor(GoalType type, PowerupType powerup, const MatchShapeModel* tile)
{
    const auto found = std::ranges::find(lessons, labelFor(type, powerup, tile), &MatchLesson::label);
    return found == std::end(lessons) ? nullptr : found;
}

std::string MatchLessons::worded(std::string_view text)
{
    // The order matters, as each pair works on what the ones before it have left. "Match three"
    // has to come before "Match", or it would end as "Tap three"; likewise "Matches" would become
    // "Tapes".
    constexpr std::pair<std::string_view, std::string_view> tapped[] = {{"Gems", "Blocks"},
                                                                        {"Match gems", "Tap groups"},
                                                                        {"Match three", "Tap two"},
                                                                        {"Line up three", "Tap two"},
                                                                        {"Longer lines", "Larger groups"},
                                                                        {"Matches", "Taps"},
                                                                        {"Match", "Tap"},
                                                                        {"a match", "a tap"}};
    std::string words(text);
    if (MatchGameSolver::UseTileSwapInput()) return words;
    for (const auto& [match, tap] : tapped)
        if (const std::size_t at = words.find(match); at != words.npos) words.replace(at, match.size(), tap);
    return words;
}

std::optional<MatchCardText> MatchLessons::cardFor(GoalType type, PowerupType powerup, const MatchShapeModel* tile)
{
    // A goal of breaking anything names no tile, so there is no single lesson to look up, and it
    // gets a card of its own.
    if (type == GoalType::BreakAny && !tile)
        return MatchCardText{"Blockers", worded("Match beside\nto break them."), "BLOCK"};
    const MatchLesson* lesson = lessonFor(type, powerup, tile);
    // Without a lesson there is no card, and callers must check for that.
    if (!lesson) return {};
    // A goal made just for this question, with nothing but its type set.
    const bool isEndless = MatchGoalModel::SubGoal{.type = type}.isEndless();
    // The basic lesson's title tells what to do, but a card names a thing: "Gems", or "Blocks"
    // where groups are tapped.
    return MatchCardText{worded(lesson->label == basics ? "Gems" : lesson->title),
                         isEndless ? "As many as\nyou can." : worded(lesson->message), lesson->typeName};
}
