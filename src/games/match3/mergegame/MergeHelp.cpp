/*
 * Supplies the help and the score guide of Merge Game: short texts, with a function for each rule
 * that draws its picture. The drawing functions share small helpers for blocks, boards, hands,
 * arrows and figures, and count places from the middle of the picture they are given. What is
 * added later lies on top, so boxes and glows go in first. The numbers shown are typed in here,
 * not read from MergeGameSession, and have to change along with it.
 */
#include "games/match3/mergegame/MergeHelp.hpp"
#include "games/match3/mergegame/MultiplierStar.hpp"
#include <array>
#include <fmt/format.h>

using namespace engine;

namespace {

const Look& look() { return Look::of("mergegame"); }

constexpr float boardPitch = 64;

Image& addBlock(SceneObject& picture, int color, Vec2 at, float size, const char* sign = "")
{
    return addPicture(picture, fmt::format("mergegame/block-{0}{1}", color, sign), {at.x, at.y, size, size});
}
void addHand(SceneObject& picture, Vec2 at)
{
    // The place passed in is where the finger points; the middle of the picture lies 8 to the
    // right of it and 22 below.
    constexpr float right = 8, below = 22, size = 48; // of the finger's tip
    addPicture(picture, "guide-hand", {at.x + right, at.y - below, size});
}
void addArrow(SceneObject& picture, Vec2 at)
{
    addPicture(picture, "icon-arrow-right", {at.x, at.y, 20, 20}, look().theme.secondText);
}
void addSpecial(SceneObject& picture, const char* name, Vec2 at, float size, Color light)
{
    addPicture(picture, "fx-disc", {at.x, at.y, size * 1.6f, size * 1.6f}, light.withAlpha(0.6f));
    addPicture(picture, name, {at.x, at.y, size, size});
}
Label& addFigure(SceneObject& picture, const std::string& text, Vec2 at, float size, Color color = look().theme.text)
{
    return addText(picture, text, {at.x, at.y, 120}, {.size = size, .color = color});
}

// Rows from below, by colour; the threes are lit, and `m` is a mic.
void addBoard(SceneObject& picture, std::initializer_list<std::string_view> rows, float x)
{
    constexpr float size = 68, lit = 84, micSize = 58;
    const auto forEachBlock = [&](auto work) {
        Vec2 at(0, -boardPitch);
        for (const std::string_view row : rows) {
            // Centers each row on x: four blocks run from x - 96 to x + 96. Three rows, from -64
            // up to 64, are centered in height as well.
            at.x = x - float(row.size() - 1) / 2 * boardPitch;
            for (const char block : row) work(block, at), at.x += boardPitch;
            at.y += boardPitch;
        }
    };
    // A pass of its own, before the blocks: the glows are wider than the pitch and would cover
    // neighbors that were already drawn.
    forEachBlock([&](char block, Vec2 at) {
        if (block == '3') addPicture(picture, "match3/select", {at.x, at.y, lit, lit}, Paint::gold);
    });
    // Any character but m is taken as a digit and becomes the color number in the picture's name.
    forEachBlock([&](char block, Vec2 at) {
        if (block == 'm')
            addPicture(picture, "match3/mic", {at.x, at.y, micSize, micSize});
        else
            addBlock(picture, block - '0', at, size);
    });
}

void drawGroup(SceneObject& picture)
{
    addBoard(picture, {"4332", "2134", "1431"}, 0);
    // Half a pitch right and one down is the third block of the lowest row, one of the four lit
    // threes that touch.
    addHand(picture, Vec2(0.5f, -1) * boardPitch);
}

void addRecipe(SceneObject& picture, float y, int count, int color, const char* sign, const char* special, Color light)
{
    constexpr float size = 28, pitch = 26, left = -72;
    addPicture(picture, "box", {0, y, 284, 70}, look().theme.cell, 0.9f);
    addFigure(picture, std::to_string(count), {-116, y}, Type::score);
    // An odd count puts the extra block in the upper row: 5 gives 3 and 2, 9 gives 5 and 4.
    const int upper = (count + 1) / 2;
    for (int i = 0; i < count; i++) {
        const int col = i < upper ? i : i - upper;
        addBlock(picture, color, {left + pitch * float(col), y + (i < upper ? pitch : -pitch) / 2}, size, sign);
    }
    addArrow(picture, {72, y});
    addSpecial(picture, special, {112, y}, 54, light);
}

void drawSpecials(SceneObject& picture)
{
    constexpr float step = 78;
    addRecipe(picture, step, 5, 2, "-bolt", "match3/bolt-h", Colors::sunRamp.base);
    addRecipe(picture, 0, 7, 3, "-bomb", "match3/bomb", Colors::indigoRamp.light);
    addRecipe(picture, -step, 9, 4, "-atom", "mergegame/atom-4", Colors::skyRamp.light);
}

void addJoin(SceneObject& picture, float y, const char* tapped, const char* other, const char* sum)
{
    constexpr float size = 64;
    addPicture(picture, "box", {0, y, 284, 104}, look().theme.cell, 0.9f);
    addPicture(picture, tapped, {-98, y, size, size});
    // The two specials stand 64 apart, which is their own size, so they touch as the rule asks.
    addPicture(picture, other, {-34, y, size, size});
    addArrow(picture, {22, y});
    addSpecial(picture, sum, {88, y}, 80, Paint::gold);
}

void drawJoins(SceneObject& picture)
{
    constexpr float step = 57;
    addJoin(picture, step, "match3/bolt-h", "match3/bomb", "match3/bolt-bomb");
    addJoin(picture, -step, "mergegame/atom-4", "match3/bolt-v", "match3/atom-bolt");
    // Points at the left special of the upper row, the one passed as tapped.
    addHand(picture, {-98, step});
}

void drawStars(SceneObject& picture)
{
    constexpr float width = 246, height = 17, y = 46, filled = 0.91f, star = 42;
    constexpr auto& places = multiplierStarPlaces;
    addPicture(picture, "bar-track", {0, y, width, height + 8}, {}, 1.2f);
    // Shifts the middle left by half of what is missing, so the left edge stays put: a full fill
    // of 238 and this one of about 217 both start at -119.
    addPicture(picture, "bar-fill", {(filled - 1) * (width - 8) / 2, y, filled * (width - 8), height},
               Colors::sunRamp.base, 1.2f);
    for (std::size_t i = 0; i < places.size(); i++)
        addMultiplierStar(picture, int(i) + 2, {(places[i] - 0.5f) * width, y + 1, star, star}, Type::note)
            .lit.setActive(places[i] < filled);
    // 6,525 is 2,175 times 3, so the second star has to be the last one lit. Check this when
    // changing the filled share or the star places.
    addFigure(picture, "2,175", {-82, -48}, Type::heading, look().theme.secondText);
    addArrow(picture, {-20, -48});
    addFigure(picture, "6,525", {64, -48}, 36, look().theme.highlight);
}

// ---- what scores

void drawGoalBlocks(SceneObject& picture)
{
    constexpr float pitch = 68, size = 68;
    constexpr std::array points{"x1", "x2", "x2", "x2"}; // what one is worth depends on the board
    // The glows, 86 wide at a pitch of 68, overlap, so all four go in before the blocks of the
    // second loop.
    for (int i = 0; i < int(points.size()); i++) {
        const Vec2 at((float(i) - 1.5f) * pitch, 10);
        addPicture(picture, "match3/select", {at.x, at.y, 86, 86}, Paint::gold);
    }
    for (int i = 0; i < int(points.size()); i++) {
        const Vec2 at((float(i) - 1.5f) * pitch, 10);
        addBlock(picture, 4, at, size);
        addFigure(picture, points[std::size_t(i)], at + Vec2(0, 62), Type::primary, look().theme.gain);
    }
    // On the block marked x1: the first step of a turn counts once and the others twice, as in
    // scoreObjective.
    addHand(picture, {-1.5f * pitch, 10});
}

void drawFall(SceneObject& picture)
{
    constexpr float boardX = -42, pointsX = 106;
    addBoard(picture, {"433", "231", "1m4"}, boardX);
    // The tap takes the lit threes, among them both blocks under the mic, so the mic falls two
    // rows. The figures beside those rows show what each pays: x1 for the first, x2 for the
    // second.
    addHand(picture, {boardX, -boardPitch});
    addFigure(picture, "x1", {pointsX, 0}, Type::primary, look().theme.gain);
    addFigure(picture, "x2", {pointsX, -boardPitch}, Type::primary, look().theme.gain);
}

void drawCombos(SceneObject& picture)
{
    // Repeats comboLengths and comboLengthScores of the session. The colors below are those of the
    // tiers from 5 up in addCombo.
    constexpr std::array<std::array<int, 2>, 4> combos{{{5, 10}, {10, 25}, {15, 50}, {20, 100}}};
    const Color colors[] = {Colors::tealRamp.base, Colors::orangeRamp.base, Colors::pinkRamp.base,
                            Colors::violetRamp.base};
    for (std::size_t i = 0; i < combos.size(); i++) {
        const Vec2 at(i % 2 ? 74.f : -74.f, i < 2 ? 58.f : -58.f);
        addPicture(picture, "mergegame/combo", {at.x, at.y, 112, 108}, colors[i]);
        addFigure(picture, fmt::format("{0}<size=-12>x</size>", combos[i][0]), at + Vec2(0, 12), 32, Colors::white());
        addPicture(picture, "chip", {at.x, at.y - 32, 62, 34}, 0x4A1838_rgb, 0.8f);
        addFigure(picture, fmt::format("+{0}", combos[i][1]), at - Vec2(0, 30), Type::label, Colors::white());
    }
}

void drawTime(SceneObject& picture)
{
    addPicture(picture, "fx-disc", {0, 34, 190, 190}, look().accent.base.withAlpha(0.7f));
    addPicture(picture, "icon-clock", {0, 38, 84, 84}, Colors::white());
    // 47 seconds at ScorePtsPerSecond, which is 1 times 10, make the 470 on the right.
    addFigure(picture, "47s", {-84, -62}, Type::heading, look().theme.secondText);
    addArrow(picture, {-30, -62});
    addFigure(picture, "+470", {44, -62}, 36, look().theme.highlight);
}

} // namespace

