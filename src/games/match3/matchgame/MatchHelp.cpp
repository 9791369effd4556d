/*
 * Supplies the help pages and the table of points for this game. The draw functions build small
 * pictures out of sprites and are handed to the help pages as callbacks, each getting an empty
 * picture to fill. Coordinates are measured from the middle of a picture, with y pointing up. The
 * table of points asks a fresh MatchGameSession what it pays, so most of its numbers follow the
 * session's defaults, while the texts of the help pages are fixed.
 */
#include "games/match3/matchgame/MatchHelp.hpp"
#include "frame/help/ScoreGuide.hpp"
#include "games/match3/matchgame/MatchGameSession.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include <array>

using namespace engine;

namespace {

const Look& look() { return Look::of("matchgame"); }

constexpr float wellSize = 60, pitch = 64, gemSize = 60;

// Centers the grid on the picture: columns 0 to 3 lie at x = -96, -32, 32 and 96, rows 0 to 2 at y
// = -64, 0 and 64.
Vec2 at(float col, float row) { return {(col - 1.5f) * pitch, (row - 1) * pitch}; } // of 4 x 3

void addWell(SceneObject& picture, Vec2 place)
{
    addPicture(picture, "box", {place.x, place.y, wellSize, wellSize}, look().theme.cell, 0.8f);
}
Image& addGem(SceneObject& picture, int gem, Vec2 place, float size = gemSize)
{
    return addPicture(picture, "gem-" + std::to_string(gem), {place.x, place.y, size, size});
}

// Slides to the left by a cell, over and over.
void slide(SceneObject& thing, Vec2 place, Vec2 way)
{
    // The way gives the direction and the distance. Two things with opposite ways run on the same
    // period and curve, so they trade places in step.
    auto& motion = thing.add<Varnel::AnimAutoMove>();
    motion.animMin = {place.x, place.y, 0};
    motion.animMax = {place.x + way.x, place.y + way.y, 0};
    motion.animMode = Anims::Modes::EaseInOut;
    motion.animPeriod = 1.2f;
}

void drawSwap(SceneObject& picture)
{
    // In the middle row, 1 1 6 1 becomes 1 1 1 6 once the last two gems are swapped. No other line
    // of three may stand here, or the picture would show a match before the swap.
    constexpr std::array<std::array<int, 4>, 3> gems{{{4, 5, 2, 3}, {1, 1, 6, 1}, {5, 3, 4, 2}}}; // from below
    for (int row = 0; row < 3; row++)
        for (int col = 0; col < 4; col++) addWell(picture, at(float(col), float(row)));
    // The gold frames mark where the line will be after the swap, not where the gems are now. Row
    // 1 lies at y = 0.
    for (int col = 0; col < 3; col++)
        addPicture(picture, "match3/select", {at(float(col), 1).x, 0, 80, 80}, Paint::gold);
    for (int row = 0; row < 3; row++)
        for (int col = 0; col < 4; col++) {
            const Vec2 place = at(float(col), float(row));
            Image& gem = addGem(picture, gems[std::size_t(row)][std::size_t(col)], place);
            if (row == 1 && col == 2) slide(gem.object(), place, {pitch, 0});
            if (row == 1 && col == 3) slide(gem.object(), place, {-pitch, 0});
        }
    // The hand starts a little off the gem in the last column and takes the same way, so it seems
    // to drag it.
    const Vec2 finger = at(3, 1) + Vec2(6, -24);
    slide(addPicture(picture, "guide-hand", {finger.x, finger.y, 48}).object(), finger, {-pitch, 0});
}

// Gems in a row, and what they make.
void addRecipe(SceneObject& picture, float y, int gem, std::initializer_list<Vec2> cells, const char* special)
{
    // Cells are counted from the middle row of a recipe. A gem one row up reaches 21 + 13.5 =
    // 34.5, just within half of the box's height of 70; a fifth column ends at -108 + 4 * 26 +
    // 13.5 = 9.5, clear of the arrow.
    constexpr float size = 27, step = 26, left = -108, rise = 21;
    addPicture(picture, "box", {0, y, 284, 70}, look().theme.cell, 0.8f);
    for (const Vec2 cell : cells) addGem(picture, gem, {left + cell.x * step, y + cell.y * rise}, size);
    addPicture(picture, "icon-arrow-right", {54, y, 20, 20}, look().theme.secondText);
    addPicture(picture, "fx-disc", {104, y, 84, 84}, look().accent.base.withAlpha(0.7f));
    addPicture(picture, special, {104, y, 54, 54});
}

void drawSpecials(SceneObject& picture)
{
    addRecipe(picture, 78, 1, {{0, 0}, {1, 0}, {2, 0}, {3, 0}}, "match3/bolt-h");
    // Two lines of three that share the corner at {2, -1}, so five gems are enough.
    addRecipe(picture, 0, 3, {{0, -1}, {1, -1}, {2, -1}, {2, 0}, {2, 1}}, "match3/bomb");
    addRecipe(picture, -78, 4, {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}}, "match3/atom");
}

