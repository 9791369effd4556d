/*
 * Composes the instruction and score pages of both titles out of small drawings made from real
 * board tiles. Each page entry carries a function that draws into the object it is given, so
 * nothing is drawn while the pages are being put together. Helpers build up from single tiles to
 * rows, sums and gains, and the style passed down through them decides how a tile looks. The
 * numbers are fixed examples, not results of the game's own move code.
 */
#include "games/sliding/SlidingHelp.hpp"
#include "games/sliding/TileFace.hpp"
#include "presentation/motion/AnimAutoBase.hpp"

using namespace engine;

namespace {

using Row = std::vector<int>; // 0 is an open cell
using Picture = std::function<void(SceneObject&)>;
enum Style : bool { Doubling, Triple };

// Leaves 6 between neighbouring tiles.
constexpr float tilePitch = 64, tileSize = 58;

void addTiles(SceneObject& picture, Style style, const Row& tiles, float y)
{
    // Centres the row on 0: four tiles start at -32 * 3 = -96 and end at 96.
    float x = -tilePitch / 2 * float(tiles.size() - 1);
    for (int number : tiles) {
        // Every place gets a cell picture, also beneath a tile; a 0 leaves it showing as open.
        addPicture(picture, "number-cell", {x, y, 62, 62}, Look::light.cell);
        if (number) addBoardTile(picture, number, style == Triple, {x, y}, tileSize);
        x += tilePitch;
    }
}

// A hand that pushes to the left, over and over.
void addPushingHand(SceneObject& picture)
{
    Image& hand = addPicture(picture, "guide-hand", {0, -6, 44});
    auto& motion = hand.object().add<Varnel::AnimAutoMove>();
    motion.animMin = {70, -6, 0};
    motion.animMax = {-40, -6, 0};
    motion.animMode = Anims::Modes::EaseInOut;
    motion.animPeriod = 1.4f;
    // The hand starts again from the right after each push. Reflected, it would glide back and
    // seem to push to the right as well.
    motion.animReflected = false;
}

// A row before and after a move to the left.
Picture push(Style style, Row before, Row after)
{
    // Captures by value, since the drawing runs after this function has returned and its rows are
    // gone.
    return [=](SceneObject& picture) {
        addTiles(picture, style, before, 68);
        addTiles(picture, style, after, -68);
        addPushingHand(picture);
    };
}

void addSign(SceneObject& picture, const char* sign, Vec2 place)
{
    addText(picture, sign, {place.x, place.y}, {.size = Type::heading, .color = Look::light.secondText});
}

// "a + b = c", the sum in a glow.
void addSum(SceneObject& picture, Style style, int a, int b, float y)
{
    constexpr float step = 96;
    const Color glow = Paint::gold.withAlpha(0.6f);
    // Added before the tiles so that it lies behind the sum, which the loop places at x = 96 after
    // the addends at -96 and 0.
    addPicture(picture, "fx-disc", {step, y, 112, 112}, glow);
    float x = -step;
    for (int number : {a, b, a + b}) {
        addBoardTile(picture, number, style == Triple, {x, y}, 66);
        x += step;
    }
    addSign(picture, "+", {-step / 2, y});
    addSign(picture, "=", {step / 2, y});
}

struct Sum {
    int a, b;
};
Picture sums(Style style, Sum upper, Sum lower)
{
    return [=](SceneObject& picture) {
        addSum(picture, style, upper.a, upper.b, 52);
        addSum(picture, style, lower.a, lower.b, -52);
    };
}

// What a join earns.
Picture points(Style style, Sum sum, std::string_view icon, std::string gain)
{
    // The gain is copied, but the icon is only a view of its text, so callers must pass text that
    // outlives the picture, such as a literal.
    return [=](SceneObject& picture) {
        addSum(picture, style, sum.a, sum.b, 44);
        addPicture(picture, icon, {-44, -56, 40, 40}, Colors::orangeRamp.base);
        addText(picture, gain, {-14, -56},
                {.size = Type::banner, .color = Look::light.gain, .align = Label::Align::Left});
    };
}

// The factor 2 and the bonus 10 repeat the defaults in SlidingGameSession and must change with
// them. Joining 6 and 6 shows 2 * 12 = "+24"; the second picture shows "+10" whatever its sum.
HelpPages scoreGuide(Style style, Sum join, Sum highest)
{
    const auto gain = [](int points) { return "+" + std::to_string(points); };
    return {.name = "Points",
            .lines = {{"icon-star", "Twice the number of each join."},
                      {"icon-trophy", "10 for a new highest number."},
                      {"icon-hint", "Big numbers pay most."}},
            .rules = {{"Joining", "A join earns twice\nthe number that it makes.",
                       points(style, join, "icon-star", gain(2 * (join.a + join.b)))},
                      {"New heights", "Each new highest number\nearns 10 on top.",
                       points(style, highest, "icon-trophy", gain(10))}},
            .heading = "Score guide"};
}

} // namespace

HelpPages halvekHelp()
{
    return {.name = "Halvek",
            .lines = {{"icon-hand", "Slide the whole board."},
                      {"icon-star", "Join numbers for points."},
                      {"icon-clock", "Your move starts the clock."}},
            .rules = {
                {"Slide the board", "Every row that can\nmoves by one cell.", push(Triple, {0, 3, 0, 6}, {3, 0, 6, 0})},
                {"Join the numbers", "1 joins 2. From 3 on,\nonly equal numbers join.", sums(Triple, {1, 2}, {3, 3})},
                {"Mind the next tile", "It comes in from the edge\nthat your move has opened.",
                 push(Triple, {3, 3, 12, 1}, {6, 12, 1, 2})}}};
}

HelpPages morrinHelp()
{
    return {.name = "Morrin",
            .lines = {{"icon-hand", "Slide the whole board."},
                      {"icon-star", "Equal numbers join."},
                      {"icon-clock", "The clock runs from the start."}},
            .rules = {{"Slide the board", "Every row that can\nmoves by one cell.",
                       push(Doubling, {0, 2, 0, 4}, {2, 0, 4, 0})},
                      {"Double up", "Two equal numbers join\nand make their sum.", sums(Doubling, {2, 2}, {8, 8})},
                      {"Leave some room", "After each move a new tile\nturns up in any open cell.",
                       push(Doubling, {4, 4, 0, 8}, {8, 2, 8, 0})}}};
}

// The sums must be joins that the title allows: equal numbers from its own series.
HelpPages halvekScoreGuide() { return scoreGuide(Triple, {6, 6}, {24, 24}); }
HelpPages morrinScoreGuide() { return scoreGuide(Doubling, {8, 8}, {32, 32}); }