HelpPages mergeHelp()
{
    // The counts in the second rule are drawn by drawSpecials as 5, 7 and 9 blocks, so text and
    // picture have to change together.
    return {.name = "Merge Game",
            .lines = {{"icon-hand", "Tap blocks that touch."},
                      {"icon-star", "Fill the bar for stars."},
                      {"icon-clock", "Be quick: seconds count."}},
            .rules = {{"Tap two or more", "Blocks of one color that touch\nburst together.", drawGroup},
                      {"Big groups make specials",
                       "Five blocks make a bolt, seven a bomb,\nnine an atom. The signs tell you.", drawSpecials},
                      {"Join specials", "Tap a special that touches another:\nthey go off as one.", drawJoins},
                      {"Stars multiply your score",
                       "Specials fill the bar, atoms most.\nFinish the goals and the stars count.", drawStars}}};
}

HelpPages mergeScoreGuide()
{
    // No intro lines are given, which goes with hasIntro being off. The rule about falling puts
    // into words what rowsToFall adds to the steps of a goal.
    return {.rules = {{"Goal blocks score", "The first of a tap once, the rest twice.\nOther blocks score nothing.",
                       drawGoalBlocks},
                      {"Mics score as they fall",
                       "Each row down pays like a goal block.\nAmplifiers and boom boxes do the same.", drawFall},
                      {"Combos", "5, 10, 15 or 20 at once:\n10, 25, 50 or 100 more.", drawCombos},
                      {"Stars", "Finish the goals: the last star lit\nmultiplies these points.", drawStars},
                      {"Time", "Finish the goals: every second left\nis worth 10 points.", drawTime}},
            .heading = "Score guide",
            .hasIntro = false};
}