void addSum(SceneObject& picture, float y, const char* a, const char* b, const char* sum)
{
    constexpr float step = 96, size = 56;
    const auto sign = [&](const char* text, float x) {
        addText(picture, text, {x, y, 40}, {.size = Type::heading, .color = look().theme.secondText});
    };
    // The glow is added before the icons so that it lies behind the sum.
    addPicture(picture, "fx-disc", {step, y, 112, 112}, Paint::gold.withAlpha(0.6f));
    addPicture(picture, a, {-step, y, size, size});
    sign("+", -step / 2);
    addPicture(picture, b, {0, y, size, size});
    sign("=", step / 2);
    addPicture(picture, sum, {step, y, size * 1.2f, size * 1.2f});
}

void drawJoins(SceneObject& picture)
{
    addSum(picture, 54, "match3/bolt-h", "match3/bomb", "match3/bolt-bomb");
    addSum(picture, -54, "match3/atom", "match3/atom", "match3/atom-atom");
}

void drawGoals(SceneObject& picture)
{
    constexpr float panelY = 50;
    addPicture(picture, look().theme.panel, {0, panelY, 280, 96});
    float x = -84;
    for (const char* icon : {"gem-1", "match3/bubble", "match3/bomb"}) {
        // x takes the values -84, 0 and 84, so only the third goal is above 0. It shows 1 still to
        // do, while the first two carry a check mark.
        const bool isLast = x > 0;
        addPicture(picture, icon, {x, panelY + 12, 46, 46});
        if (isLast)
            addText(picture, "1", {x, panelY - 24, 40}, {.size = Type::primary, .color = look().theme.text});
        else
            addSeal(picture, "icon-submit", {x, panelY - 22, 28}, Colors::leafRamp.base, Colors::white());
        x += 84;
    }
    for (const Place& star : {Place{-66, -62, 56, 56}, Place{0, -56, 72, 72}, Place{66, -62, 56, 56}})
        addPicture(picture, "match3/star", star);
}

} // namespace

HelpPages matchHelp()
{
    // The 100 points in the last rule are plain text and have to be changed along with
    // scorePtsExtraMoves.
    return {
        .name = "Match Game",
        .lines = {{"icon-hand", "Swap gems to join three."},
                  {"icon-star", "Reach every goal."},
                  {"icon-clock", "Mind your moves and the clock."}},
        .rules = {{"Swap two, join three", "Slide a gem onto its neighbor.\nThree alike in a line burst.", drawSwap},
                  {"Longer lines make specials", "Four make a bolt, two lines that\ncross a bomb, five an atom.",
                   drawSpecials},
                  {"Set them off", "Tap a special twice, or swap two\nof them for a bigger blast.", drawJoins},
                  {"Reach every goal", "Each move you have left then\nearns 100 points.", drawGoals}}};
}

HelpPages matchScoreGuide()
{
    using enum MatchShapeModel::PowerupType;
    // A throwaway round: the scoring methods return what they add, and its total is never read.
    MatchGameSession round;
    // The subgoal is scored once and multiplied: 3 * 1000 + 1000 = 4000 for a round with three
    // goals.
    const float goals = 3 * round.scoreSubgoalComplete(3) + round.scoreObjectiveComplete();
    const std::string rows = points({round.scoreRun(3), round.scoreRun(4), round.scoreRun(5)});
    // The range for joined specials is plain text. It spans scorePtsRocketDouble (250) to
    // scorePtsDoubleSpinner (2000) and has to be kept in step with them by hand.
    return scoreTable(look(), {{"gem-1", "Row of 3, 4 or 5", rows},
                               {"gem-5", "Lines that cross", points({round.scoreCross(3)}) + " + bomb"},
                               {"match3/bolt-h", "Bolt set off", points({round.scorePowerup(RocketX)})},
                               {"match3/bomb", "Bomb set off", points({round.scorePowerup(Bomb)})},
                               {"match3/atom", "Atom set off", points({round.scorePowerup(Spinner)})},
                               {"match3/atom-bomb", "Two of them joined", "250 to 2,000"},
                               {"icon-flag", "All goals reached", points({goals})},
                               {"icon-hand", "Each move left", points({round.scoreMoveBonus(1)})}});
}
