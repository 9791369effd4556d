/*
 * Builds the help and points pages of two sliding number titles as plain data: icon lines, and
 * rules with a text and a picture. Each picture is a function that owns its rows and draws them
 * only when it is given a scene object. The rows and amounts are written by hand, so they have to
 * be kept in step with the rules of play.
 */
#include "games/blockpuzzles/HelpPages.hpp"
#include "games/blockpuzzles/TileFace.hpp"

using namespace engine;

namespace {

using Row = std::vector<int>; // 0 is an open cell

// Centres the row on x = 0: four tiles stand at -96, -32, 32 and 96, two at -32 and 32. An empty
// row draws nothing.
void drawRow(SceneObject& picture, const Row& tiles, float y)
{
    constexpr float pitch = 64;
    float x = -pitch / 2 * float(tiles.size() - 1);
    for (int number : tiles) {
        // Open cells are drawn too. A tile of 58 on a cell of 62 leaves a rim of 2 on each side.
        addPicture(picture, "number-cell", {x, y, 62, 62}, Look::light.cell);
        if (number) addPlainTile(picture, number, {x, y}, 58);
        x += pitch;
    }
}

// A row before and after a move to the left.
std::function<void(SceneObject&)> example(Row before, Row after)
{
    // The rows move into the function, which is called after example() has returned.
    return [before = std::move(before), after = std::move(after)](SceneObject& picture) {
        drawRow(picture, before, 62);
        // The arrow points right by itself; the turn makes it point down, from the first row to
        // the second.
        addPicture(picture, "icon-arrow-right", {0, 0, 30, 30}, Look::light.secondText)
            .transform()
            .setLocalAngles({0, 0, -90});
        drawRow(picture, after, -62);
    };
}

// What joins, and what it earns.
std::function<void(SceneObject&)> points(Row joined, std::string_view icon, std::string gain)
{
    // The icon's name is copied into a string, because a view could outlive the text it refers to.
    return [joined = std::move(joined), icon = std::string(icon), gain = std::move(gain)](SceneObject& picture) {
        drawRow(picture, joined, 44);
        addPicture(picture, icon, {-44, -52, 40, 40}, Paint::gold);
        addText(picture, gain, {-14, -52},
                {.size = Type::banner, .color = Look::light.gain, .align = Label::Align::Left});
    };
}

} // namespace

HelpPages halvekHelp()
{
    // Tiles move one cell, not up to the edge: {0, 3, 0, 6} becomes {3, 0, 6, 0}. In the second
    // example 1 and 2 make 3 and the rest follow by one; in the third the new 2 fills the
    // right-hand cell.
    return {
        .name = "Halvek",
        .lines = {{"icon-hand", "Slide the whole board."},
                  {"icon-star", "Join numbers for points."},
                  {"icon-clock", "Be quick: the clock is running."}},
        .rules = {{"Slide the board", "Every row that can\nmoves by one cell.", example({0, 3, 0, 6}, {3, 0, 6, 0})},
                  {"Join the numbers", "1 joins 2. From 3 on,\nonly equal numbers join.",
                   example({1, 2, 6, 12}, {3, 6, 12, 0})},
                  {"Mind the next tile", "It comes in from the edge\nthat your move has opened.",
                   example({3, 3, 12, 1}, {6, 12, 1, 2})}}};
}

HelpPages halvekScoreGuide()
{
    // Two 6s make 12 and earn 24. The amounts are fixed text and don't follow a match that brings
    // its own score values.
    return {.name = "Points",
            .lines = {{"icon-star", "Twice the number of each join."},
                      {"icon-trophy", "10 for a new highest number."},
                      {"icon-hint", "Big numbers pay most."}},
            .rules = {
                {"Joining", "A join earns twice\nthe number that it makes.", points({6, 6}, "icon-star", "+24")},
                {"New heights", "Each new highest number\nearns 10 on top.", points({24, 48}, "icon-trophy", "+10")}}};
}

HelpPages morrinHelp()
{
    // The 8 made from two 4s doesn't join the 8 beside it in the same move. In the last example
    // the new 2 turns up between 4 and 8, not at the edge.
    return {
        .name = "Morrin",
        .lines = {{"icon-hand", "Slide the whole board."},
                  {"icon-star", "Equal numbers join."},
                  {"icon-clock", "The clock runs from the start."}},
        .rules = {{"Slide the board", "Every row that can\nmoves by one cell.", example({0, 2, 0, 4}, {2, 0, 4, 0})},
                  {"Double up", "Two equal numbers join\nand make their sum.", example({4, 4, 8, 2}, {8, 8, 2, 0})},
                  {"Leave some room", "After each move a new tile\nturns up in any open cell.",
                   example({2, 2, 0, 8}, {4, 2, 8, 0})}}};
}

HelpPages morrinScoreGuide()
{
    // Two 8s make 16, hence the 32.
    return {.name = "Points",
            .lines = {{"icon-star", "Twice the number of each join."},
                      {"icon-trophy", "10 for a new highest number."},
                      {"icon-hint", "Big numbers pay most."}},
            .rules = {
                {"Joining", "A join earns twice\nthe number that it makes.", points({8, 8}, "icon-star", "+32")},
                {"New heights", "Each new highest number\nearns 10 on top.", points({32, 64}, "icon-trophy", "+10")}}};
}
